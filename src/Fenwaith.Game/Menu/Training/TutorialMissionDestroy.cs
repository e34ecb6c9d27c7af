namespace Fenwaith.Game;

/// <summary>
/// Done when the player destroys a drone in the way that he has just read; after any other way another one follows. It comes where he can
/// hit it, once he stands. It stays there until he stands where he can't; only whoever hits nothing for long has it nearer.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float SecondsToNext = 1.5f;

    /// <summary>For which it waits at most until the player stands: he may never let go.</summary>
    private const float SecondsToHalt = 5;

    /// <summary>For which a player who stands can't hit it before it comes anew: he may drive on to it.</summary>
    private const float SecondsOutOfReach = 5;

    /// <summary>After which it comes nearer. The first time is longer: the player reads what he is to do, and takes aim.</summary>
    private const float SecondsUnharmed = 15, SecondsToAim = 30;

    /// <summary>After which it gives in to rockets that were locked on: a tree, a gate or a slope may stop them all.</summary>
    private const float SecondsToStrike = 6;

    /// <summary>The share of its way at which it comes back when nothing harms it, and the metres at which it comes no nearer.</summary>
    private const float Nearer = 0.7f, Nearest = 25;

    private VehicleController? _drone;
    private double _inReachAt, _comesNearerAt, _givesInAt;
    private int _hitPointsLeft, _shotsBefore;
    private float _metres;

    /// <summary>Metres from the player at which it comes first.</summary>
    public required float Ahead { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>Nothing harms it until the player does what he has read: his cannon would destroy it before his rockets lock on.</summary>
    public bool WaitsForPractice { get; init; }

    /// <summary>Shows the drone from afar.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>His rockets are locked on: he aims well, whatever else he fires meanwhile.</summary>
    private bool HasOnlyToFire => WaitsForPractice && !HasPractised
        && GameManager.Instance?.GetMyTankController()?.rocketLocking is { lockState: LockState.locked };

    private static int Shots => GameStats.Instance.GetMyPlayerStats().Shots;

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _metres = Ahead;
        if (tutorialManager != null) Node.Position = tutorialManager.FindInReach(_metres); // the screen shows the way at once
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
    /// The player's hand is unsteady. If it is near already, it gives in to whoever has fired: he may stand right before it, and his
    /// rockets climb far beyond it before they come down.
    /// </summary>
    private void ComeNearer(VehicleController drone)
    {
        _comesNearerAt = Clock.Now + SecondsUnharmed;
        if (GameManager.Instance?.GetMyTankController() is not { } own) return;
        // It may stand nearer than it was to come: the player has driven up to it, or there was no room farther away.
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
        _inReachAt = Clock.Now; // perhaps not even there: then it must still come nearer after a while
    }
}
