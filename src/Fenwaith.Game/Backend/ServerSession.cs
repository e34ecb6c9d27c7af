namespace Fenwaith.Game;

/// <summary>Who is signed in to the server, and what still has to be sent. Kept when the scene changes.</summary>
internal sealed class ServerSession
{
    private const int DeviceNameLength = 12;

    private int _signInCount;

    public ServerSession() => RequestSender = new(this);

    public RequestSender RequestSender { get; }
    public UnsentData UnsentData { get; } = new();
    public NewestVersion NewestVersion { get; } = new();
    public ServerLogin Login { get; } = new(static () => GameServer.CredentialName);

    // The player's account on this server

    /// <summary>Public id of this machine's secret. Knowing it doesn't give access to the account.</summary>
    public string AccountId => Login.Secret?.Name ?? "";

    public string AccountName => Preferences.GetText(ProfileKeys.AccountName);

    /// <summary>Whether the player still needs an account. False once this machine has credentials for the server.</summary>
    public bool NeedsAccount { get; set; }

    /// <summary>Whether the player has an account on this server that they may use on this machine.</summary>
    /// <remarks>That is enough for single changes and queries, because the server checks each of them.</remarks>
    public bool HasAccount => Login.Secret != null && !IsSignedOutByServer;

    // The sign-in

    public LoginState State { get; set; }

    /// <summary>Whether the player is signed in. Data that must not get lost, such as the results of a battle, has to wait for that.</summary>
    public bool IsSignedIn => State is LoginState.ComparingProfiles or LoginState.Ready;

    /// <summary>Whether the profile has been compared with the server's copy. Before that, an upload could replace a better profile.</summary>
    public bool IsProfileCompared => State == LoginState.Ready;

    /// <summary>Whether the player has to decide on this machine before it may sign in again.</summary>
    public bool IsSignedOutByServer => State is LoginState.SignedInElsewhere or LoginState.PasswordChanged;

    public SignInId CurrentSignIn => new(AccountId, _signInCount);

    /// <summary>The name under which the server knows this device's changes. Each comparison of profiles replaces it.</summary>
    public string DeviceName { get; private set; } = CreateDeviceName();

    /// <summary>Whether the server was able to prove its identity. True until it fails to do so.</summary>
    public bool IsServerTrusted { get; set; } = true;

    // What has happened since the game was started

    public bool HasReachedMenu { get; set; } // after that, the menu shows the news
    public bool HasReadDevelopersMessage { get; set; } // also true if there is none
    public bool HasAcceptedLinkOffer { get; set; } // the game's offer to link an external account

    /// <summary>Begins a new sign-in. Replies to earlier requests are ignored from now on, and lost ones aren't repeated.</summary>
    public void Renew()
    {
        _signInCount++;
        State = LoginState.SigningIn;
        UnsentData.Reset();
    }

    public void CompleteSignIn()
    {
        NeedsAccount = false;
        State = LoginState.ComparingProfiles;
    }

    /// <summary>Prevents uploads of the profile until it has been compared with the server's copy again.</summary>
    public void RequireComparison()
    {
        if (State == LoginState.Ready) State = LoginState.ComparingProfiles;
    }

    /// <param name="deviceName">The new name that <see cref="CreateDeviceName"/> created for the comparison.</param>
    public void CompleteComparison(string deviceName)
    {
        State = LoginState.Ready;
        DeviceName = deviceName;
    }

    /// <summary>Changes the account's name and the displayed name together, because they must always match.</summary>
    /// <remarks>The player then no longer counts as needing an account.</remarks>
    public void SetAccountName(string nick, UserSettings profile)
    {
        NeedsAccount = false; // so that the next scene signs in with this name if a change of scene interrupts the sign-in
        Preferences.Set(ProfileKeys.AccountName, nick);
        profile.PlayerName = nick;
    }

    public static string CreateDeviceName() => RandomText.CreatePassword(DeviceNameLength);
}

/// <summary>Identifies a sign-in. The count distinguishes sign-ins to the same account.</summary>
internal readonly record struct SignInId(string AccountId, int Count);
