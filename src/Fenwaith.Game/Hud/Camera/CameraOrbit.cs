namespace Fenwaith.Game;

/// <summary>Places the camera behind a pivot above the vehicle, and smooths changes of pivot and distance.</summary>
public sealed class CameraOrbit
{
    private const float MinPitch = -50, MaxPitch = 60; // how far the player can look up and down, in degrees
    private const float CatchUpSpeed = 12; // how quickly the camera follows when the pivot jumps
    private const float DistanceChangeSpeed = 8, DistancePrecision = 0.01f;
    private const float RaiseFactor = 0.35f; // how much the camera rises for each metre of distance when it looks up

    private Vector3 _smoothingOffset; // shrinks to 0, so that the camera follows jumps of its pivot smoothly
    private float _currentDistance; // from the pivot to the camera, in metres. Approaches the distance given to Advance

    /// <summary>Vertical angle in degrees. 10 looks down a little, and -10 or 350 up.</summary>
    public float Pitch { get; private set; }
    public float Yaw { get; private set; }

    /// <summary>The point behind which the camera is placed, usually above the followed vehicle.</summary>
    public Vector3 Pivot { get; set; }

    /// <summary>The distance that the player has selected, in metres. Large vehicles are shown from farther away.</summary>
    public float SelectedDistance { get; private set; }

    public Quaternion Rotation => Rotations.FromAngles(new(Pitch, Yaw, 0));

    /// <summary>Raises the camera when the player looks up, so that it looks over the vehicle.</summary>
    private Vector3 LookUpOffset
    {
        get
        {
            var lookUpFraction = Math.Max(-MathF.Sin(float.DegreesToRadians(Pitch)), 0);
            return new(0, SelectedDistance * RaiseFactor * lookUpFraction, 0);
        }
    }

    /// <summary>Moves the camera for one frame, and returns its new position.</summary>
    /// <param name="targetDistance">The selected distance, adapted to the size of the vehicle.</param>
    public Vector3 Advance(float targetDistance, float seconds)
    {
        _smoothingOffset *= 1 - Smoothing.GetFactor(CatchUpSpeed, seconds);
        var distanceFactor = Smoothing.GetFactor(DistanceChangeSpeed, seconds);
        _currentDistance = Smoothing.Lerp(_currentDistance, targetDistance, distanceFactor, DistancePrecision);
        var backward = Vector3.Transform(-Vector3.UnitZ, Rotation);
        return Pivot + LookUpOffset + _smoothingOffset + backward * _currentDistance;
    }

    /// <summary>Sets the angles without limits, because a vehicle may be steeper than the player can look.</summary>
    public void SetAngles(float pitch, float yaw)
    {
        Pitch = pitch;
        Yaw = yaw;
    }

    /// <summary>Sets the angles, but looks no farther up or down than the player can.</summary>
    public void SetLimitedAngles(float pitch, float yaw) => SetAngles(Angles.Clamp(pitch, MinPitch, MaxPitch), yaw);

    public void Turn(float degreesRight, float degreesUp) =>
        SetLimitedAngles(Normalize(Pitch - degreesUp), Normalize(Yaw + degreesRight));

    private static float Normalize(float degrees) => (degrees + 360) % 360;

    /// <summary>Turns the camera towards a point, if the player can look so far up or down.</summary>
    public void TurnTowards(Vector3 point)
    {
        const int stepCount = 3; // the angle is only approximated, because looking up also raises the camera
        for (var i = 0; i < stepCount; i++)
        {
            var angles = Rotations.ToAngles(Rotations.LookAlong(point - Pivot - LookUpOffset, Vector3.UnitY));
            SetLimitedAngles(angles.X, angles.Y);
        }
    }

    /// <summary>Selects the distance that the camera then approaches smoothly.</summary>
    public void SelectDistance(float distance)
    {
        var oldOffset = LookUpOffset;
        SelectedDistance = distance;
        var newOffset = LookUpOffset; // depends on the selected distance
        _smoothingOffset += oldOffset - newOffset; // keeps the camera at its old height at first
    }

    /// <summary>Changes the pivot. The camera stays where it is at first, and then follows.</summary>
    public void MovePivotSmoothly(Vector3 pivot)
    {
        _smoothingOffset += Pivot - pivot;
        Pivot = pivot;
    }

    /// <summary>Moves the camera to a distance at once. Afterwards it returns to the selected distance.</summary>
    public void JumpToDistance(float distance) => _currentDistance = distance;

    /// <summary>Keeps the camera at the distance to which it has jumped.</summary>
    public void SelectCurrentDistance() => SelectedDistance = _currentDistance;

    public void StopSmoothing() => _smoothingOffset = default;
}
