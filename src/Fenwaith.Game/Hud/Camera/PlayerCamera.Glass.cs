namespace Fenwaith.Game;

// Trees, posts and low rocks may stand between the eye and the vehicle: they turn to glass there.
public sealed partial class PlayerCamera
{
    private const float GlassPace = 9, GlassPrecision = 0.02f;

    /// <summary>Part of the vehicle's length and height at which the camera looks for things in the way.</summary>
    private const float Edge = 0.7f;

    /// <summary>How far the window is open, 0 to 1.</summary>
    private float _openness;

    /// <summary>Opens a window where something hides a part of the vehicle, and closes it again.</summary>
    private void Unveil()
    {
        if (_camera == null) return;
        var isHidden = !_isSniper && targetVehicle is { } vehicle && IsHidden(vehicle);
        _openness = MathUtils.Lerp(_openness, isHidden ? 1 : 0, MathUtils.ShareOfWay(GlassPace, Clock.Delta), GlassPrecision);
        _camera.Unveiled = _openness > 0 && targetVehicle is { TargetLockPoint: { } middle } ? new(middle.Position, _half.Z, _openness) : default;
    }

    private bool IsHidden(VehicleController vehicle)
    {
        if (vehicle.TargetLockPoint is not { } middle) return false;
        var (centre, right) = (middle.Position, Node.Right * (_half.Z * Edge));
        return IsBlocked(centre) || IsBlocked(centre + right) || IsBlocked(centre - right) || IsBlocked(centre + new Vector3(0, vehicle.CameraTarget!.LocalPosition.Y - middle.LocalPosition.Y, 0) * Edge);
    }

    private bool IsBlocked(Vector3 point)
    {
        var way = point - Node.Position;
        var distance = way.Length() - _half.Z * 0.5f;
        return distance > 0 && Rays.First(Node.Position, way, distance, _things, out _);
    }
}
