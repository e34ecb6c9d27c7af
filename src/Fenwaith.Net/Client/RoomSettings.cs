namespace Fenwaith.Net;

/// <summary>The settings of a new room.</summary>
public sealed record RoomSettings
{
    /// <summary>Unique among the clients of one version. If it is empty, the server picks a name.</summary>
    public string Name { get; init; } = "";

    /// <summary>Whether random joins can find the room.</summary>
    public bool IsVisible { get; init; } = true;

    /// <summary>Whether anyone may join.</summary>
    public bool IsOpen { get; init; } = true;

    /// <summary>0 allows as many as a room may have: <see cref="Wire.MaxRoomPlayers"/>.</summary>
    public int MaxPlayers { get; init; }

    /// <summary>Whether objects stay when the player who created them leaves.</summary>
    public bool KeepsObjects { get; init; } = true;

    public Dictionary<string, Value> Properties { get; init; } = [];

    /// <summary>The keys of the properties that a random join can search for.</summary>
    public IReadOnlyList<string> LobbyKeys { get; init; } = [];
}
