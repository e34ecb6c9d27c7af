namespace Fenwaith.Game;

/// <summary>
/// Sends every request to the game's server. Every scene in which balances change has one. What all requests share is in
/// BackEndManager.Requests.cs, and each group of requests has a file of its own.
/// </summary>
public sealed partial class BackEndManager : Component, IKnown
{
    // One gate for the whole run: whoever has logged in stays so in the scenes that follow.
    private static bool _isReady, _isBestBackupUploaded;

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

    /// <summary>Whether the player has logged in during this run, so that the server takes what is sent.</summary>
    public static bool IsReady
    {
        get
        {
            var client = Known<BackEndManager>.One;
            if (client != null && _isReady) return true;
            FWDebug.LogOnce($"BackEndManager is not ready yet. Instance={client} isReady={_isReady}");
            return false;
        }
        set => _isReady = value;
    }

    /// <summary>The comparison with the server's best backup has ended, or none is needed. Nothing is uploaded before.</summary>
    public bool IsBestBackupUploaded { get => _isBestBackupUploaded; set => _isBestBackupUploaded = value; }

    /// <summary>The server has shown who it is, as far as it was asked.</summary>
    public static bool IsServerTrusted { get; private set; } = true;

    /// <summary>The comparison that runs follows a long pause.</summary>
    public bool IsReturnFromBackground { get; set; }

    /// <summary>The player signs in to another account.</summary>
    public bool IsChangeUser { get; set; }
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
        if (_isSigningIn) IsMigrated(AppManager.IsFirstStartEver);
        else if (_isReady) CatchUp(); // a change of scene may have cut it
        foreach (var order in _orders) Begin(Follow(order));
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
        _isReady = true;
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
    }

    private static void Reset()
    {
        _orders.Clear();
        _isReady = false;
        _isBestBackupUploaded = false;
        _isSigningIn = false;
        _timesEntered = 0;
        _isOut = false;
        _lastUpload = null;
        _lastLogin = null;
        _device = NameDevice();
        _changesSent = 0;
        IsServerTrusted = true;
        IsAutomaticLinkToSocial = false;
    }
}
