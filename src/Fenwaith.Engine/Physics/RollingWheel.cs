namespace Fenwaith.Engine;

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
