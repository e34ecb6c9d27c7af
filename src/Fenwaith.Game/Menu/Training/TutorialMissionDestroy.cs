namespace Fenwaith.Game;

/// <summary>
/// A training step in which the player destroys a drone as the text describes. If they destroy it in another way, a new drone appears. The
/// drone is moved if the player has stopped where they can't hit it, or if they keep missing it.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float RespawnSeconds = 1.5f;

    /// <summary>Maximum time to wait for the player to stop before the drone appears, because some players never stop.</summary>
    private const float MaxStopWaitSeconds = 5;

    /// <summary>If the player has stopped where they can't hit the drone, it is moved after this many seconds.</summary>
    private const float OutOfReachSeconds = 5;

    /// <summary>Seconds without a hit after which the drone moves closer.</summary>
    private const float ApproachDelaySeconds = 15;

    /// <summary>Seconds until the drone first moves closer. The player needs this time to read the text and to aim.</summary>
    private const float FirstApproachDelaySeconds = 30;

    /// <summary>
    /// Seconds from firing locked-on rockets until the drone is destroyed, even if an obstacle has stopped all of the rockets.
    /// </summary>
    private const float RocketTimeoutSeconds = 6;

    /// <summary>Each time the drone moves closer, its distance from the player is multiplied by this.</summary>
    private const float ApproachDistanceFactor = 0.7f;

    /// <summary>The drone doesn't move closer to the player than this, in metres.</summary>
    private const float MinTargetDistance = 25;

    /// <summary>Speed of the player's vehicle up to which it counts as stationary.</summary>
    private const float MaxStationarySpeed = 2;

    private VehicleController? _drone;
    private double _lastInReachTime, _nextApproachTime, _forcedDestructionTime;
    private int _lastHitPoints, _shotsAtSpawn;
    private float _currentDistance;

    /// <summary>Distance from the player at which the drone first appears, in metres.</summary>
    public required float TargetDistance { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>
    /// Whether the drone is invulnerable until the player does what the step teaches. Otherwise the cannon would destroy it before the
    /// rockets have locked on.
    /// </summary>
    public bool RequiresPractice { get; init; }

    /// <summary>Marker that makes the drone visible from far away.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>
    /// Whether the player's rockets have locked on to the drone. The drone then stays where it is, because the player is already aiming at
    /// it.
    /// </summary>
    private bool HasRocketLock => RequiresPractice && !HasPractised
        && GameManager.Instance?.Vehicles.Own?.rocketLocking is { lockState: LockState.locked };

    private static bool IsPlayerMoving => GameManager.Instance?.Vehicles.Own is { CurrentSpeed: > MaxStationarySpeed };
    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    public override void OnCreated() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _currentDistance = TargetDistance;
        // Already chooses a position for the drone, so that the screen immediately shows its direction.
        if (tutorialManager?.Targets is { } targets) Node.Position = targets.FindPosition(_currentDistance);
        Begin(SpawnDrone());
    }

    private IEnumerator<Wait> SpawnDrone()
    {
        var deadline = Clock.Now + MaxStopWaitSeconds;
        while (IsPlayerMoving && Clock.Now < deadline) yield return Wait.ForFrames(1);
        if (tutorialManager is not { Targets: { } targets }) yield break;
        Node.Position = targets.FindPosition(_currentDistance);
        targetPoint.IsOn = true;
        tutorialManager.SpawnTarget(Node.Position, targets.GetSidewaysRotation(Node.Position), HitPoints, OnDroneSpawned);
    }

    private void OnDroneSpawned(VehicleController drone)
    {
        _drone = drone;
        _lastHitPoints = drone.CurrentHP;
        _shotsAtSpawn = Shots;
        _lastInReachTime = Clock.Now;
        _nextApproachTime = Clock.Now + FirstApproachDelaySeconds;
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (_drone is not { } drone) return;
        if (RequiresPractice) drone.Stats.Armour = HasPractised ? 0 : 100;
        if (!HasPractised) _forcedDestructionTime = Clock.Now + RocketTimeoutSeconds;
        else if (RequiresPractice && Clock.Now > _forcedDestructionTime) DestroyDrone(drone);
        if (!drone.IsDestroyed && tutorialManager?.Targets is { } targets) KeepDroneInReach(drone, targets);
        if (!drone.IsDestroyed) return;
        _drone = null;
        targetPoint.IsOn = false;
        if (HasPractised) StopMission();
        else RunAfter(RespawnSeconds, () => Begin(SpawnDrone()));
    }

    private void KeepDroneInReach(VehicleController drone, TargetPlacement targets)
    {
        if (IsPlayerMoving || targets.IsInReach(drone.Node.Position)) _lastInReachTime = Clock.Now;
        if (drone.CurrentHP != _lastHitPoints || HasRocketLock)
        {
            _lastHitPoints = drone.CurrentHP;
            _nextApproachTime = Clock.Now + ApproachDelaySeconds;
        }
        if (Clock.Now > _nextApproachTime) MoveDroneCloser(drone, targets);
        else if (Clock.Now > _lastInReachTime + OutOfReachSeconds) RepositionDrone(drone, targets);
    }

    /// <summary>
    /// Moves the drone closer to a player who keeps missing it. If it is already close, destroys it once the player has fired, because
    /// rockets overshoot targets at close range.
    /// </summary>
    private void MoveDroneCloser(VehicleController drone, TargetPlacement targets)
    {
        _nextApproachTime = Clock.Now + ApproachDelaySeconds;
        if (GameManager.Instance?.Vehicles.Own is not { } ownVehicle) return;
        // The drone may be closer than planned, because the player has driven up to it or there was no space farther away.
        var distance = MathF.Min(_currentDistance, Vector3.Distance(ownVehicle.Node.Position, drone.Node.Position));
        if (distance <= MinTargetDistance)
        {
            if (Shots > _shotsAtSpawn) DestroyDrone(drone);
            return;
        }
        _currentDistance = MathF.Max(distance * ApproachDistanceFactor, MinTargetDistance);
        RepositionDrone(drone, targets);
    }

    private static void DestroyDrone(VehicleController drone)
    {
        if (GameManager.Instance is not { } battle || battle.Vehicles.Own is not { } ownVehicle) return;
        battle.Damage.Hit(drone.Node, drone.CurrentHP, ownVehicle.Node);
    }

    private void RepositionDrone(VehicleController drone, TargetPlacement targets)
    {
        Node.Position = targets.FindPosition(_currentDistance);
        drone.Node.Place(Node.Position, targets.GetSidewaysRotation(Node.Position));
        _lastInReachTime = Clock.Now; // restarts the delay, because the player may not be able to hit the new position either
    }
}
