namespace Fenwaith.Net;

/// <summary>What a new room is like.</summary>
public sealed record RoomSettings
{
    /// <summary>Unique among the clients of one version; the server makes one when it is empty.</summary>
    public string Name { get; init; } = "";

    /// <summary>Random joins can find it.</summary>
    public bool IsVisible { get; init; } = true;

    /// <summary>Anyone may join.</summary>
    public bool IsOpen { get; init; } = true;

    /// <summary>0 takes as many as a room may have: <see cref="Wire.RoomPlayers"/>.</summary>
    public int MaxPlayers { get; init; }

    /// <summary>Objects stay when the player who made them leaves.</summary>
    public bool KeepsObjects { get; init; } = true;

    public Dictionary<string, Value> Properties { get; init; } = [];

    /// <summary>The property keys that a random join can ask for.</summary>
    public IReadOnlyList<string> LobbyKeys { get; init; } = [];
}
