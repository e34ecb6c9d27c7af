namespace Fenwaith.Net;

/// <summary>Where a region's server is.</summary>
public sealed record RegionServer(string Region, string Address, int Port);

/// <summary>What a client needs to connect.</summary>
public sealed record ConnectSettings
{
    /// <summary>Clients with different version texts never see each other's rooms.</summary>
    public required string Version { get; init; }

    /// <summary>The regions that may be used. Of several servers the one that answers first is taken.</summary>
    public required IReadOnlyList<RegionServer> Servers { get; init; }

    /// <summary>Who signs in; see <see cref="Net.SignIn"/>.</summary>
    public required SignIn SignIn { get; init; }

    /// <summary>Go on to the lobby whenever the client is connected and in no room.</summary>
    public bool AutoJoinLobby { get; init; }
}
