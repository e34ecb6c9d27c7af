namespace Fenwaith.Game;

// The battle is decided by the vehicles left on each side, including those that haven't arrived on this client yet.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds after the start or a reconnect in which missing vehicles may still arrive, from players with a slow connection or a map
    /// that's loading.
    /// </summary>
    private const float MaxArrivalSeconds = 60;

    private bool _mustUpdateScore;

    /// <summary>Whether the battle may have ended while the connection was lost or the map was loading.</summary>
    private bool _mayBeOver;
    private double _awaitsVehiclesUntil;

    /// <summary>Called when a vehicle was destroyed or has joined the running battle. Vehicles are counted in the next frame.</summary>
    public void UpdateScoreAndResolveGameResult() => _mustUpdateScore = true;

    /// <summary>Called when the room is joined again. Its vehicles then arrive one by one.</summary>
    internal void AwaitVehicles()
    {
        _mayBeOver = true;
        _awaitsVehiclesUntil = Clock.Now + MaxArrivalSeconds;
        _forcedStartAt = double.PositiveInfinity; // the start may be overdue, but the player's vehicle has to arrive first
        UpdateScoreAndResolveGameResult();
    }

    /// <summary>How many vehicles are still fighting on each side, including those that haven't arrived here yet.</summary>
    internal (int Own, int Enemies) CountFightingVehicles()
    {
        var (own, enemies) = (gameScore.myteamAlive, gameScore.enemiesAlive);
        if (GameNetwork.IsOfflineGame || Clock.Now > _awaitsVehiclesUntil || GameConfig.startingList is not { } list) return (own, enemies);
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
            _mustUpdateScore = true; // until they have arrived or aren't expected any more
            return;
        }
        _mayBeOver = _mayBeOver && RoomPropsManager.Instance is { } room && room.RecheckResult();
        if (IsGameOver) return;
        _mustUpdateScore = score != 0; // until the room confirms it
        if (score == GameScore.Won) MyTeamWonTheGame();
        else if (score == GameScore.Lost) MyTeamLostTheGame();
    }
}
