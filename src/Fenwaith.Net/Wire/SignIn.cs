namespace Fenwaith.Net;

/// <summary>What a client signs in with. The server hands the values to its account check and never logs them.</summary>
public sealed class SignIn
{
    public const string VersionField = "ver1", UserField = "user1", CipherField = "crc1", HostKeyField = "host";

    private SignIn(Dictionary<string, string> values) => Values = values;

    public IReadOnlyDictionary<string, string> Values { get; }

    /// <summary>The user's name, as the account knows it.</summary>
    public string User => this[UserField];

    /// <summary>A value, or "" when it is missing.</summary>
    public string this[string field] => Values.GetValueOrDefault(field, "");

    /// <summary>A player.</summary>
    /// <param name="cipher">The nick, enciphered with the account key.</param>
    public static SignIn Player(string version, string nick, string cipher) => new(new() { [VersionField] = version, [UserField] = nick, [CipherField] = cipher });

    /// <summary>A host of computer players. It has no account; its name only has to stay the same for as long as it runs.</summary>
    public static SignIn Host(string key, string name) => new(new() { [HostKeyField] = key, [UserField] = name });

    internal static SignIn Of(Dictionary<string, string> values) => new(values);
}
