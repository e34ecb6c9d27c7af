namespace Fenwaith.Game;

/// <summary>
/// A training step that is done when the player's vehicle reaches a place. The node has a trigger volume that detects the vehicle.
/// </summary>
public sealed class TutorialMissionMoveTo : TutorialMission
{
    private bool _hasArrived;

    /// <summary>Marker that shows the place from afar.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>Distance from the player at which a place is chosen when the step begins, in metres; 0 for a fixed place.</summary>
    public float TargetDistance { get; init; }

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        if (TargetDistance > 0 && tutorialManager != null) Node.Position = tutorialManager.FindInReach(TargetDistance);
        targetPoint.IsOn = true;
        base.StartMission();
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (!_hasArrived || !HasPractised) return;
        Node.IsOn = false;
        StopMission();
    }

    public override void VolumeEntered(Collider other) => _hasArrived |= IsPlayer(other);
    public override void VolumeLeft(Collider other) => _hasArrived &= !IsPlayer(other);

    private static bool IsPlayer(Collider other) => GameManager.Instance?.GetMyTankController()?.IsItMyChild(other.Node) == true;
}
