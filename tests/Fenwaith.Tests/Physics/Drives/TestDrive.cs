namespace Fenwaith.Tests;

/// <summary>The base class of simple vehicle drives for tests and the physics scene. Throttle and steering range from -1 to 1.</summary>
public abstract class TestDrive : Component
{
    public float Throttle { get; set; }
    public float Steering { get; set; }
    public float MaxSpeed { get; init; } = 40;
    public required Body Body { get; init; }

    /// <summary>Kilometres per hour.</summary>
    public float Speed => Body.Velocity.Length() * 3.6f;
    public bool IsMovingBackward => Vector3.Dot(Body.Velocity, Node.Forward) < 0;

    protected static float InterpolateBySpeed(float speed, float valueAtRest, float valueAt80) =>
        float.Lerp(valueAtRest, valueAt80, Math.Clamp(speed / 80, 0, 1));

    /// <summary>Returns the centre of the suspension for which a resting wheel is exactly at its node's position.</summary>
    protected static Vector3 GetRestingCentre(Body body, Wheel wheel, int wheelCount)
    {
        var compression = body.Mass * 9.81f / (wheelCount * wheel.Spring);
        return new(0, wheel.SuspensionLength - compression, 0);
    }
}
