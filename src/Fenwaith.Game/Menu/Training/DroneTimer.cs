namespace Fenwaith.Game;

/// <summary>Decides when a drone has to be moved: if the player has stopped where they can't hit it, or if they keep missing it.</summary>
internal sealed class DroneTimer
{
    /// <summary>If the player has stopped where they can't hit the drone, it is moved after this many seconds.</summary>
    private const float OutOfReachSeconds = 5;

    /// <summary>Seconds without a hit after which the drone moves closer.</summary>
    private const float ApproachDelaySeconds = 15;

    /// <summary>Seconds until the drone first moves closer. The player needs this time to read the text and to aim.</summary>
    private const float FirstApproachDelaySeconds = 30;

    private double _lastInReachTime, _nextApproachTime;
    private int _lastHitPoints;

    public bool IsApproachDue => Clock.Now > _nextApproachTime;
    public bool IsOutOfReach => Clock.Now > _lastInReachTime + OutOfReachSeconds;

    public void Start(int hitPoints)
    {
        _lastHitPoints = hitPoints;
        _lastInReachTime = Clock.Now;
        _nextApproachTime = Clock.Now + FirstApproachDelaySeconds;
    }

    /// <param name="isInReach">Whether the player can hit the drone, or is still driving.</param>
    /// <param name="isLocked">Whether the player's rockets have locked on to the drone.</param>
    public void Update(int hitPoints, bool isInReach, bool isLocked)
    {
        if (isInReach) MarkAsInReach();
        if (hitPoints == _lastHitPoints && !isLocked) return;
        _lastHitPoints = hitPoints;
        DelayApproach();
    }

    public void MarkAsInReach() => _lastInReachTime = Clock.Now;
    public void DelayApproach() => _nextApproachTime = Clock.Now + ApproachDelaySeconds;
}
