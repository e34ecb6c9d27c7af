using Jitter2.LinearMath;

namespace Fenwaith.Engine;

/// <summary>
/// Calculates the forces of all wheels of a body together, just before the physics step. A rolling wheel follows its friction curves; its
/// force is calculated for the end of the step, which keeps steep curves stable. A wheel locked by its brake grips like a solid contact,
/// which holds a vehicle in place on a slope.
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
    private const float SlidingShare = 0.35f;

    private readonly List<Wheel> _wheels = [];
    private float _frictionLeft = 1;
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
        ref var data = ref body.Rigid.Data;
        (_velocity, _angularVelocity) = (data.Velocity, data.AngularVelocity);
        (_inverseInertia, _inverseMass) = (data.InverseInertiaWorld, 1 / body.Mass);
        var (startVelocity, startSpin) = (_velocity, _angularVelocity);
        foreach (var wheel in _wheels) ApplySuspension(body, wheel, startVelocity, startSpin, seconds);
        _frictionLeft = FindFrictionLeft();

        _startsBackwards = !_startsBackwards;
        for (var round = 0; round < Iterations; round++)
        {
            // Every other iteration goes through the wheels in reverse order, and every other step starts with such an iteration.
            // Otherwise, the vehicle would pull to one side.
            var isBackwards = (round & 1) == 0 == _startsBackwards;
            for (var i = 0; i < _wheels.Count; i++) ApplyFriction(_wheels[isBackwards ? _wheels.Count - 1 - i : i], seconds);
        }
        foreach (var wheel in _wheels) Finish(wheel, seconds);
        data.Velocity = _velocity;
        data.AngularVelocity = _angularVelocity;
    }

    /// <summary>Applies the force of a wheel's suspension, and calculates how much friction the wheel can have.</summary>
    private void ApplySuspension(Body body, Wheel wheel, Vector3 startVelocity, Vector3 startSpin, float seconds)
    {
        ref var data = ref body.Rigid.Data;
        Quaternion rotation = data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        wheel.Load = 0;
        if (!Search(body, wheel) || IsWall(wheel, up))
        {
            wheel.IsGrounded = false;
            wheel.AheadImpulse = wheel.SideImpulse = 0;
            return;
        }
        var arm = wheel.HitPoint - (Vector3)data.Position;
        var squeeze = wheel.SuspensionLength + 2 * wheel.Radius - wheel.Reach - wheel.TargetPosition * wheel.SuspensionLength;
        // The damper uses the body's speed. If it used the change in the distance to the ground, there would be a hard jolt at every kerb.
        var rate = Vector3.Dot(startVelocity + Vector3.Cross(startSpin, arm), wheel.Normal);
        var damping = wheel.Damper + wheel.Spring * seconds;
        wheel.Load = MathF.Max(0,
            (wheel.Spring * squeeze - damping * rate) / (1 + damping * seconds * _wheels.Count * _inverseMass));
        ApplyImpulse(wheel.Normal * wheel.Load * seconds, arm);

        wheel.Arm = arm + up * (body.WheelForceHeight * MathF.Max(0, Vector3.Dot(-arm, up)));
        var yaw = (wheel.Yaw + wheel.Steer) * (MathF.PI / 180);
        var ahead = Vector3.Transform(new(MathF.Sin(yaw), 0, MathF.Cos(yaw)), rotation);
        wheel.Side = Vector3.Normalize(Vector3.Cross(wheel.Normal, ahead));
        wheel.Ahead = Vector3.Cross(wheel.Side, wheel.Normal);
        wheel.AheadShare = SpeedPerImpulse(wheel.Arm, wheel.Ahead);
        wheel.SideShare = SpeedPerImpulse(wheel.Arm, wheel.Side);
        var slide = startVelocity + Vector3.Cross(startSpin, wheel.Arm);
        var grip = body.WheelGrip * wheel.Load * GripOnSlope(wheel);
        var slip = MathF.Abs(Vector3.Dot(slide, wheel.Ahead) - wheel.AngularSpeed * wheel.Radius);
        wheel.AheadLimit = MathF.Min(grip, wheel.ForwardFriction.MaxForce(slip))
            * seconds * (wheel.MotorTorque == 0 ? _frictionLeft : 1);
        wheel.AheadSoft = wheel.ForwardFriction.Softness / seconds;
        wheel.SideSoft = wheel.AngularSpeed == 0 && wheel.Brake > 0 ? 0 : wheel.SideFriction.Softness / seconds;
        wheel.SideLimit =
            MathF.Min(grip, wheel.SideFriction.MaxForce(MathF.Abs(Vector3.Dot(slide, wheel.Side))))
            * seconds * _frictionLeft;
        // Start from the friction of the last step, so that all braked wheels of a standing vehicle share its weight immediately.
        wheel.AheadImpulse = Math.Clamp(wheel.AheadImpulse, -wheel.AheadLimit, wheel.AheadLimit);
        wheel.SideImpulse = Math.Clamp(wheel.SideImpulse, -wheel.SideLimit, wheel.SideLimit);
        ApplyImpulse(wheel.Ahead * wheel.AheadImpulse + wheel.Side * wheel.SideImpulse, wheel.Arm);
    }

    /// <summary>
    /// Whether a wheel can't stand on a surface, because it's almost parallel to the wheel's ray, or too steep and not terrain.
    /// </summary>
    private static bool IsWall(Wheel wheel, Vector3 up) =>
        Vector3.Dot(wheel.Normal, up) < 0.2f || (wheel.Normal.Y < MinGroundNormalY && wheel.Surface is not Terrain);

    private static float GripOnSlope(Wheel wheel) =>
        Math.Clamp((wheel.Normal.Y - NoGripNormalY) / (FullGripNormalY - NoGripNormalY), 0, 1);

    /// <summary>
    /// Returns the fraction of its friction that the body keeps in the next step. It decreases with the weight on steep rock, down to 0 at
    /// <see cref="SlidingShare"/>. Driven wheels keep their forward friction.
    /// </summary>
    private float FindFrictionLeft()
    {
        var (all, sliding) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            all += wheel.Load;
            sliding += wheel.Load * (1 - GripOnSlope(wheel));
        }
        return 1 - Math.Clamp(sliding / (SlidingShare * MathF.Max(all, 1)), 0, 1);
    }

    private void ApplyFriction(Wheel wheel, float seconds)
    {
        if (!wheel.IsGrounded) return;
        var slide = Vector3.Dot(_velocity + Vector3.Cross(_angularVelocity, wheel.Arm), wheel.Side)
            - wheel.SideShare * wheel.SideImpulse;
        var side = Math.Clamp(
            -slide / (wheel.SideShare + wheel.SideSoft), -wheel.SideLimit, wheel.SideLimit);
        ApplyImpulse(wheel.Side * (side - wheel.SideImpulse), wheel.Arm);
        wheel.SideImpulse = side;

        var push = SolveRolling(wheel, SpeedWithoutImpulse(wheel), seconds, out _);
        ApplyImpulse(wheel.Ahead * (push - wheel.AheadImpulse), wheel.Arm);
        wheel.AheadImpulse = push;
    }

    private void Finish(Wheel wheel, float seconds)
    {
        if (!wheel.IsGrounded) (wheel.AheadLimit, wheel.AheadShare) = (0, 1);
        SolveRolling(wheel, wheel.IsGrounded ? SpeedWithoutImpulse(wheel) : 0, seconds, out wheel.AngularSpeed);
        // Apply the opposite force to a loose object under the wheel.
        if (!wheel.IsGrounded || wheel.Surface?.Owner is not { IsKinematic: false } under) return;
        var impulse = wheel.Normal * wheel.Load * seconds + wheel.Ahead * wheel.AheadImpulse + wheel.Side * wheel.SideImpulse;
        under.Rigid.ApplyImpulse(-impulse, wheel.HitPoint);
    }

    /// <summary>Returns the body's speed along the wheel, without the wheel's own impulse.</summary>
    private float SpeedWithoutImpulse(Wheel wheel) =>
        Vector3.Dot(_velocity + Vector3.Cross(_angularVelocity, wheel.Arm), wheel.Ahead)
            - wheel.AheadShare * wheel.AheadImpulse;

    /// <summary>
    /// Searches for ground below a wheel. The ray starts one radius above the wheel's highest position, so that it starts above the ground
    /// even if the vehicle has sunk in.
    /// </summary>
    public bool Search(Body body, Wheel wheel)
    {
        Quaternion rotation = body.Rigid.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var from = body.Node.ToWorld(wheel.LocalPosition) + up * wheel.Radius;
        // The code that drives the vehicle may already have searched in the same step.
        if (wheel.LastSearch == Simulation.Current.SearchStamp && wheel.SearchedFrom == (from, up)) return wheel.IsGrounded;
        wheel.IsGrounded = Simulation.Current.RaycastWheel(from, -up, wheel.SuspensionLength + 2 * wheel.Radius, body, out var hit);
        (wheel.HitPoint, wheel.Normal, wheel.Surface, wheel.Reach) = (hit.Point, hit.Normal, hit.Collider, hit.Distance);
        (wheel.LastSearch, wheel.SearchedFrom) = (Simulation.Current.SearchStamp, (from, up));
        return wheel.IsGrounded;
    }

    /// <summary>
    /// Calculates a wheel's forward impulse and its new angular speed. First assumes that the brake holds the wheel. If it can't, the wheel
    /// rolls against the full brake torque, and slips if the ground can't take that force.
    /// </summary>
    /// <param name="speed">The body's speed along the wheel, without the wheel's own impulse.</param>
    private static float SolveRolling(Wheel wheel, float speed, float seconds, out float turning)
    {
        var radius = wheel.Radius;
        var inertia = 0.5f * wheel.Mass * radius * radius;
        var momentum = inertia * wheel.AngularSpeed + wheel.MotorTorque * seconds;
        var brake = wheel.Brake * seconds;
        var push = Math.Clamp(-speed / wheel.AheadShare, -wheel.AheadLimit, wheel.AheadLimit);
        turning = 0;
        var left = momentum - radius * push;
        if (MathF.Abs(left) <= brake) return push;
        momentum -= MathF.CopySign(brake, left);
        var resistance = wheel.AheadShare + radius * radius / inertia + wheel.AheadSoft;
        push = Math.Clamp((radius * momentum / inertia - speed) / resistance, -wheel.AheadLimit, wheel.AheadLimit);
        turning = (momentum - radius * push) / inertia;
        if (turning * left > 0) return push;
        // A brake never turns a wheel backwards. The wheel stops, and the ground gets as much force as the brake can hold.
        turning = 0;
        return Math.Clamp(momentum / radius, -wheel.AheadLimit, wheel.AheadLimit);
    }

    /// <summary>Returns the speed along an axis that an impulse of 1 adds at the given lever arm.</summary>
    private float SpeedPerImpulse(Vector3 arm, Vector3 axis)
    {
        var turn = Vector3.Cross(arm, axis);
        return _inverseMass + Vector3.Dot(turn, JVector.Transform(turn, _inverseInertia));
    }

    private void ApplyImpulse(Vector3 impulse, Vector3 arm)
    {
        _velocity += impulse * _inverseMass;
        _angularVelocity += (Vector3)JVector.Transform(Vector3.Cross(arm, impulse), _inverseInertia);
    }
}
