using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Names the fields of a request to sign in, and creates the reply to a device that is signed in.</summary>
internal readonly record struct LoginRequest(EndpointRequest Request)
{
    public string GameVersion => Request["ver"];

    /// <summary>The player's name, or an empty string if the player signs in with another service.</summary>
    public string Nick => Request["ni"];

    /// <summary>The password that the player has typed, or the secret that the device got when it signed in before.</summary>
    public string? Password => Request.FindValue("psw");

    /// <summary>The nick, encrypted with the device's secret. This proves that the device is signed in.</summary>
    public string? EncryptedNick => Request.GetRawValue("nickcrypt");

    /// <summary>The name of the device's sign-in, which isn't secret.</summary>
    public string Name => Request["sid"];
    public bool HasName => Request.FindValue("sid") is { Length: > 0 };

    /// <summary>The secret text that the game has created for the sign-in at another service. It is sent in place of the name.</summary>
    public string ServiceSecret => Request["sid"];
    public int ServiceKind => Request.GetInteger("acty");

    public static EndpointReply CreateReply(Account account, DeviceSecret secret) =>
        $"{Replies.Info} {account.Nick} {secret.Text} {account.Mail}".TrimEnd();
}
