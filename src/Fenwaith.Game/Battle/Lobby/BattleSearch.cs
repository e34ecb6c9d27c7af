namespace Fenwaith.Game;

/// <summary>How far a lobby has got in finding a battle. The lobby's parts report each step here, and ask what to do next.</summary>
internal sealed class BattleSearch
{
    /// <summary>The lobby gives up on the server after this many failed attempts to connect, one after the other.</summary>
    private const int MaxFailedAttempts = 3;

    /// <summary>Number of battles that may start without the player. After another one, the lobby returns to the menu.</summary>
    private const int MaxMissedBattles = 3;

    private Stage _stage;
    private double _waitStartTime;
    private int _failedAttemptCount, _missedBattleCount;

    private enum Stage
    {
        Connecting,
        ChoosingRoom,
        WaitingForPlayers,
        BattleStarted, // with or without the player
        Leaving, // for the menu; no other stage follows
    }

    /// <summary>The room in which the player waits, and which they rejoin after losing the connection. Null if there is none.</summary>
    public string? RoomName { get; private set; }

    public bool HasRoom => RoomName != null;
    public bool IsAmongSlowPlayers { get; private set; }

    public bool IsConnected => _stage is Stage.ChoosingRoom or Stage.WaitingForPlayers or Stage.BattleStarted;
    public bool IsWaitingForPlayers => _stage == Stage.WaitingForPlayers;
    public bool IsLeaving => _stage == Stage.Leaving;
    public bool HasFailedTooOften => _failedAttemptCount >= MaxFailedAttempts;
    public bool HasMissedTooManyBattles => _missedBattleCount > MaxMissedBattles;

    /// <summary>Seconds that the player has waited for a room or, once they have entered one, for its battle.</summary>
    public double WaitedSeconds => Clock.Now - _waitStartTime;

    public void OnConnected()
    {
        _failedAttemptCount = 0;
        _waitStartTime = Clock.Now;
        GoTo(Stage.ChoosingRoom);
    }

    public void OnConnectFailed() => _failedAttemptCount++;
    public void OnDisconnected() => GoTo(Stage.Connecting);

    public void OnRoomEntered(string roomName)
    {
        RoomName = roomName;
        _waitStartTime = Clock.Now;
        GoTo(Stage.WaitingForPlayers);
    }

    /// <summary>Called if the room no longer exists or doesn't admit the player, who therefore looks for another one.</summary>
    public void ForgetRoom() => RoomName = null;

    public void OnBattleStarted() => GoTo(Stage.BattleStarted);

    /// <summary>Called after <see cref="OnBattleStarted"/> if the battle has started without the player.</summary>
    public void OnBattleMissed() => _missedBattleCount++;

    public void OnSlowPlayersChosen()
    {
        IsAmongSlowPlayers = true;
        RoomName = null;
        GoTo(Stage.Connecting);
    }

    public void OnLeaving() => GoTo(Stage.Leaving);

    private void GoTo(Stage nextStage)
    {
        if (_stage != Stage.Leaving) _stage = nextStage;
    }
}
