namespace Fenwaith.Engine;

/// <summary>The physical state of a wheel.</summary>
/// <remarks>In each step, BeginStep is called first, then ImproveFriction several times, and finally EndStep.</remarks>
internal sealed class WheelState(Wheel wheel)
{
    /// <summary>Minimum y of a surface normal on which wheels can stand (53 degrees). Doesn't apply to terrain.</summary>
    private const float MinGroundNormalY = 0.6f;

    /// <summary>Minimum cosine of the angle between the suspension and the surface normal.</summary>
    private const float MinSupportCosine = 0.2f;

    /// <summary>Minimum y of the ground's normal at which wheels have their full grip (41 degrees).</summary>
    private const float FullGripNormalY = 0.755f;

    /// <summary>The y of the ground's normal at which wheels have no grip left (47 degrees), so that the vehicle slides off.</summary>
    private const float NoGripNormalY = 0.68f;

    private WheelFriction _forward, _side;

    /// <summary>Offset from the body's centre of mass to the point where friction acts.</summary>
    private Vector3 _leverArm;

    public WheelGround Ground { get; } = new(wheel);

    /// <summary>Radians per second, positive forwards.</summary>
    public float AngularSpeed { get; private set; }

    /// <summary>The force in newtons with which the wheel supports the body.</summary>
    public float Load { get; private set; }

    public float SlopeGrip => Math.Clamp((Ground.Hit.Normal.Y - NoGripNormalY) / (FullGripNormalY - NoGripNormalY), 0, 1);

    /// <summary>Applies the force of the suspension, and the friction that the wheel had in the last step.</summary>
    /// <param name="initialMotion">The body's motion before any wheel has changed it.</param>
    /// <param name="motion">The body's motion with the impulses of all wheels so far.</param>
    /// <param name="frictionFactor">The fraction of their friction that wheels have at the moment.</param>
    public void BeginStep(Body body, in BodyMotion initialMotion, ref BodyMotion motion, int wheelCount, float frictionFactor)
    {
        ref var data = ref body.RigidBody.Data;
        Quaternion rotation = data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        Ground.Update(body);
        if (!CanStandOnGround(up)) Ground.Reject();
        if (!Ground.IsTouched)
        {
            Load = 0;
            _forward = _side = WheelFriction.None;
            return;
        }
        var leverArm = Ground.Hit.Point - (Vector3)data.Position;
        Load = GetSuspensionForce(initialMotion, leverArm, wheelCount);
        motion.ApplyImpulse(Ground.Hit.Normal * Load * Clock.StepLength, leverArm);

        var heightAboveGround = MathF.Max(0, Vector3.Dot(-leverArm, up)); // of the centre of mass
        _leverArm = leverArm + up * (body.WheelForceHeight * heightAboveGround);
        BeginFriction(initialMotion, rotation, maxForce: body.WheelGrip * Load * SlopeGrip, frictionFactor);
        motion.ApplyImpulse(_forward.Axis * _forward.Impulse + _side.Axis * _side.Impulse, _leverArm);
    }

    /// <summary>Whether the surface isn't almost parallel to the suspension and, unless it's terrain, not too steep.</summary>
    private bool CanStandOnGround(Vector3 up) =>
        Vector3.Dot(Ground.Hit.Normal, up) >= MinSupportCosine
            && (Ground.Hit.Normal.Y >= MinGroundNormalY || Ground.Hit.Collider is Terrain);

    /// <summary>Returns the force of spring and damper, with implicit integration, because stiff springs would bounce otherwise.</summary>
    private float GetSuspensionForce(in BodyMotion initialMotion, Vector3 leverArm, int wheelCount)
    {
        var compression = Ground.RayLength - Ground.Hit.Distance - wheel.TargetPosition * wheel.SuspensionLength;
        // Calculate the damping from the body's speed. The change in the distance to the ground would cause a hard jolt at every kerb.
        var normalSpeed = Vector3.Dot(initialMotion.GetVelocityAt(leverArm), Ground.Hit.Normal);
        var damping = wheel.Damper + wheel.Spring * Clock.StepLength;
        var force = wheel.Spring * compression - damping * normalSpeed;
        return MathF.Max(0, force / (1 + damping * Clock.StepLength * wheelCount * initialMotion.InverseMass));
    }

    private void BeginFriction(in BodyMotion initialMotion, Quaternion bodyRotation, float maxForce, float frictionFactor)
    {
        var (forwardAxis, sideAxis) = GetFrictionAxes(bodyRotation);
        var velocity = initialMotion.GetVelocityAt(_leverArm);
        var forwardSlip = MathF.Abs(Vector3.Dot(velocity, forwardAxis) - AngularSpeed * wheel.Radius);
        var sideSlip = MathF.Abs(Vector3.Dot(velocity, sideAxis));
        var isLocked = AngularSpeed == 0 && wheel.BrakeTorque > 0; // SolveRolling stops a locked wheel completely
        var forwardFactor = wheel.MotorTorque == 0 ? frictionFactor : 1; // driven wheels keep their forward friction
        var maxForwardForce = MathF.Min(maxForce, wheel.ForwardFriction.GetMaxForce(forwardSlip));
        var maxSideForce = MathF.Min(maxForce, wheel.SideFriction.GetMaxForce(sideSlip));
        _forward.BeginStep(
            forwardAxis,
            initialMotion.GetSpeedPerImpulse(_leverArm, forwardAxis),
            slipPerImpulse: wheel.ForwardFriction.SlipPerForce / Clock.StepLength,
            maxImpulse: maxForwardForce * Clock.StepLength * forwardFactor);
        _side.BeginStep(
            sideAxis,
            initialMotion.GetSpeedPerImpulse(_leverArm, sideAxis),
            slipPerImpulse: isLocked ? 0 : wheel.SideFriction.SlipPerForce / Clock.StepLength,
            maxImpulse: maxSideForce * Clock.StepLength * frictionFactor);
    }

    /// <summary>Returns the wheel's forward and side direction along the ground.</summary>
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
        var sideSpeed = _side.GetFreeSpeed(motion, _leverArm);
        _side.SetImpulse(_side.Clamp(-sideSpeed / (_side.SpeedPerImpulse + _side.SlipPerImpulse)), ref motion, _leverArm);
        _forward.SetImpulse(SolveRolling(motion).Impulse, ref motion, _leverArm);
    }

    /// <summary>Updates the wheel's speed, and pushes the loose object that the wheel stands on.</summary>
    public void EndStep(in BodyMotion motion)
    {
        AngularSpeed = SolveRolling(motion).AngularSpeed;
        if (!Ground.IsTouched || Ground.Hit.Collider.Owner is not { IsKinematic: false } looseBody) return;
        var impulse = Ground.Hit.Normal * Load * Clock.StepLength + _forward.Axis * _forward.Impulse + _side.Axis * _side.Impulse;
        looseBody.RigidBody.ApplyImpulse(-impulse, Ground.Hit.Point);
    }

    /// <summary>Calculates the wheel's forward impulse and its new angular speed.</summary>
    private (float Impulse, float AngularSpeed) SolveRolling(in BodyMotion motion)
    {
        var inertia = 0.5f * wheel.Mass * wheel.Radius * wheel.Radius;
        var rollingWheel = new RollingWheel(
            wheel.Radius, inertia,
            Momentum: inertia * AngularSpeed + wheel.MotorTorque * Clock.StepLength,
            MaxBrakeMomentum: wheel.BrakeTorque * Clock.StepLength);
        return rollingWheel.Solve(_forward, _forward.GetFreeSpeed(motion, _leverArm));
    }
}
