namespace Fenwaith.Game;

/// <summary>
/// A drone that the player has to destroy in the tutorial. So that nobody gets stuck, it moves closer to a player who
/// doesn't hit it, and in the end it is destroyed without a hit.
/// </summary>
/// <param name="marker">The node that marks the drone's position, and moves with it.</param>
/// <param name="distance">Distance from the player at which the drone appears, in metres.</param>
internal sealed class TutorialDrone(VehicleController vehicle, TutorialBattle battle, Node marker, float distance)
{
    private const int InvulnerableArmourPercent = 100;
    private const float RocketTimeoutSeconds = 6; // seconds after which locked-on rockets should have hit
    private const float ApproachDistanceFactor = 0.7f; // for the distance from the player when the drone moves closer
    private const float MinDistance = 25; // the drone doesn't move closer to the player than this, in metres

    private readonly DroneTimer _timer = new(vehicle.Health.Current);
    private readonly int _shotsAtStart = battle.OwnShots; // what the player had fired when the drone appeared
    private double _rocketDeadline; // when the rockets that the player has fired should have hit at the latest

    /// <summary>Distance from the player at which the drone was last placed, in metres.</summary>
    public float Distance { get; private set; } = distance;
    public bool IsDestroyed => vehicle.IsDestroyed;

    /// <summary>
    /// Makes the drone invulnerable, so that the player has to use rockets instead of the cannon. Called every frame
    /// until they have fired locked-on rockets.
    /// </summary>
    public void Protect()
    {
        vehicle.Stats.Armour = InvulnerableArmourPercent;
        _rocketDeadline = Clock.Now + RocketTimeoutSeconds; // final once the rockets have been fired
    }

    /// <summary>Lets the rockets hit the drone, or destroys it if they miss. Called every frame after firing.</summary>
    public void AwaitRockets()
    {
        vehicle.Stats.Armour = 0;
        if (Clock.Now > _rocketDeadline) battle.Destroy(vehicle);
    }

    /// <summary>Moves the drone if the player can't hit it, or hasn't for a while.</summary>
    /// <param name="areRocketsLockedOn">Whether the rockets have locked on. The drone then comes no closer.</param>
    public void KeepInReach(bool areRocketsLockedOn)
    {
        var isInReach = battle.IsPlayerMoving || battle.Targets.Sight.CanSeeAndHit(vehicle.Node.Position);
        _timer.Update(vehicle.Health.Current, isInReach, areRocketsLockedOn);
        if (_timer.IsApproachDue) MoveCloser();
        else if (_timer.IsOutOfReach) Reposition();
    }

    /// <summary>Moves the drone closer. If it's already close, destroys it once the player has fired a shot.</summary>
    private void MoveCloser()
    {
        _timer.RestartApproachDelay();
        // The drone may be closer than planned: the player has driven up to it, or there was no space farther away.
        var actualDistance = Vector3.Distance(battle.OwnVehicle.Node.Position, vehicle.Node.Position);
        var currentDistance = MathF.Min(Distance, actualDistance);
        if (currentDistance > MinDistance)
        {
            Distance = MathF.Max(currentDistance * ApproachDistanceFactor, MinDistance);
            Reposition();
        }
        else if (battle.OwnShots > _shotsAtStart) battle.Destroy(vehicle); // rockets overshoot at close range
    }

    private void Reposition()
    {
        marker.Position = battle.Targets.FindPosition(Distance);
        vehicle.Node.Place(marker.Position, battle.Targets.GetSidewaysRotation(marker.Position));
        _timer.RestartReachDelay(); // the player may not be able to hit the new position either
    }
}

/// <summary>Decides when a drone has to move: if the player stops where they can't hit it, or keeps missing it.</summary>
internal sealed class DroneTimer(int hitPoints)
{
    private const float OutOfReachSeconds = 5; // until a drone is moved if the player has stopped where they can't hit it
    // The delay is longer at first, because the player is still reading.
    private const float ApproachDelaySeconds = 15, FirstApproachDelaySeconds = 30;

    private double _lastInReachTime = Clock.Now;
    private double _nextApproachTime = Clock.Now + FirstApproachDelaySeconds;
    private int _lastHitPoints = hitPoints;

    public bool IsApproachDue => Clock.Now > _nextApproachTime;
    public bool IsOutOfReach => Clock.Now > _lastInReachTime + OutOfReachSeconds;

    /// <param name="isInReach">Whether the player can hit the drone, or is still driving.</param>
    public void Update(int currentHitPoints, bool isInReach, bool areRocketsLockedOn)
    {
        if (isInReach) RestartReachDelay();
        if (currentHitPoints == _lastHitPoints && !areRocketsLockedOn) return;
        _lastHitPoints = currentHitPoints;
        RestartApproachDelay();
    }

    public void RestartReachDelay() => _lastInReachTime = Clock.Now;
    public void RestartApproachDelay() => _nextApproachTime = Clock.Now + ApproachDelaySeconds;
}
