namespace Fenwaith.Game;

/// <summary>The account that the player is signed in to.</summary>
public sealed class UserAccount
{
    public const string GoogleIdPrefix = "g+";

    private static UserAccount? _instance;
    private string? _accountId;
    private bool _isSetUp;

    static UserAccount() => GameHost.GameStarting += static () => _instance = null;

    public static UserAccount Instance => _instance ??= new();

    /// <summary>Key for encrypting the IDs of third-party accounts.</summary>
    public static string IdCryptKey => Deployment.AccountIdKey;

    public event Action? signInSucceededEvent;
    public event Action? signInFailedEvent;

    public LoginState loginState { get => BackEndManager.Session.State; internal set => BackEndManager.Session.State = value; }
    public bool IsLogin => BackEndManager.Session.IsSignedIn;
    public bool IsSignedIn => !string.IsNullOrEmpty(_accountId);
    public bool IsSetSignInAction => signInSucceededEvent != null;
    public NewestVersion NewestVersion { get; } = new();

    public string? AccountId
    {
        get
        {
            if (!IsSignedIn) Log.Error("AccountId is null. You must sign in first.");
            return _accountId;
        }
        set => _accountId = value;
    }

    /// <summary>Starts the sign-in service, unless that has been done already.</summary>
    public void Setup()
    {
        if (_isSetUp)
        {
            Log.Info("Already setuped.");
            return;
        }
        ExternalServices.Players.Activate();
        _isSetUp = true;
    }

    public void SignInAsGuest()
    {
        BackEndManager.Session.NeedsAccount = false;
        loginState = LoginState.ComparingProfiles;
        IsSignedInWithGoogle = false;
        Complete(ResolveGuestIdHash(), "As Guest");
    }

    private void Complete(string accountId, string method)
    {
        _accountId = accountId;
        signInSucceededEvent?.Invoke();
        Log.Info($"SignedIn {method} Id={AccountId}");
    }

    // ---- signing in with a games account ----

    public bool IsSignedInWithGoogle { get; set; }
    public bool IsSignedInWithGC { get; set; }
    public string SignedByServiceId => IsSignedInWithGoogle ? "gp" : "na";

    public void SignInByGoogle()
    {
        if (SignInWithStoredGoogleId()) signInSucceededEvent?.Invoke();
        else ExternalServices.Players.SignIn(OnSignedIn);
    }

    public bool SignInWithStoredGoogleId()
    {
        if (UserSettings.Instance.SocialAccountId is not { Length: > 0 } storedId) return false;
        _accountId = storedId;
        IsSignedInWithGoogle = true;
        Log.Info("SignedIn with stored SocialAccountId=" + AccountId);
        return true;
    }

    private void OnSignedIn(SignInResult result)
    {
        IsSignedInWithGoogle = result.IsSignedIn;
        UserSettings.Instance.SocialAccountId = result.IsSignedIn ? ResolveGoogleIdHash() : "";
        if (result.IsSignedIn) Complete(UserSettings.Instance.SocialAccountId, "by Google");
        else signInFailedEvent?.Invoke();
    }

    public void SignOut() => IsSignedInWithGoogle = false;

    // Shortcuts
    public int lastVersion { get => NewestVersion.Game; set => NewestVersion.Game = value; }
    public int lastNetVersion { get => NewestVersion.Protocol; set => NewestVersion.Protocol = value; }
    public bool IsLastNetVersion => NewestVersion.IsProtocolCurrent;
    public string ResolveGoogleIdHash() => Market.Instance.GetAccountId(ExternalServices.Players.UserId);
    public string ResolveGuestIdHash() => SystemUtils.GetDeviceUniqueId();
    public void CallSignInSucceededEvent() => signInSucceededEvent?.Invoke();
}
