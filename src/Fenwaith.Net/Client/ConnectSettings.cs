namespace Fenwaith.Net;

/// <summary>The address of a region's server.</summary>
public sealed record RegionServer(string Region, string Address, int Port);

/// <summary>The settings with which a client connects.</summary>
public sealed record ConnectSettings
{
    /// <summary>The client's version. Clients of different versions never see each other's rooms.</summary>
    public required string Version { get; init; }

    /// <summary>The servers of all allowed regions. The client uses the one that answers first.</summary>
    public required IReadOnlyList<RegionServer> Servers { get; init; }

    /// <summary>The player's or bot host's sign-in; see <see cref="Net.SignIn"/>.</summary>
    public required SignIn SignIn { get; init; }

    /// <summary>Whether to join the lobby automatically whenever the client is connected and in no room.</summary>
    public bool AutoJoinLobby { get; init; }
}
