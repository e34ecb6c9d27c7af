namespace Fenwaith.Game;

/// <summary>
/// A training step in which the player destroys a drone as the text describes. If they do it in another way, a new drone appears. The drone
/// is placed where the player can hit it. It is moved if they stop where they can't, or if they miss for a long time.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float RespawnSeconds = 1.5f;

    /// <summary>Maximum time to wait for the player to stop before the drone appears, because some players never stop.</summary>
    private const float MaxStopWaitSeconds = 5;

    /// <summary>
    /// If a player has stopped where they can't hit the drone, it is moved after this delay. They may be about to drive on.
    /// </summary>
    private const float SecondsOutOfReach = 5;

    /// <summary>Seconds without a hit after which the drone moves closer.</summary>
    private const float SecondsWithoutHit = 15;

    /// <summary>Seconds until the drone first moves closer. The player needs this time to read the text and to aim.</summary>
    private const float SecondsToAim = 30;

    /// <summary>
    /// The drone is destroyed this long after the player has fired rockets that were locked on, even if a tree, a gate or a slope has
    /// stopped all of them.
    /// </summary>
    private const float RocketTimeoutSeconds = 6;

    /// <summary>Each time the drone moves closer, its distance from the player is multiplied by this.</summary>
    private const float ApproachFactor = 0.7f;

    /// <summary>The drone doesn't move closer to the player than this, in metres.</summary>
    private const float MinTargetDistance = 25;

    private VehicleController? _drone;
    private double _lastInReachAt, _nextApproachAt, _forceDestroyAt;
    private int _hitPointsLeft, _shotsBefore;
    private float _range;

    /// <summary>Distance from the player at which the drone first appears, in metres.</summary>
    public required float TargetDistance { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>
    /// Whether the drone is invulnerable until the player does what the step teaches. Otherwise the cannon would destroy it before the
    /// rockets have locked on.
    /// </summary>
    public bool WaitsForPractice { get; init; }

    /// <summary>Marker that makes the drone visible from far away.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>
    /// Whether the player's rockets have locked on to the drone. It doesn't move closer then, because the player is aiming well, whatever
    /// weapon they fire.
    /// </summary>
    private bool HasRocketLock => WaitsForPractice && !HasPractised
        && GameManager.Instance?.GetMyTankController()?.rocketLocking is { lockState: LockState.locked };

    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _range = TargetDistance;
        // Already chooses a position for the drone, so that the screen immediately shows its direction.
        if (tutorialManager != null) Node.Position = tutorialManager.FindInReach(_range);
        Begin(SpawnDrone());
    }

    private IEnumerator<Wait> SpawnDrone()
    {
        var latest = Clock.Now + MaxStopWaitSeconds;
        while (TutorialManager.IsPlayerMoving && Clock.Now < latest) yield return Wait.Frames(1);
        if (tutorialManager == null) yield break;
        Node.Position = tutorialManager.FindInReach(_range);
        targetPoint.IsOn = true;
        tutorialManager.SpawnTarget(Node.Position, HitPoints, OnDroneSpawned);
    }

    private void OnDroneSpawned(VehicleController drone)
    {
        _drone = drone;
        _hitPointsLeft = drone.CurrentHP;
        _shotsBefore = Shots;
        _lastInReachAt = Clock.Now;
        _nextApproachAt = Clock.Now + SecondsToAim;
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (_drone is not { } drone) return;
        if (WaitsForPractice) drone.HitAbsorption = HasPractised ? 0 : 100;
        if (!HasPractised) _forceDestroyAt = Clock.Now + RocketTimeoutSeconds;
        else if (WaitsForPractice && Clock.Now > _forceDestroyAt) DestroyDrone(drone);
        if (!drone.IsDestroyed) KeepInReach(drone);
        if (!drone.IsDestroyed) return;
        _drone = null;
        targetPoint.IsOn = false;
        if (HasPractised) StopMission();
        else After(RespawnSeconds, () => Begin(SpawnDrone()));
    }

    private void KeepInReach(VehicleController drone)
    {
        if (TutorialManager.IsPlayerMoving || TutorialManager.IsInReach(drone.Node.Position)) _lastInReachAt = Clock.Now;
        if (drone.CurrentHP != _hitPointsLeft || HasRocketLock)
        {
            _hitPointsLeft = drone.CurrentHP;
            _nextApproachAt = Clock.Now + SecondsWithoutHit;
        }
        if (Clock.Now > _nextApproachAt) MoveDroneCloser(drone);
        else if (Clock.Now > _lastInReachAt + SecondsOutOfReach) RepositionDrone(drone);
    }

    /// <summary>
    /// Moves the drone closer to a player who keeps missing it. If it is already close, destroys it once the player has fired, because
    /// rockets fly far beyond a target that is right in front of them.
    /// </summary>
    private void MoveDroneCloser(VehicleController drone)
    {
        _nextApproachAt = Clock.Now + SecondsWithoutHit;
        if (GameManager.Instance?.GetMyTankController() is not { } own) return;
        // The drone may be closer than planned, because the player has driven up to it or there was no space farther away.
        var metres = MathF.Min(_range, Vector3.Distance(own.Node.Position, drone.Node.Position));
        if (metres <= MinTargetDistance)
        {
            if (Shots > _shotsBefore) DestroyDrone(drone);
            return;
        }
        _range = MathF.Max(metres * ApproachFactor, MinTargetDistance);
        RepositionDrone(drone);
    }

    private static void DestroyDrone(VehicleController drone)
    {
        if (GameManager.Instance is not { } battle || battle.GetMyTankController() is not { } own) return;
        battle.HitTankByHP(drone.Node, drone.CurrentHP, own.Node);
    }

    private void RepositionDrone(VehicleController drone)
    {
        Node.Position = tutorialManager!.FindInReach(_range);
        drone.Node.Place(Node.Position, TutorialManager.GetSidewaysRotation(Node.Position));
        _lastInReachAt = Clock.Now; // restarts the delay, because the player may not be able to hit the new position either
    }
}
