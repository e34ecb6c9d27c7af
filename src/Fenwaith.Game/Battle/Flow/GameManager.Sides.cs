namespace Fenwaith.Game;

// The battle is decided by the vehicles left on each team, including those that haven't been spawned on this client yet.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds to wait for missing vehicles after the start of the battle or a reconnect. Their players may have a slow connection or still
    /// be loading the map.
    /// </summary>
    private const float MaxArrivalSeconds = 60;

    private bool _mustUpdateScore;

    /// <summary>Whether the battle may have ended while the connection was lost or the map was loading.</summary>
    private bool _mayBeOver;
    private double _awaitsVehiclesUntil;

    /// <summary>
    /// Makes the next frame count the vehicles again. Called when a vehicle is destroyed or joins the running battle, and when a player
    /// leaves.
    /// </summary>
    public void UpdateScoreAndResolveGameResult() => _mustUpdateScore = true;

    /// <summary>Called after rejoining the room. The vehicles in the room then arrive one by one.</summary>
    internal void AwaitVehicles()
    {
        _mayBeOver = true;
        _awaitsVehiclesUntil = Clock.Now + MaxArrivalSeconds;
        _forcedStartAt = double.PositiveInfinity; // the start may be overdue, but the player's vehicle has to arrive first
        UpdateScoreAndResolveGameResult();
    }

    /// <summary>
    /// Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.
    /// </summary>
    internal (int Own, int Enemies) CountFightingVehicles()
    {
        var (own, enemies) = (gameScore.myteamAlive, gameScore.enemiesAlive);
        if (GameNetwork.IsOfflineGame || Clock.Now > _awaitsVehiclesUntil || GameConfig.startingList is not { } list)
            return (own, enemies);
        for (var id = 1; id <= list.Count; id++)
        {
            if (_playerId2TransformHash.ContainsKey(id) || !RoomPropsManager.IsVehicleExpected(id)) continue;
            if (list.IsPlayerInTeamA(id) == IsMyTankInTeamA) own++;
            else enemies++;
        }
        return (own, enemies);
    }

    private void CountVehicles()
    {
        if (!_mustUpdateScore) return;
        _mustUpdateScore = false;
        gameScore.UpdateScore(_tankControllerList, playSoundMessage: true);
        if (!IsGameStarted || IsGameOver || IsOnePlayerGame) return;
        var score = gameScore.ResolveGameResultByScore();
        if (score == 0 && !_mayBeOver) return;
        var (own, enemies) = CountFightingVehicles();
        if ((own, enemies) != (gameScore.myteamAlive, gameScore.enemiesAlive))
        {
            _mustUpdateScore = true; // check again until the missing vehicles have arrived or are no longer expected
            return;
        }
        _mayBeOver = _mayBeOver && RoomPropsManager.Instance is { } room && room.RecheckResult();
        if (IsGameOver) return;
        _mustUpdateScore = score != 0; // check again until the room confirms the result
        if (score == GameScore.Won) MyTeamWonTheGame();
        else if (score == GameScore.Lost) MyTeamLostTheGame();
    }
}
