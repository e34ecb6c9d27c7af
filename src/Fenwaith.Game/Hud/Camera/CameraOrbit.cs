namespace Fenwaith.Game;

/// <summary>Keeps the camera at a distance behind a pivot above the vehicle, and moves it smoothly when one of them changes.</summary>
public sealed class CameraOrbit
{
    private const float MinPitch = -50, MaxPitch = 60;
    private const float DistancePrecision = 0.01f;
    private const float CatchUpSpeed = 12, DistanceChangeSpeed = 8; // after a jump of the pivot, and for a new distance
    private const float RaiseFactor = 0.35f; // metres by which the camera rises for each metre of its distance when the player looks up

    private Vector3 _smoothingOffset; // offset that shrinks to 0, so that the camera moves smoothly when its pivot jumps
    private float _distance;

    /// <summary>Vertical angle in degrees. Negative angles look up.</summary>
    public float Pitch { get; private set; }
    public float Yaw { get; private set; }

    /// <summary>The point behind which the camera is placed, usually above the followed vehicle.</summary>
    public Vector3 Pivot { get; set; }
    public float SelectedDistance { get; private set; }

    public Quaternion Rotation => Rotations.FromAngles(new(Pitch, Yaw, 0));

    /// <summary>Raises the camera when the player looks up, so that it looks over the vehicle instead of at its back.</summary>
    private Vector3 RaiseOffset => new(0, SelectedDistance * RaiseFactor * Math.Max(-MathF.Sin(float.DegreesToRadians(Pitch)), 0), 0);

    /// <summary>Sets the angles without limits, because a vehicle on a slope may be steeper than the player can look.</summary>
    public void SetAngles(float pitch, float yaw)
    {
        Pitch = pitch;
        Yaw = yaw;
    }

    public void SetLimitedAngles(float pitch, float yaw) => SetAngles(Angles.Clamp(pitch, MinPitch, MaxPitch), yaw);

    public void Turn(float degreesRight, float degreesUp) => SetLimitedAngles(Normalize(Pitch - degreesUp), Normalize(Yaw + degreesRight));

    private static float Normalize(float degrees) => (degrees + 360) % 360;

    public void TurnTowards(Vector3 point)
    {
        for (var i = 0; i < 3; i++) // approaches the right angle in several steps, because looking up also raises the camera
        {
            var angles = Rotations.ToAngles(Rotations.LookAlong(point - Pivot - RaiseOffset, Vector3.UnitY));
            SetLimitedAngles(angles.X, angles.Y);
        }
    }

    public void SelectDistance(float distance)
    {
        var oldOffset = RaiseOffset;
        SelectedDistance = distance;
        _smoothingOffset += oldOffset - RaiseOffset;
    }

    public void MovePivotSmoothly(Vector3 pivot)
    {
        _smoothingOffset += Pivot - pivot;
        Pivot = pivot;
    }

    /// <summary>Moves the camera to a distance at once. Afterwards it returns to the selected distance.</summary>
    public void JumpToDistance(float distance) => _distance = distance;

    public void SelectCurrentDistance() => SelectedDistance = _distance;

    public void StopSmoothing() => _smoothingOffset = default;

    /// <summary>Moves the camera for one frame.</summary>
    /// <param name="viewDistance">The distance that the camera approaches, in metres.</param>
    public Vector3 Advance(float viewDistance, float seconds)
    {
        _smoothingOffset *= 1 - Smoothing.GetFactor(CatchUpSpeed, seconds);
        _distance = Smoothing.Lerp(_distance, viewDistance, Smoothing.GetFactor(DistanceChangeSpeed, seconds), DistancePrecision);
        var backward = Vector3.Transform(-Vector3.UnitZ, Rotation);
        return Pivot + RaiseOffset + _smoothingOffset + backward * _distance;
    }
}

/// <summary>The distances between camera and vehicle that the player can select, in metres.</summary>
internal static class CameraDistances
{
    private static readonly ImmutableArray<float> _distances = [2, 5, 9, 14];

    public static float? GetShorter(float currentDistance)
    {
        for (var i = _distances.Length - 1; i >= 0; i--)
            if (_distances[i] < currentDistance) return _distances[i];
        return null;
    }

    public static float? GetLonger(float currentDistance)
    {
        foreach (var distance in _distances)
            if (distance > currentDistance) return distance;
        return null;
    }

    /// <summary>Returns the next shorter distance and, after the shortest one, the longest.</summary>
    public static float GetNext(float currentDistance) => GetShorter(currentDistance) ?? _distances[^1];
}
