namespace Fenwaith.Game;

/// <summary>Ends a battle when a team has no vehicles left, not even ones that have yet to arrive on this client.</summary>
internal sealed class SurvivorRule(
    BattlePhase phase, BattleVehicles vehicles, GameScore score, FightingVehicles fightingVehicles, RoomResult result)
{
    /// <summary>Whether the vehicles have to be counted, because one may have joined, left or been destroyed.</summary>
    private bool _isCountDue;

    /// <summary>Whether to check the room's result, because the battle may have ended while this client was away.</summary>
    private bool _isRoomResultDue;

    /// <summary>Whether a team without vehicles loses the battle. Otherwise, only the score is updated.</summary>
    public bool MayEndBattle { get; set; }

    /// <summary>Has the vehicles counted in the next frame.</summary>
    public void RequestVehicleCount() => _isCountDue = true;

    /// <summary>Called at the start of the battle and after rejoining the room, when vehicles may still arrive one by one.</summary>
    public void AwaitVehicles(bool mayBattleBeOver)
    {
        _isRoomResultDue |= mayBattleBeOver;
        fightingVehicles.AwaitArrivals();
        RequestVehicleCount();
    }

    /// <summary>Updates the score if a count was requested, and ends the battle if a team has lost all its vehicles.</summary>
    public void Update()
    {
        if (!_isCountDue) return;
        _isCountDue = false;
        var hasScoreChanged = score.Update(vehicles.All);
        if (hasScoreChanged && score.IsWorrying) BattleAnnouncer.Announce(Announcement.VehicleScoreIs70Loaded);
        if (phase.IsFighting && MayEndBattle) EndIfDecided(score.Result);
    }

    /// <param name="outcome">The result according to the score. Null while both teams have vehicles.</param>
    private void EndIfDecided(GameResultEnum? outcome)
    {
        if (outcome == null && !_isRoomResultDue) return;
        if (!fightingVehicles.HaveAllArrived)
        {
            RequestVehicleCount(); // until they have arrived or are no longer expected
            return;
        }
        if (_isRoomResultDue)
        {
            var isStillRejected = result.Recheck();
            _isRoomResultDue = isStillRejected;
        }
        if (phase.IsOver || outcome == null) return;
        result.Report(outcome.Value);
        RequestVehicleCount(); // until the room confirms the result
    }
}

/// <summary>Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.</summary>
public sealed class FightingVehicles(NetworkSession network, BattleVehicles vehicles, GameScore score)
{
    /// <summary>Seconds to wait for vehicles after the start or a reconnect, because their players may still be loading the map.</summary>
    private const float MaxArrivalSeconds = 60;

    private double _arrivalDeadline;

    /// <summary>Whether no more vehicles are expected.</summary>
    public bool HaveAllArrived => CountMissing() == (0, 0);

    /// <summary>From now on, vehicles may arrive one by one.</summary>
    public void AwaitArrivals() => _arrivalDeadline = Clock.Now + MaxArrivalSeconds;

    public (int OwnCount, int EnemyCount) Count()
    {
        var missing = CountMissing();
        return (score.OwnCount + missing.OwnCount, score.EnemyCount + missing.EnemyCount);
    }

    private (int OwnCount, int EnemyCount) CountMissing()
    {
        var mayBeMissing = !network.IsOffline && Clock.Now <= _arrivalDeadline;
        if (!mayBeMissing || network.Roster.StartingList is not { } startingList) return (0, 0);
        var (ownCount, enemyCount) = (0, 0);
        for (var playerId = 1; playerId <= startingList.Count; playerId++)
        {
            if (vehicles.HasVehicleOf(playerId) || !network.GetVehicle(playerId).IsExpected) continue;
            if (startingList.IsPlayerInTeamA(playerId) == network.Roster.Player.IsTeamA) ownCount++;
            else enemyCount++;
        }
        return (ownCount, enemyCount);
    }
}
