namespace Fenwaith.Game;

/// <summary>Done when the player's vehicle reaches a place. The node has a trigger volume that detects it.</summary>
public sealed class TutorialMissionMoveTo : TutorialMission
{
    private bool _isThere;

    /// <summary>Marker that shows the place from afar.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>Distance from the player at which a place is chosen when the step begins, in metres; 0 for a fixed place.</summary>
    public float Ahead { get; init; }

    public override void Created() => targetPoint.IsOn = false;

    public override void StartMission()
    {
        if (Ahead > 0 && tutorialManager != null) Node.Position = tutorialManager.FindInReach(Ahead);
        targetPoint.IsOn = true;
        base.StartMission();
    }

    public override void UpdateMission()
    {
        base.UpdateMission();
        if (!_isThere || !HasPractised) return;
        Node.IsOn = false;
        StopMission();
    }

    public override void VolumeEntered(Collider other) => _isThere |= IsPlayer(other);
    public override void VolumeLeft(Collider other) => _isThere &= !IsPlayer(other);

    private static bool IsPlayer(Collider other) => GameManager.Instance?.GetMyTankController()?.IsItMyChild(other.Node) == true;
}
