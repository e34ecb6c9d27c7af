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

/// <summary>A wheel that rolls over the ground for one physics step, driven by its motor and slowed down by its brake.</summary>
/// <param name="Momentum">Angular momentum at the end of the step if neither the brake nor the ground held the wheel.</param>
/// <param name="MaxBrakeMomentum">The angular momentum that the brake can take away in the step.</param>
internal readonly record struct RollingWheel(float Radius, float Inertia, float Momentum, float MaxBrakeMomentum)
{
    /// <summary>Calculates the impulse between the wheel and the ground, and the new angular speed.</summary>
    /// <param name="freeSpeed">The body's forward speed without this friction.</param>
    public (float Impulse, float AngularSpeed) Solve(in WheelFriction friction, float freeSpeed)
    {
        // First, assume that the brake holds the wheel, which then has to stop the body.
        var lockedImpulse = friction.Clamp(-freeSpeed / friction.SpeedPerImpulse);
        var lockedMomentum = Momentum - Radius * lockedImpulse; // what the brake would have to take away
        if (MathF.Abs(lockedMomentum) <= MaxBrakeMomentum) return (lockedImpulse, 0);

        // It can't, so the wheel rolls against the full brake torque, and slips if the ground can't take that force.
        var brakedMomentum = Momentum - MathF.CopySign(MaxBrakeMomentum, lockedMomentum);
        var rollingImpulse = GetRollingImpulse(friction, freeSpeed, brakedMomentum);
        var angularSpeed = (brakedMomentum - Radius * rollingImpulse) / Inertia;
        var keepsTurning = angularSpeed * lockedMomentum > 0;
        if (keepsTurning) return (rollingImpulse, angularSpeed);

        // A brake never turns a wheel backwards. The wheel stops, and the ground gets as much force as the brake can hold.
        return (friction.Clamp(brakedMomentum / Radius), 0);
    }

    /// <summary>Returns the impulse at which the surface of the wheel and the ground have the same speed, except for the slip.</summary>
    private float GetRollingImpulse(in WheelFriction friction, float freeSpeed, float momentum)
    {
        // An impulse of 1 reduces their speed difference in three ways: it changes the speed of the body and that of the wheel's surface,
        // and allows some slip.
        var differencePerImpulse = friction.SpeedPerImpulse + Radius * Radius / Inertia + friction.SlipPerImpulse;
        return friction.Clamp((Radius * momentum / Inertia - freeSpeed) / differencePerImpulse);
    }
}
