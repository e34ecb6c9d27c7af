namespace Fenwaith.Game;

/// <summary>The size of the vehicle that the camera follows, measured when the camera starts to follow it.</summary>
public sealed class FollowedBody
{
    /// <summary>
    /// Camera distance, in metres, at which a whole vehicle fits on the screen. It's one of the distances that the player can select.
    /// </summary>
    private const float FullViewDistance = 9;

    /// <summary>How much of the space between the crosshair and the bottom of the screen a vehicle may fill, as a fraction.</summary>
    private const float MaxHeightBelowCrosshair = 0.93f;

    /// <summary>
    /// How far a tilted vehicle raises the camera, as a fraction of its height. Less than 1, to keep the camera steady on bumps.
    /// </summary>
    private const float TiltedHeightFraction = 0.8f;

    /// <summary>Smallest distance, in metres, that counts as in front of the camera.</summary>
    private const float MinDistance = 0.01f;
    private const float PivotSpeed = 12;

    private readonly VehicleController? _vehicle;

    /// <summary>Offset from the vehicle to the point behind which the camera is placed. Null before the first frame.</summary>
    private Vector3? _pivotOffset;

    /// <param name="vehicle">The followed vehicle, or null if the camera follows something else.</param>
    /// <param name="fieldOfView">The camera's normal field of view, in degrees.</param>
    public FollowedBody(VehicleController? vehicle, float fieldOfView)
    {
        if (vehicle is not { CameraTarget: { } cameraTarget }) return;
        _vehicle = vehicle;
        var (min, max) = vehicle.LocalBounds;
        Centre = (min + max) / 2;
        HalfSize = (max - min) / 2;
        // The vehicle's lower rear edge is just visible while the camera is level.
        var slope = MathF.Tan(float.DegreesToRadians(fieldOfView / 2)) * MaxHeightBelowCrosshair;
        SizeFactor = Math.Max((cameraTarget.LocalPosition.Y / slope - min.Z) / FullViewDistance, 1);
    }

    /// <summary>Centre of the body, in the vehicle's local space.</summary>
    public Vector3 Centre { get; }
    public Vector3 HalfSize { get; }

    /// <summary>Factor by which the camera is farther away if the vehicle is large.</summary>
    public float SizeFactor { get; } = 1;

    /// <summary>
    /// Moves the point behind which the camera is placed, and returns it. It stays directly above the vehicle even if the vehicle leans on
    /// a rock, and moves smoothly when the vehicle tips over.
    /// </summary>
    /// <param name="cameraTarget">The node that the camera follows.</param>
    public Vector3 MovePivot(Node cameraTarget)
    {
        if (_vehicle?.Node is not { } vehicle || HalfSize == default) return cameraTarget.Position;
        var axisHeights = new Vector3(vehicle.Right.Y, vehicle.Up.Y, vehicle.Forward.Y);
        var tiltedHalfHeight = Vector3.Dot(Vector3.Abs(axisHeights), HalfSize) * TiltedHeightFraction;
        var heightAboveCentre = Math.Max(tiltedHalfHeight, HalfSize.Y) + cameraTarget.LocalPosition.Y - Centre.Y - HalfSize.Y;
        var newOffset = vehicle.ToWorld(Centre) + new Vector3(0, heightAboveCentre, 0) - vehicle.Position;
        _pivotOffset = Vector3.Lerp(_pivotOffset ?? newOffset, newOffset, Smoothing.GetFactor(PivotSpeed, Clock.Delta));
        return vehicle.Position + _pivotOffset.Value;
    }

    /// <summary>Returns the angle from the crosshair down to the vehicle's lowest corner, in degrees.</summary>
    /// <param name="aimRotation">The direction in which the player aims.</param>
    public float GetLowestAngle(Node vehicle, Vector3 cameraPosition, Quaternion aimRotation)
    {
        var lowestAngle = 0f;
        for (var i = 0; i < 8; i++)
        {
            var corner = Centre + HalfSize * new Vector3(i / 4 * 2 - 1, i / 2 % 2 * 2 - 1, i % 2 * 2 - 1);
            var cornerDirection = Vector3.Transform(vehicle.ToWorld(corner) - cameraPosition, Quaternion.Conjugate(aimRotation));
            lowestAngle = Math.Max(lowestAngle, MathF.Atan2(-cornerDirection.Y, Math.Max(cornerDirection.Z, MinDistance)));
        }
        return float.RadiansToDegrees(lowestAngle);
    }

    /// <summary>Returns the angle from a level crosshair down to the vehicle's rear, in degrees.</summary>
    /// <param name="cameraTarget">The node that the camera follows.</param>
    /// <param name="viewDistance">The camera's distance from the vehicle, in metres.</param>
    public float GetLevelAngle(Node cameraTarget, float viewDistance)
    {
        var rearDistance = Math.Max(viewDistance + Centre.Z - HalfSize.Z, MinDistance);
        return float.RadiansToDegrees(MathF.Atan2(cameraTarget.LocalPosition.Y, rearDistance));
    }
}
