namespace Fenwaith.Game;

/// <summary>Done when the player's vehicle reaches a place. Its node carries the volume that notices him.</summary>
public sealed class TutorialMissionMoveTo : TutorialMission
{
    /// <summary>Shows the place from afar.</summary>
    public required Node targetPoint { get; init; }

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        base.StartMission();
        targetPoint.IsOn = true;
    }

    public override void VolumeEntered(Collider other)
    {
        if (stateMission != TutorialMissionState.Active || GameManager.Instance?.IsTransformPartOfTank(other.Node) != true) return;
        targetPoint.IsOn = false;
        StopMission();
        Node.IsOn = false;
    }
}
