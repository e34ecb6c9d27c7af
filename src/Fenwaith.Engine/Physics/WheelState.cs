namespace Fenwaith.Engine;

/// <summary>The forces between a wheel and the ground, and the speed at which the wheel turns.</summary>
/// <remarks>
/// In each physics step, <see cref="WheelSolver"/> calls BeginStep once, then CorrectFriction several times, and
/// finally EndStep.
/// </remarks>
internal sealed class WheelState(Wheel wheel)
{
    private bool _isOnGround; // in this step
    private WheelGround _ground; // what the wheel stands on if it is on the ground
    private WheelFriction _forward, _side; // the friction in the direction in which the wheel rolls, and across

    public WheelGroundSearch GroundSearch { get; } = new(wheel);

    public float AngularSpeed { get; private set; } // radians per second, positive forwards
    public float Load { get; private set; } // the force in newtons with which the suspension supports the body
    public float SlidingLoad { get; private set; } // the part of it that rests on ground so steep that wheels slide

    /// <summary>Applies the force of the suspension, and the friction that the wheel had in the last step.</summary>
    /// <param name="initialMotion">The body's motion before any wheel has changed it.</param>
    /// <param name="motion">The body's motion with the impulses of all wheels so far.</param>
    /// <param name="frictionFactor">The fraction of their friction that wheels have at the moment.</param>
    public void BeginStep(
        Body body, in BodyMotion initialMotion, ref BodyMotion motion, int wheelCount, float frictionFactor)
    {
        _isOnGround = GroundSearch.TryFindSupport(body, out _ground);
        if (!_isOnGround)
        {
            Load = SlidingLoad = 0;
            _forward = _side = WheelFriction.None;
            return;
        }

        ref var data = ref body.RigidBody.Data;
        Quaternion rotation = data.Orientation;
        var groundOffset = _ground.Hit.Point - (Vector3)data.Position; // from the body's centre of mass

        Load = GetSuspensionForce(initialMotion, groundOffset, wheelCount);
        SlidingLoad = Load * (1 - _ground.SlopeGrip);
        motion.ApplyImpulse(_ground.Hit.Normal * Load * Clock.StepLength, groundOffset);

        // Friction acts above the ground, so that the body leans less in bends.
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var heightOfCentre = MathF.Max(0, Vector3.Dot(-groundOffset, up)); // above the ground
        var frictionOffset = groundOffset + up * (body.WheelForceHeight * heightOfCentre);
        var maxForce = body.WheelGrip * Load * _ground.SlopeGrip;

        var axes = GetFrictionAxes(rotation, _ground.Hit.Normal);
        BeginFriction(initialMotion, frictionOffset, axes, maxForce, frictionFactor);
        motion.ApplyImpulse(_forward.Axis * _forward.Impulse + _side.Axis * _side.Impulse, frictionOffset);
    }

    /// <summary>Returns the force of the spring and the damper at the end of the step.</summary>
    /// <remarks>With the force at its start, stiff springs would bounce.</remarks>
    private float GetSuspensionForce(in BodyMotion initialMotion, Vector3 groundOffset, int wheelCount)
    {
        var compression = _ground.SuspensionTravel - wheel.TargetPosition * wheel.SuspensionLength;
        // Calculate the damping from the body's speed.
        // The change in the distance to the ground would cause a hard jolt at every kerb.
        var normalSpeed = Vector3.Dot(initialMotion.GetVelocityAt(groundOffset), _ground.Hit.Normal);

        // The speed also changes the compression during the step.
        var damping = wheel.Damper + wheel.Spring * Clock.StepLength;
        var force = wheel.Spring * compression - damping * normalSpeed;

        // During the step, the force slows down the body, and so reduces itself.
        // Each wheel carries an equal part of the mass.
        var reduction = damping * Clock.StepLength * wheelCount * initialMotion.InverseMass;
        return MathF.Max(0, force / (1 + reduction));
    }

    /// <summary>Returns the directions along the ground in which the wheel rolls, and across.</summary>
    private (Vector3 Forward, Vector3 Side) GetFrictionAxes(Quaternion bodyRotation, Vector3 groundNormal)
    {
        var yaw = (wheel.Mount.Yaw + wheel.SteeringAngle) * (MathF.PI / 180);
        var direction = Vector3.Transform(new(MathF.Sin(yaw), 0, MathF.Cos(yaw)), bodyRotation);
        var side = Vector3.Normalize(Vector3.Cross(groundNormal, direction));
        return (Vector3.Cross(side, groundNormal), side);
    }

    /// <summary>Limits the friction for this step. It starts with that of the last step.</summary>
    private void BeginFriction(
        in BodyMotion motion, Vector3 leverArm, (Vector3 Forward, Vector3 Side) axes, float maxForce,
        float frictionFactor)
    {
        var velocity = motion.GetVelocityAt(leverArm);

        var forwardSlip = MathF.Abs(Vector3.Dot(velocity, axes.Forward) - AngularSpeed * wheel.Radius);
        var maxForwardImpulse = MathF.Min(maxForce, wheel.ForwardFriction.GetMaxForce(forwardSlip)) * Clock.StepLength;
        var isDriven = wheel.MotorTorque != 0; // driven wheels keep their forward friction
        _forward = new(
            axes.Forward, leverArm,
            motion.GetSpeedPerImpulse(leverArm, axes.Forward),
            slipPerImpulse: wheel.ForwardFriction.SlipPerForce / Clock.StepLength,
            maxImpulse: isDriven ? maxForwardImpulse : maxForwardImpulse * frictionFactor,
            lastImpulse: _forward.Impulse);

        var sideSlip = MathF.Abs(Vector3.Dot(velocity, axes.Side));
        var maxSideImpulse = MathF.Min(maxForce, wheel.SideFriction.GetMaxForce(sideSlip)) * Clock.StepLength;
        // A wheel that the brake has stopped doesn't slip at all.
        var isLocked = AngularSpeed == 0 && wheel.BrakeTorque > 0;
        _side = new(
            axes.Side, leverArm,
            motion.GetSpeedPerImpulse(leverArm, axes.Side),
            slipPerImpulse: isLocked ? 0 : wheel.SideFriction.SlipPerForce / Clock.StepLength,
            maxImpulse: maxSideImpulse * frictionFactor,
            lastImpulse: _side.Impulse);
    }

    /// <summary>Adapts the friction to what the other wheels have changed in the body's motion.</summary>
    public void CorrectFriction(ref BodyMotion motion)
    {
        if (!_isOnGround) return;
        _side.SetImpulse(_side.GetStoppingImpulse(motion), ref motion);
        _forward.SetImpulse(RollWheel(motion).Impulse, ref motion);
    }

    /// <summary>Updates the wheel's speed, and pushes the loose object that the wheel stands on.</summary>
    public void EndStep(in BodyMotion motion)
    {
        AngularSpeed = RollWheel(motion).AngularSpeed;
        if (!_isOnGround || _ground.Hit.Collider.Owner is not { IsKinematic: false } looseBody) return;

        // The object gets the opposite of what the wheel gets from it.
        var impulse = _ground.Hit.Normal * Load * Clock.StepLength
            + _forward.Axis * _forward.Impulse + _side.Axis * _side.Impulse;
        looseBody.RigidBody.ApplyImpulse(-impulse, _ground.Hit.Point);
    }

    /// <summary>Finds the forward impulse for the body's motion, and the speed at which the wheel turns then.</summary>
    private (float Impulse, float AngularSpeed) RollWheel(in BodyMotion motion)
    {
        var inertia = 0.5f * wheel.Mass * wheel.Radius * wheel.Radius;
        var rollingWheel = new RollingWheel(
            wheel.Radius, inertia,
            Momentum: inertia * AngularSpeed + wheel.MotorTorque * Clock.StepLength,
            MaxBrakeMomentum: wheel.BrakeTorque * Clock.StepLength);
        return rollingWheel.Solve(_forward, motion);
    }
}
