namespace Fenwaith.Game;

/// <summary>
/// Whether the player is signed in to the server. The state lasts for the whole run, across scenes, and every request checks it with <see
/// cref="LoginStates.CanSend"/>.
/// </summary>
public enum LoginState
{
    /// <summary>Not signed in, and no attempt yet. The menu and the lobby start one, which leads to <see cref="SigningIn"/>.</summary>
    LogOut,

    /// <summary>
    /// Signing in, perhaps across several scenes. The server's reply leads to <see cref="Comparing"/> or to one of the last four states.
    /// </summary>
    SigningIn,

    /// <summary>
    /// Signed in, but this machine's profile still has to be compared with the server's. Once both have the better one, <see cref="Login"/>
    /// follows. All changes that are possible from there are possible from here, too.
    /// </summary>
    Comparing,

    /// <summary>
    /// Signed in, with the same profile as the server. Back to <see cref="Comparing"/> when the profile may have changed on another
    /// machine. Back to <see cref="SigningIn"/> when the server no longer accepts the sign-in, or the player changes account or password.
    /// On to <see cref="CheaterEnd"/> or <see cref="Elsewhere"/> when the player is banned or plays on another machine.
    /// </summary>
    Login,

    /// <summary>Suspected of cheating, and at the end of a test. The server that comes with the game uses neither.</summary>
    Cheater, TestEnd,

    /// <summary>The player has signed in on another machine. Continuing here leads to <see cref="SigningIn"/>.</summary>
    Elsewhere,

    /// <summary>The password was changed on another machine. Entering the new one leads to <see cref="SigningIn"/>.</summary>
    NewPassword,

    /// <summary>The player is banned. The game tries again at its next start.</summary>
    CheaterEnd,

    /// <summary>The game is too old to sign in. Each scene tries again.</summary>
    VersionEnd,
}

/// <summary>Kinds of data that are sent for the player. Each needs more of a sign-in than the one before.</summary>
public enum Sends
{
    /// <summary>Single changes, chat messages and questions. The server itself checks whether they count.</summary>
    Change,

    /// <summary>Data that must not get lost, such as the results of a battle. It waits for the sign-in.</summary>
    Battle,

    /// <summary>The whole profile, and orders that are paid from it. Sent too early, they could replace a better profile.</summary>
    Profile,
}

public static class LoginStates
{
    public static bool CanSend(this LoginState state, Sends what) => state switch
    {
        LoginState.Login => true,
        LoginState.Comparing => what <= Sends.Battle,
        LoginState.Elsewhere or LoginState.NewPassword => false,
        _ => what == Sends.Change,
    };
}
