using System.Text;

namespace Fenwaith.Net;

/// <summary>The server's record of a room.</summary>
internal sealed class ServerRoom(string version, RoomSettings settings, bool isForBattle)
{
    private readonly Dictionary<string, string> _writers = [];
    private readonly Dictionary<string, int> _writtenBytes = [];
    private int _totalBytes;

    public string Version => version;
    public RoomSettings Settings => settings;
    public string Name => settings.Name;
    public Dictionary<string, Value> Properties { get; } = [];
    public List<Session> Members { get; } = [];

    /// <summary>The room's objects in order of their creation. Clients that join later receive them in this order.</summary>
    public OrderedDictionary<int, RoomObject> Objects { get; } = [];

    public int LastActor { get; set; }

    /// <summary>Whether objects stay when their driver leaves. In battles, they always stay.</summary>
    public bool KeepsObjects => isForBattle || settings.KeepsObjects;

    /// <summary>Checks what players do in a battle; null for chat rooms.</summary>
    public Referee? Referee => field ??= isForBattle ? new(this) : null;

    /// <summary>When the last member left.</summary>
    public double EmptySince { get; set; }

    /// <summary>Whether a player has reserved the free places for their platoon.</summary>
    public bool IsClosed => Properties.GetValueOrDefault(RoomKeys.IsClosed).Int != 0;

    /// <summary>
    /// Whether the room stays open while it is empty, because its creator is fetching a teammate. Other players may already join.
    /// </summary>
    public bool IsKept { get; set; }

    /// <summary>
    /// Whether random joins can find the room. It must be for a battle that hasn't begun, and have the full number of places. Clan wars are
    /// excluded, because the clans choose their players, and so are chat rooms, where nobody checks what players write.
    /// </summary>
    public bool IsSearchable => settings is { IsVisible: true, IsOpen: true, MaxPlayers: >= RoomKeys.Players }
        && Referee is { HasBegun: false, IsWar: false } && (Members.Count > 0 || IsKept) && !IsClosed;

    public Session? Find(int actor) => Members.Find(member => member.Actor == actor);

    /// <summary>Whether there is a free place for this client. The place of its own lost connection counts as free.</summary>
    public bool HasPlace(Session? replaced) =>
        Members.Count - (replaced?.Room == this ? 1 : 0) < settings.MaxPlayers;

    public bool HasPlaceForObject(string maker) =>
        Objects.Count < Wire.MaxRoomObjects
        && Objects.Values.Count(made => made.Creator == maker) < Wire.MaxPlayerObjects;

    /// <summary>Whether a random join that asks for these property values can find the room.</summary>
    public bool Matches(Dictionary<string, Value> expected)
    {
        foreach (var key in expected.Keys)
        {
            if (!settings.LobbyKeys.Contains(key)) return false;
        }
        return HasValues(expected);
    }

    /// <summary>Whether the properties have exactly these values.</summary>
    public bool HasValues(Dictionary<string, Value> expected)
    {
        foreach (var (key, value) in expected)
        {
            if (!Properties.TryGetValue(key, out var held) || held != value) return false;
        }
        return true;
    }

    /// <summary>
    /// Writes the properties, unless the user or the room would exceed its limit. Overwritten values no longer count towards the limit of
    /// the user who wrote them.
    /// </summary>
    public bool TryWrite(string user, Dictionary<string, Value> changes)
    {
        var (own, all) = (_writtenBytes.GetValueOrDefault(user), _totalBytes);
        foreach (var (key, value) in changes)
        {
            var (before, after) = (SizeOf(key), SizeOf(key, value));
            if (_writers.GetValueOrDefault(key) == user) own -= before;
            own += after;
            all += after - before;
        }
        if (own > Wire.MaxPlayerBytes || all > Wire.MaxRoomBytes) return false;
        foreach (var (key, value) in changes)
        {
            if (_writers.TryGetValue(key, out var writer)) _writtenBytes[writer] -= SizeOf(key);
            Properties[key] = value;
            _writers[key] = user;
        }
        _writtenBytes[user] = own;
        _totalBytes = all;
        return true;
    }

    private int SizeOf(string key) => Properties.TryGetValue(key, out var value) ? SizeOf(key, value) : 0;
    private static int SizeOf(string key, Value value) => 2 + Encoding.UTF8.GetByteCount(key) + value.Size;
}
