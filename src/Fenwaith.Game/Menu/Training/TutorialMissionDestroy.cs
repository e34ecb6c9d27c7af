namespace Fenwaith.Game;

/// <summary>
/// A training step that is done when the player destroys a drone in the way that the text describes. If they do it in another way, a new
/// drone appears. Each drone appears where the player can hit it, once they have stopped. It stays there until they stop somewhere they
/// can't hit it from, and only moves closer if they miss for a long time.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float RespawnSeconds = 1.5f;

    /// <summary>Longest wait for the player to stop, because some never do.</summary>
    private const float MaxStopWaitSeconds = 5;

    /// <summary>How long a player who has stopped can't hit the drone before it is moved. They may be about to drive on.</summary>
    private const float SecondsOutOfReach = 5;

    /// <summary>
    /// Seconds without a hit before the drone moves closer. The first time is longer, while the player reads the text and aims.
    /// </summary>
    private const float SecondsWithoutHit = 15, SecondsToAim = 30;

    /// <summary>
    /// Seconds after firing locked rockets until the drone is destroyed in any case. A tree, a gate or a slope may have stopped all of
    /// them.
    /// </summary>
    private const float RocketTimeoutSeconds = 6;

    /// <summary>Factor for the drone's distance each time it moves closer, and the smallest distance in metres.</summary>
    private const float ApproachFactor = 0.7f, MinTargetDistance = 25;

    private VehicleController? _drone;
    private double _lastInReachAt, _nextApproachAt, _forceDestroyAt;
    private int _hitPointsLeft, _shotsBefore;
    private float _range;

    /// <summary>Distance from the player at which the drone first appears, in metres.</summary>
    public required float TargetDistance { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>
    /// Whether the drone is invulnerable until the player does what the text says. Otherwise the cannon would destroy it before the rockets
    /// lock on.
    /// </summary>
    public bool WaitsForPractice { get; init; }

    /// <summary>Marker that shows the drone from afar.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>
    /// Whether the player's rockets are locked on. The player is aiming well then, whatever else they fire, so the drone doesn't move
    /// closer.
    /// </summary>
    private bool HasRocketLock => WaitsForPractice && !HasPractised
        && GameManager.Instance?.GetMyTankController()?.rocketLocking is { lockState: LockState.locked };

    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _range = TargetDistance;
        if (tutorialManager != null) Node.Position = tutorialManager.FindInReach(_range); // so that the screen shows the direction at once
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
    /// Moves the drone closer to a player who doesn't hit it. If it is close already, it is destroyed as soon as they have fired: they may
    /// be right in front of it, where their rockets fly far beyond it.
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
        _lastInReachAt = Clock.Now; // restarts the wait, because the new place may be out of reach as well
    }
}
