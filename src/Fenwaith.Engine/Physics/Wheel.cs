namespace Fenwaith.Engine;

/// <summary>Force in newtons over slip in metres per second. It rises to the peak, and falls to the tail.</summary>
public readonly record struct FrictionCurve(float PeakSlip, float PeakForce, float TailSlip, float TailForce, float Stiffness)
{
    /// <summary>Returns the limit of the friction force, which is the peak on the whole rising part of the curve.</summary>
    internal float GetMaxForce(float slip)
    {
        var tailFraction = Math.Clamp((slip - PeakSlip) / MathF.Max(TailSlip - PeakSlip, 1e-3f), 0, 1);
        return Stiffness * float.Lerp(PeakForce, TailForce, tailFraction);
    }

    /// <summary>Slip per newton on the rising part of the curve.</summary>
    internal float SlipPerForce => PeakSlip / MathF.Max(Stiffness * PeakForce, 1e-3f);
}

/// <summary>A wheel with suspension on the nearest body above it, whose <see cref="WheelSolver"/> calculates the forces.</summary>
public sealed class Wheel : Component
{
    public float Mass { get; set; } = 20;
    public float Radius { get; set; } = 0.4f;

    /// <summary>Length of the suspension in metres.</summary>
    public float SuspensionLength { get; set; } = 0.3f;
    public float Spring { get; set; } = 30000;
    public float Damper { get; set; } = 3000;

    /// <summary>Rest position of the spring, as a fraction of its travel; 0 extends the wheel completely.</summary>
    public float TargetPosition { get; set; }
    public Vector3 Centre { get; set; }
    public FrictionCurve ForwardFriction { get; set; } = new(1, 20000, 2, 10000, 1);
    public FrictionCurve SideFriction { get; set; } = new(3, 20000, 6, 15000, 1);

    /// <summary>Drive torque in newton metres, which stays in effect until it is changed.</summary>
    public float MotorTorque { get; set; }
    /// <summary>Brake torque in newton metres. It can stop the wheel, but never turns it backwards.</summary>
    public float BrakeTorque { get; set; }

    /// <summary>Steering angle in degrees, positive to the right.</summary>
    public float SteeringAngle { get; set; }

    /// <summary>Speed in revolutions per minute, positive forwards.</summary>
    public float Rpm => State.AngularSpeed * 60 / MathF.Tau;

    /// <summary>Returns whether the wheel touches the ground, and where. Searches for ground at most once per step or frame.</summary>
    public bool IsOnGround(out Vector3 point)
    {
        Simulation.Current.Changes.Apply();
        var body = IsLive && Mount.Body is { IsLive: true } ? Mount.Body : null;
        if (body != null) State.Ground.UpdateOnce(body);
        point = State.Ground.Hit.Point;
        return body != null && State.Ground.IsTouched;
    }

    // ---- connection to the physics simulation ----

    public Wheel()
    {
        Mount = new(this);
        State = new(this);
    }

    internal WheelMount Mount { get; }
    internal WheelState State { get; private set; }
    internal bool IsChangeQueued { get; set; }

    internal override void OnActivated()
    {
        State = new(this);
        Simulation.Current.Changes.QueueUpdate(this);
    }

    internal override void OnDeactivated() => Mount.Detach();

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.Changes.QueueUpdate(this);
    }
}
