namespace Fenwaith.Game;

/// <summary>
/// A drone that the player has to destroy. It's moved if the player has stopped where they can't hit it, or if they keep missing it.
/// </summary>
/// <param name="marker">The node that marks the drone's position, and moves with it.</param>
/// <param name="distance">Distance from the player at which the drone was placed, in metres.</param>
internal sealed class TutorialDrone(VehicleController vehicle, TutorialBattle battle, Node marker, float distance)
{
    /// <summary>
    /// Seconds from firing locked-on rockets until the drone is destroyed, even if an obstacle has stopped all of the rockets.
    /// </summary>
    private const float RocketTimeoutSeconds = 6;

    /// <summary>Each time the drone moves closer, its distance from the player is multiplied by this.</summary>
    private const float ApproachDistanceFactor = 0.7f;

    /// <summary>The drone doesn't move closer to the player than this, in metres.</summary>
    private const float MinDistance = 25;

    private readonly DroneTimer _timer = new(vehicle.CurrentHP);
    private readonly int _shotsAtStart = Shots;
    private double _forcedDestructionTime;

    /// <summary>Distance from the player at which the drone was last placed, in metres.</summary>
    public float Distance { get; private set; } = distance;
    public bool IsDestroyed => vehicle.IsDestroyed;

    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    /// <summary>
    /// Makes the drone invulnerable until the player has fired locked-on rockets. Otherwise the cannon would destroy it before they have
    /// locked on.
    /// </summary>
    public void ProtectFromCannon(bool hasFiredRockets)
    {
        vehicle.Stats.Armour = hasFiredRockets ? 0 : 100;
        if (!hasFiredRockets) _forcedDestructionTime = Clock.Now + RocketTimeoutSeconds;
        else if (Clock.Now > _forcedDestructionTime) battle.Destroy(vehicle);
    }

    /// <param name="isLocked">Whether the player's rockets have locked on. The drone then stays, because the player is aiming at it.</param>
    public void KeepInReach(bool isLocked)
    {
        var isInReach = battle.IsPlayerMoving || battle.Targets.Sight.IsInReach(vehicle.Node.Position);
        _timer.Update(vehicle.CurrentHP, isInReach, isLocked);
        if (_timer.IsApproachDue) MoveCloser();
        else if (_timer.IsOutOfReach) Reposition();
    }

    /// <summary>
    /// Moves the drone closer to a player who keeps missing it. If it is already close, destroys it once the player has fired, because
    /// rockets overshoot targets at close range.
    /// </summary>
    private void MoveCloser()
    {
        _timer.DelayApproach();
        // The drone may be closer than planned, because the player has driven up to it or there was no space farther away.
        var currentDistance = MathF.Min(Distance, Vector3.Distance(battle.OwnVehicle.Node.Position, vehicle.Node.Position));
        if (currentDistance > MinDistance)
        {
            Distance = MathF.Max(currentDistance * ApproachDistanceFactor, MinDistance);
            Reposition();
        }
        else if (Shots > _shotsAtStart) battle.Destroy(vehicle);
    }

    private void Reposition()
    {
        marker.Position = battle.Targets.FindPosition(Distance);
        vehicle.Node.Place(marker.Position, battle.Targets.GetSidewaysRotation(marker.Position));
        _timer.MarkAsInReach(); // restarts the delay, because the player may not be able to hit the new position either
    }
}
