namespace Fenwaith.Game;

/// <summary>
/// The point behind which the camera is placed. It moves smoothly, and stays directly above the vehicle, even if the vehicle leans.
/// </summary>
/// <param name="cameraTarget">As high as the pivot while the vehicle is upright.</param>
internal sealed class VehiclePivot(Node vehicle, Node cameraTarget, Vector3 boxCentre, Vector3 boxHalfSize)
{
    private const float TiltedHeightFraction = 0.8f; // below 1, to keep the camera steady on bumps
    private const float FollowSpeed = 12;

    private Vector3? _offset; // from the vehicle to the pivot. Null before the first frame

    /// <summary>Moves the pivot for one frame, and returns its position.</summary>
    public Vector3 Move()
    {
        var newOffset = vehicle.ToWorld(boxCentre) + new Vector3(0, GetHeightAboveCentre(), 0) - vehicle.Position;
        _offset = Vector3.Lerp(_offset ?? newOffset, newOffset, Smoothing.GetFactor(FollowSpeed, Clock.Delta));
        return vehicle.Position + _offset.Value;
    }

    /// <summary>Returns how high the pivot is above the centre of the vehicle's bounding box, in metres.</summary>
    private float GetHeightAboveCentre()
    {
        // Half the height of a tilted box is the sum of the heights to which its three half axes reach.
        var axisHeights = new Vector3(vehicle.Right.Y, vehicle.Up.Y, vehicle.Forward.Y);
        var tiltedHalfHeight = Vector3.Dot(Vector3.Abs(axisHeights), boxHalfSize) * TiltedHeightFraction;
        // The pivot is as far above the tilted box as the camera target is above the upright one.
        return Math.Max(tiltedHalfHeight, boxHalfSize.Y) + cameraTarget.LocalPosition.Y - boxCentre.Y - boxHalfSize.Y;
    }
}
