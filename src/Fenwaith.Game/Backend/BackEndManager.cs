using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The game's access to its server. Every scene in which the player's coins or gold can change has an instance of this class. The requests
/// themselves are in classes of their own, and the other files of this class only pass calls on to them.
/// </summary>
public sealed partial class BackEndManager : Component, IRegistered
{
    private static readonly ServerSession _session = new();

    private readonly ServerRequests _requests;
    private readonly ProfileSync _profiles;
    private readonly CoinOrders _orders;

    private readonly PlayerSignIn _signIn;
    private readonly AccountSwitch _accounts;
    private readonly AccountChanges _accountChanges;
    private readonly NickChange _nickChange;
    private readonly BrowserSignIn _browser;
    private readonly ServiceLinks _services;

    private readonly WalletReports _wallet;
    private readonly PurchaseReports _purchases;
    private readonly SettingsReports _settings;
    private readonly BattleReports _battles;
    private readonly PriceLists _prices;

    private readonly ChatRequests _chat;
    private readonly PlayerRequests _players;
    private readonly ClanRequests _clans;
    private readonly ClanWarRequests _wars;
    private readonly DeveloperRequests _developers;

    static BackEndManager() => GameHost.GameStarting += _session.Reset;

    public BackEndManager()
    {
        _requests = new(this, _session);
        _wallet = new(_requests, _session);
        _purchases = new(_requests);
        _settings = new(_requests, _session);
        _battles = new(_requests, _session);
        _prices = new(_requests);
        _chat = new(_requests);
        _players = new(_requests);
        _wars = new(_requests);
        _developers = new(_requests, _session);
        _profiles = new(_requests, _session);

        _signIn = new(_requests, _session, _profiles, _developers);
        _accounts = new(_requests, _session, _profiles, _signIn);
        _accountChanges = new(_requests, _session, _signIn);
        _browser = new(_requests);
        _services = new(_requests, _session, _profiles, _accounts);

        _orders = new(_requests, _session, _profiles, _signIn, _wallet);
        _nickChange = new(_session, _orders);
        _clans = new(_requests, _session, _orders, _players);

        _requests.ProfileOutdated += _profiles.CompareAgain;
        _requests.SenderRefused += _signIn.AskWhyRefused;
        _signIn.SignedIn += CompleteSignIn;
        _signIn.Refused += EndSession;
        _signIn.MachineBanned += static () => WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
    }

    public static BackEndManager? Instance
    {
        get
        {
            if (Registry<BackEndManager>.NewestComponent is { } instance) return instance;
            LogOnce.Error($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    /// <summary>Whether the player is signed in. Only then does the server accept their requests.</summary>
    public static bool IsReady
    {
        get
        {
            var instance = Registry<BackEndManager>.NewestComponent;
            var isReady = _session.IsSignedIn;
            if (instance != null && isReady) return true;
            LogOnce.Info($"BackEndManager is not ready yet. Instance={instance} isReady={isReady}");
            return false;
        }
    }

    public override void OnCreated() => App.Quitting += UploadBeforeQuit;
    public override void OnDestroyed() => App.Quitting -= UploadBeforeQuit;

    public override void OnStarted()
    {
        var account = UserAccount.Instance;
        if (!account.IsSetSignInAction) account.signInSucceededEvent += SignedInSucceeded;
        account.IsSetSignInAction = true;
        RestoreOrders();
        if (_session.State is LoginState.SigningIn or LoginState.VersionEnd) _signIn.Start(AppManager.IsFirstStartEver);
        else if (account.IsLogin) SyncAndUpload(); // a change of scene may have cancelled the last attempt
        _orders.AwaitResults();
    }

    /// <summary>Restores orders that were still pending when the game was closed, so that their result can be looked up.</summary>
    private void RestoreOrders()
    {
        if (!GameServer.HasBackEnd) return;
        _orders.Restore(Endpoints.ChangeNick, _nickChange.CreateOrder);
        _orders.Restore(Endpoints.CreateClan, (name, price) => _clans.CreateOrder(name, price, static _ => ClanManager.PayForClan()));
    }

    /// <summary>Sends the next request that got lost.</summary>
    public override void OnFrame()
    {
        // A lost purchase isn't sent again. Instead, the whole profile is uploaded, which contains the purchase.
        switch (_session.UnsentData.TakeNextRetry())
        {
            case RetryableRequest.None: break;
            case RetryableRequest.BestBackup: _profiles.Compare(); break;
            case RetryableRequest.Setup: _settings.UploadOptions(); break;
            case RetryableRequest.WarResult: _battles.SendWarResult(); break;
            default: _profiles.Backup(); break;
        }
    }

    // Static, because the event outlives the scene in which this handler was registered.
    private static void SignedInSucceeded()
    {
        AppManager.OnLoggedIn();
        MenuManager.Instance?.RefreshScreen();
    }

    public void OnLoggedIn()
    {
        Log("On loged");
        SyncAndUpload();
        _prices.FetchVehiclePrices();
    }

    private void SyncAndUpload()
    {
        _profiles.Compare();
        _profiles.UploadChanges();
        _battles.SendWarResult();
    }

    private void CompleteSignIn()
    {
        AccountPanelController.Instance?.CloseAccountPanel();
        _developers.FetchNewestVersion();
        LostName.AskOwner();
    }

    private void EndSession(LoginState reason)
    {
        if (reason == LoginState.VersionEnd) ShowOutdatedMessage();
        else if (reason == LoginState.CheaterEnd) EndedSession.Ban();
        else EndedSession.Suspend(reason);
    }

    /// <summary>
    /// Tells the player that this version of the game is too old. Every scene tries to sign in again, but the message is shown only once,
    /// and only in scenes with a shop: in the menu or after a battle.
    /// </summary>
    private void ShowOutdatedMessage()
    {
        if (ShopPanelController.Instance == null || _session.State == LoginState.VersionEnd) return;
        _session.State = LoginState.VersionEnd;
        _developers.FetchNewestVersion(); // the reply also contains the download address of the new version
        WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
    }

    /// <summary>
    /// Uploads everything when the game quits, because the player may continue on another machine. If they quit during a battle, the result
    /// of the battle has already been recorded.
    /// </summary>
    private void UploadBeforeQuit()
    {
        if (!GameServer.IsShared) return; // a local server stops together with the game
        _battles.UploadLastBattle();
        _profiles.UploadChanges();
        PlatoonController.ResetPlatoonInfo(shouldNotifyTeammate: true); // in a battle, no chat panel notifies the teammate
    }

    /// <summary>Writes a message to the log. If enabled on this machine, also sends the message to the developers.</summary>
    public static void Log(string message)
    {
        Engine.Log.Info(message);
        if (AppManager.IsDebugRuntime && Preferences.GetInteger("devlog") == 1) Instance?.DeveloperLog(message);
    }

    public static string BuildBackendUrl(string path) => AppConstant.baseNewUrl + path;
}
