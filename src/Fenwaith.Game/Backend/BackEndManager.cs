namespace Fenwaith.Game;

/// <summary>
/// Sends all requests to the game's server. Every scene in which balances change has an instance. <see cref="LoginState"/> says whether the
/// player is signed in, <see cref="UnsentData"/> keeps the data that still has to be sent, and BackEndManager.Requests.cs has the common
/// code of all requests. Each group of requests has its own file.
/// </summary>
public sealed partial class BackEndManager : Component, IRegistered
{
    static BackEndManager() => GameHost.Starting += Reset;

    public static BackEndManager? Instance
    {
        get
        {
            if (Registry<BackEndManager>.Newest is { } client) return client;
            FWDebug.LogErrorOnce($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    private static LoginState State
    {
        get => UserAccount.Instance.loginState;
        set => UserAccount.Instance.loginState = value;
    }

    /// <summary>Whether the player is signed in, so that the server accepts their requests.</summary>
    public static bool IsReady
    {
        get
        {
            var client = Registry<BackEndManager>.Newest;
            var isReady = State.CanSend(SentData.Battle);
            if (client != null && isReady) return true;
            FWDebug.LogOnce($"BackEndManager is not ready yet. Instance={client} isReady={isReady}");
            return false;
        }
    }

    /// <summary>Whether the profile has been compared with the server's backup, which must happen before it is uploaded.</summary>
    public bool IsBestBackupUploaded => State.CanSend(SentData.Profile);

    /// <summary>Whether the server could prove its identity. True until it fails to.</summary>
    public static bool IsServerTrusted { get; private set; } = true;

    /// <summary>Whether the player is switching accounts or changing the password.</summary>
    public bool IsChangeUser { get; private set; }
    public bool IsBuyProduct { get; set; }

    /// <summary>Whether the request for the developers' message has finished.</summary>
    public bool IsBackendMessage { get; private set; }
    /// <summary>The developers' message. Null if it hasn't arrived.</summary>
    public string? BackEndMessageJson { get; private set; }

    public override void Created() => App.Quitting += UploadBeforeQuit;
    public override void Ended() => App.Quitting -= UploadBeforeQuit;

    public override void Started()
    {
        var account = UserAccount.Instance;
        if (!account.IsSetSignInAction) account.signInSucceededEvent += SignedInSucceeded;
        account.IsSetSignInAction = true;
        RestoreOrders();
        if (State is LoginState.SigningIn or LoginState.VersionEnd) IsMigrated(AppManager.IsFirstStartEver);
        else if (account.IsLogin) SyncAndUpload(); // a change of scene may have cancelled the last attempt
        foreach (var order in _unsent.Orders) Begin(AwaitOutcome(order));
    }

    public override void Frame() => RetryLostRequests();

    // Static, because it stays subscribed after the scene that subscribed it has ended.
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
    /// Uploads everything when the game quits, because the player may continue on another machine. If they quit during a battle, its result
    /// has already been recorded.
    /// </summary>
    private void UploadBeforeQuit()
    {
        if (!GameServer.IsShared) return; // a local server stops together with the game
        UploadLastBattle();
        UploadChangedProfile();
        PlatoonController.ResetPlatoonInfo(tellsMate: true); // in the menu, the chat has already notified the platoon mate
    }

    private static void Reset()
    {
        _unsent = new();
        _signInCount = 0;
        _lastUpload = null;
        _lastLogin = null;
        _deviceName = CreateDeviceName();
        IsServerTrusted = true;
        IsAutomaticLinkToSocial = false;
    }
}
