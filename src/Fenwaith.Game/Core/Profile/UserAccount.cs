namespace Fenwaith.Game;

/// <summary>Who the player is signed in as in this run.</summary>
public sealed class UserAccount
{
    public const string GoogleIdPrefix = "g+";

    /// <summary>The server has not told yet.</summary>
    public const int UnknownVersion = 999;

    private static UserAccount? _instance;
    private static Action? _forget;
    private string? _accountId;
    private bool _isSetuped;

    static UserAccount() => GameHost.Fresh += static () => _instance = null;

    public static UserAccount Instance => _instance ??= new();

    /// <summary>
    /// For all that belongs to the player of the moment: it is forgotten when somebody else goes on at this machine, and when a new
    /// game starts.
    /// </summary>
    internal static void WhenPlayerLeaves(Action forget)
    {
        _forget += forget;
        GameHost.Fresh += forget;
    }

    internal static void Leave() => _forget?.Invoke();

    /// <summary>Scrambles the account ids of other services.</summary>
    public static string IdCryptKey => Deployment.IdKey;

    public event Action? signInSucceededEvent;
    public event Action? signInFailedEvent;

    public LoginState loginState { get; internal set; }
    public bool IsLogin => loginState.MaySend(Sends.Battle);

    /// <summary>The newest versions that the server has told of.</summary>
    public int lastVersion { get; set; } = UnknownVersion;
    public int lastNetVersion { get; set; }

    /// <summary>Others play a newer game, or one that speaks in another way.</summary>
    public bool IsOutdated => lastVersion > AppConstant.VersionCode && lastVersion != UnknownVersion;
    public bool IsOtherNet => lastVersion == AppConstant.VersionCode && !IsLastNetVersion;

    public bool IsSignedInWithGoogle { get; set; }
    public bool IsSignedInWithGC { get; set; }

    /// <summary>Whether the server's client listens already.</summary>
    public bool IsSetSignInAction { get; set; }

    public bool IsSignedIn => !string.IsNullOrEmpty(_accountId);
    public string SignedByServiceId => IsSignedInWithGoogle ? "gp" : "na";

    public bool IsLastNetVersion =>
        lastNetVersion.ToString(CultureInfo.InvariantCulture) is AppConstant.VersionNetWW2 or AppConstant.VersionNetModerna;

    public string? AccountId
    {
        get
        {
            if (!IsSignedIn) FWDebug.LogError("AccountId is null. You must sign in first.");
            return _accountId;
        }
        set => _accountId = value;
    }

    /// <summary>Wakes the service that signs players in, once a run.</summary>
    public void Setup()
    {
        if (_isSetuped)
        {
            FWDebug.Log("Already setuped.");
            return;
        }
        Outside.Players.Activate();
        _isSetuped = true;
    }

    public void SignInAsGuest()
    {
        AppManager.IsFirstStartEver = false;
        loginState = LoginState.Comparing;
        _accountId = ResolveGuestIdHash();
        IsSignedInWithGoogle = false;
        CallSignInSucceededEvent();
        FWDebug.Log("SignedIn As Guest Id=" + AccountId);
    }

    public bool SignInWithStoredGoogleId()
    {
        if (UserSettings.Instance.SocialAccountId is not { Length: > 0 } stored) return false;
        _accountId = stored;
        IsSignedInWithGoogle = true;
        FWDebug.Log("SignedIn with stored SocialAccountId=" + AccountId);
        return true;
    }

    public void SignInByGoogle()
    {
        if (SignInWithStoredGoogleId()) CallSignInSucceededEvent();
        else Outside.Players.SignIn(OnSignedIn);
    }

    private void OnSignedIn(bool isSignedIn, string reason)
    {
        IsSignedInWithGoogle = isSignedIn;
        UserSettings.Instance.SocialAccountId = isSignedIn ? ResolveGoogleIdHash() : "";
        if (!isSignedIn)
        {
            signInFailedEvent?.Invoke();
            return;
        }
        _accountId = UserSettings.Instance.SocialAccountId;
        CallSignInSucceededEvent();
        FWDebug.Log("SignedIn by Google Id=" + AccountId);
    }

    public string ResolveGoogleIdHash() => Market.Instance.GetAccountId(Outside.Players.UserId);
    public string ResolveGuestIdHash() => SystemUtils.GetDeviceUniqueId();
    public void SignOut() => IsSignedInWithGoogle = false;
    public void CallSignInSucceededEvent() => signInSucceededEvent?.Invoke();
}
