namespace Fenwaith.Game;

/// <summary>
/// A training step in which the player drives to a place. The step's node has a trigger volume that detects their vehicle.
/// </summary>
public sealed class TutorialMissionMoveTo : TutorialMission
{
    private bool _hasArrived;

    /// <summary>Marker that makes the destination visible from far away.</summary>
    public required Node targetPoint { get; init; }

    /// <summary>
    /// Distance in metres between the player and the destination, which is chosen when the step begins. Null for a fixed destination.
    /// </summary>
    public float? TargetDistance { get; init; }

    public override void OnCreated() => targetPoint.IsOn = false;

    public override void StartMission(TutorialBattle battle)
    {
        if (TargetDistance is { } distance) Node.Position = battle.Targets.FindPosition(distance);
        targetPoint.IsOn = true;
        base.StartMission(battle);
    }

    public override void UpdateMission(TutorialBattle battle)
    {
        base.UpdateMission(battle);
        if (!_hasArrived || !HasPractised) return;
        Node.IsOn = false;
        StopMission();
    }

    public override void OnVolumeEntered(Collider collider) => _hasArrived |= IsPlayer(collider);
    public override void OnVolumeLeft(Collider collider) => _hasArrived &= !IsPlayer(collider);

    private static bool IsPlayer(Collider collider) => GameManager.Instance?.Vehicles.Own?.IsItMyChild(collider.Node) == true;
}
