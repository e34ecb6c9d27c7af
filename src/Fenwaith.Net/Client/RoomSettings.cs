namespace Fenwaith.Net;

public sealed record RoomSettings
{
    /// <summary>The room's name, unique among the clients of one version. If it is empty, the server generates one.</summary>
    public string Name { get; init; } = "";
    public bool IsVisible { get; init; } = true;
    public bool IsOpen { get; init; } = true;

    /// <summary>The player limit. 0 means the highest possible one, <see cref="Protocol.MaxRoomPlayers"/>.</summary>
    public int MaxPlayers { get; init; }

    /// <summary>Whether objects stay when the player who controls them leaves. In battles, they always stay.</summary>
    public bool KeepsObjects { get; init; } = true;

    public Dictionary<string, Value> Properties { get; init; } = [];

    /// <summary>Keys of the properties that random joins can filter by.</summary>
    public IReadOnlyList<string> LobbyKeys { get; init; } = [];

    internal static RoomSettings Read(ref WireReader reader) => new()
    {
        Name = reader.ReadText(Protocol.MaxNameBytes),
        IsVisible = reader.ReadBool(),
        IsOpen = reader.ReadBool(),
        MaxPlayers = reader.ReadInt(),
        KeepsObjects = reader.ReadBool(),
        LobbyKeys = reader.ReadKeys(),
        Properties = reader.ReadProperties(),
    };

    internal void Write(WireWriter record)
    {
        record.WriteText(Name);
        record.WriteBool(IsVisible);
        record.WriteBool(IsOpen);
        record.WriteInt(MaxPlayers);
        record.WriteBool(KeepsObjects);
        record.WriteKeys(LobbyKeys);
        record.WriteProperties(Properties);
    }
}
