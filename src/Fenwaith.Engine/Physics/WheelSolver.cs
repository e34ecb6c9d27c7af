using Jitter2.LinearMath;

namespace Fenwaith.Engine;

/// <summary>
/// All wheels of one body, solved together just before the world's step. A rolling wheel follows its friction curves; the force
/// is taken at the end of the step, so that steep curves stay stable. A wheel that the brake holds grips like a solid contact:
/// that is what keeps a vehicle still on a slope.
/// </summary>
internal sealed class WheelSolver
{
    private const int Rounds = 4;

    /// <summary>Height of the normal: 53 degrees.</summary>
    private const float SteepestGround = 0.6f;

    /// <summary>
    /// Heights of the normal between which wheels lose their grip: 41 and 47 degrees. Steep rock carries them, and they slide off.
    /// </summary>
    private const float SureFooting = 0.755f, NoFooting = 0.68f;

    /// <summary>With this share of its weight on steep rock a body slides as a whole, whatever the other wheels stand on.</summary>
    private const float SlidingShare = 0.35f;

    private readonly List<Wheel> _wheels = [];
    private float _hold = 1;
    private Vector3 _velocity, _spin;
    private float _perMass;
    private JSymmetricMatrix _perInertia;
    private bool _startsBackwards;

    public bool IsEmpty => _wheels.Count == 0;

    public void Add(Wheel wheel) => _wheels.Add(wheel);
    public void Remove(Wheel wheel) => _wheels.Remove(wheel);

    public void Step(Body body, float seconds)
    {
        if (_wheels.Count == 0) return;
        ref var data = ref body.Rigid.Data;
        (_velocity, _spin, _perInertia, _perMass) = (data.Velocity, data.AngularVelocity, data.InverseInertiaWorld, 1 / body.Mass);
        var (startVelocity, startSpin) = (_velocity, _spin);
        foreach (var wheel in _wheels) Stand(body, wheel, startVelocity, startSpin, seconds);
        _hold = Hold();

        _startsBackwards = !_startsBackwards;
        for (var round = 0; round < Rounds; round++)
        {
            // Every second round runs backwards, and every second step starts backwards; otherwise the vehicle pulls to one side.
            var isBackwards = (round & 1) == 0 == _startsBackwards;
            for (var i = 0; i < _wheels.Count; i++) Rub(_wheels[isBackwards ? _wheels.Count - 1 - i : i], seconds);
        }
        foreach (var wheel in _wheels) Finish(wheel, seconds);
        data.Velocity = _velocity;
        data.AngularVelocity = _spin;
    }

    /// <summary>Spring and damper carry the body; the wheel learns what friction it may use.</summary>
    private void Stand(Body body, Wheel wheel, Vector3 startVelocity, Vector3 startSpin, float seconds)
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
        var squeeze = wheel.Travel + 2 * wheel.Radius - wheel.Reach - wheel.TargetPosition * wheel.Travel;
        // The rate comes from the body's speed, not from the change of the ray's length: a kerb must not give a hammer blow.
        var rate = Vector3.Dot(startVelocity + Vector3.Cross(startSpin, arm), wheel.Normal);
        var damping = wheel.Damper + wheel.Spring * seconds;
        wheel.Load = MathF.Max(0, (wheel.Spring * squeeze - damping * rate) / (1 + damping * seconds * _wheels.Count * _perMass));
        Push(wheel.Normal * wheel.Load * seconds, arm);

        wheel.Arm = arm + up * (body.WheelForceHeight * MathF.Max(0, Vector3.Dot(-arm, up)));
        var yaw = (wheel.Yaw + wheel.Steer) * (MathF.PI / 180);
        var ahead = Vector3.Transform(new(MathF.Sin(yaw), 0, MathF.Cos(yaw)), rotation);
        wheel.Side = Vector3.Normalize(Vector3.Cross(wheel.Normal, ahead));
        wheel.Ahead = Vector3.Cross(wheel.Side, wheel.Normal);
        wheel.AheadShare = Share(wheel.Arm, wheel.Ahead);
        wheel.SideShare = Share(wheel.Arm, wheel.Side);
        var slide = startVelocity + Vector3.Cross(startSpin, wheel.Arm);
        var grip = body.WheelGrip * wheel.Load * Footing(wheel);
        var slip = MathF.Abs(Vector3.Dot(slide, wheel.Ahead) - wheel.Turning * wheel.Radius);
        wheel.AheadLimit = MathF.Min(grip, wheel.ForwardGrip.Limit(slip)) * seconds * (wheel.Motor == 0 ? _hold : 1);
        wheel.AheadSoft = wheel.ForwardGrip.Softness / seconds;
        wheel.SideSoft = wheel.Turning == 0 && wheel.Brake > 0 ? 0 : wheel.SideGrip.Softness / seconds;
        wheel.SideLimit = MathF.Min(grip, wheel.SideGrip.Limit(MathF.Abs(Vector3.Dot(slide, wheel.Side)))) * seconds * _hold;
        // Start from the last step's friction: then a standing vehicle's weight is shared by all braked wheels at once.
        wheel.AheadImpulse = Math.Clamp(wheel.AheadImpulse, -wheel.AheadLimit, wheel.AheadLimit);
        wheel.SideImpulse = Math.Clamp(wheel.SideImpulse, -wheel.SideLimit, wheel.SideLimit);
        Push(wheel.Ahead * wheel.AheadImpulse + wheel.Side * wheel.SideImpulse, wheel.Arm);
    }

    /// <summary>A face as good as parallel to the wheel's ray is no ground, nor is one that only a climber could go up.</summary>
    private static bool IsWall(Wheel wheel, Vector3 up) =>
        Vector3.Dot(wheel.Normal, up) < 0.2f || (wheel.Normal.Y < SteepestGround && wheel.Surface is not Terrain);

    private static float Footing(Wheel wheel) => Math.Clamp((wheel.Normal.Y - NoFooting) / (SureFooting - NoFooting), 0, 1);

    /// <summary>What the next step leaves of the friction that holds the body where it is.</summary>
    private float Hold()
    {
        var (all, sliding) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            all += wheel.Load;
            sliding += wheel.Load * (1 - Footing(wheel));
        }
        return 1 - Math.Clamp(sliding / (SlidingShare * MathF.Max(all, 1)), 0, 1);
    }

    private void Rub(Wheel wheel, float seconds)
    {
        if (!wheel.IsGrounded) return;
        var slide = Vector3.Dot(_velocity + Vector3.Cross(_spin, wheel.Arm), wheel.Side) - wheel.SideShare * wheel.SideImpulse;
        var side = Math.Clamp(-slide / (wheel.SideShare + wheel.SideSoft), -wheel.SideLimit, wheel.SideLimit);
        Push(wheel.Side * (side - wheel.SideImpulse), wheel.Arm);
        wheel.SideImpulse = side;

        var push = Roll(wheel, AheadWithout(wheel), seconds, out _);
        Push(wheel.Ahead * (push - wheel.AheadImpulse), wheel.Arm);
        wheel.AheadImpulse = push;
    }

    private void Finish(Wheel wheel, float seconds)
    {
        if (!wheel.IsGrounded) (wheel.AheadLimit, wheel.AheadShare) = (0, 1);
        Roll(wheel, wheel.IsGrounded ? AheadWithout(wheel) : 0, seconds, out wheel.Turning);
        // Loose things under a wheel are pushed back.
        if (!wheel.IsGrounded || wheel.Surface?.Owner is not { IsKinematic: false } under) return;
        var impulse = wheel.Normal * wheel.Load * seconds + wheel.Ahead * wheel.AheadImpulse + wheel.Side * wheel.SideImpulse;
        under.Rigid.ApplyImpulse(-impulse, wheel.HitPoint);
    }

    /// <summary>The ground's speed along the wheel, without the wheel's own push.</summary>
    private float AheadWithout(Wheel wheel) =>
        Vector3.Dot(_velocity + Vector3.Cross(_spin, wheel.Arm), wheel.Ahead) - wheel.AheadShare * wheel.AheadImpulse;

    /// <summary>
    /// Looks for ground. The ray starts one radius above the wheel's highest place, so that a deep dip does not start it below the ground.
    /// </summary>
    public bool Search(Body body, Wheel wheel)
    {
        Quaternion rotation = body.Rigid.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var from = body.Node.ToWorld(wheel.Place) + up * wheel.Radius;
        // Whoever drives the body may have asked in the same step.
        if (wheel.LastSearch == Simulation.Now.SearchStamp && wheel.SearchedFrom == (from, up)) return wheel.IsGrounded;
        wheel.IsGrounded = Simulation.Now.WheelRay(from, -up, wheel.Travel + 2 * wheel.Radius, body, out var hit);
        (wheel.HitPoint, wheel.Normal, wheel.Surface, wheel.Reach) = (hit.Point, hit.Normal, hit.Collider, hit.Distance);
        (wheel.LastSearch, wheel.SearchedFrom) = (Simulation.Now.SearchStamp, (from, up));
        return wheel.IsGrounded;
    }

    /// <summary>
    /// The forward impulse of one wheel and its new turning, for a ground speed without that impulse. First a standing wheel is
    /// tried; when the brake can't hold it, the wheel rolls against the full brake; when the ground can't take that, it slips.
    /// </summary>
    private static float Roll(Wheel wheel, float speed, float seconds, out float turning)
    {
        var radius = wheel.Radius;
        var inertia = 0.5f * wheel.Mass * radius * radius;
        var momentum = inertia * wheel.Turning + wheel.Motor * seconds;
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
        // A brake never turns a wheel back: it stands, and the ground gets what the brake can bear.
        turning = 0;
        return Math.Clamp(momentum / radius, -wheel.AheadLimit, wheel.AheadLimit);
    }

    /// <summary>Speed along an axis that an impulse of 1 at the given arm causes.</summary>
    private float Share(Vector3 arm, Vector3 axis)
    {
        var turn = Vector3.Cross(arm, axis);
        return _perMass + Vector3.Dot(turn, JVector.Transform(turn, _perInertia));
    }

    private void Push(Vector3 impulse, Vector3 arm)
    {
        _velocity += impulse * _perMass;
        _spin += (Vector3)JVector.Transform(Vector3.Cross(arm, impulse), _perInertia);
    }
}
