namespace Fenwaith.Game;

/// <summary>Decides when a drone has to be moved: if the player has stopped where they can't hit it, or if they keep missing it.</summary>
internal sealed class DroneTimer(int hitPoints)
{
    /// <summary>If the player has stopped where they can't hit the drone, it is moved after this many seconds.</summary>
    private const float OutOfReachSeconds = 5;

    /// <summary>Seconds without a hit after which the drone moves closer.</summary>
    private const float ApproachDelaySeconds = 15;

    /// <summary>Seconds until the drone first moves closer. The player needs this time to read the text and to aim.</summary>
    private const float FirstApproachDelaySeconds = 30;

    private double _lastInReachTime = Clock.Now;
    private double _nextApproachTime = Clock.Now + FirstApproachDelaySeconds;
    private int _lastHitPoints = hitPoints;

    public bool IsApproachDue => Clock.Now > _nextApproachTime;
    public bool IsOutOfReach => Clock.Now > _lastInReachTime + OutOfReachSeconds;

    /// <param name="isInReach">Whether the player can hit the drone, or is still driving.</param>
    /// <param name="isLocked">Whether the player's rockets have locked on to the drone.</param>
    public void Update(int currentHitPoints, bool isInReach, bool isLocked)
    {
        if (isInReach) MarkAsInReach();
        if (currentHitPoints == _lastHitPoints && !isLocked) return;
        _lastHitPoints = currentHitPoints;
        DelayApproach();
    }

    public void MarkAsInReach() => _lastInReachTime = Clock.Now;
    public void DelayApproach() => _nextApproachTime = Clock.Now + ApproachDelaySeconds;
}
