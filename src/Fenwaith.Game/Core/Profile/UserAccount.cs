namespace Fenwaith.Game;

/// <summary>The account that the player is signed in to.</summary>
public sealed partial class UserAccount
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

    public GamesAccount GamesAccount => field ??= new(this, UserSettings.Instance);
    public NewestVersion NewestVersion { get; } = new();
    public bool IsSignedIn => !string.IsNullOrEmpty(_accountId);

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

    /// <summary>Signs in with the account of this device.</summary>
    public void SignInAsGuest()
    {
        var session = BackEndManager.Session;
        session.NeedsAccount = false;
        session.State = LoginState.ComparingProfiles;
        GamesAccount.SignOut();
        CompleteSignIn(SystemUtils.GetDeviceUniqueId(), "As Guest");
    }

    internal void CompleteSignIn(string accountId, string method)
    {
        _accountId = accountId;
        signInSucceededEvent?.Invoke();
        Log.Info($"SignedIn {method} Id={AccountId}");
    }

    internal void ReportFailedSignIn() => signInFailedEvent?.Invoke();
}
