using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The server's reply to a successful sign-in with a password. It contains the account's name in its original spelling, a new secret for
/// this machine, and the mail address if there is one.
/// </summary>
internal sealed record SignInReply(string Nick, string Secret, string EmailAddress)
{
    /// <summary>The third-party account that the player has signed in with. Null if they used a password.</summary>
    public LinkedAccount? ServiceLink { get; init; }

    public static SignInReply? Read(string reply)
    {
        if (reply.Split(' ') is not [Replies.Info, var nick, var secret, .. var optionalFields]) return null;
        return DeviceSecret.Parse(secret) == null ? null : new(nick, secret, optionalFields is [var mail] ? mail : "");
    }
}
