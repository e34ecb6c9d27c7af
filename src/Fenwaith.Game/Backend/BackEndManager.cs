namespace Fenwaith.Game;

/// <summary>
/// Sends every request to the game's server. Every scene in which balances change has one. Where the player stands with the server is in
/// <see cref="LoginState"/>, what the server still has to hear in <see cref="Unheard"/>, and what all requests share in
/// BackEndManager.Requests.cs. Each group of requests has a file of its own.
/// </summary>
public sealed partial class BackEndManager : Component, IKnown
{
    static BackEndManager() => GameHost.Fresh += Reset;

    public static BackEndManager? Instance
    {
        get
        {
            if (Known<BackEndManager>.One is { } client) return client;
            FWDebug.LogErrorOnce($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    private static LoginState State
    {
        get => UserAccount.Instance.loginState;
        set => UserAccount.Instance.loginState = value;
    }

    /// <summary>Whether the player is signed in, so that the server takes what is sent.</summary>
    public static bool IsReady
    {
        get
        {
            var client = Known<BackEndManager>.One;
            var isReady = State.MaySend(Sends.Battle);
            if (client != null && isReady) return true;
            FWDebug.LogOnce($"BackEndManager is not ready yet. Instance={client} isReady={isReady}");
            return false;
        }
    }

    /// <summary>The comparison with the server's best backup has ended. No profile is uploaded before.</summary>
    public bool IsBestBackupUploaded => State.MaySend(Sends.Profile);

    /// <summary>The server has shown who it is, as far as it was asked.</summary>
    public static bool IsServerTrusted { get; private set; } = true;

    /// <summary>The player signs in to another account.</summary>
    public bool IsChangeUser { get; private set; }
    public bool IsBuyProduct { get; set; }

    /// <summary>The request for the makers' message has ended, and with what.</summary>
    public bool IsBackendMessage { get; private set; }
    public string? BackEndMessageJson { get; private set; }

    public override void Created() => App.Quitting += SendLast;
    public override void Ended() => App.Quitting -= SendLast;

    public override void Started()
    {
        var account = UserAccount.Instance;
        if (!account.IsSetSignInAction) account.signInSucceededEvent += SignedInSucceeded;
        account.IsSetSignInAction = true;
        RecallOrders();
        if (State is LoginState.SigningIn or LoginState.VersionEnd) IsMigrated(AppManager.IsFirstStartEver);
        else if (account.IsLogin) CatchUp(); // a change of scene may have cut it
        foreach (var order in _unheard.Orders) Begin(Follow(order));
    }

    public override void Frame() => RepeatFailed();

    // The first client of a run stays subscribed, so this must not touch its own node.
    private static void SignedInSucceeded()
    {
        AppManager.OnLoggedIn();
        MenuManager.Instance?.RefreshScreen();
    }

    public void OnLoggedIn()
    {
        Log("On loged");
        CatchUp();
        GetTierPrice();
    }

    private void CatchUp()
    {
        SyncWithBackend();
        SendNews();
        SendWarResult();
    }

    /// <summary>The player may go on at another machine. A battle that he leaves this way is settled before.</summary>
    private void SendLast()
    {
        if (!GameServer.IsShared) return; // an own server ends with the game
        UploadLastBattle();
        SendNews();
        PlatoonController.ResetPlatoonInfo(tellsMate: true); // in the menu the chat has called him before
    }

    private static void Reset()
    {
        _unheard = new();
        _timesEntered = 0;
        _lastUpload = null;
        _lastLogin = null;
        _device = NameDevice();
        IsServerTrusted = true;
        IsAutomaticLinkToSocial = false;
    }
}
