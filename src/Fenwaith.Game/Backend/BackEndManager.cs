namespace Fenwaith.Game;

/// <summary>
/// Sends all of the game's requests to its server. Every scene in which the player's coins or gold can change has an instance of this
/// class. <see cref="LoginState"/> says whether the player is signed in, and <see cref="UnsentData"/> keeps the data that still has to be
/// sent.
/// </summary>
public sealed partial class BackEndManager : Component, IRegistered
{
    static BackEndManager() => GameHost.GameStarting += Reset;

    public static BackEndManager? Instance
    {
        get
        {
            if (Registry<BackEndManager>.NewestComponent is { } instance) return instance;
            FWDebug.LogErrorOnce($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    private static LoginState State
    {
        get => UserAccount.Instance.loginState;
        set => UserAccount.Instance.loginState = value;
    }

    /// <summary>Whether the player is signed in. Only then does the server accept their requests.</summary>
    public static bool IsReady
    {
        get
        {
            var instance = Registry<BackEndManager>.NewestComponent;
            var isReady = State.CanSend(UploadKind.BattleResults);
            if (instance != null && isReady) return true;
            FWDebug.LogOnce($"BackEndManager is not ready yet. Instance={instance} isReady={isReady}");
            return false;
        }
    }

    /// <summary>Whether the profile has been compared with the server's copy. This has to happen before the profile is uploaded.</summary>
    public bool IsBestBackupUploaded => State.CanSend(UploadKind.WholeProfile);

    /// <summary>Whether the server was able to prove its identity. True until it fails to do so.</summary>
    public static bool IsServerTrusted { get; private set; } = true;

    /// <summary>Whether the player is switching accounts or changing the password.</summary>
    public bool IsChangeUser { get; private set; }
    public bool IsBuyProduct { get; set; }

    /// <summary>Whether the request for the developers' message has finished.</summary>
    public bool IsBackendMessage { get; private set; }
    /// <summary>The developers' message. Null if it hasn't arrived.</summary>
    public string? BackEndMessageJson { get; private set; }

    public override void OnCreated() => App.Quitting += UploadBeforeQuit;
    public override void OnDestroyed() => App.Quitting -= UploadBeforeQuit;

    public override void OnStarted()
    {
        var account = UserAccount.Instance;
        if (!account.IsSetSignInAction) account.signInSucceededEvent += SignedInSucceeded;
        account.IsSetSignInAction = true;
        RestoreOrders();
        if (State is LoginState.SigningIn or LoginState.VersionEnd) IsMigrated(AppManager.IsFirstStartEver);
        else if (account.IsLogin) SyncAndUpload(); // a change of scene may have cancelled the last attempt
        foreach (var order in _unsentData.PendingOrders) Begin(WaitForResult(order));
    }

    public override void OnFrame() => RetryLostRequests();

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
        GetTierPrice();
    }

    private void SyncAndUpload()
    {
        SyncWithBackend();
        UploadChangedProfile();
        SendWarResult();
    }

    /// <summary>
    /// Uploads everything when the game quits, because the player may continue on another machine. If they quit during a battle, the result
    /// of the battle has already been recorded.
    /// </summary>
    private void UploadBeforeQuit()
    {
        if (!GameServer.IsShared) return; // a local server stops together with the game
        UploadLastBattle();
        UploadChangedProfile();
        PlatoonController.ResetPlatoonInfo(shouldNotifyTeammate: true); // in a battle, no chat panel notifies the teammate
    }

    private static void Reset()
    {
        _unsentData = new();
        _signInCount = 0;
        _lastUploadRequest = null;
        _lastLoginRequest = null;
        _deviceName = CreateDeviceName();
        IsServerTrusted = true;
        IsAutomaticLinkToSocial = false;
    }
}
