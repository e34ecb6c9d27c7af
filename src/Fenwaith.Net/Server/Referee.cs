namespace Fenwaith.Net;

/// <summary>Decides which properties of a battle's room a client may change, so that nobody can cheat.</summary>
/// <remarks>
/// The battle begins when a client writes the list of participants. Before that, <see cref="WaitingRules"/> apply, and
/// then <see cref="BattleRules"/>. Clients check each other's positions, because the server doesn't know the terrain.
/// </remarks>
internal sealed class Referee(ServerRoom room)
{
    private const double MinCountdownSeconds = 2;

    private readonly WaitingRules _waitingRules = new(room);

    public BattleRules? Battle { get; private set; }

    public bool HasBegun => Battle != null;

    /// <summary>Whether a client may create a battle's room with these properties.</summary>
    public static bool MayCreate(Dictionary<string, Value> properties)
    {
        foreach (var (key, value) in properties)
        {
            var rule = RoomKeyRules.Find(key, out _);
            if (rule == null || !rule.IsValid(value)) return false;
            var mayWrite = rule.Writer switch
            {
                AllowedWriter.RoomCreator => true,
                // Clients write these later, while they wait, so they have to be empty. Only slots may already be
                // reserved for a platoon.
                AllowedWriter.WaitingClient => rule.Name == RoomKeys.IsReservedKey || IsEmpty(value),
                _ => false,
            };
            if (!mayWrite) return false;
        }
        return true;
    }

    private static bool IsEmpty(Value value) => value is { Int: 0, Double: 0, Text: "" };

    /// <summary>Clamps the times that a client has written, because its clock may be wrong.</summary>
    public static void ClampTimes(Dictionary<string, Value> changes, double now)
    {
        if (changes.TryGetValue(RoomKeys.BotsJoinAt, out var botTime))
            changes[RoomKeys.BotsJoinAt] = Math.Clamp(botTime.Double, now, now + BattleStart.BotDelaySeconds);
        if (!changes.TryGetValue(RoomKeys.StartsAt, out var startTime)) return;
        var (earliestStart, latestStart) = (now + MinCountdownSeconds, now + RoomKeys.CountdownSeconds);
        changes[RoomKeys.StartsAt] = Math.Clamp(startTime.Double, earliestStart, latestStart);
    }

    /// <summary>Checks a client's request to change properties.</summary>
    /// <returns>What to write; null if the client may not write one of the properties.</returns>
    public AcceptedWrite? Review(ClientSession writer, Dictionary<string, Value> changes, double now)
    {
        var startingList = changes.GetValueOrDefault(RoomKeys.StartingList).Text;
        if (!HasBegun && startingList != "") return ReviewStart(writer, changes, startingList, now);
        return MayWriteAll(new(writer, changes, now, BeginsBattle: false)) ? new(changes) : null;
    }

    /// <summary>Checks the properties with which a client begins the battle, and completes them.</summary>
    private AcceptedWrite? ReviewStart(
        ClientSession writer, Dictionary<string, Value> changes, string startingList, double now)
    {
        if (!_waitingRules.IsTimeToStart(writer, now)) return null;
        // A user may be in the room twice under the same name, but only gets one slot in the battle.
        var records = startingList.Split(Separator.Line).Distinct().ToArray();
        if (StartingListReader.Read(room, records) is not { } participants) return null;

        Dictionary<string, Value> acceptedChanges = new(changes)
        {
            [RoomKeys.StartingList] = string.Join(Separator.Line, records),
        };
        if (!MayWriteAll(new(writer, acceptedChanges, now, BeginsBattle: true))) return null;
        if (!WaitingRules.HasAllInitialValues(acceptedChanges)) return null;

        var newBattle = new ServerBattle(room, participants, beganAt: now);
        foreach (var (key, creator) in newBattle.GetVehicleCreators()) acceptedChanges[key] = creator;
        return new(acceptedChanges, newBattle);
    }

    /// <summary>Whether an honest client may have sent this, because it didn't know of others' changes.</summary>
    public bool IsHonestMistake(ClientSession writer, Dictionary<string, Value> rejectedChanges, double now)
    {
        if (Battle == null) return true; // clients repeat their requests until the battle begins
        return rejectedChanges.Keys.Any(MayConflict) || Battle.HasJustLostVehicle(writer, now);
    }

    /// <summary>Updates the battle after these room properties have changed.</summary>
    /// <returns>Other properties that changed as a result; null if there are none.</returns>
    public Dictionary<string, Value>? OnPropertiesChanged(AcceptedWrite write, double now)
    {
        if (write.NewBattle != null) Battle = new(room, write.NewBattle);
        _waitingRules.OnPropertiesChanged(write.Changes);
        return Battle?.Damage.ApplyReportedDamage(write.Changes, now);
    }

    private bool MayWriteAll(in PropertyWrite write)
    {
        foreach (var (key, value) in write.Changes)
            if (!MayWrite(key, value, write)) return false;
        return true;
    }

    private bool MayWrite(string key, Value value, in PropertyWrite write)
    {
        var rule = RoomKeyRules.Find(key, out var vehicleNumber);
        if (rule == null || !rule.IsValid(value)) return false;
        if (rule.Mutability == Mutability.WriteOnce && HasOtherValue(key, value)) return false;
        return Battle == null
            ? _waitingRules.MayWrite(rule, key, value, write)
            : Battle.MayWrite(rule, vehicleNumber, value, write);
    }

    /// <summary>Whether the property already has a different value. An empty string counts as no value.</summary>
    private bool HasOtherValue(string key, Value value) =>
        room.Properties.TryGetValue(key, out var currentValue) && currentValue != value && currentValue != "";

    /// <summary>Whether honest players may write this property at the same time, so that one is rejected.</summary>
    private static bool MayConflict(string key) => RoomKeyRules.Find(key, out _)
        is { Name: RoomKeys.StartsAt or RoomKeys.BrokenObject or RoomKeys.ExplodedMine or RoomKeys.IsBurningKey };
}

/// <param name="NewBattle">The battle that begins with these changes; null for all others.</param>
internal sealed record AcceptedWrite(Dictionary<string, Value> Changes, ServerBattle? NewBattle = null);

/// <summary>A client's request to change properties of a battle's room.</summary>
internal readonly record struct PropertyWrite(
    ClientSession Writer, Dictionary<string, Value> Changes, double Now, bool BeginsBattle);
