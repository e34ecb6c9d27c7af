namespace Fenwaith.Net;

// This part of the referee checks the start of a battle, its flags and its result.
internal sealed partial class Referee
{
    private const double MinCountdownSeconds = 2;

    /// <summary>Seconds after which the battle may start even if some clients are still loading the map.</summary>
    private const double LoadSeconds = 20;

    /// <summary>Seconds after the start within which slow clients may still join the battle.</summary>
    private const double LateJoinSeconds = 60;

    private static readonly string[] _initialKeys = [RoomKeys.Result, RoomKeys.Aim, RoomKeys.FlagA, RoomKeys.FlagB];

    private bool HasStarted(double now) => now >= StartsAt - ClockTolerance;

    /// <summary>
    /// When the battle starts. If no client announces a time, the battle starts a minute after its starting list was accepted, so that it
    /// can't get stuck.
    /// </summary>
    private double StartsAt =>
        room.Properties.TryGetValue(RoomKeys.StartsAt, out var time) ? time.Double : _beganAt + LateJoinSeconds;

    /// <summary>Whether the property has this value at the start of a battle.</summary>
    private static bool IsInitialValue(string name, Value value) => name switch
    {
        RoomKeys.Result => value.Int == RoomKeys.Undecided,
        RoomKeys.Aim or RoomKeys.FlagA or RoomKeys.FlagB => value.Int == 0,
        _ => false,
    };

    private bool MayWriteInBattle(
        Session writer, string name, Value value, Dictionary<string, Value> changes, double now) => name switch
        {
            RoomKeys.StartsAt => MayStart(now),
            RoomKeys.Result => MayEndAs(value.Int, GetAimAfter(changes), now),
            RoomKeys.Aim => HasReachedAim(writer, value.Int, now),
            RoomKeys.FlagA or RoomKeys.FlagB => MayMoveFlag(writer, name, value.Int, now),
            _ => true,
        };

    /// <summary>
    /// Whether the start of the battle may be announced. Either all vehicles must be there, or the clients must have had enough time to
    /// load the map.
    /// </summary>
    private bool MayStart(double now)
    {
        var haveWaited = now >= _beganAt + LoadSeconds;
        return haveWaited || room.Objects.Count >= Math.Min(room.Members.Count + BotCount, RoomKeys.Players);
    }

    private int GetAimAfter(Dictionary<string, Value> changes) =>
        changes.TryGetValue(RoomKeys.Aim, out var aim) ? aim.Int : room.Properties[RoomKeys.Aim].Int;

    private bool MayEndAs(int result, int aim, double now) => result switch
    {
        RoomKeys.Undecided => false,
        RoomKeys.Draw => now >= StartsAt + RoomKeys.BattleSeconds - ClockTolerance,
        _ => result == aim || HasStarted(now) && IsBeaten(isTeamA: result == 2, now),
    };

    private bool IsBeaten(bool isTeamA, double now) =>
        !Array.Exists(
            _participants,
            seat => seat.IsTeamA == isTeamA && (seat.IsAlive || MayStillJoin(seat, now)));

    private bool MayStillJoin(Participant seat, double now)
    {
        var isLoading = seat.Vehicle == null && now < StartsAt + LateJoinSeconds;
        return isLoading && room.Members.Exists(member => member.User == seat.User);
    }

    /// <summary>
    /// Whether a client may report that a team has reached its objective. On maps with flags, it must drive the living vehicle that carries
    /// the enemy's flag. On maps with bases, it may drive any living vehicle of that team. The other clients check the vehicle's position.
    /// </summary>
    private bool HasReachedAim(Session writer, int winner, double now)
    {
        if (winner == 0 || !HasStarted(now)) return false;
        var carrier = FindFlagCarrier(winner == 1 ? RoomKeys.FlagB : RoomKeys.FlagA);
        if (carrier != null || HasFlags) return carrier is { IsAlive: true } && IsDriver(writer, carrier);
        return Array.Exists(
            _participants,
            seat => seat.IsTeamA == (winner == 1) && seat.IsAlive && IsDriver(writer, seat));
    }

    private bool MayMoveFlag(Session writer, string flag, int to, double now)
    {
        var isTeamA = flag == RoomKeys.FlagA;
        var holder = FindFlagCarrier(flag);
        if (FindParticipant(to) is { } taker)
        {
            var isFree = holder == null ? taker.IsTeamA != isTeamA : !holder.IsAlive;
            return isFree && HasStarted(now) && taker.IsAlive && IsDriver(writer, taker);
        }
        if (holder == null) return true;
        var isReturned = holder.IsTeamA == isTeamA && IsDriver(writer, holder);
        var isAbandoned = holder.Vehicle is not { Owner: not 0 };
        return isReturned || isAbandoned && room.Members[0] == writer;
    }

    private bool HasFlags => Maps.All[room.Properties.GetValueOrDefault(RoomKeys.Map).Int].HasFlags;

    private Participant? FindFlagCarrier(string flag) => FindParticipant(room.Properties.GetValueOrDefault(flag).Int);
}
