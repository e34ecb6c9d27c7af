namespace Fenwaith.Engine;

/// <summary>What a body can't do: move along an axis of the world, or turn.</summary>
[Flags]
public enum FrozenMotion { None, X = 1, Y = 2, Z = 4, Turning = 8 }

/// <summary>A rigid body that moves its node. Setting the node's transform moves the body.</summary>
/// <remarks>
/// A live body has a <see cref="SimulatedBody"/>: a body in the physics library, which the node follows. It is created
/// before the next physics step or ray cast. Until then, there are only settings, and the velocity at which the body is
/// going to start.
/// </remarks>
public sealed class Body : Component
{
    private static readonly TimeSpan _sleepDelay = TimeSpan.FromSeconds(1), _never = TimeSpan.FromDays(1);
    private readonly BodyInertia _inertia = new();
    private SimulatedBody? _simulatedBody; // null while there is no body in the physics library
    private Vector3 _initialVelocity, _initialAngularVelocity; // only used while there is no simulated body
    private bool _isMovingNodeAlone; // whether the node is moving now without the rigid body, which mustn't follow

    /// <summary>Mass in kilograms.</summary>
    public float Mass { get; set { field = MathF.Max(value, 0.001f); _simulatedBody?.UpdateMass(); } } = 1;

    /// <summary>Fraction of its speed that the body loses per second, for example to the air.</summary>
    public float Drag { get; set; }

    /// <summary>Fraction of its angular velocity that the body loses per second.</summary>
    public float AngularDrag { get; set; }

    /// <summary>Maximum friction of a wheel, as a multiple of its load.</summary>
    public float WheelGrip { get; set; } = 1.3f;

    /// <summary>Height at which wheel friction acts, from 0 (on the ground) to 1 (at the centre of mass).</summary>
    /// <remarks>The lower it acts, the more the body leans in bends.</remarks>
    public float WheelForceHeight { get; set; } = 0.8f;

    /// <summary>Centre of mass, relative to the node.</summary>
    public Vector3 CentreOfMass { get; set { field = value; _simulatedBody?.UpdateCentreOfMass(); } }

    /// <summary>Moments of inertia per kilogram. By default, those of the solid colliders' bounding box.</summary>
    public Vector3 Inertia { get => _inertia.Value; set { _inertia.Value = value; _simulatedBody?.UpdateMass(); } }

    /// <summary>Velocity in metres per second; 0 for a kinematic or sleeping body.</summary>
    public Vector3 Velocity
    {
        get => _simulatedBody?.Velocity ?? _initialVelocity;
        set
        {
            if (IsKinematic) return;
            if (_simulatedBody == null) _initialVelocity = value;
            else RigidBody.Velocity = value;
        }
    }

    /// <summary>Angular velocity in radians per second; 0 for a kinematic or sleeping body.</summary>
    public Vector3 AngularVelocity
    {
        get => _simulatedBody?.AngularVelocity ?? _initialAngularVelocity;
        set
        {
            if (IsKinematic) return;
            if (_simulatedBody == null) _initialAngularVelocity = value;
            else RigidBody.AngularVelocity = value;
        }
    }

    /// <summary>Whether only the node moves the body, so that it pushes others but can't be pushed.</summary>
    public bool IsKinematic
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _initialVelocity = _initialAngularVelocity = default;
            _simulatedBody?.KinematicMotion.ClearTarget();
            _simulatedBody?.UpdateMotionType();
        }
    }

    public bool HasGravity { get; set; } = true;

    /// <summary>Whether to draw the body between its last two physics steps, which looks smoother.</summary>
    /// <remarks>Don't set this for bodies that move once per frame.</remarks>
    public bool IsInterpolated { get; set; }

    public FrozenMotion Frozen { get; set { field = value; _simulatedBody?.UpdateMotionType(); } }

    /// <summary>Returns the moments of inertia of a solid box, per kilogram.</summary>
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
        ApplyPendingChanges();
        if (_simulatedBody == null) _initialVelocity += impulse / Mass;
        else RigidBody.ApplyImpulse(impulse);
    }

    /// <summary>Applies a torque in newton metres for one physics step, if the body is live.</summary>
    public void AddTorque(Vector3 torque)
    {
        if (IsKinematic) return;
        ApplyPendingChanges();
        if (_simulatedBody == null) return;
        RigidBody.AngularVelocity += JVector.Transform(torque * Clock.StepLength, RigidBody.Data.InverseInertiaWorld);
    }

    /// <summary>Applies an angular acceleration for one physics step, regardless of the body's mass.</summary>
    /// <param name="acceleration">Radians per second squared, about the body's own axes.</param>
    public void AddAngularAcceleration(Vector3 acceleration)
    {
        if (acceleration == default || IsKinematic) return;
        AngularVelocity += Vector3.Transform(acceleration, Node.Rotation) * Clock.StepLength;
    }

    /// <summary>Pushes the body away from an explosion. The force falls to 0 at the radius.</summary>
    /// <param name="force">Newtons at the centre.</param>
    /// <param name="depth">Metres below the centre from which the force seems to come. It throws objects up.</param>
    public void AddExplosionForce(float force, Vector3 centre, float radius, float depth)
    {
        var offset = Node.ToWorld(CentreOfMass) - centre;
        var forceFraction = 1 - offset.Length() / radius;
        var isInRange = forceFraction > 0;

        offset.Y += depth; // only changes the direction
        var hasDirection = offset.LengthSquared() > 1e-9f;
        if (isInRange && hasDirection) AddForce(Vector3.Normalize(offset) * force * forceFraction);
    }

    /// <summary>Moves a remote vehicle to its latest pose. Its rigid body follows in the next physics step.</summary>
    /// <param name="maxPushSpeed">Maximum speed at which the vehicle pushes others, in metres per second. Without this
    /// limit, a vehicle that catches up after lag would hurl others away.</param>
    public void MoveTo(Vector3 position, Quaternion rotation, float maxPushSpeed = float.PositiveInfinity)
    {
        Pose pose = new(position, rotation);
        if (IsKinematic) ApplyPendingChanges(); // this may create the simulated body
        if (!IsKinematic || _simulatedBody == null)
        {
            MoveNode(pose); // and the rigid body with it, if there is one
            return;
        }
        _simulatedBody.KinematicMotion.SetTarget(pose, maxPushSpeed);
        RigidBody.SetActivationState(true); // wake the body now, or it would start moving one step late
        MoveNodeAlone(pose);
    }

    /// <summary>Makes sure that a live body has its simulated body, which forces can act on.</summary>
    private void ApplyPendingChanges()
    {
        if (IsLive) Simulation.Current.Changes.Apply();
    }

    // ---- connection to the physics simulation ----

    internal List<Collider> Colliders { get; } = [];
    internal WheelSolver Wheels { get; } = new();

    // These two only exist between AddToWorld and RemoveFromWorld.
    internal SimulatedBody SimulatedBody => _simulatedBody!;
    internal RigidBody RigidBody => _simulatedBody!.RigidBody;

    /// <summary>Returns the body that a component belongs to: the nearest one above it, if that is live.</summary>
    internal static Body? FindOwner(Component component) =>
        component.Node.GetAbove<Body>() is { IsLive: true } body ? body : null;

    internal override void OnActivated() => Simulation.Current.Changes.QueueUpdate(this);
    internal override void OnDeactivated() => Simulation.Current.Changes.Remove(this);

    internal override void OnTransformChanged()
    {
        if (IsLive && !_isMovingNodeAlone) Simulation.Current.Changes.QueueUpdate(this);
    }

    internal void AddToWorld(World world)
    {
        _simulatedBody = new(this, world);
        if (_initialVelocity != default) RigidBody.Velocity = _initialVelocity;
        if (_initialAngularVelocity != default) RigidBody.AngularVelocity = _initialAngularVelocity;
        _initialVelocity = _initialAngularVelocity = default;
    }

    internal void RemoveFromWorld(World world)
    {
        world.Remove(RigidBody);
        _simulatedBody = null;
        Colliders.Clear();
    }

    /// <summary>Updates the inertia, and whether the body can fall asleep, which bodies with wheels never do.</summary>
    internal void UpdateForColliders()
    {
        if (_simulatedBody == null) return;
        RigidBody.DeactivationTime = Wheels.IsEmpty ? _sleepDelay : _never;
        if (_inertia.TryUpdateDefault(Colliders)) _simulatedBody.UpdateMass();
    }

    /// <summary>Moves the node without the rigid body, which is there already or will follow.</summary>
    internal void MoveNodeAlone(Pose pose)
    {
        _isMovingNodeAlone = true;
        MoveNode(pose);
        _isMovingNodeAlone = false;
    }

    private void MoveNode(Pose pose)
    {
        Node.Place(pose.Position, pose.Rotation);
        Node.ReportNextMove();
    }
}
