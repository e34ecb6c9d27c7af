namespace Fenwaith.Game;

/// <summary>
/// Done when the player destroys a drone in the way that he has just read. It comes where he sees it, wherever he has driven, and another
/// one follows whenever he has done it differently.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float SecondsToNext = 1.5f, SecondsHidden = 3;

    private VehicleController? _drone;
    private double _seenAt;

    /// <summary>Metres from the player at which it comes.</summary>
    public required float Ahead { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>Shows the drone from afar.</summary>
    public required Node targetPoint { get; init; }

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        BringDrone();
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (_drone is { IsDestroyed: false }) KeepInSight(_drone);
        if (_drone is not { IsDestroyed: true }) return;
        (_drone, targetPoint.IsOn) = (null, false);
        if (HasPractised) StopMission();
        else After(SecondsToNext, BringDrone);
    }

    /// <summary>The player may have driven behind something.</summary>
    private void KeepInSight(VehicleController drone)
    {
        if (TutorialManager.IsInSight(drone.Node.Position)) _seenAt = Clock.Now;
        if (Clock.Now < _seenAt + SecondsHidden) return;
        (Node.Position, _seenAt) = (tutorialManager!.FindInSight(Ahead), Clock.Now);
        drone.Node.Place(Node.Position, TutorialManager.FacingPlayer(Node.Position));
    }

    private void BringDrone()
    {
        if (tutorialManager == null) return;
        Node.Position = tutorialManager.FindInSight(Ahead);
        targetPoint.IsOn = true;
        tutorialManager.BringTarget(Node.Position, HitPoints, drone => (_drone, _seenAt) = (drone, Clock.Now));
    }
}
