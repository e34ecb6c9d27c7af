namespace Fenwaith.Engine;

/// <summary>The friction of a wheel along one axis, as an impulse for the current physics step.</summary>
/// <remarks>
/// The impulse changes the body's speed along the axis: speed = free speed + <see cref="SpeedPerImpulse"/> × impulse. Other wheels change
/// the free speed. So in each step, all wheels replace their impulses several times, until they fit together.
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

    public float SlipPerImpulse { get; } // the slip in metres per second that causes an impulse of 1
    public float Impulse { get; private set; }

    public readonly float Clamp(float impulse) => Math.Clamp(impulse, -_maxImpulse, _maxImpulse);

    /// <summary>Returns the speed along the axis that the body would have without this friction.</summary>
    /// <param name="motion">The body's motion, which includes the current impulse.</param>
    public readonly float GetFreeSpeed(in BodyMotion motion, Vector3 leverArm) =>
        Vector3.Dot(motion.GetVelocityAt(leverArm), Axis) - SpeedPerImpulse * Impulse;

    public void SetImpulse(float impulse, ref BodyMotion motion, Vector3 leverArm)
    {
        motion.ApplyImpulse(Axis * (impulse - Impulse), leverArm);
        Impulse = impulse;
    }
}
