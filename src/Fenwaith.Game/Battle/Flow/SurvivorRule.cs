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

    private bool _mustCount;

    /// <summary>Whether the battle may have ended while the connection was lost or the map was loading.</summary>
    private bool _mayBattleBeOver;
    private double _arrivalDeadline;

    /// <summary>Makes the next check count the vehicles again.</summary>
    public void CountAgain() => _mustCount = true;

    /// <summary>Called at the start of the battle and after rejoining the room, when vehicles may still arrive one by one.</summary>
    public void AwaitVehicles(bool mayBattleBeOver)
    {
        _mayBattleBeOver |= mayBattleBeOver;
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
        if (!_mustCount) return;
        _mustCount = false;
        var score = battle.gameScore;
        score.UpdateScore(battle.Vehicles.All, playSoundMessage: true);
        if (!battle.IsGameStarted || battle.IsGameOver || battle.IsOnePlayerGame) return;
        var outcome = score.ResolveGameResultByScore();
        if (outcome == 0 && !_mayBattleBeOver) return;
        if (CountFightingVehicles() != (score.myteamAlive, score.enemiesAlive))
        {
            _mustCount = true; // check again until the missing vehicles have arrived or are no longer expected
            return;
        }
        _mayBattleBeOver = _mayBattleBeOver && RoomResult.Recheck(battle);
        if (battle.IsGameOver) return;
        _mustCount = outcome != 0; // check again until the room confirms the result
        if (outcome == GameScore.Victory) battle.End.Report(GameResultEnum.Victory);
        else if (outcome == GameScore.Defeat) battle.End.Report(GameResultEnum.Defeat);
    }
}
