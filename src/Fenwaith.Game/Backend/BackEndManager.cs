namespace Fenwaith.Game;

/// <summary>Creates and connects everything that sends requests to the server.</summary>
/// <remarks>Every scene in which coins or gold can change has an instance. The end of the scene cancels its requests.</remarks>
public sealed partial class BackEndManager : Component, IRegistered
{
    private readonly UserAccount _account = UserAccount.Instance;
    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly UserManager _player = UserManager.Instance;
    private readonly Market _market = Market.Instance;
    private readonly Social _social = Social.Instance;
    private readonly GameStats _lastBattle = GameStats.Instance;

    static BackEndManager() => GameHost.GameStarting += static () => Session = new();

    public BackEndManager() => ConnectParts();

    internal static ServerSession Session { get; private set; } = new();

    /// <summary>The instance of the current scene. If there is none, an error is logged once.</summary>
    public static BackEndManager? Instance
    {
        get
        {
            if (Registry<BackEndManager>.NewestComponent is { } instance) return instance;
            LogOnce.Error($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    /// <summary>Whether requests can be sent: the scene has an instance, and the player is signed in.</summary>
    /// <remarks>If not, this is logged once.</remarks>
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

    /// <summary>Whether the player is buying something for real money. Then returning to the game doesn't sync the profile.</summary>
    internal bool IsPurchaseOpen { get; set; }

    public override void OnCreated()
    {
        App.Quitting += FinishBeforeQuit;
        _account.signInSucceededEvent += OnSignedIn;
    }

    public override void OnDestroyed()
    {
        App.Quitting -= FinishBeforeQuit;
        _account.signInSucceededEvent -= OnSignedIn;
    }

    private void OnSignedIn()
    {
        // While the scene changes, there may be two instances, but the profile must only be compared once.
        var isInCurrentScene = Instance == this;
        if (isInCurrentScene) FollowUp.CompleteSignIn();
    }

    public override void OnStarted()
    {
        RestoreOrders();
        if (Session.State is LoginState.SigningIn or LoginState.VersionTooOld) SignIn.Start();
        else if (Session.IsSignedIn) PendingUploads.UploadAfterSignIn(); // a change of scene may have cancelled the last attempt
        Orders.ResumeWaiting();
    }

    /// <summary>Restores orders that were still pending when the game was closed, so that their result can be looked up.</summary>
    private void RestoreOrders()
    {
        if (!GameServer.HasBackEnd) return;
        Orders.Restore(Endpoints.ChangeNick, NickChange.CreateOrder);
        Orders.Restore(Endpoints.CreateClan, CreateClanOrder);

        CoinOrder CreateClanOrder(string name, int price) =>
            Clans.CreateOrder(name, price, onReply: _ => _social.ClanActions.Founding.OnFounded());
    }

    public override void OnFrame() => PendingUploads.RetryLostRequest();

    private void FinishBeforeQuit()
    {
        if (!GameServer.IsShared) return; // a local server stops together with the game
        PendingUploads.UploadBeforeQuit();
        _social.Platoon.Disband(); // in a battle, no chat panel notifies the teammate
    }

    // Each part is created when it is first used, so that parts can be listed in any order.

    internal ServerRequests Requests => field ??= new(this, Session);

    // The profile and everything in it
    internal ProfileUploads Profiles => field ??= new(Requests, Session, _profile, _market);
    internal ProfileComparison ProfileComparison =>
        field ??= new(Requests, Session, Profiles, _profile, isMenuOpen: static () => MenuManager.Instance != null);
    internal WalletReports WalletReports => field ??= new(Requests, Session, _profile, _lastBattle);
    internal PurchaseReports Purchases => field ??= new(Requests, _profile, _market);
    internal SettingsReports Settings => field ??= new(Requests, Session, _profile);
    internal BattleReports Battles => field ??= new(Requests, Session, _profile, _lastBattle, WarReports);
    internal WarReports WarReports => field ??= new(Requests, _lastBattle);
    internal PriceLists Prices => field ??= new(Requests, Session);
    private PendingUploads PendingUploads => field ??= new(Session, Profiles, ProfileComparison, Settings, Battles, WarReports);

    // Signing in
    internal PlayerSignIn SignIn => field ??= new(Requests, SignInRequests, Session, Registration, _profile);
    private SignInRequests SignInRequests => field ??= new(Requests, Session);
    private Registration Registration => field ??= new(Requests, Session, _profile, _player);
    private SignInFollowUp FollowUp => field ??= new(Requests, Session, Developers, Prices, PendingUploads, _player.Nickname);

    // What players can do with their accounts
    internal AccountActions Accounts =>
        field ??= new(Session, AccountSwitch, AccountChanges, NickChange, Messages, _profile, _player);
    private AccountSwitch AccountSwitch =>
        field ??= new(Requests, Session, SignInRequests, Registration, Profiles, PlayerReplacement);
    private PlayerReplacement PlayerReplacement => field ??= new(Session, SignIn, _profile);
    private AccountChanges AccountChanges => field ??= new(Requests, Session, SignIn);
    internal NickChange NickChange =>
        field ??= new(Session, Orders, ProfileComparison, _profile, _social.NicknameTracker, Messages);
    private CoinOrders Orders =>
        field ??= new(Requests, Session, ProfileComparison, WalletReports, _profile, _player.Wallet, Messages);
    private AccountMessages Messages =>
        field ??= new(Session, MenuMessageWindow.Open, static () => AccountPanelController.Instance);

    // Accounts at external services
    internal BrowserSignIn Browser => field ??= new(Requests);
    internal ServiceLinks Services =>
        field ??= new(Requests, Session, Profiles, Accounts, Browser, _profile, MenuMessageWindow.Open);

    // Other players and the developers
    internal ChatRequests Chat => field ??= new(Requests, _player.Nickname, _social.Clan);
    internal TeammateMessages TeammateMessages => field ??= new(Requests);
    internal PlayerRequests Players => field ??= new(Requests, _social.Wars.Schedule.ServerClock);
    internal InboxRequests Inbox => field ??= new(Requests);
    internal ClanRequests Clans => field ??= new(Requests, Session, Orders, _player.Nickname, _social.Clan);
    internal ClanWarRequests ClanWars => field ??= new(Requests, Clans, Inbox, _social.Clan, _profile);
    internal DeveloperRequests Developers => field ??= new(Requests, Session, _profile, _market);

    private void ConnectParts()
    {
        Requests.SenderRefused += SignIn.AskWhyRefused;
        Requests.ProfileOutdated += ProfileComparison.CompareAgain;
        Registration.Registered += SignIn.SignIn;
        Registration.Failed += SignIn.Retry;
        Registration.MachineBanned += static () => MenuMessageWindow.Open()?.ShowBanned();
        SignIn.SigningIn += FollowUp.FetchGameProperties;
        SignIn.SignedIn += _account.SignInAsGuest; // raises the event that calls OnSignedIn()
        SignIn.Resumed += ProfileComparison.CompareAgain;
        SignIn.Refused += FollowUp.EndSession;
        PlayerReplacement.PlayerLeaving += _social.Platoon.Disband;
        AccountSwitch.SignedOut += EndedSession.Suspend;
        Battles.BanConfirmed += EndedSession.Ban;
        ServerUpdates.Subscribe(this);
    }
}
