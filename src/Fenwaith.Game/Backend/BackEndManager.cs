using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The game's access to its server. Every scene in which the player's coins or gold can change has an instance of this class. Each group of
/// requests has a class of its own.
/// </summary>
public sealed partial class BackEndManager : Component, IRegistered
{
    private readonly ServerRequests _requests;
    private readonly CoinOrders _orders;
    private readonly NickChange _nickChange;
    private readonly PendingUploads _uploads;

    static BackEndManager() => GameHost.GameStarting += Session.Reset;

    public BackEndManager()
    {
        var profile = UserSettings.Instance;
        _requests = new(this, Session);
        Wallet = new(_requests, Session, profile);
        Purchases = new(_requests, profile);
        Settings = new(_requests, Session, profile);
        WarReports = new(_requests, GameStats.Instance);
        Battles = new(_requests, Session, profile, GameStats.Instance, WarReports);
        Prices = new(_requests);
        Chat = new(_requests, Social.Instance.Clan);
        TeammateMessages = new(_requests);
        Players = new(_requests);
        ClanWars = new(_requests, Social.Instance.Clan);
        Developers = new(_requests, Session, profile);
        Profiles = new(_requests, Session, profile);
        SignIn = new(_requests, Session, Profiles, profile);
        Browser = new(_requests);
        _orders = new(_requests, Session, Profiles, Wallet, profile, UserManager.Instance.Wallet);
        var messages = new AccountMessages(Session, WindowManager.ShowWindowSystemMessage, static () => AccountPanelController.Instance);
        _nickChange = new(Session, _orders, profile, messages);
        Clans = new(_requests, Session, _orders, Players, Social.Instance.Clan, messages);
        var accountSwitch = new AccountSwitch(_requests, Session, Profiles, SignIn, profile);
        Accounts = new(Session, accountSwitch, new(_requests, Session, SignIn), _nickChange, messages, profile);
        Services = new(_requests, Session, Profiles, Accounts, Browser, profile);
        _uploads = new(Session, Profiles, Settings, Battles, WarReports);
        ConnectEvents();
    }

    private void ConnectEvents()
    {
        _requests.ProfileOutdated += Profiles.CompareAgain;
        _requests.SenderRefused += SignIn.AskWhyRefused;
        _requests.TrustLost += ServerUpdates.WarnAboutUnknownServer;
        var signInFollowUp = new SignInFollowUp(Session, Developers);
        SignIn.Starting += signInFollowUp.FetchGameProperties;
        SignIn.SignedIn += signInFollowUp.Complete;
        SignIn.Refused += signInFollowUp.EndSession;
        SignIn.Registration.MachineBanned += static () => WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
        Developers.BanConfirmed += EndedSession.Ban;
        Battles.BanConfirmed += EndedSession.Ban;
        Purchases.Purchased += AchievementController.DoAchievementStep;
        Profiles.Compared += ServerUpdates.ShowProfile;
        Prices.Changed += ServerUpdates.ShowPrices;
        _orders.Unaffordable += static () => WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        _nickChange.NameChanged += ServerUpdates.ShowNewNick;
        Chat.MessageStored += static (lobbyCall, text) => ChatManager.Instance?.Call(lobbyCall, text);
        Chat.SenderBanned += Social.Instance.ChatBan.ApplyServerBan;
    }

    /// <summary>Who is signed in, and what still has to be sent. Kept when the scene changes.</summary>
    internal static ServerSession Session { get; } = new();

    internal PlayerSignIn SignIn { get; }
    internal AccountActions Accounts { get; }
    internal BrowserSignIn Browser { get; }
    internal ServiceLinks Services { get; }
    internal ProfileSync Profiles { get; }
    internal WalletReports Wallet { get; }
    internal PurchaseReports Purchases { get; }
    internal SettingsReports Settings { get; }
    internal BattleReports Battles { get; }
    internal WarReports WarReports { get; }
    internal PriceLists Prices { get; }
    internal ChatRequests Chat { get; }
    internal TeammateMessages TeammateMessages { get; }
    internal PlayerRequests Players { get; }
    internal ClanRequests Clans { get; }
    internal ClanWarRequests ClanWars { get; }
    internal DeveloperRequests Developers { get; }

    /// <summary>Whether the player is buying something for real money. Switching to another program and back then doesn't sync the profile.</summary>
    public bool IsBuyProduct { get; set; }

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
            var isReady = Session.IsSignedIn;
            if (instance != null && isReady) return true;
            LogOnce.Info($"BackEndManager is not ready yet. Instance={instance} isReady={isReady}");
            return false;
        }
    }

    public override void OnCreated() => App.Quitting += FinishBeforeQuit;
    public override void OnDestroyed() => App.Quitting -= FinishBeforeQuit;

    public override void OnStarted()
    {
        var account = UserAccount.Instance;
        account.signInSucceededEvent -= SignedInSucceeded; // an earlier scene may have added it
        account.signInSucceededEvent += SignedInSucceeded;
        RestoreOrders();
        if (Session.State is LoginState.SigningIn or LoginState.VersionEnd) SignIn.Start();
        else if (account.IsLogin) _uploads.UploadAfterSignIn(); // a change of scene may have cancelled the last attempt
        _orders.AwaitResults();
    }

    /// <summary>Restores orders that were still pending when the game was closed, so that their result can be looked up.</summary>
    private void RestoreOrders()
    {
        if (!GameServer.HasBackEnd) return;
        _orders.Restore(Endpoints.ChangeNick, _nickChange.CreateOrder);
        _orders.Restore(Endpoints.CreateClan, (name, price) =>
            Clans.CreateOrder(name, price, static _ => Social.Instance.ClanFounding.OnFounded()));
    }

    public override void OnFrame() => _uploads.RetryLostRequest();

    private void FinishBeforeQuit()
    {
        if (!GameServer.IsShared) return; // a local server stops together with the game
        _uploads.UploadBeforeQuit();
        Social.Instance.Platoon.Disband(); // in a battle, no chat panel notifies the teammate
    }

    // Static, because the event outlives the scene in which this handler was registered.
    private static void SignedInSucceeded()
    {
        GameStart.CompleteSignIn();
        MenuManager.Instance?.RefreshScreen();
    }

    public void OnLoggedIn()
    {
        Log("On loged");
        _uploads.UploadAfterSignIn();
        Prices.FetchVehiclePrices();
    }

    /// <inheritdoc cref="ServerRequests.Log"/>
    public static void Log(string message)
    {
        if (Registry<BackEndManager>.NewestComponent is { } instance) instance._requests.Log(message);
        else Engine.Log.Info(message);
    }

    public static string BuildBackendUrl(string path) => AppConstant.baseNewUrl + path;
}
