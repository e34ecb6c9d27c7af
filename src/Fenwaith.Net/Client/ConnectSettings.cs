namespace Fenwaith.Net;

public sealed record RegionServer(string Region, string Address, int Port);

public sealed record ConnectSettings
{
    /// <summary>The client's version. Clients of different versions never see each other's rooms.</summary>
    public required string Version { get; init; }

    /// <summary>The servers of all allowed regions. The client uses whichever responds first.</summary>
    public required IReadOnlyList<RegionServer> Servers { get; init; }
    public required SignIn SignIn { get; init; }

    /// <summary>Whether to join the lobby automatically whenever the client is connected but not in a room.</summary>
    public bool AutoJoinLobby { get; init; }
}
