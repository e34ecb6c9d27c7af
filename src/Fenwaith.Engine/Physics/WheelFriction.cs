namespace Fenwaith.Engine;

/// <summary>The friction of a wheel along one axis, as an impulse for the current physics step.</summary>
/// <remarks>
/// The wheels of a vehicle affect each other, so their impulses are found in several rounds. In each, a wheel asks for the speed that the
/// body would have without its friction (<see cref="GetFreeSpeed"/>), and replaces its impulse with one that suits that speed.
/// </remarks>
internal struct WheelFriction
{
    private readonly float _maxImpulse;

    /// <param name="lastImpulse">The impulse of the last step, which is a good start: the braked wheels of a parked vehicle share its
    /// weight then. It still has to be applied to the body.</param>
    public WheelFriction(Vector3 axis, float speedPerImpulse, float slipPerImpulse, float maxImpulse, float lastImpulse)
    {
        (Axis, SpeedPerImpulse, SlipPerImpulse, _maxImpulse) = (axis, speedPerImpulse, slipPerImpulse, maxImpulse);
        Impulse = Clamp(lastImpulse);
    }

    /// <summary>The friction of a wheel that doesn't touch the ground: no impulse, whatever the speed.</summary>
    public static WheelFriction None { get; } = new(axis: default, speedPerImpulse: 1, slipPerImpulse: 0, maxImpulse: 0, lastImpulse: 0);

    public Vector3 Axis { get; }

    /// <summary>The speed along the axis that the body gains from an impulse of 1. Never 0.</summary>
    public float SpeedPerImpulse { get; }

    /// <summary>The slip in metres per second that causes an impulse of 1.</summary>
    public float SlipPerImpulse { get; }

    public float Impulse { get; private set; }

    public readonly float Clamp(float impulse) => Math.Clamp(impulse, -_maxImpulse, _maxImpulse);

    /// <summary>Returns the speed along the axis that the body would have without this friction.</summary>
    /// <param name="motion">The body's motion, which includes the current impulse.</param>
    public readonly float GetFreeSpeed(in BodyMotion motion, Vector3 leverArm) =>
        Vector3.Dot(motion.GetVelocityAt(leverArm), Axis) - SpeedPerImpulse * Impulse;

    /// <summary>Replaces the impulse, and applies the difference to the body.</summary>
    public void SetImpulse(float impulse, ref BodyMotion motion, Vector3 leverArm)
    {
        motion.ApplyImpulse(Axis * (impulse - Impulse), leverArm);
        Impulse = impulse;
    }
}
