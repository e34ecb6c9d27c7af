namespace Fenwaith.Game;

/// <summary>
/// Places the node that the battle's camera follows: above the vehicle in the normal view, and at the guns in the sniper view.
/// </summary>
public sealed class CameraMount(VehicleController vehicle)
{
    private const float HeightAboveGuns = 0.8f;

    private Vector3 _normalPosition, _sniperPosition;

    /// <summary>Calculates both positions. The node must still be where the vehicle's template has placed it.</summary>
    public void Measure()
    {
        if (vehicle.CameraTarget is not { } node) return;
        _normalPosition = node.LocalPosition;
        // The sniper camera is right above the guns, on the turret's axis, so that the guns can hit what the player sees in any direction.
        var parent = node.Parent ?? vehicle.Node;
        var gunPositions = vehicle.Weapons.Hubs
            .Where(static hub => hub.weaponType != WeaponType.rocket && hub.jointPoint != null)
            .Select(hub => parent.ToLocal(hub.jointPoint!.Position))
            .ToArray();
        if (gunPositions.Length == 0) return;
        var centre = (gunPositions.Aggregate(Vector3.Min) + gunPositions.Aggregate(Vector3.Max)) / 2;
        var turretAxis = vehicle.Joints.Turret is { } turret ? parent.ToLocal(turret.Position) : centre;
        _sniperPosition = turretAxis with { Y = centre.Y + HeightAboveGuns };
    }

    public void MoveToGuns() => vehicle.CameraTarget?.LocalPosition = _sniperPosition;
    public void MoveAboveVehicle() => vehicle.CameraTarget?.LocalPosition = _normalPosition;
}
