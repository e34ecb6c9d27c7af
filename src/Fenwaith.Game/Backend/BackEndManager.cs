namespace Fenwaith.Game;

/// <summary>
/// Sends all requests to the game's server. Every scene in which balances change has one. <see cref="LoginState"/> says whether the player
/// is signed in, <see cref="UnsentData"/> keeps what still has to be sent, and BackEndManager.Requests.cs has what all requests share. Each
/// group of requests has a file of its own.
/// </summary>
public sealed partial class BackEndManager : Component, IKnown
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

    /// <summary>Whether the player is signed in, so that the server accepts what is sent.</summary>
    public static bool IsReady
    {
        get
        {
            var client = Registry<BackEndManager>.Newest;
            var isReady = State.CanSend(Sends.Battle);
            if (client != null && isReady) return true;
            FWDebug.LogOnce($"BackEndManager is not ready yet. Instance={client} isReady={isReady}");
            return false;
        }
    }

    /// <summary>Whether the profile has been compared with the server's backup. It isn't uploaded before.</summary>
    public bool IsBestBackupUploaded => State.CanSend(Sends.Profile);

    /// <summary>False when the server has failed to prove its identity.</summary>
    public static bool IsServerTrusted { get; private set; } = true;

    /// <summary>Whether a sign-in to another account or a change of the password is under way.</summary>
    public bool IsChangeUser { get; private set; }
    public bool IsBuyProduct { get; set; }

    /// <summary>Whether the request for the developers' message has ended, and its reply.</summary>
    public bool IsBackendMessage { get; private set; }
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
        foreach (var order in _unsent.Orders) Begin(Follow(order));
    }

    public override void Frame() => RetryLostRequests();

    // The first instance of a run stays subscribed after its scene has ended, so this must not touch the instance's node.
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
    /// Uploads everything when the game quits, as the player may continue on another machine. A battle left this way has been settled by
    /// then.
    /// </summary>
    private void UploadBeforeQuit()
    {
        if (!GameServer.IsShared) return; // the game's own server ends with the game
        UploadLastBattle();
        UploadChangedProfile();
        PlatoonController.ResetPlatoonInfo(tellsMate: true); // in the menu, the chat has told the platoon mate already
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
