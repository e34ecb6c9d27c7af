namespace Fenwaith.Net;

/// <summary>Checks what clients report about a battle as a whole: its start, its flags, its objective and its result.</summary>
internal sealed class BattleObjectives(ServerRoom room, BattleRecord battle)
{
    /// <summary>Seconds after which the battle may start even if some clients are still loading the map.</summary>
    private const double MapLoadSeconds = 20;

    /// <summary>The properties that a client has to write together with the starting list.</summary>
    private static readonly Dictionary<string, int> _initialValues = new()
    {
        [RoomKeys.Result] = RoomKeys.Undecided, [RoomKeys.Objective] = 0, [RoomKeys.FlagA] = 0, [RoomKeys.FlagB] = 0,
    };

    private bool HasFlags => Maps.All[room.Properties.GetValueOrDefault(RoomKeys.Map).Int].HasFlags;

    /// <summary>Whether the property has this value at the start of a battle.</summary>
    public static bool IsInitialValue(string key, Value value) =>
        _initialValues.TryGetValue(key, out var initialValue) && value.Int == initialValue;

    public static bool HasInitialValues(Dictionary<string, Value> properties) => _initialValues.Keys.All(properties.ContainsKey);

    /// <param name="name">The property's name in <see cref="RoomKeys"/>, which is its key without the number.</param>
    public bool MayWrite(string name, Value value, in PropertyWrite write) => name switch
    {
        RoomKeys.StartsAt => MayStart(write.Now),
        RoomKeys.Result => MayEndWithResult(value.Int, GetObjectiveAfterChanges(write.Changes), write.Now),
        RoomKeys.Objective => HasReachedObjective(write.Writer, value.Int, write.Now),
        RoomKeys.FlagA or RoomKeys.FlagB => MayMoveFlag(write.Writer, name, value.Int, write.Now),
        _ => true,
    };

    /// <summary>
    /// Whether the start of the battle may be announced. Either all vehicles must be there, or the clients must have had enough time to
    /// load the map.
    /// </summary>
    private bool MayStart(double now)
    {
        var isLoadTimeOver = now >= battle.BeganAt + MapLoadSeconds;
        return isLoadTimeOver || room.Objects.Count >= Math.Min(room.Members.Count + room.BotCount, RoomKeys.MaxParticipants);
    }

    private int GetObjectiveAfterChanges(Dictionary<string, Value> changes) =>
        changes.TryGetValue(RoomKeys.Objective, out var objective) ? objective.Int : room.Properties[RoomKeys.Objective].Int;

    private bool MayEndWithResult(int result, int objective, double now) => result switch
    {
        RoomKeys.Undecided => false,
        RoomKeys.Draw => now >= battle.StartsAt + RoomKeys.BattleSeconds - BattleRecord.ClockTolerance,
        _ => result == objective || battle.HasStarted(now) && IsTeamDefeated(isTeamA: result == 2, now),
    };

    private bool IsTeamDefeated(bool isTeamA, double now) =>
        !Array.Exists(
            battle.Participants,
            participant => participant.IsTeamA == isTeamA && (participant.IsAlive || MayStillJoin(participant, now)));

    private bool MayStillJoin(Participant participant, double now)
    {
        var isLoading = participant.Vehicle == null && now < battle.StartsAt + BattleRecord.LateJoinSeconds;
        return isLoading && room.Members.Exists(member => member.User == participant.User);
    }

    /// <summary>
    /// Whether a client may report that a team has reached its objective. On maps with flags, it must drive the living vehicle that carries
    /// the enemy's flag. On maps with bases, it may drive any living vehicle of that team. The other clients check the vehicle's position.
    /// </summary>
    private bool HasReachedObjective(ClientSession writer, int winningTeam, double now)
    {
        if (winningTeam == 0 || !battle.HasStarted(now)) return false;
        var carrier = FindFlagCarrier(winningTeam == 1 ? RoomKeys.FlagB : RoomKeys.FlagA);
        if (carrier != null || HasFlags) return carrier is { IsAlive: true } && carrier.IsDrivenBy(writer);
        return Array.Exists(
            battle.Participants,
            participant => participant.IsTeamA == (winningTeam == 1) && participant.IsAlive && participant.IsDrivenBy(writer));
    }

    private bool MayMoveFlag(ClientSession writer, string flagKey, int newCarrier, double now)
    {
        var isTeamA = flagKey == RoomKeys.FlagA;
        var carrier = FindFlagCarrier(flagKey);
        if (battle.FindParticipant(newCarrier) is { } newParticipant)
        {
            var isAvailable = carrier == null ? newParticipant.IsTeamA != isTeamA : !carrier.IsAlive;
            return isAvailable && battle.HasStarted(now) && newParticipant.IsAlive && newParticipant.IsDrivenBy(writer);
        }
        if (carrier == null) return true;
        var isReturned = carrier.IsTeamA == isTeamA && carrier.IsDrivenBy(writer);
        var isAbandoned = carrier.Vehicle is not { OwnerId: not 0 };
        return isReturned || isAbandoned && room.Members[0] == writer;
    }

    private Participant? FindFlagCarrier(string flagKey) => battle.FindParticipant(room.Properties.GetValueOrDefault(flagKey).Int);
}
