namespace Fenwaith.Engine;

/// <summary>The friction of a wheel along one axis. Each step begins with the last impulse, and improves it several times.</summary>
internal struct WheelFriction
{
    /// <summary>The friction of a wheel that doesn't touch the ground.</summary>
    public static readonly WheelFriction None = new() { SpeedPerImpulse = 1 };

    private float _maxImpulse;

    /// <summary>Direction in world space.</summary>
    public Vector3 Axis { get; private set; }

    /// <summary>The speed along the axis that the body gains from an impulse of 1.</summary>
    public float SpeedPerImpulse { get; private set; }

    /// <summary>The slip in metres per second that causes an impulse of 1.</summary>
    public float SlipPerImpulse { get; private set; }

    /// <summary>Impulse in newton seconds.</summary>
    public float Impulse { get; private set; }

    /// <summary>Starts from the impulse of the last step, so that the braked wheels of a parked vehicle share its weight.</summary>
    public void BeginStep(Vector3 axis, float speedPerImpulse, float slipPerImpulse, float maxImpulse)
    {
        (Axis, SpeedPerImpulse, SlipPerImpulse, _maxImpulse) = (axis, speedPerImpulse, slipPerImpulse, maxImpulse);
        Impulse = Clamp(Impulse);
    }

    public readonly float Clamp(float impulse) => Math.Clamp(impulse, -_maxImpulse, _maxImpulse);

    /// <summary>Returns the speed along the axis that the body would have without this friction.</summary>
    public readonly float GetFreeSpeed(in BodyMotion motion, Vector3 leverArm) =>
        Vector3.Dot(motion.GetVelocityAt(leverArm), Axis) - SpeedPerImpulse * Impulse;

    /// <summary>Replaces the impulse, and applies the difference to the body.</summary>
    public void SetImpulse(float impulse, ref BodyMotion motion, Vector3 leverArm)
    {
        motion.ApplyImpulse(Axis * (impulse - Impulse), leverArm);
        Impulse = impulse;
    }
}
