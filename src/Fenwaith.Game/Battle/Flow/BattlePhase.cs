namespace Fenwaith.Game;

/// <summary>How far the battle has got on this client.</summary>
public sealed class BattlePhase(NetworkSession network)
{
    private Phase _current;
    private double _offlineStartTime;

    private enum Phase
    {
        Waiting, // for the other players, or for the end of the countdown
        Fighting,
        Finished,
        Cancelled, // ended for this client before the start
    }

    public BattleStartTime StartTime { get; } = new(network);
    public bool IsWaiting => _current == Phase.Waiting;
    public bool IsFighting => _current == Phase.Fighting;

    /// <summary>Whether the battle has started. Stays true after its end.</summary>
    public bool HasStarted => _current is Phase.Fighting or Phase.Finished;

    public bool IsOver => _current is Phase.Finished or Phase.Cancelled;

    /// <summary>Whether a lost connection is being restored. Until the player's vehicle is back, the battle is paused here.</summary>
    public bool IsReconnecting { get; private set; }

    /// <summary>Seconds since the start time that all clients have agreed on. 0 before the start.</summary>
    public float ElapsedSeconds
    {
        get
        {
            if (!HasStarted) return 0;
            return network.IsOffline ? (float)(Clock.Now - _offlineStartTime) : StartTime.ElapsedSeconds;
        }
    }

    /// <summary>Training has no time limit.</summary>
    public bool IsTimeUp => !network.IsOffline && ElapsedSeconds > GameConfig.GameDurationInSeconds;

    public void Start()
    {
        _current = Phase.Fighting;
        _offlineStartTime = Clock.Now;
    }

    public void End() => _current = HasStarted ? Phase.Finished : Phase.Cancelled;
    public void BeginReconnecting() => IsReconnecting = true;
    public void EndReconnecting() => IsReconnecting = false;
}
