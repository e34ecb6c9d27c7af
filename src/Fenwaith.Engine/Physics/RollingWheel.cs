namespace Fenwaith.Engine;

/// <summary>Calculates how fast a wheel turns after a physics step, and its forward impulse on the ground.</summary>
/// <remarks>
/// Three things change the wheel's angular momentum: the motor, the brake and the ground. What the brake and the ground
/// do depends on whether the wheel keeps turning. So this first tries a wheel that the brake has stopped, and then one
/// that rolls.
/// </remarks>
/// <param name="Momentum">Angular momentum with the motor's torque, but before brake and ground change it.</param>
/// <param name="MaxBrakeMomentum">The angular momentum that the brake can take away in the step.</param>
internal readonly record struct RollingWheel(float Radius, float Inertia, float Momentum, float MaxBrakeMomentum)
{
    /// <param name="friction">The wheel's friction along its direction of travel.</param>
    public (float Impulse, float AngularSpeed) Solve(in WheelFriction friction, in BodyMotion motion)
    {
        var freeSpeed = friction.GetFreeSpeed(motion);
        // If the wheel stands still, the ground stops the body, and that impulse tries to turn the wheel.
        var lockedImpulse = friction.Clamp(-freeSpeed / friction.SpeedPerImpulse);
        var lockedMomentum = Momentum - Radius * lockedImpulse; // what the brake has to take away
        if (MathF.Abs(lockedMomentum) <= MaxBrakeMomentum) return (lockedImpulse, 0);

        // The brake is too weak for that, so the wheel rolls against its full torque.
        var brakedMomentum = Momentum - MathF.CopySign(MaxBrakeMomentum, lockedMomentum);
        var rollingImpulse = GetRollingImpulse(friction, freeSpeed, brakedMomentum);
        var angularSpeed = (brakedMomentum - Radius * rollingImpulse) / Inertia;
        var keepsDirection = angularSpeed * lockedMomentum > 0;
        if (keepsDirection) return (rollingImpulse, angularSpeed);

        // A brake never turns a wheel backwards.
        // The wheel stops, and the ground gets as much force as the brake can hold.
        return (friction.Clamp(brakedMomentum / Radius), 0);
    }

    /// <summary>Returns the impulse at which wheel and ground have the same speed, except for the slip.</summary>
    private float GetRollingImpulse(in WheelFriction friction, float freeSpeed, float momentum)
    {
        var surfaceSpeed = Radius * momentum / Inertia;
        // An impulse of 1 reduces their speed difference in three ways: it changes the speed of the body and that of
        // the wheel's surface, and allows some slip.
        var differencePerImpulse = friction.SpeedPerImpulse + Radius * Radius / Inertia + friction.SlipPerImpulse;
        return friction.Clamp((surfaceSpeed - freeSpeed) / differencePerImpulse);
    }
}
