namespace Fenwaith.Net;

// This part of the referee checks the start of a battle, its flags and its result.
internal sealed partial class Referee
{
    private const double MinCountdownSeconds = 2;

    /// <summary>Seconds after which the battle may start even if some clients are still loading the map.</summary>
    private const double MapLoadSeconds = 20;

    /// <summary>Seconds after the start within which slow clients may still join the battle.</summary>
    private const double LateJoinSeconds = 60;

    private static readonly string[] _initialKeys = [RoomKeys.Result, RoomKeys.Objective, RoomKeys.FlagA, RoomKeys.FlagB];

    private bool HasStarted(double now) => now >= StartsAt - ClockTolerance;

    /// <summary>
    /// When the battle starts. If no client announces a time, the battle starts a minute after its starting list was accepted, so that it
    /// can't get stuck.
    /// </summary>
    private double StartsAt =>
        room.Properties.TryGetValue(RoomKeys.StartsAt, out var startTime) ? startTime.Double : _beganAt + LateJoinSeconds;

    /// <summary>Whether the property has this value at the start of a battle.</summary>
    private static bool IsInitialValue(string name, Value value) => name switch
    {
        RoomKeys.Result => value.Int == RoomKeys.Undecided,
        RoomKeys.Objective or RoomKeys.FlagA or RoomKeys.FlagB => value.Int == 0,
        _ => false,
    };

    private bool MayWriteInBattle(
        ClientSession writer, string name, Value value, Dictionary<string, Value> changes, double now) => name switch
        {
            RoomKeys.StartsAt => MayStart(now),
            RoomKeys.Result => MayEndWithResult(value.Int, GetObjectiveAfterChanges(changes), now),
            RoomKeys.Objective => HasReachedObjective(writer, value.Int, now),
            RoomKeys.FlagA or RoomKeys.FlagB => MayMoveFlag(writer, name, value.Int, now),
            _ => true,
        };

    /// <summary>
    /// Whether the start of the battle may be announced. Either all vehicles must be there, or the clients must have had enough time to
    /// load the map.
    /// </summary>
    private bool MayStart(double now)
    {
        var isLoadTimeOver = now >= _beganAt + MapLoadSeconds;
        return isLoadTimeOver || room.Objects.Count >= Math.Min(room.Members.Count + BotCount, RoomKeys.MaxParticipants);
    }

    private int GetObjectiveAfterChanges(Dictionary<string, Value> changes) =>
        changes.TryGetValue(RoomKeys.Objective, out var objective) ? objective.Int : room.Properties[RoomKeys.Objective].Int;

    private bool MayEndWithResult(int result, int objective, double now) => result switch
    {
        RoomKeys.Undecided => false,
        RoomKeys.Draw => now >= StartsAt + RoomKeys.BattleSeconds - ClockTolerance,
        _ => result == objective || HasStarted(now) && IsTeamDefeated(isTeamA: result == 2, now),
    };

    private bool IsTeamDefeated(bool isTeamA, double now) =>
        !Array.Exists(
            _participants,
            participant => participant.IsTeamA == isTeamA && (participant.IsAlive || MayStillJoin(participant, now)));

    private bool MayStillJoin(Participant participant, double now)
    {
        var isLoading = participant.Vehicle == null && now < StartsAt + LateJoinSeconds;
        return isLoading && room.Members.Exists(member => member.User == participant.User);
    }

    /// <summary>
    /// Whether a client may report that a team has reached its objective. On maps with flags, it must drive the living vehicle that carries
    /// the enemy's flag. On maps with bases, it may drive any living vehicle of that team. The other clients check the vehicle's position.
    /// </summary>
    private bool HasReachedObjective(ClientSession writer, int winningTeam, double now)
    {
        if (winningTeam == 0 || !HasStarted(now)) return false;
        var carrier = FindFlagCarrier(winningTeam == 1 ? RoomKeys.FlagB : RoomKeys.FlagA);
        if (carrier != null || HasFlags) return carrier is { IsAlive: true } && IsDriver(writer, carrier);
        return Array.Exists(
            _participants,
            participant => participant.IsTeamA == (winningTeam == 1) && participant.IsAlive && IsDriver(writer, participant));
    }

    private bool MayMoveFlag(ClientSession writer, string flagKey, int newCarrier, double now)
    {
        var isTeamA = flagKey == RoomKeys.FlagA;
        var carrier = FindFlagCarrier(flagKey);
        if (FindParticipant(newCarrier) is { } newParticipant)
        {
            var isAvailable = carrier == null ? newParticipant.IsTeamA != isTeamA : !carrier.IsAlive;
            return isAvailable && HasStarted(now) && newParticipant.IsAlive && IsDriver(writer, newParticipant);
        }
        if (carrier == null) return true;
        var isReturned = carrier.IsTeamA == isTeamA && IsDriver(writer, carrier);
        var isAbandoned = carrier.Vehicle is not { OwnerId: not 0 };
        return isReturned || isAbandoned && room.Members[0] == writer;
    }

    private bool HasFlags => Maps.All[room.Properties.GetValueOrDefault(RoomKeys.Map).Int].HasFlags;

    private Participant? FindFlagCarrier(string flagKey) => FindParticipant(room.Properties.GetValueOrDefault(flagKey).Int);
}
