namespace Fenwaith.Engine;

/// <summary>Friction in newtons over slip in m/s: from 0 to the peak, down to the tail, then constant, times the stiffness.</summary>
public readonly record struct Grip(float PeakSlip, float PeakForce, float TailSlip, float TailForce, float Stiffness)
{
    internal float Limit(float slip) =>
        Stiffness * float.Lerp(PeakForce, TailForce, Math.Clamp((slip - PeakSlip) / MathF.Max(TailSlip - PeakSlip, 1e-3f), 0, 1));

    /// <summary>Slip for each newton on the rising part.</summary>
    internal float Softness => PeakSlip / MathF.Max(Stiffness * PeakForce, 1e-3f);
}

/// <summary>A sprung wheel of the body above it. It looks for ground along its node's down axis.</summary>
public sealed class Wheel : Component
{
    public float Mass { get; set; } = 20;
    public float Radius { get; set; } = 0.4f;

    /// <summary>Length of the suspension in metres.</summary>
    public float Travel { get; set; } = 0.3f;
    public float Spring { get; set; } = 30000;
    public float Damper { get; set; } = 3000;

    /// <summary>Where the spring rests: 0 pushes out to the full travel.</summary>
    public float TargetPosition { get; set; }
    public Vector3 Centre { get; set; }
    public Grip ForwardGrip { get; set; } = new(1, 20000, 2, 10000, 1);
    public Grip SideGrip { get; set; } = new(3, 20000, 6, 15000, 1);

    /// <summary>Torques hold until the next write. A brake stops the wheel and never turns it back.</summary>
    public float Motor { get; set; }
    public float Brake { get; set; }

    /// <summary>Degrees to the right.</summary>
    public float Steer { get; set; }

    /// <summary>Turns a minute, forward positive.</summary>
    public float Rpm => Turning * 60 / MathF.Tau;

    /// <summary>Where the wheel touches the ground, if it does. It searches only when asked, and once for each step or frame.</summary>
    public bool OnGround(out Vector3 point)
    {
        Simulation.Now.TakeOver();
        if (!IsLive || Owner is not { IsLive: true } body) IsGrounded = false;
        else if (LastSearch != Simulation.Now.SearchStamp) body.Wheels.Search(body, this);
        point = HitPoint;
        return IsGrounded;
    }

    // The solver's own notes, see WheelSolver.
    internal Body? Owner;
    internal Vector3 Place, HitPoint, Normal, Arm, Ahead, Side;
    internal float Yaw, Turning, Reach, Load, AheadImpulse, SideImpulse, AheadLimit, SideLimit, AheadShare, SideShare, AheadSoft, SideSoft;
    internal Collider? Surface;
    internal bool IsGrounded, IsWaiting;
    internal long LastSearch = -1;
    internal (Vector3 Point, Vector3 Up) SearchedFrom;

    internal override void WentLive()
    {
        (Turning, AheadImpulse, SideImpulse, IsGrounded, LastSearch) = (0, 0, 0, false, -1);
        Simulation.Now.Await(this);
    }

    internal override void WentOff() => Simulation.Now.Remove(this);

    internal override void PoseChanged()
    {
        if (IsLive) Simulation.Now.Await(this);
    }
}
