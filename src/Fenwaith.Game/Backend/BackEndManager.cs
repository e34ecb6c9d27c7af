namespace Fenwaith.Game;

/// <summary>Creates and connects the parts that send requests. Every scene in which coins or gold can change has an instance.</summary>
public sealed partial class BackEndManager : Component, IRegistered
{
    private readonly UserAccount _account = UserAccount.Instance;
    private readonly ServerRequests _requests;
    private readonly Registration _registration;
    private readonly SignInFollowUp _signInFollowUp;
    private readonly PendingUploads _uploads;
    private readonly CoinOrders _orders;
    private readonly NickChange _nickChange;

    static BackEndManager() => GameHost.GameStarting += static () => Session = new();

    /// <summary>Who is signed in, and what still has to be sent. Kept when the scene changes.</summary>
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

    // Signing in, and what players can do with their accounts
    internal PlayerSignIn SignIn { get; }
    internal AccountActions Accounts { get; }
    internal BrowserSignIn Browser { get; }
    internal ServiceLinks Services { get; }

    // The profile and everything in it
    internal ProfileUploads Profiles { get; }
    internal ProfileComparison ProfileComparison { get; }
    internal WalletReports WalletReports { get; }
    internal PurchaseReports Purchases { get; }
    internal SettingsReports Settings { get; }
    internal BattleReports Battles { get; }
    internal WarReports WarReports { get; }
    internal PriceLists Prices { get; }

    // Other players and the developers
    internal ChatRequests Chat { get; }
    internal TeammateMessages TeammateMessages { get; }
    internal PlayerRequests Players { get; }
    internal InboxRequests Inbox { get; }
    internal ClanRequests Clans { get; }
    internal ClanWarRequests ClanWars { get; }
    internal DeveloperRequests Developers { get; }

    /// <summary>Whether the player is buying something for real money. Then returning to the game doesn't sync the profile.</summary>
    internal bool IsPurchaseOpen { get; set; }

    public BackEndManager()
    {
        var (profile, player, market) = (UserSettings.Instance, UserManager.Instance, Market.Instance);
        var (clan, lastBattle) = (Social.Instance.Clan, GameStats.Instance);
        _requests = new(this, Session);

        // The profile and everything in it
        Profiles = new(_requests, Session, profile, market);
        ProfileComparison = new(_requests, Session, Profiles, profile, isMenuOpen: static () => MenuManager.Instance != null);
        WalletReports = new(_requests, Session, profile, lastBattle);
        Purchases = new(_requests, profile, market);
        Settings = new(_requests, Session, profile);
        WarReports = new(_requests, lastBattle);
        Battles = new(_requests, Session, profile, lastBattle, WarReports);
        Prices = new(_requests, Session);
        _uploads = new(Session, Profiles, ProfileComparison, Settings, Battles, WarReports);

        // Signing in
        Developers = new(_requests, Session, profile, market);
        _signInFollowUp = new(_requests, Session, Developers, Prices, _uploads, player.Nickname);
        var signInRequests = new SignInRequests(_requests, Session);
        _registration = new(_requests, Session, profile, player);
        SignIn = new(_requests, signInRequests, Session, _registration, profile);

        // What players can do with their accounts
        var messages = new AccountMessages(Session, WindowManager.ShowWindowSystemMessage, static () => AccountPanelController.Instance);
        _orders = new(_requests, Session, ProfileComparison, WalletReports, profile, player.Wallet, messages);
        _nickChange = new(Session, _orders, ProfileComparison, profile, Social.Instance.NicknameTracker, messages);
        var accountSwitch = new AccountSwitch(_requests, Session, signInRequests, SignIn, _registration, Profiles, profile);
        accountSwitch.PlayerLeaving += Social.Instance.Platoon.Disband;
        accountSwitch.SignedOut += EndedSession.Suspend;
        var accountChanges = new AccountChanges(_requests, Session, SignIn);
        Accounts = new(Session, accountSwitch, accountChanges, _nickChange, messages, profile, player);
        Browser = new(_requests);
        Services = new(_requests, Session, Profiles, Accounts, Browser, profile, WindowManager.ShowWindowSystemMessage);

        // Other players
        Chat = new(_requests, player.Nickname, clan);
        TeammateMessages = new(_requests);
        Players = new(_requests, Social.Instance.Wars.Schedule.ServerClock);
        Inbox = new(_requests);
        Clans = new(_requests, Session, _orders, player.Nickname, clan);
        ClanWars = new(_requests, Clans, Inbox, clan, profile);

        ConnectSignIn();
        ServerUpdates.Connect(this, _requests, _nickChange);
    }

    private void ConnectSignIn()
    {
        _requests.SenderRefused += SignIn.AskWhyRefused;
        _requests.ProfileOutdated += ProfileComparison.CompareAgain;
        _registration.Registered += SignIn.SignIn;
        _registration.Failed += SignIn.Retry;
        SignIn.Starting += _signInFollowUp.FetchGameProperties;
        SignIn.SignedIn += _account.SignInAsGuest; // raises the event that calls OnSignedIn()
        SignIn.Resumed += ProfileComparison.CompareAgain;
        SignIn.Refused += _signInFollowUp.EndSession;
        _registration.MachineBanned += static () => WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
        Developers.BanConfirmed += EndedSession.Ban;
        Battles.BanConfirmed += EndedSession.Ban;
    }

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
        var isInCurrentScene = Instance == this; // while the scene changes, there may be two, but the profile must only be compared once
        if (isInCurrentScene) _signInFollowUp.CompleteSignIn();
    }

    public override void OnStarted()
    {
        RestoreOrders();
        if (Session.State is LoginState.SigningIn or LoginState.VersionTooOld) SignIn.Start();
        else if (Session.IsSignedIn) _uploads.UploadAfterSignIn(); // a change of scene may have cancelled the last attempt
        _orders.AwaitResults();
    }

    /// <summary>Restores orders that were still pending when the game was closed, so that their result can be looked up.</summary>
    private void RestoreOrders()
    {
        if (!GameServer.HasBackEnd) return;
        _orders.Restore(Endpoints.ChangeNick, _nickChange.CreateOrder);
        _orders.Restore(Endpoints.CreateClan, CreateClanOrder);

        CoinOrder CreateClanOrder(string name, int price) =>
            Clans.CreateOrder(name, price, onReply: static _ => Social.Instance.ClanActions.Founding.OnFounded());
    }

    public override void OnFrame() => _uploads.RetryLostRequest();

    private void FinishBeforeQuit()
    {
        if (!GameServer.IsShared) return; // a local server stops together with the game
        _uploads.UploadBeforeQuit();
        Social.Instance.Platoon.Disband(); // in a battle, no chat panel notifies the teammate
    }
}
