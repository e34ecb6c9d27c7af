namespace Fenwaith.Game;

/// <summary>
/// Done when the player destroys a drone in the way that he has just read. It comes where he sees it, wherever he has driven, and another
/// one follows whenever he has done it differently.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float SecondsToNext = 1.5f, SecondsHidden = 3;

    /// <summary>After which it comes nearer. The first time is longer: the player reads what he is to do, and takes aim.</summary>
    private const float SecondsUnharmed = 15, SecondsToAim = 30;

    /// <summary>The share of its way at which it comes back when nothing harms it, and the metres at which it comes no nearer.</summary>
    private const float Nearer = 0.7f, Nearest = 25;

    /// <summary>For which it waits at most until the player stands: he rolls on from a ring, and something would hide it from him there.</summary>
    private const float SecondsToHalt = 3;

    private VehicleController? _drone;
    private double _seenAt, _comesNearerAt;
    private int _hitPointsLeft;
    private float _metres;

    /// <summary>Metres from the player at which it comes first.</summary>
    public required float Ahead { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>Shows the drone from afar.</summary>
    public required Node targetPoint { get; init; }

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        _metres = Ahead;
        if (tutorialManager != null) Node.Position = tutorialManager.FindInSight(_metres); // the screen shows the way at once
        Begin(Come());
    }

    private IEnumerator<Wait> Come()
    {
        var latest = Clock.Now + SecondsToHalt;
        while (TutorialManager.IsPlayerRolling && Clock.Now < latest) yield return Wait.Frames(1);
        BringDrone();
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (_drone is { IsDestroyed: false }) KeepInSight(_drone);
        if (_drone is not { IsDestroyed: true }) return;
        _drone = null;
        targetPoint.IsOn = false;
        if (HasPractised) StopMission();
        else After(SecondsToNext, BringDrone);
    }

    /// <summary>
    /// The player may have driven behind something. Or he can't hit it: his hand is unsteady, or his rockets come down on a gate.
    /// </summary>
    private void KeepInSight(VehicleController drone)
    {
        if (TutorialManager.IsInSight(drone.Node.Position, width: TutorialManager.LeastWidth)) _seenAt = Clock.Now;
        if (drone.CurrentHP != _hitPointsLeft)
        {
            _hitPointsLeft = drone.CurrentHP;
            _comesNearerAt = Clock.Now + SecondsUnharmed;
        }
        if (Clock.Now > _comesNearerAt)
        {
            _metres = MathF.Max(_metres * Nearer, Nearest);
            _comesNearerAt = Clock.Now + SecondsUnharmed;
            MoveInSight(drone);
        }
        else if (Clock.Now > _seenAt + SecondsHidden) MoveInSight(drone);
    }

    private void MoveInSight(VehicleController drone)
    {
        Node.Position = tutorialManager!.FindInSight(_metres);
        drone.Node.Place(Node.Position, TutorialManager.AcrossPlayersView(Node.Position));
        _seenAt = Clock.Now; // perhaps not even there: then it must still come nearer after a while
    }

    private void BringDrone()
    {
        if (tutorialManager == null) return;
        Node.Position = tutorialManager.FindInSight(_metres);
        targetPoint.IsOn = true;
        tutorialManager.BringTarget(Node.Position, HitPoints, Watch);
    }

    private void Watch(VehicleController drone)
    {
        _drone = drone;
        _hitPointsLeft = drone.CurrentHP;
        _seenAt = Clock.Now;
        _comesNearerAt = Clock.Now + SecondsToAim;
    }
}
