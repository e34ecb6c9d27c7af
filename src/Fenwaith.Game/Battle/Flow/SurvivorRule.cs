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

    public void CountAgain() => _isCountDue = true;

    /// <summary>Called at the start of the battle and after rejoining the room, when vehicles may still arrive one by one.</summary>
    public void AwaitVehicles(bool mayBattleBeOver)
    {
        _isRoomResultDue |= mayBattleBeOver;
        fightingVehicles.AwaitArrivals();
        CountAgain();
    }

    /// <summary>Updates the score if vehicles have to be counted, and reports the result if that decides the battle.</summary>
    public void Check()
    {
        if (!_isCountDue) return;
        _isCountDue = false;
        if (score.Update(vehicles.All) && score.IsWorrying) BattleAnnouncer.Announce(Announcement.VehicleScoreIs70Loaded);
        if (phase.IsFighting && MayEndBattle && !TryDecide()) CountAgain();
    }

    /// <returns>False if the vehicles have to be counted again in the next frame.</returns>
    private bool TryDecide()
    {
        var outcome = score.Result;
        if (outcome == null && !_isRoomResultDue) return true;
        if (!fightingVehicles.HaveAllArrived) return false; // until they have arrived or are no longer expected
        _isRoomResultDue = _isRoomResultDue && result.Recheck();
        if (phase.IsOver || outcome is not { } decidedOutcome) return true;
        result.Report(decidedOutcome);
        return false; // until the room confirms the result
    }
}

/// <summary>Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.</summary>
public sealed class FightingVehicles(NetworkSession network, BattleVehicles vehicles, GameScore score)
{
    /// <summary>Seconds to wait for vehicles after the start or a reconnect, because their players may still be loading the map.</summary>
    private const float MaxArrivalSeconds = 60;

    private double _arrivalDeadline;

    /// <summary>Whether the score already includes every vehicle that is still expected.</summary>
    public bool HaveAllArrived => Count() == (score.OwnCount, score.EnemyCount);

    /// <summary>From now on, vehicles may arrive one by one.</summary>
    public void AwaitArrivals() => _arrivalDeadline = Clock.Now + MaxArrivalSeconds;

    public (int OwnCount, int EnemyCount) Count()
    {
        var (ownCount, enemyCount) = (score.OwnCount, score.EnemyCount);
        var mayBeMissing = !network.IsOffline && Clock.Now <= _arrivalDeadline;
        if (!mayBeMissing || network.Roster.StartingList is not { } startingList) return (ownCount, enemyCount);
        for (var playerId = 1; playerId <= startingList.Count; playerId++)
        {
            if (vehicles.HasVehicleOf(playerId) || !network.GetVehicle(playerId).IsExpected) continue;
            if (startingList.IsPlayerInTeamA(playerId) == network.Roster.Player.IsTeamA) ownCount++;
            else enemyCount++;
        }
        return (ownCount, enemyCount);
    }
}
