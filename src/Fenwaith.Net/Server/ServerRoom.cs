using System.Text;

namespace Fenwaith.Net;

/// <summary>A room as the server keeps it.</summary>
internal sealed class ServerRoom(string version, RoomSettings settings, bool isForBattle)
{
    private readonly Dictionary<string, string> _writers = [];
    private readonly Dictionary<string, int> _written = [];
    private int _bytes;

    public string Version => version;
    public RoomSettings Settings => settings;
    public string Name => settings.Name;
    public Dictionary<string, Value> Properties { get; } = [];
    public List<Session> Members { get; } = [];

    /// <summary>In the order in which they were made, as later clients get them.</summary>
    public OrderedDictionary<int, RoomObject> Objects { get; } = [];

    public int LastActor { get; set; }

    /// <summary>Objects stay when whoever drives them leaves. In battles they always do.</summary>
    public bool KeepsObjects => isForBattle || settings.KeepsObjects;

    /// <summary>What players wait for or fight here; none where they only talk.</summary>
    public Referee? Referee => field ??= isForBattle ? new(this) : null;

    /// <summary>When the last member left.</summary>
    public double EmptySince { get; set; }

    /// <summary>Somebody keeps places for his platoon.</summary>
    public bool IsClosed => Properties.GetValueOrDefault(RoomKeys.IsClosed).Int != 0;

    /// <summary>Whoever has made it fetches his mate. It waits for the two while nobody is in it, and others may come already.</summary>
    public bool IsKept { get; set; }

    /// <summary>
    /// Searches may lead here. They are for a battle with places for everybody, and for no war, whose sides are made otherwise.
    /// In a room that is for no battle nobody watches what players write.
    /// </summary>
    public bool IsOffered => settings is { IsVisible: true, IsOpen: true, MaxPlayers: >= RoomKeys.Players }
        && Referee is { HasBegun: false, IsWar: false } && (Members.Count > 0 || IsKept) && !IsClosed;

    public Session? Find(int actor) => Members.Find(member => member.Actor == actor);

    /// <summary>Whether there is a place for this client, not counting the one it had before it lost its connection.</summary>
    public bool HasPlace(Session? replaced) => Members.Count - (replaced?.Room == this ? 1 : 0) < settings.MaxPlayers;

    public bool HasPlaceForObject(string maker) =>
        Objects.Count < Wire.RoomObjects && Objects.Values.Count(made => made.Maker == maker) < Wire.PlayerObjects;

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

    /// <summary>
    /// Writes the properties, unless too much in the room would be from that user.
    /// What is written over no longer counts for its writer.
    /// </summary>
    public bool TryWrite(string user, Dictionary<string, Value> changes)
    {
        var (own, all) = (_written.GetValueOrDefault(user), _bytes);
        foreach (var (key, value) in changes)
        {
            var (before, after) = (SizeOf(key), SizeOf(key, value));
            if (_writers.GetValueOrDefault(key) == user) own -= before;
            own += after;
            all += after - before;
        }
        if (own > Wire.PlayerBytes || all > Wire.RoomBytes) return false;
        foreach (var (key, value) in changes)
        {
            if (_writers.TryGetValue(key, out var writer)) _written[writer] -= SizeOf(key);
            Properties[key] = value;
            _writers[key] = user;
        }
        _written[user] = own;
        _bytes = all;
        return true;
    }

    private int SizeOf(string key) => Properties.TryGetValue(key, out var value) ? SizeOf(key, value) : 0;
    private static int SizeOf(string key, Value value) => 2 + Encoding.UTF8.GetByteCount(key) + value.Size;
}
