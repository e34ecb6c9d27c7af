namespace Fenwaith.Engine;

/// <summary>A wheel that rolls over the ground for one physics step, driven by its motor and slowed down by its brake.</summary>
/// <param name="Momentum">Angular momentum at the end of the step if neither the brake nor the ground held the wheel.</param>
/// <param name="MaxBrakeMomentum">The angular momentum that the brake can take away in the step.</param>
internal readonly record struct RollingWheel(float Radius, float Inertia, float Momentum, float MaxBrakeMomentum)
{
    /// <summary>
    /// Calculates the impulse between the wheel and the ground, and the new angular speed. First assumes that the brake holds the wheel. If
    /// it can't, the wheel rolls against the full brake torque, and slips if the ground can't take that force.
    /// </summary>
    /// <param name="bodySpeed">The body's forward speed without this friction.</param>
    public (float Impulse, float AngularSpeed) Solve(in WheelFriction friction, float bodySpeed)
    {
        var lockedImpulse = friction.Clamp(-bodySpeed / friction.SpeedPerImpulse);
        var remainingMomentum = Momentum - Radius * lockedImpulse;
        if (MathF.Abs(remainingMomentum) <= MaxBrakeMomentum) return (lockedImpulse, 0);

        var momentum = Momentum - MathF.CopySign(MaxBrakeMomentum, remainingMomentum);
        var resistance = friction.SpeedPerImpulse + Radius * Radius / Inertia + friction.SlipPerImpulse;
        var rollingImpulse = friction.Clamp((Radius * momentum / Inertia - bodySpeed) / resistance);
        var angularSpeed = (momentum - Radius * rollingImpulse) / Inertia;
        if (angularSpeed * remainingMomentum > 0) return (rollingImpulse, angularSpeed);

        // A brake never turns a wheel backwards. The wheel stops, and the ground gets as much force as the brake can hold.
        return (friction.Clamp(momentum / Radius), 0);
    }
}
