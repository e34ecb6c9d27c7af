namespace Fenwaith.Net;

/// <summary>A room as the server keeps it.</summary>
internal sealed class ServerRoom(string version, RoomSettings settings)
{
    private int _bytes;

    public string Version => version;
    public RoomSettings Settings => settings;
    public string Name => settings.Name;
    public Dictionary<string, Value> Properties { get; } = [];
    public List<Session> Members { get; } = [];

    /// <summary>In the order in which they were made, as later clients get them.</summary>
    public OrderedDictionary<int, RoomObject> Objects { get; } = [];

    public int LastActor { get; set; }

    public Session? Find(int actor) => Members.Find(member => member.Actor == actor);

    /// <summary>Whether there is a place for this client, not counting the one it had before it lost its connection.</summary>
    public bool HasPlace(Session? replaced) => settings.MaxPlayers == 0 || Members.Count - (replaced?.Room == this ? 1 : 0) < settings.MaxPlayers;

    /// <summary>Whether a random join that expects these values finds the room.</summary>
    public bool Matches(Dictionary<string, Value> expected)
    {
        foreach (var key in expected.Keys)
        {
            if (!settings.LobbyKeys.Contains(key)) return false;
        }
        return Holds(expected);
    }

    /// <summary>Whether every value is there just so.</summary>
    public bool Holds(Dictionary<string, Value> expected)
    {
        foreach (var (key, value) in expected)
        {
            if (!Properties.TryGetValue(key, out var held) || held != value) return false;
        }
        return true;
    }

    /// <summary>Writes the properties, unless they would outgrow the one message in which a new client gets them all.</summary>
    public bool TryWrite(Dictionary<string, Value> changes)
    {
        var (count, bytes) = (Properties.Count, _bytes);
        foreach (var (key, value) in changes)
        {
            if (Properties.TryGetValue(key, out var held)) bytes -= held.Size;
            else (count, bytes) = (count + 1, bytes + Wire.KeyLength);
            bytes += value.Size;
        }
        if (count > Wire.RoomProperties || bytes > Wire.MessageBytes) return false;
        _bytes = bytes;
        foreach (var (key, value) in changes) Properties[key] = value;
        return true;
    }
}
