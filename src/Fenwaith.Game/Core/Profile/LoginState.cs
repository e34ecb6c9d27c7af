namespace Fenwaith.Game;

/// <summary>
/// Where the player stands with the server. This one value says it for the whole run, also over changes of scene, and every request asks
/// it through <see cref="LoginStates.MaySend"/>.
/// </summary>
public enum LoginState
{
    /// <summary>Nobody has tried yet. The menu and the lobby begin: <see cref="SigningIn"/>.</summary>
    LogOut,

    /// <summary>
    /// On the way, also through the next scenes. The server's word leads to <see cref="Comparing"/>, or to one of the last four.
    /// </summary>
    SigningIn,

    /// <summary>
    /// Signed in. Once the better one of the two profiles is on both sides: <see cref="Login"/>. Its other ways on begin here, too.
    /// </summary>
    Comparing,

    /// <summary>
    /// Here, and in step with the server. When somebody may have changed the profile elsewhere: <see cref="Comparing"/>. When the server
    /// doesn't know the sign-in any more, or the player takes another account or password: <see cref="SigningIn"/>. When it says that he
    /// is banned or plays at another machine: <see cref="CheaterEnd"/> or <see cref="Elsewhere"/>.
    /// </summary>
    Login,

    /// <summary>Under suspicion, and a test that is over. The server that comes with the game says neither.</summary>
    Cheater, TestEnd,

    /// <summary>The player has signed in at another machine. When he goes on here: <see cref="SigningIn"/>.</summary>
    Elsewhere,

    /// <summary>He has chosen another password there. With that one: <see cref="SigningIn"/>.</summary>
    NewPassword,

    /// <summary>Banned. The next start of the game tries again.</summary>
    CheaterEnd,

    /// <summary>The game is too old. Each scene tries again.</summary>
    VersionEnd,
}

/// <summary>What is sent in the player's name. Each needs more than the one before.</summary>
public enum Sends
{
    /// <summary>Single changes, lines and questions. The server looks for itself whether they count.</summary>
    Change,

    /// <summary>What must be heard. It waits for the sign-in.</summary>
    Battle,

    /// <summary>The whole profile, and orders that are paid from it. They could take the place of a better one.</summary>
    Profile,
}

public static class LoginStates
{
    public static bool MaySend(this LoginState state, Sends what) => state switch
    {
        LoginState.Login => true,
        LoginState.Comparing => what <= Sends.Battle,
        LoginState.Elsewhere or LoginState.NewPassword => false,
        _ => what == Sends.Change,
    };
}
