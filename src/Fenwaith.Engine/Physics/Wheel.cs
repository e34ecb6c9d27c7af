namespace Fenwaith.Engine;

/// <summary>
/// A friction curve: force in newtons over slip in metres per second. It rises to the peak, falls to the tail, and is constant after that.
/// Stiffness multiplies the force.
/// </summary>
public readonly record struct FrictionCurve(float PeakSlip, float PeakForce, float TailSlip, float TailForce, float Stiffness)
{
    internal float GetMaxForce(float slip) =>
        Stiffness * float.Lerp(PeakForce, TailForce, Math.Clamp((slip - PeakSlip) / MathF.Max(TailSlip - PeakSlip, 1e-3f), 0, 1));

    /// <summary>Slip per newton on the rising part of the curve.</summary>
    internal float SlipPerForce => PeakSlip / MathF.Max(Stiffness * PeakForce, 1e-3f);
}

/// <summary>A wheel with suspension, attached to the nearest body above it. It searches for ground along the body's down axis.</summary>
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
        var body = IsLive && Owner is { IsLive: true } ? Owner : null;
        if (body != null) State.Ground.UpdateOnce(body);
        point = State.Ground.Hit.Point;
        return body != null && State.Ground.IsTouched;
    }

    // ---- connection to the physics simulation ----

    /// <summary>The pose from which <see cref="LocalPosition"/> and <see cref="Yaw"/> were calculated.</summary>
    private Pose _poseOnBody;

    internal WheelState State { get; private set; }

    /// <summary>The body that the wheel is attached to.</summary>
    internal Body? Owner { get; private set; }

    /// <summary>Position of the wheel in the body's local space.</summary>
    internal Vector3 LocalPosition { get; private set; }

    /// <summary>Direction of the unsteered wheel relative to the body, in degrees.</summary>
    internal float Yaw { get; private set; }
    internal bool IsChangeQueued { get; set; }

    public Wheel() => State = new(this);

    internal override void OnActivated()
    {
        State = new(this);
        Simulation.Current.Changes.Add(this);
    }

    internal override void OnDeactivated() => Detach();

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.Changes.Add(this);
    }

    /// <summary>Attaches the wheel to the nearest body above it, and updates its pose relative to that body.</summary>
    internal void UpdateOwner()
    {
        var owner = Body.FindOwner(this);
        if (owner != Owner)
        {
            Detach();
            Owner = owner;
            owner?.Wheels.Add(this);
            owner?.UpdateForColliders();
        }
        if (owner == null) return;
        var pose = Pose.RelativeTo(owner, Node, Centre);
        if (pose == _poseOnBody) return; // the wheel has only moved together with its body
        _poseOnBody = pose;
        var forward = Vector3.Transform(Vector3.UnitZ, pose.Rotation);
        LocalPosition = pose.Position / owner.Node.WorldScale;
        Yaw = MathF.Atan2(forward.X, forward.Z) * (180 / MathF.PI);
    }

    private void Detach()
    {
        Owner?.Wheels.Remove(this);
        Owner = null;
    }
}
