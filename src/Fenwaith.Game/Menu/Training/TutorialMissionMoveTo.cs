namespace Fenwaith.Game;

/// <summary>A mission to drive to a place. The node has a trigger volume that detects the player's vehicle.</summary>
public sealed partial class TutorialMissionMoveTo : TutorialMission
{
    private bool _hasArrived;

    public required Node Marker { get; init; }

    /// <summary>Metres from the player to the destination, which is chosen at the beginning. Null for a fixed destination.</summary>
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

    private static bool IsPlayer(Collider collider) => GameManager.Instance?.Vehicles.Own?.Contains(collider.Node) == true;
}
