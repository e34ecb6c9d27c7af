namespace Fenwaith.Net;

/// <summary>Checks what clients report about a battle: its start, its flags and bases, and its result.</summary>
/// <remarks>A battle begins when the clients load the map. It starts after the countdown, when they can fire.</remarks>
internal sealed class BattleObjectives(ServerRoom room, ServerBattle battle)
{
    /// <summary>Seconds after which the battle may start even if some clients are still loading the map.</summary>
    private const double MapLoadSeconds = 20;

    private bool HasFlags => Maps.All[room.Properties.GetValueOrDefault(RoomKeys.Map).Int].HasFlags;

    /// <param name="name">The property's name in <see cref="RoomKeys"/>, which is its key without the number.</param>
    public bool MayWrite(string name, Value value, in PropertyWrite write) => name switch
    {
        RoomKeys.StartsAt => MayStart(write.Now),
        RoomKeys.Result => MayEndWithResult(value.Int, write),
        RoomKeys.Objective => HasReachedObjective((BattleTeam)value.Int, write.Writer, write.Now),
        RoomKeys.FlagA => MayMoveFlag(BattleTeam.A, newCarrierNumber: value.Int, write),
        RoomKeys.FlagB => MayMoveFlag(BattleTeam.B, newCarrierNumber: value.Int, write),
        _ => true, // the referee has already checked the key's own rule
    };

    /// <summary>Whether all vehicles are there, or the clients have had time to load the map.</summary>
    private bool MayStart(double now)
    {
        if (now >= battle.BeganAt + MapLoadSeconds) return true;
        var expectedVehicles = Math.Min(room.Members.Count + room.BattleSetup.BotCount, RoomKeys.MaxParticipants);
        return room.Objects.Count >= expectedVehicles;
    }

    /// <param name="result">The winning team, <see cref="RoomKeys.Draw"/> or <see cref="RoomKeys.Undecided"/>.</param>
    private bool MayEndWithResult(int result, in PropertyWrite write)
    {
        if (result == RoomKeys.Undecided) return false;
        var endsAt = battle.StartsAt + RoomKeys.BattleSeconds;
        if (result == RoomKeys.Draw) return write.Now >= endsAt - ServerBattle.ClockTolerance;

        // The team that has reached its objective may be reported in the same write.
        var isReportedNow = write.Changes.TryGetValue(RoomKeys.Objective, out var newTeam);
        var successfulTeam = isReportedNow ? newTeam.Int : room.Properties[RoomKeys.Objective].Int;
        if (result == successfulTeam) return true;

        // Without an objective, the winner has to have destroyed all enemies.
        var winner = (BattleTeam)result;
        return battle.HasStarted(write.Now) && IsDefeated(GetEnemy(winner), write.Now);
    }

    /// <summary>Whether none of the team's vehicles is alive, and nobody is still loading the map.</summary>
    private bool IsDefeated(BattleTeam team, double now) => !Array.Exists(
        battle.Participants,
        participant => participant.Team == team && (participant.IsAlive || MayStillJoin(participant, now)));

    private bool MayStillJoin(Participant participant, double now)
    {
        var isLoading = participant.Vehicle == null && now < battle.StartsAt + ServerBattle.LateJoinSeconds;
        return isLoading && room.Members.Exists(member => member.User == participant.User);
    }

    /// <summary>Whether a client may report that a team has brought home a flag or captured a base.</summary>
    private bool HasReachedObjective(BattleTeam team, ClientSession writer, double now)
    {
        if (team == BattleTeam.None || !battle.HasStarted(now)) return false;
        var enemyFlagCarrier = FindFlagCarrier(GetEnemy(team));
        if (enemyFlagCarrier != null || HasFlags)
            return enemyFlagCarrier is { IsAlive: true } && enemyFlagCarrier.CanBeDrivenBy(writer);
        // Any living vehicle of the team can capture the enemy's base. The other clients check where it is.
        return Array.Exists(
            battle.Participants,
            participant => participant.Team == team && participant.IsAlive && participant.CanBeDrivenBy(writer));
    }

    /// <param name="newCarrierNumber">The participant who takes the flag; 0 if it returns to its base.</param>
    private bool MayMoveFlag(BattleTeam flagTeam, int newCarrierNumber, in PropertyWrite write)
    {
        var carrier = FindFlagCarrier(flagTeam);
        return battle.FindParticipant(newCarrierNumber) is { } newCarrier
            ? MayTakeFlag(flagTeam, carrier, newCarrier, write)
            : MayReturnFlag(flagTeam, carrier, write.Writer);
    }

    /// <summary>Enemies take a flag from its base. Once its carrier is destroyed, anybody can take it.</summary>
    private bool MayTakeFlag(BattleTeam flagTeam, Participant? carrier, Participant newCarrier, in PropertyWrite write)
    {
        var isAvailable = carrier == null ? newCarrier.Team != flagTeam : !carrier.IsAlive;
        if (!isAvailable || !battle.HasStarted(write.Now)) return false;
        return newCarrier.IsAlive && newCarrier.CanBeDrivenBy(write.Writer);
    }

    /// <summary>A flag's own team can return it, and the master can if nobody drives the carrier.</summary>
    private bool MayReturnFlag(BattleTeam flagTeam, Participant? carrier, ClientSession writer)
    {
        if (carrier == null) return true; // it is already there
        if (carrier.Team == flagTeam && carrier.CanBeDrivenBy(writer)) return true;
        var isDriven = carrier.Vehicle is { HasOwner: true };
        return !isDriven && room.Master == writer;
    }

    private Participant? FindFlagCarrier(BattleTeam flagTeam)
    {
        var flagKey = flagTeam == BattleTeam.A ? RoomKeys.FlagA : RoomKeys.FlagB;
        return battle.FindParticipant(room.Properties.GetValueOrDefault(flagKey).Int);
    }

    private static BattleTeam GetEnemy(BattleTeam team) => team == BattleTeam.A ? BattleTeam.B : BattleTeam.A;
}
