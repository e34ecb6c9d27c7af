namespace Fenwaith.Net;

/// <summary>What a room server needs from its host.</summary>
public sealed record ServerSettings
{
    public required IAccounts Accounts { get; init; }

    /// <summary>The key that bot hosts sign in with. Without a key, no host can connect.</summary>
    public string HostKey { get; init; } = "";

    /// <summary>Generates a name for each room whose creator hasn't named it.</summary>
    public Func<string> GenerateRoomName { get; init; } = static () => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));

    public Action<string> Log { get; init; } = static _ => { };
}
