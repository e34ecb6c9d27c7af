namespace Fenwaith.Game;

/// <summary>How far a lobby has got in finding a battle. The lobby's screen reports each step.</summary>
internal sealed class BattleSearch
{
    /// <summary>Failed attempts to connect, one after the other, after which the lobby gives up on the server.</summary>
    private const int MaxFailedAttempts = 3;

    /// <summary>The lobby returns to the menu after this many battles have started without the player.</summary>
    private const int MaxMissedBattles = 3;

    private Stage _stage;
    private double _stageStartTime;
    private int _failedAttempts, _missedBattleCount;

    private enum Stage
    {
        /// <summary>There is no connection to the server yet, or it has been lost.</summary>
        Connecting,
        ChoosingRoom,
        WaitingForPlayers,

        /// <summary>The battle in the player's room has started, with or without the player.</summary>
        BattleStarted,

        /// <summary>The player is returning to the menu. No other stage follows.</summary>
        Leaving,
    }

    /// <summary>The room in which the player waits, and which they rejoin after losing the connection. Null if there is none.</summary>
    public string? RoomName { get; private set; }

    /// <summary>Whether the lobby is looking for other players with a slow connection.</summary>
    public bool IsBadPing { get; private set; }

    public bool IsConnected => _stage is Stage.ChoosingRoom or Stage.WaitingForPlayers or Stage.BattleStarted;
    public bool IsWaitingForPlayers => _stage == Stage.WaitingForPlayers;
    public bool IsLeaving => _stage == Stage.Leaving;
    public bool HasFailedTooOften => _failedAttempts >= MaxFailedAttempts;
    public bool HasMissedTooManyBattles => _missedBattleCount > MaxMissedBattles;

    /// <summary>Seconds since the player connected or, in a room, since they entered it.</summary>
    public double WaitedSeconds => Clock.Now - _stageStartTime;

    public void OnConnected()
    {
        _failedAttempts = 0;
        _stageStartTime = Clock.Now;
        GoTo(Stage.ChoosingRoom);
    }

    public void OnConnectFailed() => _failedAttempts++;
    public void OnDisconnected() => GoTo(Stage.Connecting);

    public void OnRoomEntered(string roomName)
    {
        RoomName = roomName;
        _stageStartTime = Clock.Now;
        GoTo(Stage.WaitingForPlayers);
    }

    /// <summary>Called if the room no longer exists or doesn't admit the player.</summary>
    public void OnRoomLost() => RoomName = null;

    public void OnBattleStarted() => GoTo(Stage.BattleStarted);

    /// <summary>Called if the battle has started without the player, who then looks for another one.</summary>
    public void OnBattleMissed() => _missedBattleCount++;

    /// <summary>Starts over among players whose connection is as slow as this one.</summary>
    public void RestartWithBadPing()
    {
        IsBadPing = true;
        RoomName = null;
        GoTo(Stage.Connecting);
    }

    public void Leave() => GoTo(Stage.Leaving);

    private void GoTo(Stage nextStage)
    {
        if (_stage != Stage.Leaving) _stage = nextStage;
    }
}
