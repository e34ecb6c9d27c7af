namespace Fenwaith.Game;

/// <summary>Places the node that the battle's camera follows: above the player's vehicle or, in the sniper view, at its guns.</summary>
public sealed class CameraMount
{
    private const float HeightAboveGuns = 0.8f;

    private Node? _cameraTarget;
    private Vector3 _normalPosition, _sniperPosition;

    /// <summary>Calculates both positions.</summary>
    /// <param name="cameraTarget">The node that the camera follows. It must still be where the vehicle's template has placed it.</param>
    public void Measure(Node cameraTarget, ImmutableArray<WeaponPoint> mounts, Node? turret)
    {
        _cameraTarget = cameraTarget;
        _normalPosition = cameraTarget.LocalPosition;
        // The sniper camera is right above the guns, on the turret's axis, so that the guns can hit what the player sees in any direction.
        var vehicle = cameraTarget.Parent!;
        var gunPositions = mounts
            .Where(static mount => mount.WeaponType != WeaponType.rocket && mount.Joint != null)
            .Select(mount => vehicle.ToLocal(mount.Joint!.Position))
            .ToArray();
        if (gunPositions.Length == 0) return;
        var gunCentre = (gunPositions.Aggregate(Vector3.Min) + gunPositions.Aggregate(Vector3.Max)) / 2;
        var turretAxis = turret != null ? vehicle.ToLocal(turret.Position) : gunCentre;
        _sniperPosition = turretAxis with { Y = gunCentre.Y + HeightAboveGuns };
    }

    public void MoveToGuns() => _cameraTarget?.LocalPosition = _sniperPosition;
    public void MoveAboveVehicle() => _cameraTarget?.LocalPosition = _normalPosition;
}
