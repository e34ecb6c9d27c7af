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

    /// <summary>
    /// Seconds from firing locked-on rockets until the drone is destroyed, even if an obstacle has stopped all of the rockets.
    /// </summary>
    private const float RocketTimeoutSeconds = 6;

    /// <summary>Each time the drone moves closer, its distance from the player is multiplied by this.</summary>
    private const float ApproachDistanceFactor = 0.7f;

    /// <summary>The drone doesn't move closer to the player than this, in metres.</summary>
    private const float MinTargetDistance = 25;

    private readonly DroneTimer _timer = new();
    private VehicleController? _drone;
    private double _forcedDestructionTime;
    private int _shotsAtSpawn;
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

    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    public override void OnCreated() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _currentDistance = TargetDistance;
        if (Battle is not { } battle) return;
        // Already chooses a position for the drone, so that the screen immediately shows its direction.
        Node.Position = battle.Targets.FindPosition(_currentDistance);
        Begin(SpawnDrone(battle));
    }

    private IEnumerator<Wait> SpawnDrone(TutorialBattle battle)
    {
        var deadline = Clock.Now + MaxStopWaitSeconds;
        while (battle.IsPlayerMoving && Clock.Now < deadline) yield return Wait.ForFrames(1);
        Node.Position = battle.Targets.FindPosition(_currentDistance);
        targetPoint.IsOn = true;
        tutorialManager?.Begin(battle.SpawnDrone(Node.Position, HitPoints, OnDroneSpawned));
    }

    private void OnDroneSpawned(VehicleController drone)
    {
        _drone = drone;
        _shotsAtSpawn = Shots;
        _timer.Start(drone.CurrentHP);
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (_drone is not { } drone || Battle is not { } battle) return;
        if (RequiresPractice) ProtectUntilPractised(drone, battle);
        if (!drone.IsDestroyed) KeepInReach(drone, battle);
        if (!drone.IsDestroyed) return;
        _drone = null;
        targetPoint.IsOn = false;
        if (HasPractised) StopMission();
        else RunAfter(RespawnSeconds, () => Begin(SpawnDrone(battle)));
    }

    private void ProtectUntilPractised(VehicleController drone, TutorialBattle battle)
    {
        drone.Stats.Armour = HasPractised ? 0 : 100;
        if (!HasPractised) _forcedDestructionTime = Clock.Now + RocketTimeoutSeconds;
        else if (Clock.Now > _forcedDestructionTime) battle.Destroy(drone);
    }

    private void KeepInReach(VehicleController drone, TutorialBattle battle)
    {
        // While the rockets are locked on, the drone stays where it is, because the player is already aiming at it.
        var isLocked = RequiresPractice && !HasPractised && battle.OwnVehicle.rocketLocking is { lockState: LockState.locked };
        var isInReach = battle.IsPlayerMoving || battle.Targets.Sight.IsInReach(drone.Node.Position);
        _timer.Update(drone.CurrentHP, isInReach, isLocked);
        if (_timer.IsApproachDue) MoveCloser(drone, battle);
        else if (_timer.IsOutOfReach) Reposition(drone, battle.Targets);
    }

    /// <summary>
    /// Moves the drone closer to a player who keeps missing it. If it is already close, destroys it once the player has fired, because
    /// rockets overshoot targets at close range.
    /// </summary>
    private void MoveCloser(VehicleController drone, TutorialBattle battle)
    {
        _timer.DelayApproach();
        // The drone may be closer than planned, because the player has driven up to it or there was no space farther away.
        var distance = MathF.Min(_currentDistance, Vector3.Distance(battle.OwnVehicle.Node.Position, drone.Node.Position));
        if (distance > MinTargetDistance)
        {
            _currentDistance = MathF.Max(distance * ApproachDistanceFactor, MinTargetDistance);
            Reposition(drone, battle.Targets);
        }
        else if (Shots > _shotsAtSpawn) battle.Destroy(drone);
    }

    private void Reposition(VehicleController drone, TargetPlacement targets)
    {
        Node.Position = targets.FindPosition(_currentDistance);
        drone.Node.Place(Node.Position, targets.GetSidewaysRotation(Node.Position));
        _timer.MarkAsInReach(); // restarts the delay, because the player may not be able to hit the new position either
    }
}
