namespace Fenwaith.Game;

/// <summary>How the player has signed in on this device. See <see cref="ServerSession"/> for the account at the server.</summary>
public sealed partial class UserAccount
{
    private static UserAccount? _instance;
    private string? _accountId;
    private bool _isServiceStarted;

    static UserAccount() => GameHost.GameStarting += static () => _instance = null;

    public static UserAccount Instance => _instance ??= new();

    public event Action? signInSucceededEvent;
    public event Action? signInFailedEvent;

    public GamesAccount GamesAccount => field ??= new(this, UserSettings.Instance);

    /// <summary>Whether the player has signed in since the game was started.</summary>
    public bool IsSignedIn => !string.IsNullOrEmpty(_accountId);

    /// <summary>Starts the platform's games service, unless that has been done already.</summary>
    public void Setup()
    {
        if (_isServiceStarted)
        {
            Log.Info("Already setuped.");
            return;
        }
        ExternalServices.Players.Activate();
        _isServiceStarted = true;
    }

    /// <summary>Completes the sign-in of a player who doesn't use an account at the platform's games service.</summary>
    public void SignInAsGuest()
    {
        BackEndManager.Session.CompleteSignIn();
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

/// <summary>Signs the player in with their account at the platform's games service, and remembers its ID in the profile.</summary>
public sealed class GamesAccount(UserAccount account, UserSettings profile)
{
    /// <summary>Whether the player's account comes from the games service.</summary>
    public bool IsSignedIn { get; private set; }

    /// <summary>The account's ID, as the game's server knows it.</summary>
    public string IdHash => Market.Instance.GetAccountId(ExternalServices.Players.UserId);

    public void SignIn()
    {
        if (SignInWithStoredId()) account.CallSignInSucceededEvent();
        else ExternalServices.Players.SignIn(OnSignedIn);
    }

    /// <returns>False if the player has never signed in with the service.</returns>
    public bool SignInWithStoredId()
    {
        if (profile.SocialAccountId is not { Length: > 0 } storedId) return false;
        account.AccountId = storedId;
        IsSignedIn = true;
        Log.Info("SignedIn with stored SocialAccountId=" + storedId);
        return true;
    }

    public void SignOut() => IsSignedIn = false;

    private void OnSignedIn(SignInResult result)
    {
        IsSignedIn = result.IsSignedIn;
        profile.SocialAccountId = result.IsSignedIn ? IdHash : "";
        if (result.IsSignedIn) account.CompleteSignIn(profile.SocialAccountId, "by Google");
        else account.ReportFailedSignIn();
    }
}
