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
    public bool IsWar => room.Properties.GetValueOrDefault(RoomKeys.IsWarKey).Int == 1;
    private BattleLevel Level => field ??= BattleLevel.GetById(IsWar ? -1 : room.Properties.GetValueOrDefault(RoomKeys.Level).Int);

    public bool IsOnList(string user) => Array.Exists(_participants, participant => participant.User == user);

    /// <summary>Whether a battle's room may be created with these properties.</summary>
    public static bool MayCreate(Dictionary<string, Value> properties)
    {
        foreach (var (key, value) in properties)
        {
            if (RoomKeys.FindRule(key, out _) is not { Writer: AllowedWriter.RoomCreator or AllowedWriter.WaitingClient } rule
                || !rule.IsValid(value)) return false;
            var isEmpty = value is { Int: 0, Double: 0, Text: "" };
            if (!isEmpty && rule is { Writer: AllowedWriter.WaitingClient, Name: not RoomKeys.IsReservedKey }) return false;
        }
        return true;
    }

    /// <summary>
    /// Clamps the announced times when bots may join and when the battle starts, because the sender's clock may be wrong.
    /// </summary>
    public static void ClampTimes(Dictionary<string, Value> changes, double now)
    {
        if (changes.TryGetValue(RoomKeys.BotsJoinAt, out var botTime))
            changes[RoomKeys.BotsJoinAt] = Math.Clamp(botTime.Double, now, now + BattleStart.BotDelaySeconds);
        if (changes.TryGetValue(RoomKeys.StartsAt, out var startTime))
            changes[RoomKeys.StartsAt] = Math.Clamp(startTime.Double, now + MinCountdownSeconds, now + RoomKeys.CountdownSeconds);
    }

    /// <summary>
    /// Whether a client may write all of these properties. If they start the battle, this also adds properties that tell which client
    /// creates which vehicle.
    /// </summary>
    public bool MayWrite(ClientSession writer, Dictionary<string, Value> changes, double now)
    {
        var startingList = HasBegun ? "" : changes.GetValueOrDefault(RoomKeys.StartingList).Text;
        var isBattleStart = startingList != "";
        // A user may be in the room twice under the same name, but only gets one slot in the battle.
        if (isBattleStart)
            changes[RoomKeys.StartingList] = startingList = string.Join(Separator.Line, startingList.Split(Separator.Line).Distinct());
        _nextParticipants = isBattleStart ? FindParticipants(writer, startingList, now) : [];
        if (isBattleStart && _nextParticipants.Length == 0) return false;
        foreach (var (key, value) in changes)
        {
            if (RoomKeys.FindRule(key, out var vehicleNumber) is not { } rule || !rule.IsValid(value)) return false;
            if (rule.Mutability == Mutability.WriteOnce && HasOtherValue(key, value)) return false;
            var isAllowed = rule.Writer switch
            {
                AllowedWriter.WaitingClient => !HasBegun && MayWriteBeforeBattle(writer, rule.Name, key, value, changes, now),
                AllowedWriter.Participant when isBattleStart => IsInitialValue(rule.Name, value),
                AllowedWriter.Participant => IsOnList(writer.User!) && MayWriteInBattle(writer, rule.Name, value, changes, now),
                AllowedWriter.Driver when rule.Name == RoomKeys.WreckPosition =>
                    MayWriteWreckPosition(writer, FindParticipant(vehicleNumber)),
                AllowedWriter.Driver when IsDriver(writer, FindParticipant(vehicleNumber)) => true,
                AllowedWriter.Driver when rule.Name == RoomKeys.IsBurningKey && value.Text == RoomKeys.Yes =>
                    MaySetOnFire(writer, FindParticipant(vehicleNumber), now),
                _ => false,
            };
            if (!isAllowed) return false;
        }
        if (isBattleStart && !_initialKeys.All(changes.ContainsKey)) return false;
        foreach (var participant in _nextParticipants)
            changes[RoomKeys.GetVehicleKey(participant.Number, RoomKeys.SpawnedBy)] = participant.PlayerId;
        return true;
    }

    /// <summary>Whether the property already has a different value. An empty string counts as no value.</summary>
    private bool HasOtherValue(string key, Value value) =>
        room.Properties.TryGetValue(key, out var currentValue) && currentValue != value
            && currentValue is not { Kind: ValueKind.Text, Text: "" };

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
        _haveSlotsBeenReserved |= changes.GetValueOrDefault(RoomKeys.IsReservedKey).Int != 0;
        return ApplyReportedDamage(changes, now);
    }

    private Participant? FindParticipant(int number) => number > 0 && number <= _participants.Length ? _participants[number - 1] : null;

    /// <summary>Whether the client drives the vehicle, or created it and may therefore take it back at any time.</summary>
    private static bool IsDriver(ClientSession session, Participant? participant) =>
        participant?.Vehicle is { } vehicle && (vehicle.OwnerId == session.PlayerId || vehicle.Creator == session.User);
}
