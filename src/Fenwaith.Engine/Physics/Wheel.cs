namespace Fenwaith.Engine;

/// <summary>The friction of a tyre, depending on how fast it slips over the ground in metres per second.</summary>
/// <remarks>The force in newtons first rises to the peak, and then falls to the tail.</remarks>
/// <param name="Stiffness">Factor for both forces.</param>
public readonly record struct FrictionCurve(
    float PeakSlip, float PeakForce, float TailSlip, float TailForce, float Stiffness)
{
    /// <summary>Returns the maximum force. Up to the peak, <see cref="SlipPerForce"/> limits it further.</summary>
    internal float GetMaxForce(float slip)
    {
        var tailFraction = Math.Clamp((slip - PeakSlip) / MathF.Max(TailSlip - PeakSlip, 1e-3f), 0, 1);
        return Stiffness * float.Lerp(PeakForce, TailForce, tailFraction);
    }

    /// <summary>Slip per newton on the rising part of the curve.</summary>
    internal float SlipPerForce => PeakSlip / MathF.Max(Stiffness * PeakForce, 1e-3f);
}

/// <summary>A wheel with suspension. It carries and drives the nearest body on its node or above.</summary>
public sealed class Wheel : Component
{
    public float Mass { get; set; } = 20;
    public float Radius { get; set; } = 0.4f;
    public float SuspensionLength { get; set; } = 0.3f;

    /// <summary>Newtons per metre.</summary>
    public float Spring { get; set; } = 30000;

    /// <summary>Newtons per metre per second.</summary>
    public float Damper { get; set; } = 3000;

    /// <summary>Compression at which the spring exerts no force, as a fraction of its length; 0 is extended.</summary>
    public float TargetPosition { get; set; }

    /// <summary>Offset of the wheel's highest position from the node in local space.</summary>
    public Vector3 Centre { get; set; }

    public FrictionCurve ForwardFriction { get; set; } =
        new(PeakSlip: 1, PeakForce: 20000, TailSlip: 2, TailForce: 10000, Stiffness: 1);

    public FrictionCurve SideFriction { get; set; } =
        new(PeakSlip: 3, PeakForce: 20000, TailSlip: 6, TailForce: 15000, Stiffness: 1);

    /// <summary>Drive torque in newton metres, which stays in effect until it is changed.</summary>
    public float MotorTorque { get; set; }

    /// <summary>Brake torque in newton metres. It can stop the wheel, but never turns it backwards.</summary>
    public float BrakeTorque { get; set; }

    /// <summary>Steering angle in degrees, positive to the right.</summary>
    public float SteeringAngle { get; set; }

    /// <summary>Speed in revolutions per minute, positive forwards.</summary>
    public float Rpm => State.AngularSpeed * 60 / MathF.Tau;

    /// <summary>Returns whether the wheel touches the ground, and where.</summary>
    public bool IsOnGround(out Vector3 point)
    {
        Simulation.Current.Changes.Apply();
        var body = IsLive && Mount.Body is { IsLive: true } ? Mount.Body : null;
        point = default;
        if (body == null || !State.GroundSearch.TryFind(body, out var ground)) return false;
        point = ground.Hit.Point;
        return true;
    }

    // ---- connection to the physics simulation ----

    public Wheel()
    {
        Mount = new(this);
        State = new(this);
    }

    internal WheelMount Mount { get; } // where the wheel is on its body
    internal WheelState State { get; private set; } // its forces and speed

    internal override void OnActivated()
    {
        State = new(this); // without the speed from before
        Simulation.Current.Changes.QueueUpdate(this);
    }

    internal override void OnDeactivated() => Mount.Detach();

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.Changes.QueueUpdate(this);
    }
}
