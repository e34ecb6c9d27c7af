using Jitter2.LinearMath;

namespace Fenwaith.Engine;

/// <summary>
/// Calculates the forces of all wheels of a body together, just before the physics step. Rolling wheels follow their friction curves, with
/// implicit integration for stability. Wheels locked by their brakes hold the vehicle in place, even on a slope.
/// </summary>
internal sealed class WheelSolver
{
    private const int Iterations = 4;

    /// <summary>Minimum y of a surface normal on which wheels can stand (53 degrees). Doesn't apply to terrain.</summary>
    private const float MinGroundNormalY = 0.6f;

    /// <summary>Minimum y of the ground's normal at which wheels have their full grip (41 degrees).</summary>
    private const float FullGripNormalY = 0.755f;

    /// <summary>
    /// The y of the ground's normal at which wheels have no grip left (47 degrees). Steeper rock still supports the wheels, but they slide
    /// off.
    /// </summary>
    private const float NoGripNormalY = 0.68f;

    /// <summary>
    /// If this fraction of a vehicle's weight rests on steep rock, the whole vehicle slides, whatever its other wheels stand on.
    /// </summary>
    private const float SlidingWeightFraction = 0.35f;

    private readonly List<Wheel> _wheels = [];
    private float _remainingFriction = 1;
    private Vector3 _velocity, _angularVelocity;
    private float _inverseMass;
    private JSymmetricMatrix _inverseInertia;
    private bool _startsBackwards;

    public bool IsEmpty => _wheels.Count == 0;

    public void Add(Wheel wheel) => _wheels.Add(wheel);
    public void Remove(Wheel wheel) => _wheels.Remove(wheel);

    public void Step(Body body, float seconds)
    {
        if (_wheels.Count == 0) return;
        ref var data = ref body.RigidBody.Data;
        (_velocity, _angularVelocity) = (data.Velocity, data.AngularVelocity);
        (_inverseInertia, _inverseMass) = (data.InverseInertiaWorld, 1 / body.Mass);
        var (startVelocity, startAngularVelocity) = (_velocity, _angularVelocity);
        foreach (var wheel in _wheels) ApplySuspension(body, wheel, startVelocity, startAngularVelocity, seconds);
        _remainingFriction = GetRemainingFriction();

        _startsBackwards = !_startsBackwards;
        for (var iteration = 0; iteration < Iterations; iteration++)
        {
            // Alternate the order of the wheels. Otherwise, the vehicle would pull to one side.
            var isBackwards = (iteration & 1) == 0 == _startsBackwards;
            for (var i = 0; i < _wheels.Count; i++) ApplyFriction(_wheels[isBackwards ? _wheels.Count - 1 - i : i], seconds);
        }
        foreach (var wheel in _wheels) Finish(wheel, seconds);
        data.Velocity = _velocity;
        data.AngularVelocity = _angularVelocity;
    }

    /// <summary>Applies the force of a wheel's suspension, and calculates how much friction the wheel can have.</summary>
    private void ApplySuspension(Body body, Wheel wheel, Vector3 startVelocity, Vector3 startAngularVelocity, float seconds)
    {
        ref var data = ref body.RigidBody.Data;
        Quaternion rotation = data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        wheel.Load = 0;
        if (!FindGround(body, wheel) || IsWall(wheel, up))
        {
            wheel.IsGrounded = false;
            wheel.ForwardImpulse = wheel.SideImpulse = 0;
            return;
        }
        var leverArm = wheel.HitPoint - (Vector3)data.Position;
        var compression = wheel.SuspensionLength + 2 * wheel.Radius - wheel.GroundDistance - wheel.TargetPosition * wheel.SuspensionLength;
        // Calculate the damping from the body's speed. The change in the distance to the ground would cause a hard jolt at every kerb.
        var normalSpeed = Vector3.Dot(startVelocity + Vector3.Cross(startAngularVelocity, leverArm), wheel.Normal);
        var damping = wheel.Damper + wheel.Spring * seconds;
        wheel.Load = MathF.Max(0,
            (wheel.Spring * compression - damping * normalSpeed) / (1 + damping * seconds * _wheels.Count * _inverseMass));
        ApplyImpulse(wheel.Normal * wheel.Load * seconds, leverArm);

        wheel.LeverArm = leverArm + up * (body.WheelForceHeight * MathF.Max(0, Vector3.Dot(-leverArm, up)));
        var yaw = (wheel.Yaw + wheel.SteeringAngle) * (MathF.PI / 180);
        var forward = Vector3.Transform(new(MathF.Sin(yaw), 0, MathF.Cos(yaw)), rotation);
        wheel.SideAxis = Vector3.Normalize(Vector3.Cross(wheel.Normal, forward));
        wheel.ForwardAxis = Vector3.Cross(wheel.SideAxis, wheel.Normal);
        wheel.ForwardSpeedPerImpulse = GetSpeedPerImpulse(wheel.LeverArm, wheel.ForwardAxis);
        wheel.SideSpeedPerImpulse = GetSpeedPerImpulse(wheel.LeverArm, wheel.SideAxis);
        var contactVelocity = startVelocity + Vector3.Cross(startAngularVelocity, wheel.LeverArm);
        var maxFriction = body.WheelGrip * wheel.Load * GetSlopeGrip(wheel);
        var slip = MathF.Abs(Vector3.Dot(contactVelocity, wheel.ForwardAxis) - wheel.AngularSpeed * wheel.Radius);
        wheel.MaxForwardImpulse = MathF.Min(maxFriction, wheel.ForwardFriction.GetMaxForce(slip))
            * seconds * (wheel.MotorTorque == 0 ? _remainingFriction : 1);
        wheel.ForwardSoftness = wheel.ForwardFriction.SlipPerForce / seconds;
        wheel.SideSoftness = wheel.AngularSpeed == 0 && wheel.BrakeTorque > 0 ? 0 : wheel.SideFriction.SlipPerForce / seconds;
        wheel.MaxSideImpulse =
            MathF.Min(maxFriction, wheel.SideFriction.GetMaxForce(MathF.Abs(Vector3.Dot(contactVelocity, wheel.SideAxis))))
            * seconds * _remainingFriction;
        // Start from the friction of the last step, so that the braked wheels of a parked vehicle share its weight.
        wheel.ForwardImpulse = Math.Clamp(wheel.ForwardImpulse, -wheel.MaxForwardImpulse, wheel.MaxForwardImpulse);
        wheel.SideImpulse = Math.Clamp(wheel.SideImpulse, -wheel.MaxSideImpulse, wheel.MaxSideImpulse);
        ApplyImpulse(wheel.ForwardAxis * wheel.ForwardImpulse + wheel.SideAxis * wheel.SideImpulse, wheel.LeverArm);
    }

    /// <summary>
    /// Whether a wheel can't stand on a surface, because it's almost parallel to the wheel's ray, or too steep and not terrain.
    /// </summary>
    private static bool IsWall(Wheel wheel, Vector3 up) =>
        Vector3.Dot(wheel.Normal, up) < 0.2f || (wheel.Normal.Y < MinGroundNormalY && wheel.Surface is not Terrain);

    private static float GetSlopeGrip(Wheel wheel) =>
        Math.Clamp((wheel.Normal.Y - NoGripNormalY) / (FullGripNormalY - NoGripNormalY), 0, 1);

    /// <summary>
    /// Returns the fraction of its friction that the body keeps in the next step. The more of its weight rests on steep rock, the lower it
    /// is. Driven wheels keep their forward friction.
    /// </summary>
    private float GetRemainingFriction()
    {
        var (totalLoad, slidingLoad) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            totalLoad += wheel.Load;
            slidingLoad += wheel.Load * (1 - GetSlopeGrip(wheel));
        }
        return 1 - Math.Clamp(slidingLoad / (SlidingWeightFraction * MathF.Max(totalLoad, 1)), 0, 1);
    }

    private void ApplyFriction(Wheel wheel, float seconds)
    {
        if (!wheel.IsGrounded) return;
        var sideSpeed = Vector3.Dot(_velocity + Vector3.Cross(_angularVelocity, wheel.LeverArm), wheel.SideAxis)
            - wheel.SideSpeedPerImpulse * wheel.SideImpulse;
        var sideImpulse = Math.Clamp(
            -sideSpeed / (wheel.SideSpeedPerImpulse + wheel.SideSoftness), -wheel.MaxSideImpulse, wheel.MaxSideImpulse);
        ApplyImpulse(wheel.SideAxis * (sideImpulse - wheel.SideImpulse), wheel.LeverArm);
        wheel.SideImpulse = sideImpulse;

        var forwardImpulse = SolveRolling(wheel, GetSpeedWithoutImpulse(wheel), seconds, out _);
        ApplyImpulse(wheel.ForwardAxis * (forwardImpulse - wheel.ForwardImpulse), wheel.LeverArm);
        wheel.ForwardImpulse = forwardImpulse;
    }

    private void Finish(Wheel wheel, float seconds)
    {
        if (!wheel.IsGrounded) (wheel.MaxForwardImpulse, wheel.ForwardSpeedPerImpulse) = (0, 1);
        SolveRolling(wheel, wheel.IsGrounded ? GetSpeedWithoutImpulse(wheel) : 0, seconds, out wheel.AngularSpeed);
        // Apply the opposite force to a loose object under the wheel.
        if (!wheel.IsGrounded || wheel.Surface?.Owner is not { IsKinematic: false } surfaceBody) return;
        var impulse = wheel.Normal * wheel.Load * seconds + wheel.ForwardAxis * wheel.ForwardImpulse + wheel.SideAxis * wheel.SideImpulse;
        surfaceBody.RigidBody.ApplyImpulse(-impulse, wheel.HitPoint);
    }

    /// <summary>Returns the body's speed along the wheel, without the wheel's own impulse.</summary>
    private float GetSpeedWithoutImpulse(Wheel wheel) =>
        Vector3.Dot(_velocity + Vector3.Cross(_angularVelocity, wheel.LeverArm), wheel.ForwardAxis)
            - wheel.ForwardSpeedPerImpulse * wheel.ForwardImpulse;

    /// <summary>
    /// Searches for ground below a wheel. The ray starts one radius above the wheel's highest position, so that it starts above the ground
    /// even if the vehicle has sunk in.
    /// </summary>
    public bool FindGround(Body body, Wheel wheel)
    {
        Quaternion rotation = body.RigidBody.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var rayOrigin = body.Node.ToWorld(wheel.LocalPosition) + up * wheel.Radius;
        // Search only once per step, because other code may already have asked whether this wheel is grounded.
        if (wheel.LastSearchStamp == Simulation.Current.SearchStamp && wheel.LastSearchStart == (rayOrigin, up)) return wheel.IsGrounded;
        wheel.IsGrounded = Simulation.Current.RaycastWheel(rayOrigin, -up, wheel.SuspensionLength + 2 * wheel.Radius, body, out var hit);
        (wheel.HitPoint, wheel.Normal, wheel.Surface, wheel.GroundDistance) = (hit.Point, hit.Normal, hit.Collider, hit.Distance);
        (wheel.LastSearchStamp, wheel.LastSearchStart) = (Simulation.Current.SearchStamp, (rayOrigin, up));
        return wheel.IsGrounded;
    }

    /// <summary>
    /// Calculates a wheel's forward impulse and its new angular speed. First assumes that the brake holds the wheel. If it can't, the wheel
    /// rolls against the full brake torque, and slips if the ground can't take that force.
    /// </summary>
    /// <param name="speed">The body's speed along the wheel, without the wheel's own impulse.</param>
    private static float SolveRolling(Wheel wheel, float speed, float seconds, out float angularSpeed)
    {
        var radius = wheel.Radius;
        var inertia = 0.5f * wheel.Mass * radius * radius;
        var momentum = inertia * wheel.AngularSpeed + wheel.MotorTorque * seconds;
        var brake = wheel.BrakeTorque * seconds;
        var forwardImpulse = Math.Clamp(-speed / wheel.ForwardSpeedPerImpulse, -wheel.MaxForwardImpulse, wheel.MaxForwardImpulse);
        angularSpeed = 0;
        var remainingMomentum = momentum - radius * forwardImpulse;
        if (MathF.Abs(remainingMomentum) <= brake) return forwardImpulse;
        momentum -= MathF.CopySign(brake, remainingMomentum);
        var resistance = wheel.ForwardSpeedPerImpulse + radius * radius / inertia + wheel.ForwardSoftness;
        forwardImpulse = Math.Clamp((radius * momentum / inertia - speed) / resistance, -wheel.MaxForwardImpulse, wheel.MaxForwardImpulse);
        angularSpeed = (momentum - radius * forwardImpulse) / inertia;
        if (angularSpeed * remainingMomentum > 0) return forwardImpulse;
        // A brake never turns a wheel backwards. The wheel stops, and the ground gets as much force as the brake can hold.
        angularSpeed = 0;
        return Math.Clamp(momentum / radius, -wheel.MaxForwardImpulse, wheel.MaxForwardImpulse);
    }

    /// <summary>Returns the speed along an axis that an impulse of 1 adds at the given lever arm.</summary>
    private float GetSpeedPerImpulse(Vector3 leverArm, Vector3 axis)
    {
        var torqueAxis = Vector3.Cross(leverArm, axis);
        return _inverseMass + Vector3.Dot(torqueAxis, JVector.Transform(torqueAxis, _inverseInertia));
    }

    private void ApplyImpulse(Vector3 impulse, Vector3 leverArm)
    {
        _velocity += impulse * _inverseMass;
        _angularVelocity += (Vector3)JVector.Transform(Vector3.Cross(leverArm, impulse), _inverseInertia);
    }
}
