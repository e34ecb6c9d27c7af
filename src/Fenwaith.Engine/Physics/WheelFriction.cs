namespace Fenwaith.Engine;

/// <summary>The friction of a wheel along one axis, as an impulse for the current physics step.</summary>
internal struct WheelFriction
{
    /// <summary>The friction of a wheel that doesn't touch the ground.</summary>
    public static readonly WheelFriction None = new() { SpeedPerImpulse = 1 }; // any value but 0, because others are divided by it

    private float _maxImpulse;

    public Vector3 Axis { get; private set; }

    /// <summary>The speed along the axis that the body gains from an impulse of 1.</summary>
    public float SpeedPerImpulse { get; private set; }

    /// <summary>The slip in metres per second that causes an impulse of 1.</summary>
    public float SlipPerImpulse { get; private set; }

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

/// <summary>A wheel that rolls over the ground for one physics step, driven by its motor and slowed down by its brake.</summary>
/// <param name="Momentum">Angular momentum at the end of the step if neither the brake nor the ground held the wheel.</param>
/// <param name="MaxBrakeMomentum">The angular momentum that the brake can take away in the step.</param>
internal readonly record struct RollingWheel(float Radius, float Inertia, float Momentum, float MaxBrakeMomentum)
{
    /// <summary>
    /// Calculates the impulse between the wheel and the ground, and the new angular speed. First assumes that the brake holds the wheel. If
    /// it can't, the wheel rolls against the full brake torque, and slips if the ground can't take that force.
    /// </summary>
    /// <param name="freeSpeed">The body's forward speed without this friction.</param>
    public (float Impulse, float AngularSpeed) Solve(in WheelFriction friction, float freeSpeed)
    {
        var lockedImpulse = friction.Clamp(-freeSpeed / friction.SpeedPerImpulse);
        var remainingMomentum = Momentum - Radius * lockedImpulse;
        if (MathF.Abs(remainingMomentum) <= MaxBrakeMomentum) return (lockedImpulse, 0);

        var brakedMomentum = Momentum - MathF.CopySign(MaxBrakeMomentum, remainingMomentum);
        // How much an impulse of 1 reduces the speed difference between wheel and ground: it changes the speed of the body, that of the
        // wheel's surface, and the slip.
        var differencePerImpulse = friction.SpeedPerImpulse + Radius * Radius / Inertia + friction.SlipPerImpulse;
        var rollingImpulse = friction.Clamp((Radius * brakedMomentum / Inertia - freeSpeed) / differencePerImpulse);
        var angularSpeed = (brakedMomentum - Radius * rollingImpulse) / Inertia;
        var keepsTurning = angularSpeed * remainingMomentum > 0;
        if (keepsTurning) return (rollingImpulse, angularSpeed);

        // A brake never turns a wheel backwards. The wheel stops, and the ground gets as much force as the brake can hold.
        return (friction.Clamp(brakedMomentum / Radius), 0);
    }
}
