namespace Fenwaith.Net;

/// <summary>The credentials for the room server. The secret encrypts the connection and is never sent; the values are.</summary>
public sealed class SignIn
{
    public const string VersionField = "ver1", UserField = "user1";
    private const string BotHostPrefix = "host "; // prefix of the logins of bot hosts. No account can have such a name.

    private SignIn(string login, byte[] secret, IReadOnlyDictionary<string, string> values)
    {
        Login = login;
        Secret = secret;
        Values = values;
    }

    /// <summary>Tells the server which secret to use. Sent unencrypted, so only servers without accounts get the player's name.</summary>
    public string Login { get; }

    /// <summary>The key that client and server share for this login. Empty for a server that lets anybody in.</summary>
    public byte[] Secret { get; }

    public IReadOnlyDictionary<string, string> Values { get; }

    /// <summary>Returns a value, or an empty string if it is missing.</summary>
    public string this[string field] => Values.GetValueOrDefault(field, "");

    /// <param name="secret">The device's secret; null for a server that lets anybody in.</param>
    public static SignIn CreateForPlayer(string version, string nick, DeviceSecret? secret = null)
    {
        var values = new Dictionary<string, string> { [VersionField] = version, [UserField] = nick };
        return new(secret?.Name ?? nick, secret?.RoomServerKey ?? [], values);
    }

    /// <summary>The sign-in of a process that runs bots. It has no account, only a name that stays the same while it runs.</summary>
    public static SignIn CreateForBotHost(string key, string name) =>
        new(BotHostPrefix + name, GetBotHostSecret(key), ImmutableDictionary<string, string>.Empty);

    /// <summary>Derives the connection secret from the key of bot hosts.</summary>
    public static byte[] GetBotHostSecret(string hostKey) => HMACSHA256.HashData(Encoding.UTF8.GetBytes(hostKey), "rooms"u8);

    /// <summary>The sign-in from a client that has proved to the server that it knows the login's secret.</summary>
    internal static SignIn FromValues(string login, Dictionary<string, string> values) => new(login, [], values);

    internal static bool IsBotHost(string login) => login.StartsWith(BotHostPrefix, StringComparison.Ordinal);
}
