namespace Fenwaith.Net;

/// <summary>
/// The server's own view of a battle, from the first one who waits for it to its result:
/// who is on the starting list, who drives what, and what is left of each vehicle. By it the server judges what players say.
/// It knows no map; what only the land can tell, the games check themselves.
/// </summary>
internal sealed partial class Referee(ServerRoom room)
{
    /// <summary>By their numbers; and those of a list that may come into force.</summary>
    private Seat[] _seats = [], _next = [];
    private double _begunAt;

    public bool HasBegun => _seats.Length > 0;

    /// <summary>In a war sides and vehicles are as the clans have agreed.</summary>
    public bool IsWar => room.Properties.GetValueOrDefault(RoomKeys.IsWar).Int == 1;
    private BattleLevel Level => field ??= BattleLevel.Of(IsWar ? -1 : room.Properties.GetValueOrDefault(RoomKeys.Level).Int);

    public bool IsOnList(string user) => Array.Exists(_seats, seat => seat.User == user);

    /// <summary>What a new room may hold.</summary>
    public static bool MayBegin(Dictionary<string, Value> properties)
    {
        foreach (var (key, value) in properties)
        {
            if (RoomKeys.Find(key, out _) is not { Writer: KeyWriter.Maker or KeyWriter.Waiting } row || !row.Fits(value)) return false;
            var isEmpty = value is { Int: 0, Double: 0, Text: "" };
            if (!isEmpty && row is { Writer: KeyWriter.Waiting, Name: not RoomKeys.IsClosed }) return false;
        }
        return true;
    }

    /// <summary>What players have agreed to wait for is never far away, whatever the time is on the machine that tells it.</summary>
    public static void SetClocks(Dictionary<string, Value> changes, double now)
    {
        if (changes.TryGetValue(RoomKeys.BotsComeAt, out var bots))
            changes[RoomKeys.BotsComeAt] = Math.Clamp(bots.Double, now, now + BattleStart.SecondsToBots);
        if (changes.TryGetValue(RoomKeys.StartsAt, out var start))
            changes[RoomKeys.StartsAt] = Math.Clamp(start.Double, now + LeastToStart, now + RoomKeys.SecondsToStart);
    }

    /// <summary>Whether the room may take over all of these. To a starting list it adds who brings whom.</summary>
    public bool MayWrite(Session writer, Dictionary<string, Value> changes, double now)
    {
        var list = HasBegun ? "" : changes.GetValueOrDefault(RoomKeys.StartingList).Text;
        var isStart = list != "";
        // Somebody may be here twice under one name: he has one place, or no list would ever do.
        if (isStart) changes[RoomKeys.StartingList] = list = string.Join(Separator.Line, list.Split(Separator.Line).Distinct());
        _next = isStart ? FindSeats(writer, list, now) : [];
        if (isStart && _next.Length == 0) return false;
        foreach (var (key, value) in changes)
        {
            if (RoomKeys.Find(key, out var vehicle) is not { } row || !row.Fits(value)) return false;
            if (row.Later == KeyChange.Nothing && HoldsAnother(key, value)) return false;
            var may = row.Writer switch
            {
                KeyWriter.Waiting => !HasBegun && MayPrepare(writer, row.Name, key, value, changes, now),
                KeyWriter.Fighter when isStart => IsBeginning(row.Name, value),
                KeyWriter.Fighter => IsOnList(writer.User!) && MayDecide(writer, row.Name, value, changes, now),
                KeyWriter.Driver when row.Name == RoomKeys.Rest => MaySayWhereItRests(writer, Find(vehicle)),
                KeyWriter.Driver when IsDriver(writer, Find(vehicle)) => true,
                KeyWriter.Driver when row.Name == RoomKeys.Burns && value.Text == RoomKeys.Yes => MaySetOnFire(writer, Find(vehicle), now),
                _ => false,
            };
            if (!may) return false;
        }
        if (isStart && !_beginning.All(changes.ContainsKey)) return false;
        foreach (var seat in _next) changes[RoomKeys.Of(seat.Number, RoomKeys.BroughtBy)] = seat.Actor;
        return true;
    }

    /// <summary>An empty text only keeps the place for one.</summary>
    private bool HoldsAnother(string key, Value value) =>
        room.Properties.TryGetValue(key, out var held) && held != value && held is not { Kind: ValueKind.Text, Text: "" };

    /// <summary>The room has taken them over.</summary>
    /// <returns>What else has changed by that.</returns>
    public Dictionary<string, Value>? Follow(Dictionary<string, Value> changes, double now)
    {
        if (_next.Length > 0)
        {
            _seats = _next;
            _begunAt = now;
            _next = [];
        }
        _hasBeenClosed |= changes.GetValueOrDefault(RoomKeys.IsClosed).Int != 0;
        return TakeHarm(changes, now);
    }

    private Seat? Find(int number) => number > 0 && number <= _seats.Length ? _seats[number - 1] : null;

    /// <summary>Whoever has made it may have it back at any time.</summary>
    private static bool IsDriver(Session session, Seat? seat) =>
        seat?.Vehicle is { } vehicle && (vehicle.Owner == session.Actor || vehicle.Maker == session.User);
}
