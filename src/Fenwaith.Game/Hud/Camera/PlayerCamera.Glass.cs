namespace Fenwaith.Game;

// Trees, posts and low rocks may stand between the eye and the vehicle: they turn to glass there.
public sealed partial class PlayerCamera
{
    private const float GlassPace = 9, GlassPrecision = 0.02f;

    /// <summary>Part of the vehicle's length and height at which the camera looks for things in the way.</summary>
    private const float Edge = 0.7f;

    private const float CrownRadius = 2;

    /// <summary>The window shows the whole vehicle and the aim above it.</summary>
    private const float WindowPerLength = 1.15f, WindowAbove = 0.4f;

    /// <summary>How far the window is open, 0 to 1.</summary>
    private float _openness;

    /// <summary>Opens a window where something hides a part of the vehicle, and closes it again.</summary>
    private void Unveil()
    {
        if (_camera == null) return;
        var isHidden = !_isSniper && targetVehicle is { } vehicle && IsHidden(vehicle);
        _openness = MathUtils.Lerp(_openness, isHidden ? 1 : 0, MathUtils.ShareOfWay(GlassPace, Clock.Delta), GlassPrecision);
        _camera.Unveiled = _openness > 0 && targetVehicle is { TargetLockPoint: { } middle } ? new(Vector3.Lerp(middle.Position, targetPosition, WindowAbove), _half.Length() * WindowPerLength, _openness) : default;
    }

    private bool IsHidden(VehicleController vehicle)
    {
        if (vehicle.TargetLockPoint is not { } middle) return false;
        var (centre, right) = (middle.Position, Node.Right * (_half.Z * Edge));
        return IsCrownBefore(centre) || IsBlocked(centre) || IsBlocked(centre + right) || IsBlocked(centre - right) || IsBlocked(centre + new Vector3(0, vehicle.CameraTarget!.LocalPosition.Y - middle.LocalPosition.Y, 0) * Edge);
    }

    /// <summary>Only the trunk of a tree is solid, but its crown hides more.</summary>
    private bool IsCrownBefore(Vector3 point)
    {
        var way = point - Node.Position;
        return Rays.Sphere(Node.Position, CrownRadius, way, Math.Max(way.Length() - _half.Z - CrownRadius, 0), _things, out _);
    }

    private bool IsBlocked(Vector3 point)
    {
        var way = point - Node.Position;
        var distance = way.Length() - _half.Z * 0.5f;
        return distance > 0 && Rays.First(Node.Position, way, distance, _things, out _);
    }
}
