namespace Fenwaith.Engine;

/// <summary>Friction in newtons over slip in m/s: from 0 to the peak, down to the tail, then constant, times the stiffness.</summary>
public readonly record struct Grip(float PeakSlip, float PeakForce, float TailSlip, float TailForce, float Stiffness);

/// <summary>A sprung wheel of the body above it. It looks for ground along its node's down axis.</summary>
public sealed class Wheel : Component
{
    public float Mass { get; set; } = 20;
    public float Radius { get; set; } = 0.4f;

    /// <summary>Length of the suspension in metres.</summary>
    public float Travel { get; set; } = 0.3f;
    public float Spring { get; set; } = 30000;
    public float Damper { get; set; } = 3000;
    public float TargetPosition { get; set; }
    public Vector3 Centre { get; set; }
    public Grip ForwardGrip { get; set; } = new(1, 20000, 2, 10000, 1);
    public Grip SideGrip { get; set; } = new(3, 20000, 6, 15000, 1);

    /// <summary>Torques hold until the next write.</summary>
    public float Motor { get; set; }
    public float Brake { get; set; }

    /// <summary>Degrees to the right.</summary>
    public float Steer { get; set; }

    /// <summary>Turns a minute, forward positive.</summary>
    public float Rpm => 0;

    /// <summary>Where the wheel touches the ground, if it does.</summary>
    public bool OnGround(out Vector3 point) { point = default; return false; }
}
