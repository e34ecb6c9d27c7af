namespace Fenwaith.Engine;

[Flags]
public enum Freeze { None, X = 1, Y = 2, Z = 4, Turning = 8 }

/// <summary>A rigid body that moves its node. Setting the node's transform moves the body.</summary>
public sealed partial class Body : Component
{
    private Vector3? _inertia;
    private Vector3 _velocity, _angularVelocity;

    public float Mass { get; set { field = MathF.Max(value, 0.001f); UpdateMass(); } } = 1;

    /// <summary>
    /// Linear damping. In each step, before contacts are solved, the velocity is multiplied by max(0, 1 - drag x step length).
    /// </summary>
    public float Drag { get; set; }
    public float AngularDrag { get; set; }

    /// <summary>Maximum friction of a wheel, as a multiple of its load.</summary>
    public float WheelGrip { get; set; } = 1.3f;

    /// <summary>
    /// Height at which wheel friction acts, from 0 (at the ground, where the body leans most) to 1 (at its centre of mass).
    /// </summary>
    public float WheelForceHeight { get; set; } = 0.8f;

    public Vector3 CentreOfMass { get; set { field = value; UpdateCentreOfMass(); } }

    /// <summary>Moments of inertia per kilogram. Defaults to those of the bounding box of all solid colliders.</summary>
    public Vector3 Inertia
    {
        get => _inertia ?? _boxInertia;
        set { _inertia = value; UpdateMass(); }
    }

    /// <summary>Velocity in metres per second; 0 for a kinematic or sleeping body.</summary>
    public Vector3 Velocity
    {
        get => IsKinematic ? default : _rigidBody == null ? _velocity : _rigidBody.IsActive ? _rigidBody.Data.Velocity : default;
        set
        {
            if (IsKinematic) return;
            if (_rigidBody == null) _velocity = value;
            else _rigidBody.Velocity = value;
        }
    }

    /// <summary>Angular velocity in radians per second; 0 for a kinematic or sleeping body.</summary>
    public Vector3 AngularVelocity
    {
        get => IsKinematic
            ? default
            : _rigidBody == null ? _angularVelocity : _rigidBody.IsActive ? _rigidBody.Data.AngularVelocity : default;
        set
        {
            if (IsKinematic) return;
            if (_rigidBody == null) _angularVelocity = value;
            else _rigidBody.AngularVelocity = value;
        }
    }

    /// <summary>Whether the body is only moved through its node, so that it pushes others but can't be pushed.</summary>
    public bool IsKinematic
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            (_velocity, _angularVelocity, _target) = (default, default, null);
            UpdateMotionType();
        }
    }

    public bool HasGravity { get; set; } = true;

    /// <summary>
    /// Whether to draw the body interpolated between its last two physics steps. Only set this for bodies that move in physics steps. Those
    /// that move once per frame would jitter at walls.
    /// </summary>
    public bool IsInterpolated { get; set; }

    /// <summary>World axes along which the body can't move, and whether its rotation is locked.</summary>
    public Freeze Frozen { get; set { field = value; UpdateMotionType(); } }

    public static Vector3 GetBoxInertia(Vector3 size)
    {
        var sizeSquared = size * size / 12;
        return new(sizeSquared.Y + sizeSquared.Z, sizeSquared.X + sizeSquared.Z, sizeSquared.X + sizeSquared.Y);
    }

    /// <summary>Applies a force in newtons for one physics step.</summary>
    public void AddForce(Vector3 force) => AddImpulse(force * Clock.StepLength);

    /// <summary>Applies an impulse in newton seconds.</summary>
    public void AddImpulse(Vector3 impulse)
    {
        if (IsKinematic) return;
        if (UpdatedRigidBody is { } rigidBody) rigidBody.ApplyImpulse(impulse);
        else _velocity += impulse / Mass;
    }

    /// <summary>Applies a torque in newton metres for one physics step.</summary>
    public void AddTorque(Vector3 torque)
    {
        if (IsKinematic || UpdatedRigidBody is not { } rigidBody) return;
        rigidBody.AngularVelocity += Jitter2.LinearMath.JVector.Transform(torque * Clock.StepLength, rigidBody.Data.InverseInertiaWorld);
    }

    /// <summary>Applies an angular acceleration about the body's own axes for one physics step, regardless of its mass.</summary>
    public void AddAngularAcceleration(Vector3 acceleration)
    {
        if (acceleration != default && !IsKinematic) AngularVelocity += Vector3.Transform(acceleration, Node.Rotation) * Clock.StepLength;
    }

    /// <summary>
    /// Applies the force of an explosion, which falls to 0 at the radius. The lift lowers the explosion's centre, which throws objects
    /// upwards.
    /// </summary>
    public void AddExplosionForce(float power, Vector3 centre, float radius, float lift)
    {
        var offset = Node.ToWorld(CentreOfMass) - centre;
        var fraction = 1 - offset.Length() / radius;
        offset.Y += lift;
        if (fraction > 0 && offset.LengthSquared() > 1e-9f) AddForce(Vector3.Normalize(offset) * power * fraction);
    }

    /// <summary>
    /// Moves a remote vehicle to its pose from the network. The node moves immediately, and the rigid body follows in the next physics
    /// step.
    /// </summary>
    /// <param name="speed">Maximum speed at which the vehicle pushes others, in metres per second. Without this limit, a vehicle that
    /// catches up after lag would hurl others away.</param>
    public void MoveTo(Vector3 position, Quaternion rotation, float speed = float.PositiveInfinity)
    {
        if (IsKinematic && UpdatedRigidBody is { } rigidBody)
        {
            _target = (position, rotation, (_target?.Seconds ?? 0) + Clock.Delta, speed);
            rigidBody.SetActivationState(true); // wake the body now, or it would start moving one step late
        }
        Simulation.Current.SetPose(Node, position, rotation, keepsBodyPose: _target != null);
    }
}
