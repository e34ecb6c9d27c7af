namespace Fenwaith.Engine;

/// <summary>The forces on a wheel and its speed, which are recalculated in each physics step.</summary>
/// <remarks>In each step, BeginStep is called first, then ImproveFriction several times, and finally EndStep.</remarks>
internal sealed class WheelState(Wheel wheel)
{
    private WheelFriction _forward, _side;
    private Vector3 _frictionOffset; // from the body's centre of mass to the point where friction acts

    public WheelGround Ground { get; } = new(wheel);

    public float AngularSpeed { get; private set; } // radians per second, positive forwards
    public float Load { get; private set; } // the force in newtons with which the wheel supports the body

    /// <summary>Applies the force of the suspension, and the friction that the wheel had in the last step.</summary>
    /// <param name="initialMotion">The body's motion before any wheel has changed it.</param>
    /// <param name="motion">The body's motion with the impulses of all wheels so far.</param>
    /// <param name="frictionFactor">The fraction of their friction that wheels have at the moment.</param>
    public void BeginStep(Body body, in BodyMotion initialMotion, ref BodyMotion motion, int wheelCount, float frictionFactor)
    {
        Ground.FindSupport(body);
        if (!Ground.IsTouched)
        {
            Load = 0;
            _forward = _side = WheelFriction.None;
            return;
        }
        ref var data = ref body.RigidBody.Data;
        Quaternion rotation = data.Orientation;
        var groundOffset = Ground.Hit.Point - (Vector3)data.Position; // from the body's centre of mass
        Load = GetSuspensionForce(initialMotion, groundOffset, wheelCount);
        motion.ApplyImpulse(Ground.Hit.Normal * Load * Clock.StepLength, groundOffset);

        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var heightOfCentre = MathF.Max(0, Vector3.Dot(-groundOffset, up)); // above the ground
        _frictionOffset = groundOffset + up * (body.WheelForceHeight * heightOfCentre);
        var maxForce = body.WheelGrip * Load * Ground.SlopeGrip;
        BeginFriction(initialMotion, rotation, maxForce, frictionFactor);
        motion.ApplyImpulse(_forward.Axis * _forward.Impulse + _side.Axis * _side.Impulse, _frictionOffset);
    }

    /// <summary>Returns the force of spring and damper, with implicit integration, because stiff springs would bounce otherwise.</summary>
    private float GetSuspensionForce(in BodyMotion initialMotion, Vector3 groundOffset, int wheelCount)
    {
        var compression = Ground.SuspensionTravel - wheel.TargetPosition * wheel.SuspensionLength;
        // Calculate the damping from the body's speed. The change in the distance to the ground would cause a hard jolt at every kerb.
        var normalSpeed = Vector3.Dot(initialMotion.GetVelocityAt(groundOffset), Ground.Hit.Normal);
        var damping = wheel.Damper + wheel.Spring * Clock.StepLength;
        var force = wheel.Spring * compression - damping * normalSpeed;
        // During the step, the force slows down the body, and so reduces itself. Each wheel carries an equal part of the mass.
        var reduction = damping * Clock.StepLength * wheelCount * initialMotion.InverseMass;
        return MathF.Max(0, force / (1 + reduction));
    }

    private void BeginFriction(in BodyMotion initialMotion, Quaternion bodyRotation, float maxForce, float frictionFactor)
    {
        var (forwardAxis, sideAxis) = GetFrictionAxes(bodyRotation);
        var velocity = initialMotion.GetVelocityAt(_frictionOffset);

        var forwardSlip = MathF.Abs(Vector3.Dot(velocity, forwardAxis) - AngularSpeed * wheel.Radius);
        var maxForwardForce = MathF.Min(maxForce, wheel.ForwardFriction.GetMaxForce(forwardSlip));
        var forwardFactor = wheel.MotorTorque == 0 ? frictionFactor : 1; // driven wheels keep their forward friction
        _forward = new(
            forwardAxis,
            initialMotion.GetSpeedPerImpulse(_frictionOffset, forwardAxis),
            slipPerImpulse: wheel.ForwardFriction.SlipPerForce / Clock.StepLength,
            maxImpulse: maxForwardForce * Clock.StepLength * forwardFactor,
            lastImpulse: _forward.Impulse);

        var sideSlip = MathF.Abs(Vector3.Dot(velocity, sideAxis));
        var maxSideForce = MathF.Min(maxForce, wheel.SideFriction.GetMaxForce(sideSlip));
        var isLocked = AngularSpeed == 0 && wheel.BrakeTorque > 0; // SolveRolling stops a locked wheel completely
        _side = new(
            sideAxis,
            initialMotion.GetSpeedPerImpulse(_frictionOffset, sideAxis),
            slipPerImpulse: isLocked ? 0 : wheel.SideFriction.SlipPerForce / Clock.StepLength,
            maxImpulse: maxSideForce * Clock.StepLength * frictionFactor,
            lastImpulse: _side.Impulse);
    }

    private (Vector3 Forward, Vector3 Side) GetFrictionAxes(Quaternion bodyRotation)
    {
        var yaw = (wheel.Mount.Yaw + wheel.SteeringAngle) * (MathF.PI / 180);
        var direction = Vector3.Transform(new(MathF.Sin(yaw), 0, MathF.Cos(yaw)), bodyRotation);
        var normal = Ground.Hit.Normal;
        var side = Vector3.Normalize(Vector3.Cross(normal, direction));
        return (Vector3.Cross(side, normal), side);
    }

    /// <summary>Adapts the friction to the body's motion, which has changed with the friction of the other wheels.</summary>
    public void ImproveFriction(ref BodyMotion motion)
    {
        if (!Ground.IsTouched) return;
        var sideSpeed = _side.GetFreeSpeed(motion, _frictionOffset);
        var sideImpulse = _side.Clamp(-sideSpeed / (_side.SpeedPerImpulse + _side.SlipPerImpulse));
        _side.SetImpulse(sideImpulse, ref motion, _frictionOffset);
        var (forwardImpulse, _) = SolveRolling(motion);
        _forward.SetImpulse(forwardImpulse, ref motion, _frictionOffset);
    }

    /// <summary>Updates the wheel's speed, and pushes the loose object that the wheel stands on.</summary>
    public void EndStep(in BodyMotion motion)
    {
        (_, AngularSpeed) = SolveRolling(motion);
        if (!Ground.IsTouched || Ground.Hit.Collider.Owner is not { IsKinematic: false } looseBody) return;
        var impulse = Ground.Hit.Normal * Load * Clock.StepLength + _forward.Axis * _forward.Impulse + _side.Axis * _side.Impulse;
        looseBody.RigidBody.ApplyImpulse(-impulse, Ground.Hit.Point);
    }

    /// <summary>Finds the forward impulse for the body's motion, and the speed at which the wheel turns then.</summary>
    private (float Impulse, float AngularSpeed) SolveRolling(in BodyMotion motion)
    {
        var inertia = 0.5f * wheel.Mass * wheel.Radius * wheel.Radius;
        var rollingWheel = new RollingWheel(
            wheel.Radius, inertia,
            Momentum: inertia * AngularSpeed + wheel.MotorTorque * Clock.StepLength,
            MaxBrakeMomentum: wheel.BrakeTorque * Clock.StepLength);
        return rollingWheel.Solve(_forward, _forward.GetFreeSpeed(motion, _frictionOffset));
    }
}
