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

    public bool IsSignedIn => !string.IsNullOrEmpty(_accountId); // since the game was started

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
        SignOut();
        CompleteSignIn(SystemUtils.GetDeviceUniqueId(), "As Guest");
    }

    private void CompleteSignIn(string accountId, string method)
    {
        _accountId = accountId;
        signInSucceededEvent?.Invoke();
        Log.Info($"SignedIn {method} Id={AccountId}");
    }
}
