namespace Fenwaith.Game;

/// <summary>The box around the followed vehicle. It determines the camera's distance and its pivot, a point above the vehicle.</summary>
internal sealed class FollowedBody
{
    private const float FullViewDistance = 9; // from this far away, the camera shows the whole of a normal vehicle
    private const float MaxHeightBelowCrosshair = 0.93f; // how much of the screen below the crosshair a vehicle may fill
    private const float TiltedHeightFraction = 0.8f; // below 1, to keep the camera steady when the vehicle tilts on bumps
    private const float MinDistance = 0.01f; // smallest distance, in metres, that counts as in front of the camera
    private const float PivotSpeed = 12;

    private static readonly float[] _sides = [-1, 1]; // the two sides of the box along each axis
    private readonly Node _vehicle, _cameraTarget;
    private readonly Vector3 _centre, _halfSize; // of the box, in the vehicle's local space
    private readonly Vector3[] _corners; // also in the vehicle's local space
    private Vector3? _pivotOffset; // from the vehicle to the pivot. Null before the first frame

    public FollowedBody(VehicleController vehicle, Node cameraTarget, float fieldOfView)
    {
        _vehicle = vehicle.Node;
        _cameraTarget = cameraTarget;
        var (min, max) = vehicle.LocalBounds;
        _centre = (min + max) / 2;
        _halfSize = (max - min) / 2;
        _corners = [.. from x in _sides from y in _sides from z in _sides select _centre + _halfSize * new Vector3(x, y, z)];
        SizeFactor = Math.Max(GetFullViewDistance(cameraHeight: cameraTarget.LocalPosition.Y, rearZ: min.Z, fieldOfView) / FullViewDistance, 1);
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

    /// <summary>Moves the pivot of the camera smoothly. It stays directly above the vehicle, even if the vehicle leans.</summary>
    public Vector3 MovePivot()
    {
        var hasUnknownSize = _halfSize == default;
        if (hasUnknownSize) return _cameraTarget.Position;
        // Half the height of a tilted box is the sum of the heights to which its three half axes reach.
        var axisHeights = new Vector3(_vehicle.Right.Y, _vehicle.Up.Y, _vehicle.Forward.Y);
        var tiltedHalfHeight = Vector3.Dot(Vector3.Abs(axisHeights), _halfSize) * TiltedHeightFraction;
        // The pivot is as far above the tilted vehicle as the camera target is above the upright one.
        var heightAboveCentre = Math.Max(tiltedHalfHeight, _halfSize.Y) + _cameraTarget.LocalPosition.Y - _centre.Y - _halfSize.Y;
        var newOffset = _vehicle.ToWorld(_centre) + new Vector3(0, heightAboveCentre, 0) - _vehicle.Position;
        _pivotOffset = Vector3.Lerp(_pivotOffset ?? newOffset, newOffset, Smoothing.GetFactor(PivotSpeed, Clock.Delta));
        return _vehicle.Position + _pivotOffset.Value;
    }

    /// <summary>Returns the angle from the crosshair down to the vehicle's lowest corner at the moment, in degrees.</summary>
    /// <param name="aimRotation">The direction in which the player aims.</param>
    public float GetDegreesDownToVehicle(Vector3 cameraPosition, Quaternion aimRotation)
    {
        var largestAngleDown = 0f;
        foreach (var corner in _corners)
        {
            var direction = Vector3.Transform(_vehicle.ToWorld(corner) - cameraPosition, Quaternion.Conjugate(aimRotation));
            largestAngleDown = Math.Max(largestAngleDown, MathF.Atan2(-direction.Y, Math.Max(direction.Z, MinDistance)));
        }
        return float.RadiansToDegrees(largestAngleDown);
    }

    /// <summary>Returns the angle from the crosshair down to the vehicle's rear if both were level, in degrees.</summary>
    public float GetDegreesDownToRear(float viewDistance)
    {
        var rearDistance = Math.Max(viewDistance + _centre.Z - _halfSize.Z, MinDistance);
        return float.RadiansToDegrees(MathF.Atan2(_cameraTarget.LocalPosition.Y, rearDistance));
    }
}
