namespace Fenwaith.Game;

/// <summary>
/// Ends a battle when a team has no vehicles left. Vehicles that haven't been spawned on this client yet count too.
/// </summary>
internal sealed class SurvivorRule(GameManager battle)
{
    /// <summary>
    /// Seconds to wait for missing vehicles after the start of the battle or a reconnect. Their players may have a slow connection or still
    /// be loading the map.
    /// </summary>
    private const float MaxArrivalSeconds = 60;

    /// <summary>Whether the vehicles have to be counted, because one may have joined, left or been destroyed.</summary>
    private bool _isCountDue;

    /// <summary>
    /// Whether the room's result has to be checked, because the battle may have ended while the connection was lost or the map was loading.
    /// </summary>
    private bool _isRoomResultDue;
    private double _arrivalDeadline;

    /// <summary>Makes the next check count the vehicles again.</summary>
    public void CountAgain() => _isCountDue = true;

    /// <summary>Called at the start of the battle and after rejoining the room, when vehicles may still arrive one by one.</summary>
    public void AwaitVehicles(bool mayBattleBeOver)
    {
        _isRoomResultDue |= mayBattleBeOver;
        _arrivalDeadline = Clock.Now + MaxArrivalSeconds;
        CountAgain();
    }

    /// <summary>
    /// Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.
    /// </summary>
    public (int OwnCount, int EnemyCount) CountFightingVehicles()
    {
        var (ownCount, enemyCount) = (battle.gameScore.myteamAlive, battle.gameScore.enemiesAlive);
        if (GameNetwork.IsOfflineGame || Clock.Now > _arrivalDeadline || GameConfig.startingList is not { } startingList)
            return (ownCount, enemyCount);
        for (var playerId = 1; playerId <= startingList.Count; playerId++)
        {
            if (battle.Vehicles.HasVehicleOf(playerId) || !GameNetwork.GetVehicleProperties(playerId).IsExpected) continue;
            if (startingList.IsPlayerInTeamA(playerId) == battle.IsMyTankInTeamA) ownCount++;
            else enemyCount++;
        }
        return (ownCount, enemyCount);
    }

    /// <summary>Updates the score if vehicles have to be counted, and reports the result if that decides the battle.</summary>
    public void Check()
    {
        if (!_isCountDue) return;
        _isCountDue = false;
        battle.gameScore.UpdateScore(battle.Vehicles.All, playSoundMessage: true);
        var canDecide = battle is { IsGameStarted: true, IsGameOver: false, IsOnePlayerGame: false };
        if (canDecide && !TryDecide()) CountAgain();
    }

    /// <returns>False if the vehicles have to be counted again in the next frame.</returns>
    private bool TryDecide()
    {
        var score = battle.gameScore;
        var outcome = score.ResolveGameResultByScore();
        if (outcome == GameScore.Undecided && !_isRoomResultDue) return true;
        var areVehiclesMissing = CountFightingVehicles() != (score.myteamAlive, score.enemiesAlive);
        if (areVehiclesMissing) return false; // until they have arrived or are no longer expected
        _isRoomResultDue = _isRoomResultDue && battle.Result.Recheck();
        if (battle.IsGameOver || outcome == GameScore.Undecided) return true;
        battle.Result.Report(outcome == GameScore.Victory ? GameResultEnum.Victory : GameResultEnum.Defeat);
        return false; // until the room confirms the result
    }
}
