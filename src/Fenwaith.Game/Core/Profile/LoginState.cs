namespace Fenwaith.Game;

/// <summary>Whether the player is signed in to the server. Requests check it with <see cref="LoginStateExtensions.CanSend"/>.</summary>
public enum LoginState
{
    /// <summary>Not signed in yet. The menu and the lobby start the sign-in, which leads to <see cref="SigningIn"/>.</summary>
    LogOut,

    /// <summary>
    /// Signing in, perhaps across several scenes. The server's reply leads to <see cref="ComparingProfiles"/>, or to a state that tells why
    /// the sign-in was refused.
    /// </summary>
    SigningIn,

    /// <summary>Signed in, but the profile still has to be compared with the server's copy. Leads to <see cref="Login"/>.</summary>
    ComparingProfiles,

    /// <summary>Signed in, with a profile that has been compared. It's compared again if it may have changed elsewhere.</summary>
    Login,

    /// <summary>The player is suspected of cheating. The server that comes with the game doesn't use this state.</summary>
    Cheater,

    /// <summary>A test period has ended. The server that comes with the game doesn't use this state.</summary>
    TestEnd,

    /// <summary>The player has signed in on another machine. Continuing here leads to <see cref="SigningIn"/>.</summary>
    SignedInElsewhere,

    /// <summary>The password was changed on another machine. Entering the new one leads to <see cref="SigningIn"/>.</summary>
    PasswordChanged,

    /// <summary>The player is banned. The game doesn't try to sign in again until it is restarted.</summary>
    CheaterEnd,

    /// <summary>This version of the game is too old to sign in. The game tries again in each scene.</summary>
    VersionEnd,
}

/// <summary>Kinds of data that the game sends to the server, ordered by how far the sign-in must have progressed.</summary>
public enum UploadKind
{
    /// <summary>Single changes, chat messages and queries. They can be sent early, because the server checks each of them.</summary>
    SingleChange,

    /// <summary>Data that must not get lost, such as the results of a battle. Only sent once the player is signed in.</summary>
    BattleResults,

    /// <summary>The whole profile, and purchases that are paid from it. They could otherwise replace a better profile.</summary>
    WholeProfile,
}

public static class LoginStateExtensions
{
    public static bool CanSend(this LoginState state, UploadKind uploadKind) => state switch
    {
        LoginState.Login => true,
        LoginState.ComparingProfiles => uploadKind is UploadKind.SingleChange or UploadKind.BattleResults,
        LoginState.SignedInElsewhere or LoginState.PasswordChanged => false,
        _ => uploadKind == UploadKind.SingleChange, // the server knows whether it accepts changes from somebody who isn't signed in
    };
}
