namespace Fenwaith.Game;

/// <summary>How a vehicle leans forwards or backwards (pitch) and sideways (roll), in degrees.</summary>
/// <param name="Pitch">From -180 to 180. Positive if the nose points down.</param>
/// <param name="Roll">From -180 to 180.</param>
public readonly record struct HullTilt(float Pitch, float Roll)
{
    public HullTilt(Vector3 angles) : this(Angles.ToSigned(angles.X), Angles.ToSigned(angles.Z)) { }

    public bool IsSteeperThan(float degrees) => MathF.Abs(Pitch) > degrees || MathF.Abs(Roll) > degrees;
}

/// <summary>Keeps a vehicle from turning over: lowers the centre of mass while the vehicle tilts or drives backwards quickly.</summary>
public sealed class VirtualKeel
{
    private const float Depth = 0.5f * 0.3f; // distance by which the centre of mass is lowered, in metres

    private float _progress; // how far the keel is lowered, from 0 to 1, which takes a second
    private Vector3 _originalCentreOfMass;

    public float MaxTilt { get; set; } = 30; // tilt in degrees above which the keel is lowered

    /// <summary>Reverse speed above which the keel is lowered, in (km/h)².</summary>
    public float MaxReverseSpeedSquare { get; set; } = 5;

    /// <param name="reverseSpeedSquare">Speed in (km/h)², or 0 if the vehicle doesn't move backwards.</param>
    public void Update(Body body, HullTilt tilt, float reverseSpeedSquare, float seconds)
    {
        var isNeeded = tilt.IsSteeperThan(MaxTilt) || reverseSpeedSquare > MaxReverseSpeedSquare;
        var progress = Math.Clamp(_progress + (isNeeded ? seconds : -seconds), 0, 1);
        if (progress == _progress) return;
        if (_progress == 0) _originalCentreOfMass = body.CentreOfMass;
        _progress = progress;
        body.CentreOfMass = _originalCentreOfMass - new Vector3(0, Depth * progress, 0);
    }
}
