namespace Fenwaith.Game;

/// <summary>Whether the player is signed in to the server, or why not.</summary>
public enum LoginState
{
    NotSignedIn, // the menu and the lobby start the sign-in
    SigningIn, // perhaps across several scenes
    ComparingProfiles, // signed in, but the profile still has to be compared with the server's copy
    Ready, // signed in, and the profile has been compared
    SignedInElsewhere, // on another machine, until the player decides to continue here
    PasswordChanged, // on another machine, until the player enters the new password here
    Banned, // until the game is restarted
    VersionTooOld, // the game tries to sign in again in each scene

    // Older names of the states above
    LogOut = NotSignedIn, Login = Ready, CheaterEnd = Banned, VersionEnd = VersionTooOld,

    // No longer used
    Cheater = 8, TestEnd = 9,
}
