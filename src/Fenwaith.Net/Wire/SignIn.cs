using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>What a client signs in with. Its secret opens the line and is never sent; the values follow on the sealed line, and the server never logs them.</summary>
public sealed class SignIn
{
    public const string VersionField = "ver1", UserField = "user1";

    /// <summary>Begins the names of hosts, which no account can have.</summary>
    private const string HostMark = "host ";

    private SignIn(string user, byte[] secret, Dictionary<string, string> values)
    {
        values[UserField] = user;
        (Secret, Values) = (secret, values);
    }

    public IReadOnlyDictionary<string, string> Values { get; }

    /// <summary>The user's name, as the account knows it.</summary>
    public string User => this[UserField];

    /// <summary>What the server has for this user too. Empty for a server that lets in anybody.</summary>
    public byte[] Secret { get; }

    /// <summary>A value, or "" when it is missing.</summary>
    public string this[string field] => Values.GetValueOrDefault(field, "");

    /// <summary>A player.</summary>
    public static SignIn Player(string version, string nick, byte[] secret) => new(nick, secret, new() { [VersionField] = version });

    /// <summary>A host of computer players. It has no account; its name only has to stay the same for as long as it runs.</summary>
    public static SignIn Host(string key, string name) => new(HostMark + name, SecretOf(key), []);

    /// <summary>What a password or a host's key is on the line.</summary>
    public static byte[] SecretOf(string password) => HMACSHA256.HashData(Encoding.UTF8.GetBytes(password), "rooms"u8);

    /// <summary>What has arrived from a user who has shown that he is it.</summary>
    internal static SignIn Of(string user, Dictionary<string, string> values) => new(user, [], values);

    internal static bool IsHost(string user) => user.StartsWith(HostMark, StringComparison.Ordinal);
}
