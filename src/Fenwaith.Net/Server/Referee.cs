namespace Fenwaith.Net;

/// <summary>
/// The server's own record of a battle, from the first waiting player to the result: who takes part, who drives which vehicle, and how many
/// hit points each vehicle has left. The server uses it to verify what clients report. It doesn't know the terrain, so only clients
/// check positions.
/// </summary>
internal sealed partial class Referee(ServerRoom room)
{
    /// <summary>The participants in order of their numbers.</summary>
    private Participant[] _participants = [];

    /// <summary>The participants of a starting list that hasn't taken effect yet.</summary>
    private Participant[] _nextParticipants = [];
    private double _beganAt;

    public bool HasBegun => _participants.Length > 0;

    /// <summary>Whether this is a clan war, whose sides and vehicles the clans have agreed on.</summary>
    public bool IsWar => room.Properties.GetValueOrDefault(RoomKeys.IsWar).Int == 1;
    private BattleLevel Level => field ??= BattleLevel.Of(IsWar ? -1 : room.Properties.GetValueOrDefault(RoomKeys.Level).Int);

    public bool IsOnList(string user) => Array.Exists(_participants, seat => seat.User == user);

    /// <summary>Whether a battle's room may be created with these properties.</summary>
    public static bool MayCreate(Dictionary<string, Value> properties)
    {
        foreach (var (key, value) in properties)
        {
            if (RoomKeys.Find(key, out _) is not { Writer: KeyWriter.Maker or KeyWriter.Waiting } row
                || !row.IsValid(value)) return false;
            var isEmpty = value is { Int: 0, Double: 0, Text: "" };
            if (!isEmpty && row is { Writer: KeyWriter.Waiting, Name: not RoomKeys.IsClosed }) return false;
        }
        return true;
    }

    /// <summary>
    /// Clamps the announced times when bots may join and when the battle starts, because the sender's clock may be wrong.
    /// </summary>
    public static void ClampTimes(Dictionary<string, Value> changes, double now)
    {
        if (changes.TryGetValue(RoomKeys.BotsComeAt, out var bots))
            changes[RoomKeys.BotsComeAt] = Math.Clamp(bots.Double, now, now + BattleStart.SecondsToBots);
        if (changes.TryGetValue(RoomKeys.StartsAt, out var start))
            changes[RoomKeys.StartsAt] = Math.Clamp(start.Double, now + MinCountdownSeconds, now + RoomKeys.SecondsToStart);
    }

    /// <summary>
    /// Whether a client may write all of these properties. If they contain a starting list, the method also adds which client creates which
    /// vehicle.
    /// </summary>
    public bool MayWrite(Session writer, Dictionary<string, Value> changes, double now)
    {
        var list = HasBegun ? "" : changes.GetValueOrDefault(RoomKeys.StartingList).Text;
        var isStart = list != "";
        // A user may be in the room twice under the same name, but only gets one place in the battle.
        if (isStart)
            changes[RoomKeys.StartingList] = list = string.Join(Separator.Line, list.Split(Separator.Line).Distinct());
        _nextParticipants = isStart ? FindParticipants(writer, list, now) : [];
        if (isStart && _nextParticipants.Length == 0) return false;
        foreach (var (key, value) in changes)
        {
            if (RoomKeys.Find(key, out var vehicle) is not { } row || !row.IsValid(value)) return false;
            if (row.Later == KeyChange.WriteOnce && HasOtherValue(key, value)) return false;
            var may = row.Writer switch
            {
                KeyWriter.Waiting => !HasBegun && MayWriteBeforeBattle(writer, row.Name, key, value, changes, now),
                KeyWriter.Fighter when isStart => IsInitialValue(row.Name, value),
                KeyWriter.Fighter => IsOnList(writer.User!) && MayWriteInBattle(writer, row.Name, value, changes, now),
                KeyWriter.Driver when row.Name == RoomKeys.Rest =>
                    MayWriteWreckPosition(writer, FindParticipant(vehicle)),
                KeyWriter.Driver when IsDriver(writer, FindParticipant(vehicle)) => true,
                KeyWriter.Driver when row.Name == RoomKeys.Burns && value.Text == RoomKeys.Yes =>
                    MaySetOnFire(writer, FindParticipant(vehicle), now),
                _ => false,
            };
            if (!may) return false;
        }
        if (isStart && !_initialKeys.All(changes.ContainsKey)) return false;
        foreach (var seat in _nextParticipants)
            changes[RoomKeys.ForVehicle(seat.Number, RoomKeys.SpawnedBy)] = seat.Actor;
        return true;
    }

    /// <summary>Whether the property already has a different value. An empty text counts as no value.</summary>
    private bool HasOtherValue(string key, Value value) =>
        room.Properties.TryGetValue(key, out var held) && held != value
            && held is not { Kind: ValueKind.Text, Text: "" };

    /// <summary>Updates the battle after these room properties have changed.</summary>
    /// <returns>Other properties that changed as a result; null if there are none.</returns>
    public Dictionary<string, Value>? OnPropertiesChanged(Dictionary<string, Value> changes, double now)
    {
        if (_nextParticipants.Length > 0)
        {
            _participants = _nextParticipants;
            _beganAt = now;
            _nextParticipants = [];
        }
        _hasBeenClosed |= changes.GetValueOrDefault(RoomKeys.IsClosed).Int != 0;
        return ApplyReportedDamage(changes, now);
    }

    private Participant? FindParticipant(int number) => number > 0 && number <= _participants.Length ? _participants[number - 1] : null;

    /// <summary>Whether the client drives the vehicle, or created it and may therefore take it back at any time.</summary>
    private static bool IsDriver(Session session, Participant? seat) =>
        seat?.Vehicle is { } vehicle && (vehicle.Owner == session.Actor || vehicle.Creator == session.User);
}
