using System.Security.Cryptography;

namespace Fenwaith.Net;

public sealed record ServerSettings
{
    public required IAccounts Accounts { get; init; }

    /// <summary>What hosts of computer players sign in with; without one there are none.</summary>
    public string HostKey { get; init; } = "";

    /// <summary>Names the rooms that nobody has named, each differently.</summary>
    public Func<string> DrawRoomName { get; init; } = static () => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));

    public Action<string> Log { get; init; } = static _ => { };
}
