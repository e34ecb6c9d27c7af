namespace Fenwaith.Game;

/// <summary>How far the battle has got on this client.</summary>
public sealed class BattlePhase
{
    private Phase _current;

    private enum Phase
    {
        /// <summary>The other players are still arriving, or the countdown is running.</summary>
        Waiting,
        Fighting,
        Finished,

        /// <summary>The battle has ended for this client before it started.</summary>
        Cancelled,
    }

    public bool IsWaiting => _current == Phase.Waiting;
    public bool IsFighting => _current == Phase.Fighting;

    /// <summary>Whether the battle has started. Stays true after its end.</summary>
    public bool HasStarted => _current is Phase.Fighting or Phase.Finished;

    public bool IsOver => _current is Phase.Finished or Phase.Cancelled;

    public void Start() => _current = Phase.Fighting;
    public void End() => _current = HasStarted ? Phase.Finished : Phase.Cancelled;
}
