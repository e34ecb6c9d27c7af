namespace Fenwaith.Engine;

/// <summary>The friction of a wheel along one axis, as an impulse for the current physics step.</summary>
/// <remarks>
/// An impulse is a force times its duration. It changes the speed of the body at the point where it acts, always in the
/// same proportion: if 100 newton seconds add 0.5 m/s there, 200 add 1 m/s. So the impulse that brings about a certain
/// speed is found by a division.
/// </remarks>
internal struct WheelFriction
{
    private readonly Vector3 _leverArm; // from the body's centre of mass to the point where friction acts
    private readonly float _maxImpulse;

    /// <param name="lastImpulse">The impulse of the last step, which is a good start: the braked wheels of a parked
    /// vehicle share its weight then. It still has to be applied to the body.</param>
    public WheelFriction(
        Vector3 axis, Vector3 leverArm, float speedPerImpulse, float slipPerImpulse, float maxImpulse, float lastImpulse)
    {
        (Axis, _leverArm) = (axis, leverArm);
        (SpeedPerImpulse, SlipPerImpulse, _maxImpulse) = (speedPerImpulse, slipPerImpulse, maxImpulse);
        Impulse = Clamp(lastImpulse);
    }

    /// <summary>The friction of a wheel that doesn't touch the ground: no impulse, whatever the speed.</summary>
    public static WheelFriction None { get; } =
        new(axis: default, leverArm: default, speedPerImpulse: 1, slipPerImpulse: 0, maxImpulse: 0, lastImpulse: 0);

    public Vector3 Axis { get; }

    /// <summary>The speed along the axis that the body gains from an impulse of 1. Never 0.</summary>
    public float SpeedPerImpulse { get; }

    /// <summary>How many metres per second the tyre slips for an impulse of 1, as long as the wheel turns.</summary>
    public float SlipPerImpulse { get; }
    public float Impulse { get; private set; }

    /// <summary>Limits an impulse to what the tyre can pass on.</summary>
    public readonly float Clamp(float impulse) => Math.Clamp(impulse, -_maxImpulse, _maxImpulse);

    /// <summary>Returns the speed along the axis that the body would have without this friction.</summary>
    /// <param name="motion">The body's motion, which includes the current impulse.</param>
    public readonly float GetFreeSpeed(in BodyMotion motion) =>
        Vector3.Dot(motion.GetVelocityAt(_leverArm), Axis) - SpeedPerImpulse * Impulse;

    /// <summary>Returns the impulse that stops the body along the axis, except for the slip.</summary>
    public readonly float GetStoppingImpulse(in BodyMotion motion) =>
        Clamp(-GetFreeSpeed(motion) / (SpeedPerImpulse + SlipPerImpulse));

    /// <summary>Replaces the impulse, and applies the difference to the body.</summary>
    public void SetImpulse(float impulse, ref BodyMotion motion)
    {
        motion.ApplyImpulse(Axis * (impulse - Impulse), _leverArm);
        Impulse = impulse;
    }
}
