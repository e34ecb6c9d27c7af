using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// What a client signs in to the room server with. The secret encrypts the connection and is never sent. The values are sent over the
/// encrypted connection, and the server never logs them.
/// </summary>
public sealed class SignIn
{
    public const string VersionField = "ver1", UserField = "user1";

    /// <summary>Prefix of the logins of bot hosts. No account can have such a name.</summary>
    private const string HostPrefix = "host ";

    private SignIn(string login, byte[] secret, IReadOnlyDictionary<string, string> values)
    {
        Login = login;
        Secret = secret;
        Values = values;
    }

    /// <summary>
    /// Tells the server which secret to use. It is sent unencrypted, so it is the player's name only on servers without accounts.
    /// </summary>
    public string Login { get; }

    /// <summary>The key that the server also has for this login. Empty for a server that lets anybody in.</summary>
    public byte[] Secret { get; }

    public IReadOnlyDictionary<string, string> Values { get; }

    /// <summary>A value, or "" when it is missing.</summary>
    public string this[string field] => Values.GetValueOrDefault(field, "");

    /// <summary>The sign-in of a player.</summary>
    /// <param name="secret">Null for a server that lets anybody in.</param>
    public static SignIn Player(string version, string nick, DeviceSecret? secret = null)
    {
        var values = new Dictionary<string, string> { [VersionField] = version, [UserField] = nick };
        return new(secret?.Name ?? nick, secret?.RoomKey ?? [], values);
    }

    /// <summary>
    /// The sign-in of a process that runs bots. It has no account; its name only has to stay the same for as long as it runs.
    /// </summary>
    public static SignIn Host(string key, string name) => new(HostPrefix + name, GetSecret(key), ImmutableDictionary<string, string>.Empty);

    /// <summary>The connection secret that is derived from the key of bot hosts.</summary>
    public static byte[] GetSecret(string hostKey) => HMACSHA256.HashData(Encoding.UTF8.GetBytes(hostKey), "rooms"u8);

    /// <summary>The sign-in that a server has received, from a client that has proved to know the login's secret.</summary>
    internal static SignIn Of(string login, Dictionary<string, string> values) => new(login, [], values);

    internal static bool IsHost(string login) => login.StartsWith(HostPrefix, StringComparison.Ordinal);
}
