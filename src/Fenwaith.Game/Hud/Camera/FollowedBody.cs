namespace Fenwaith.Game;

/// <summary>The bounding box of the followed vehicle. The camera's distance and tilt depend on it.</summary>
internal sealed class FollowedBody
{
    private const float NormalViewDistance = 9; // from this far away, the camera shows the whole of a normal vehicle
    private const float MaxHeightBelowCrosshair = 0.93f; // as a fraction of the screen below the crosshair
    private const float MinDistanceAhead = 0.01f; // in metres, for points beside or behind the camera

    private static readonly float[] _sides = [-1, 1]; // the two sides of the box along each axis

    private readonly Node _vehicle, _cameraTarget;
    private readonly VehiclePivot _pivot;

    // In the vehicle's local space
    private readonly Vector3 _centre, _halfSize;
    private readonly Vector3[] _corners;

    public FollowedBody(VehicleController vehicle, Node cameraTarget, float fieldOfView)
    {
        _vehicle = vehicle.Node;
        _cameraTarget = cameraTarget;
        var (min, max) = vehicle.LocalBounds;
        _centre = (min + max) / 2;
        _halfSize = (max - min) / 2;
        _corners = [.. from x in _sides from y in _sides from z in _sides select _centre + _halfSize * new Vector3(x, y, z)];

        _pivot = new(_vehicle, cameraTarget, _centre, _halfSize);
        var fullViewDistance = GetFullViewDistance(cameraTarget.LocalPosition.Y, rearZ: min.Z, fieldOfView);
        SizeFactor = Math.Max(fullViewDistance / NormalViewDistance, 1);
    }

    /// <summary>Factor by which the camera is farther away if the vehicle is large.</summary>
    public float SizeFactor { get; }

    /// <summary>Distance from the centre of the box to its corners, in metres.</summary>
    public float Radius => _halfSize.Length();
    public float HalfHeight => _halfSize.Y;

    /// <summary>Returns the distance at which a level camera just shows the vehicle's rear down to the ground.</summary>
    /// <param name="rearZ">Position of the rear, which is negative, because vehicles look along positive Z.</param>
    private static float GetFullViewDistance(float cameraHeight, float rearZ, float fieldOfView)
    {
        var slopeToScreenBottom = MathF.Tan(float.DegreesToRadians(fieldOfView / 2)) * MaxHeightBelowCrosshair;
        return cameraHeight / slopeToScreenBottom - rearZ;
    }

    /// <summary>Moves the point behind which the camera is placed, and returns its position.</summary>
    public Vector3 MovePivot()
    {
        var hasUnknownSize = _halfSize == default;
        return hasUnknownSize ? _cameraTarget.Position : _pivot.Move();
    }

    /// <summary>Returns the current angle from the crosshair down to the vehicle's lowest corner, in degrees.</summary>
    /// <param name="aimRotation">The direction in which the player aims.</param>
    public float GetDegreesDownToVehicle(Vector3 cameraPosition, Quaternion aimRotation)
    {
        var largestAngleDown = 0f;
        foreach (var corner in _corners)
        {
            var toCorner = _vehicle.ToWorld(corner) - cameraPosition;
            var direction = Vector3.Transform(toCorner, Quaternion.Conjugate(aimRotation)); // as seen by the player
            var angleDown = MathF.Atan2(-direction.Y, Math.Max(direction.Z, MinDistanceAhead));
            largestAngleDown = Math.Max(largestAngleDown, angleDown);
        }
        return float.RadiansToDegrees(largestAngleDown);
    }

    /// <summary>Returns the angle from the crosshair down to the vehicle's rear if both were level, in degrees.</summary>
    public float GetDegreesDownToRear(float viewDistance)
    {
        var rearDistance = Math.Max(viewDistance + _centre.Z - _halfSize.Z, MinDistanceAhead);
        return float.RadiansToDegrees(MathF.Atan2(_cameraTarget.LocalPosition.Y, rearDistance));
    }
}
