namespace Fenwaith.Server;

/// <summary>Where a server listens, and where it keeps what it knows.</summary>
public sealed record HostSettings
{
    /// <summary>The default is reached from this machine alone.</summary>
    public string Address { get; init; } = "127.0.0.1";

    /// <summary>The same number for rooms (UDP) and requests (TCP); 0 takes a free one.</summary>
    public int Port { get; init; }

    /// <summary>For the server's own files.</summary>
    public required string Folder { get; init; }

    /// <summary>How to reach a database that other servers share; without it there is a file in the folder.</summary>
    public string Database { get; init; } = "";

    /// <summary>The file of the certificate that other machines are shown; without it the server makes one of its own.</summary>
    public string Certificate { get; init; } = "";

    /// <summary>Other machines may send requests that are not enciphered, because a proxy in front has deciphered them.</summary>
    public bool IsPlain { get; init; }

    /// <summary>What hosts of computer players sign in with; without one there are none.</summary>
    public string HostKey { get; init; } = "";

    /// <summary>Services whose accounts open accounts here, by the kind that games count them as.</summary>
    public IReadOnlyDictionary<int, SignInSettings> Services { get; init; } = ImmutableDictionary<int, SignInSettings>.Empty;

    /// <summary>What players call this server when a proxy stands in front, whose certificate it doesn't know.</summary>
    public string PublicName { get; init; } = "";

    /// <summary>
    /// Anybody may enter a room under any name. For a server inside a game,
    /// which has one guest and must not wait for his account.
    /// </summary>
    public bool BelievesGuests { get; init; }

    /// <summary>What time it is, for all that comes with a season or after a wait.</summary>
    public TimeProvider Calendar { get; init; } = TimeProvider.System;

    public Action<string> Log { get; init; } = static _ => { };
}
