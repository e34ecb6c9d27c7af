namespace Fenwaith.Game;

/// <summary>
/// A training step in which the player drives to a place. The step's node has a trigger volume that detects their vehicle.
/// </summary>
public sealed partial class TutorialMissionMoveTo : TutorialMission
{
    private bool _hasArrived;

    /// <summary>Marker that makes the destination visible from far away.</summary>
    public required Node Marker { get; init; }

    /// <summary>
    /// Distance in metres between the player and the destination, which is chosen when the step begins. Null for a fixed destination.
    /// </summary>
    public float? TargetDistance { get; init; }

    public override void OnCreated() => Marker.IsOn = false;

    public override void Start(TutorialBattle battle)
    {
        if (TargetDistance is { } distance) Node.Position = battle.Targets.FindPosition(distance);
        Marker.IsOn = true;
        base.Start(battle);
    }

    public override void Update(TutorialBattle battle)
    {
        base.Update(battle);
        if (!_hasArrived || !HasPractised) return;
        Node.IsOn = false;
        End();
    }

    public override void OnVolumeEntered(Collider collider) => _hasArrived |= IsPlayer(collider);
    public override void OnVolumeLeft(Collider collider) => _hasArrived &= !IsPlayer(collider);

    private static bool IsPlayer(Collider collider) => GameManager.Instance?.Vehicles.Own?.IsItMyChild(collider.Node) == true;
}
