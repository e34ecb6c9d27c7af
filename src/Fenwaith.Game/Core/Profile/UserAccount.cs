namespace Fenwaith.Game;

/// <summary>The account that the player is signed in to.</summary>
public sealed class UserAccount
{
    public const string GoogleIdPrefix = "g+";

    /// <summary>Placeholder for the number of the newest version, until the server has reported it.</summary>
    public const int UnknownVersion = 999;

    private static UserAccount? _instance;
    private static Action? _clearPlayerData;
    private string? _accountId;
    private bool _isSetUp;

    static UserAccount() => GameHost.GameStarting += static () => _instance = null;

    public static UserAccount Instance => _instance ??= new();

    /// <summary>
    /// Registers an action that clears data of the current player. It runs when another player signs in on this machine, and whenever the
    /// game starts.
    /// </summary>
    internal static void RegisterPlayerDataReset(Action clearData)
    {
        _clearPlayerData += clearData;
        GameHost.GameStarting += clearData;
    }

    internal static void ClearPlayerData() => _clearPlayerData?.Invoke();

    /// <summary>Key for encrypting the IDs of third-party accounts.</summary>
    public static string IdCryptKey => Deployment.AccountIdKey;

    public event Action? signInSucceededEvent;
    public event Action? signInFailedEvent;

    public LoginState loginState { get; internal set; }
    public bool IsLogin => loginState.CanSend(UploadKind.BattleResults);

    /// <summary>The newest version of the game, as reported by the server.</summary>
    public int lastVersion { get; set; } = UnknownVersion;
    /// <summary>The newest version of the network protocol, as reported by the server.</summary>
    public int lastNetVersion { get; set; }

    /// <summary>Whether a newer version of the game is available.</summary>
    public bool IsOutdated => lastVersion > AppConstant.VersionCode && lastVersion != UnknownVersion;
    /// <summary>Whether this is the newest version of the game, but the server expects another version of the network protocol.</summary>
    public bool HasProtocolMismatch => lastVersion == AppConstant.VersionCode && !IsLastNetVersion;

    public bool IsSignedInWithGoogle { get; set; }
    public bool IsSignedInWithGC { get; set; }

    /// <summary>Whether <see cref="BackEndManager"/> has subscribed to <see cref="signInSucceededEvent"/>.</summary>
    public bool IsSetSignInAction { get; set; }

    public bool IsSignedIn => !string.IsNullOrEmpty(_accountId);
    public string SignedByServiceId => IsSignedInWithGoogle ? "gp" : "na";

    public bool IsLastNetVersion =>
        lastNetVersion.ToString(CultureInfo.InvariantCulture) is AppConstant.VersionNetWW2 or AppConstant.VersionNetModerna;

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
        AppManager.IsFirstStartEver = false;
        loginState = LoginState.ComparingProfiles;
        _accountId = ResolveGuestIdHash();
        IsSignedInWithGoogle = false;
        CallSignInSucceededEvent();
        Log.Info("SignedIn As Guest Id=" + AccountId);
    }

    public bool SignInWithStoredGoogleId()
    {
        if (UserSettings.Instance.SocialAccountId is not { Length: > 0 } storedId) return false;
        _accountId = storedId;
        IsSignedInWithGoogle = true;
        Log.Info("SignedIn with stored SocialAccountId=" + AccountId);
        return true;
    }

    public void SignInByGoogle()
    {
        if (SignInWithStoredGoogleId()) CallSignInSucceededEvent();
        else ExternalServices.Players.SignIn(OnSignedIn);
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
        Log.Info("SignedIn by Google Id=" + AccountId);
    }

    public string ResolveGoogleIdHash() => Market.Instance.GetAccountId(ExternalServices.Players.UserId);
    public string ResolveGuestIdHash() => SystemUtils.GetDeviceUniqueId();
    public void SignOut() => IsSignedInWithGoogle = false;
    public void CallSignInSucceededEvent() => signInSucceededEvent?.Invoke();
}
