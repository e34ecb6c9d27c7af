namespace Fenwaith.Net;

/// <summary>
/// Checks what clients do in a battle's room, from the first waiting player to the result. The server doesn't know the terrain, so only
/// clients check positions.
/// </summary>
internal sealed class Referee(ServerRoom room)
{
    private const double MinCountdownSeconds = 2;

    private readonly WaitingRules _waitingRules = new(room);
    private BattleRecord? _battle;

    public bool HasBegun => _battle != null;

    public bool IsOnList(string user) => _battle?.IsOnList(user) == true;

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
    /// Checks whether a client may write all of these properties. If they begin the battle, this also completes them: it removes repeated
    /// names from the starting list, and adds properties that tell which client creates which vehicle.
    /// </summary>
    /// <param name="newBattle">The battle that begins with these properties; null for all others.</param>
    public bool TryPrepareWrite(ClientSession writer, Dictionary<string, Value> changes, double now, out BattleRecord? newBattle)
    {
        newBattle = null;
        if (!HasBegun && changes.GetValueOrDefault(RoomKeys.StartingList).Text is not "" and var startingList)
        {
            // A user may be in the room twice under the same name, but only gets one slot in the battle.
            var records = startingList.Split(Separator.Line).Distinct().ToArray();
            changes[RoomKeys.StartingList] = string.Join(Separator.Line, records);
            if (!_waitingRules.IsTimeToStart(writer, now) || StartingListReader.Read(room, records) is not { } participants) return false;
            newBattle = new(room, participants, beganAt: now);
        }
        var write = new PropertyWrite(writer, changes, now, BeginsBattle: newBattle != null);
        foreach (var (key, value) in changes)
        {
            if (!MayWrite(key, value, write)) return false;
        }
        if (newBattle == null) return true;
        newBattle.AddVehicleCreators(changes);
        return BattleObjectives.HasInitialValues(changes);
    }

    /// <summary>Updates the battle after these room properties have changed.</summary>
    /// <param name="newBattle">The battle that has begun with them, from <see cref="TryPrepareWrite"/>.</param>
    /// <returns>Other properties that changed as a result; null if there are none.</returns>
    public Dictionary<string, Value>? OnPropertiesChanged(Dictionary<string, Value> changes, BattleRecord? newBattle, double now)
    {
        _battle ??= newBattle;
        _waitingRules.OnPropertiesChanged(changes);
        return _battle?.Damage.ApplyReportedDamage(changes, now);
    }

    /// <summary>Accepts a new vehicle if it belongs to a participant who doesn't have one yet.</summary>
    /// <param name="creationData">The participant's record, their number and the vehicle's hit points.</param>
    public bool TryAddVehicle(ClientSession creator, RoomObject vehicle, ReadOnlySpan<Value> creationData, double now) =>
        _battle?.TryAddVehicle(creator, vehicle, creationData, now) == true;

    /// <inheritdoc cref="BattleRecord.HasJustLostVehicle"/>
    public bool HasJustLostVehicle(ClientSession driver, double now) => _battle?.HasJustLostVehicle(driver, now) == true;

    /// <inheritdoc cref="VehicleDamage.ApplyHit"/>
    public Dictionary<string, Value>? ApplyHit(Participant shooter, Participant target, int damage, double now) =>
        _battle?.Damage.ApplyHit(shooter, target, damage, now);

    private bool MayWrite(string key, Value value, in PropertyWrite write)
    {
        if (RoomKeys.FindRule(key, out var vehicleNumber) is not { } rule || !rule.IsValid(value)) return false;
        if (rule.Mutability == Mutability.WriteOnce && HasOtherValue(key, value)) return false;
        return rule.Writer switch
        {
            AllowedWriter.WaitingClient => !HasBegun && _waitingRules.MayWrite(rule.Name, key, value, write),
            AllowedWriter.Participant when write.BeginsBattle => BattleObjectives.IsInitialValue(key, value),
            AllowedWriter.Participant => IsOnList(write.Writer.User!) && _battle!.Objectives.MayWrite(rule.Name, value, write),
            AllowedWriter.Driver => _battle?.MayWriteVehicle(vehicleNumber, rule.Name, value, write) == true,
            _ => false,
        };
    }

    /// <summary>Whether the property already has a different value. An empty string counts as no value.</summary>
    private bool HasOtherValue(string key, Value value) =>
        room.Properties.TryGetValue(key, out var currentValue) && currentValue != value
            && currentValue is not { Kind: ValueKind.Text, Text: "" };
}

/// <summary>A client's request to change properties of a battle's room.</summary>
/// <param name="Changes">All properties that the client wants to change at once.</param>
/// <param name="BeginsBattle">Whether the properties contain a valid starting list.</param>
internal readonly record struct PropertyWrite(ClientSession Writer, Dictionary<string, Value> Changes, double Now, bool BeginsBattle);
