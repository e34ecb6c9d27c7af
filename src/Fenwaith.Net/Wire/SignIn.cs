using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// What a client signs in with. Its secret opens the line and is never sent; the values follow on the sealed line,
/// and the server never logs them.
/// </summary>
public sealed class SignIn
{
    public const string VersionField = "ver1", UserField = "user1";

    /// <summary>Begins the names of hosts, which no account can have.</summary>
    private const string HostMark = "host ";

    private SignIn(string login, byte[] secret, IReadOnlyDictionary<string, string> values)
    {
        Login = login;
        Secret = secret;
        Values = values;
    }

    /// <summary>Whose secret it is. Everybody on the way hears it, so it is a player's name only where there are no accounts.</summary>
    public string Login { get; }

    /// <summary>What the server has for this login too. Empty for a server that lets in anybody.</summary>
    public byte[] Secret { get; }

    public IReadOnlyDictionary<string, string> Values { get; }

    /// <summary>A value, or "" when it is missing.</summary>
    public string this[string field] => Values.GetValueOrDefault(field, "");

    /// <summary>A player.</summary>
    /// <param name="secret">None for a server that lets in anybody.</param>
    public static SignIn Player(string version, string nick, MachineSecret? secret = null)
    {
        var values = new Dictionary<string, string> { [VersionField] = version, [UserField] = nick };
        return new(secret?.Name ?? nick, secret?.RoomKey ?? [], values);
    }

    /// <summary>A host of computer players. It has no account; its name only has to stay the same for as long as it runs.</summary>
    public static SignIn Host(string key, string name) => new(HostMark + name, SecretOf(key), ImmutableDictionary<string, string>.Empty);

    /// <summary>What a host's key is on the line.</summary>
    public static byte[] SecretOf(string hostKey) => HMACSHA256.HashData(Encoding.UTF8.GetBytes(hostKey), "rooms"u8);

    /// <summary>What has arrived from somebody who has shown that the login is his.</summary>
    internal static SignIn Of(string login, Dictionary<string, string> values) => new(login, [], values);

    internal static bool IsHost(string login) => login.StartsWith(HostMark, StringComparison.Ordinal);
}
