namespace Fenwaith.Game;

// Who is left on each side decides the battle; also those count that this machine has not got yet.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds after the start or a return in which a vehicle that is not here may still come: a map loads, or a line is slow.
    /// </summary>
    private const float VehiclesComeWithin = 60;

    private bool _isScoreDue;

    /// <summary>Until the room's result is clear: the battle may have ended while the connection was lost or the map loaded.</summary>
    private bool _mayBeOver;
    private double _awaitsUntil;

    /// <summary>Called when a vehicle was destroyed or has joined the running battle. The next frame counts.</summary>
    public void UpdateScoreAndResolveGameResult() => _isScoreDue = true;

    /// <summary>The room is joined again, and its vehicles come one by one.</summary>
    internal void AwaitVehicles()
    {
        _mayBeOver = true;
        _awaitsUntil = Clock.Now + VehiclesComeWithin;
        _startsAt = double.PositiveInfinity; // it may have passed, and the own vehicle comes first
        UpdateScoreAndResolveGameResult();
    }

    /// <summary>How many vehicles of the own side and of the enemies fight, whether they are here already or not.</summary>
    internal (int Own, int Enemies) StillFighting()
    {
        var (own, enemies) = (gameScore.myteamAlive, gameScore.enemiesAlive);
        if (GameNetwork.IsOfflineGame || Clock.Now > _awaitsUntil || GameConfig.startingList is not { } list) return (own, enemies);
        for (var id = 1; id <= list.Count; id++)
        {
            if (_playerId2TransformHash.ContainsKey(id) || !RoomPropsManager.IsVehicleToCome(id)) continue;
            if (list.IsPlayerInTeamA(id) == IsMyTankInTeamA) own++;
            else enemies++;
        }
        return (own, enemies);
    }

    private void CountVehicles()
    {
        if (!_isScoreDue) return;
        _isScoreDue = false;
        gameScore.UpdateScore(_tankControllerList, playSoundMessage: true);
        if (!IsGameStarted || IsGameOver || IsOnePlayerGame) return;
        var score = gameScore.ResolveGameResultByScore();
        if (score == 0 && !_mayBeOver) return;
        var (own, enemies) = StillFighting();
        if ((own, enemies) != (gameScore.myteamAlive, gameScore.enemiesAlive))
        {
            _isScoreDue = true; // until they have come or nobody waits for them any more
            return;
        }
        _mayBeOver = _mayBeOver && RoomPropsManager.Instance is { } room && room.IsResultOpen();
        if (IsGameOver) return;
        _isScoreDue = score != 0; // until the room agrees
        if (score == GameScore.Won) MyTeamWonTheGame();
        else if (score == GameScore.Lost) MyTeamLostTheGame();
    }
}
