namespace Fenwaith.Game;

// The score: the number of vehicles left on each team, which decides the battle. Vehicles that haven't been spawned on this client yet
// count too.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds to wait for missing vehicles after the start of the battle or a reconnect. Their players may have a slow connection or still
    /// be loading the map.
    /// </summary>
    private const float MaxArrivalSeconds = 60;

    private bool _mustUpdateScore;

    /// <summary>Whether the battle may have ended while the connection was lost or the map was loading.</summary>
    private bool _mayBattleBeOver;
    private double _vehicleArrivalDeadline;

    /// <summary>
    /// Makes the next frame count the vehicles again. Called when a vehicle is destroyed or joins the running battle, and when a player
    /// leaves.
    /// </summary>
    public void UpdateScoreAndResolveGameResult() => _mustUpdateScore = true;

    /// <summary>Called after rejoining the room. The vehicles in the room then arrive one by one.</summary>
    internal void AwaitVehicles()
    {
        _mayBattleBeOver = true;
        _vehicleArrivalDeadline = Clock.Now + MaxArrivalSeconds;
        _forcedStartTime = double.PositiveInfinity; // the battle can't start before the player's vehicle has arrived
        UpdateScoreAndResolveGameResult();
    }

    /// <summary>
    /// Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.
    /// </summary>
    internal (int OwnCount, int EnemyCount) CountFightingVehicles()
    {
        var (ownCount, enemyCount) = (gameScore.myteamAlive, gameScore.enemiesAlive);
        if (GameNetwork.IsOfflineGame || Clock.Now > _vehicleArrivalDeadline || GameConfig.startingList is not { } startingList)
            return (ownCount, enemyCount);
        for (var playerId = 1; playerId <= startingList.Count; playerId++)
        {
            if (_nodesByPlayerId.ContainsKey(playerId) || !RoomPropsManager.IsVehicleExpected(playerId)) continue;
            if (startingList.IsPlayerInTeamA(playerId) == IsMyTankInTeamA) ownCount++;
            else enemyCount++;
        }
        return (ownCount, enemyCount);
    }

    private void CheckForResult()
    {
        if (!_mustUpdateScore) return;
        _mustUpdateScore = false;
        gameScore.UpdateScore(_allVehicles, playSoundMessage: true);
        if (!IsGameStarted || IsGameOver || IsOnePlayerGame) return;
        var outcome = gameScore.ResolveGameResultByScore();
        if (outcome == 0 && !_mayBattleBeOver) return;
        var (ownCount, enemyCount) = CountFightingVehicles();
        if ((ownCount, enemyCount) != (gameScore.myteamAlive, gameScore.enemiesAlive))
        {
            _mustUpdateScore = true; // check again until the missing vehicles have arrived or are no longer expected
            return;
        }
        _mayBattleBeOver = _mayBattleBeOver && RoomPropsManager.Instance is { } room && room.RecheckResult();
        if (IsGameOver) return;
        _mustUpdateScore = outcome != 0; // check again until the room confirms the result
        if (outcome == GameScore.Victory) MyTeamWonTheGame();
        else if (outcome == GameScore.Defeat) MyTeamLostTheGame();
    }
}
