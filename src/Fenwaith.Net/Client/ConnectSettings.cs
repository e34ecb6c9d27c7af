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

/// <summary>What a new room is like.</summary>
public sealed record RoomSettings
{
    /// <summary>Unique among the clients of one version; the server makes one when it is empty.</summary>
    public string Name { get; init; } = "";

    /// <summary>Random joins can find it.</summary>
    public bool IsVisible { get; init; } = true;

    /// <summary>Anyone may join.</summary>
    public bool IsOpen { get; init; } = true;

    /// <summary>0 is no limit.</summary>
    public int MaxPlayers { get; init; }

    /// <summary>Objects stay when the player who made them leaves.</summary>
    public bool KeepsObjects { get; init; } = true;

    public Dictionary<string, Value> Properties { get; init; } = [];

    /// <summary>The property keys that a random join can ask for.</summary>
    public IReadOnlyList<string> LobbyKeys { get; init; } = [];
}
