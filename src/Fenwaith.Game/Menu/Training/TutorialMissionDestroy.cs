namespace Fenwaith.Game;

/// <summary>
/// Done when the player destroys a drone in the way that the text describes. If they do it in another way, a new drone appears. Each
/// appears where the player can hit it, once they have stopped. It stays there until they stop somewhere they can't hit it from, and only
/// moves closer if they miss for a long time.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float SecondsToNext = 1.5f;

    /// <summary>Longest wait for the player to stop, because some never do.</summary>
    private const float SecondsToHalt = 5;

    /// <summary>How long a player who has stopped can't hit the drone before it is moved. They may be about to drive on.</summary>
    private const float SecondsOutOfReach = 5;

    /// <summary>
    /// Seconds without a hit before the drone moves closer. The first time is longer, while the player reads the text and aims.
    /// </summary>
    private const float SecondsUnharmed = 15, SecondsToAim = 30;

    /// <summary>
    /// Seconds after locked rockets were fired until the drone is destroyed anyway: a tree, a gate or a slope may have stopped them all.
    /// </summary>
    private const float SecondsToStrike = 6;

    /// <summary>Factor for the drone's distance each time it moves closer, and the smallest distance in metres.</summary>
    private const float Nearer = 0.7f, Nearest = 25;

    private VehicleController? _drone;
    private double _inReachAt, _comesNearerAt, _givesInAt;
    private int _hitPointsLeft, _shotsBefore;
    private float _metres;

    /// <summary>Distance from the player at which the drone first appears, in metres.</summary>
    public required float Ahead { get; init; }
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
    private bool HasOnlyToFire => WaitsForPractice && !HasPractised
        && GameManager.Instance?.GetMyTankController()?.rocketLocking is { lockState: LockState.locked };

    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _metres = Ahead;
        if (tutorialManager != null) Node.Position = tutorialManager.FindInReach(_metres); // so that the screen shows the direction at once
        Begin(Come());
    }

    private IEnumerator<Wait> Come()
    {
        var latest = Clock.Now + SecondsToHalt;
        while (TutorialManager.IsPlayerRolling && Clock.Now < latest) yield return Wait.Frames(1);
        if (tutorialManager == null) yield break;
        Node.Position = tutorialManager.FindInReach(_metres);
        targetPoint.IsOn = true;
        tutorialManager.BringTarget(Node.Position, HitPoints, Watch);
    }

    private void Watch(VehicleController drone)
    {
        _drone = drone;
        _hitPointsLeft = drone.CurrentHP;
        _shotsBefore = Shots;
        _inReachAt = Clock.Now;
        _comesNearerAt = Clock.Now + SecondsToAim;
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (_drone is not { } drone) return;
        if (WaitsForPractice) drone.HitAbsorption = HasPractised ? 0 : 100;
        if (!HasPractised) _givesInAt = Clock.Now + SecondsToStrike;
        else if (WaitsForPractice && Clock.Now > _givesInAt) GiveIn(drone);
        if (!drone.IsDestroyed) KeepInReach(drone);
        if (!drone.IsDestroyed) return;
        _drone = null;
        targetPoint.IsOn = false;
        if (HasPractised) StopMission();
        else After(SecondsToNext, () => Begin(Come()));
    }

    private void KeepInReach(VehicleController drone)
    {
        if (TutorialManager.IsPlayerRolling || TutorialManager.IsInReach(drone.Node.Position)) _inReachAt = Clock.Now;
        if (drone.CurrentHP != _hitPointsLeft || HasOnlyToFire)
        {
            _hitPointsLeft = drone.CurrentHP;
            _comesNearerAt = Clock.Now + SecondsUnharmed;
        }
        if (Clock.Now > _comesNearerAt) ComeNearer(drone);
        else if (Clock.Now > _inReachAt + SecondsOutOfReach) ComeAnew(drone);
    }

    /// <summary>
    /// Moves the drone closer to a player who doesn't hit it. If it is close already, it is destroyed as soon as they have fired: they may
    /// be right in front of it, where their rockets fly far beyond it.
    /// </summary>
    private void ComeNearer(VehicleController drone)
    {
        _comesNearerAt = Clock.Now + SecondsUnharmed;
        if (GameManager.Instance?.GetMyTankController() is not { } own) return;
        // The drone may be closer than planned, because the player has driven up to it or there was no space farther away.
        var metres = MathF.Min(_metres, Vector3.Distance(own.Node.Position, drone.Node.Position));
        if (metres <= Nearest)
        {
            if (Shots > _shotsBefore) GiveIn(drone);
            return;
        }
        _metres = MathF.Max(metres * Nearer, Nearest);
        ComeAnew(drone);
    }

    private static void GiveIn(VehicleController drone)
    {
        if (GameManager.Instance is not { } battle || battle.GetMyTankController() is not { } own) return;
        battle.HitTankByHP(drone.Node, drone.CurrentHP, own.Node);
    }

    private void ComeAnew(VehicleController drone)
    {
        Node.Position = tutorialManager!.FindInReach(_metres);
        drone.Node.Place(Node.Position, TutorialManager.AcrossPlayersView(Node.Position));
        _inReachAt = Clock.Now; // restarts the wait, because the new place may be out of reach as well
    }
}
