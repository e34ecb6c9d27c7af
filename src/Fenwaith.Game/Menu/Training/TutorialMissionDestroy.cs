namespace Fenwaith.Game;

/// <summary>
/// Done when the player destroys a drone in the way that he has just read. It comes where he sees it, wherever he has driven, and another
/// one follows whenever he has done it differently.
/// </summary>
public sealed class TutorialMissionDestroy : TutorialMission
{
    private const float SecondsToNext = 1.5f;

    private VehicleController? _drone;

    /// <summary>Metres from the player at which it comes.</summary>
    public required float Ahead { get; init; }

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
        if (_drone is not { IsDestroyed: true }) return;
        (_drone, targetPoint.IsOn) = (null, false);
        if (HasPractised) StopMission();
        else After(SecondsToNext, BringDrone);
    }

    private void BringDrone()
    {
        if (tutorialManager == null) return;
        Node.Position = tutorialManager.FindInSight(Ahead);
        targetPoint.IsOn = true;
        tutorialManager.BringTarget(Node.Position, drone => _drone = drone);
    }
}
