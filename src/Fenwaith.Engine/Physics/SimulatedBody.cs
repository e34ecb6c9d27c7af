namespace Fenwaith.Engine;

/// <summary>Keeps a live <see cref="Body"/> and its rigid body in the physics library in the same place.</summary>
/// <remarks>
/// If the game has moved the node, the rigid body follows it before the next physics step. After the step, the node
/// follows the rigid body. If it is interpolated, it is moved once more before a frame is drawn, to between its last
/// two poses. The origin of a rigid body is its centre of mass.
/// </remarks>
internal sealed class SimulatedBody
{
    /// <summary>A longer move within one physics step, in metres, counts as a teleport.</summary>
    private const float TeleportDistance = 3;

    /// <summary>Minimum moment of inertia per kilogram. It must not be 0.</summary>
    private const float MinInertia = 1e-4f;

    private readonly Body _body;
    private readonly PoseHistory _poses = new();

    public SimulatedBody(Body body, World world)
    {
        _body = body;
        RigidBody = world.CreateRigidBody();
        RigidBody.Tag = body;
        // Simulation applies gravity and drag itself.
        RigidBody.AffectedByGravity = false;
        RigidBody.Damping = (0, 0); // linear and angular
        KinematicMotion = new(this);
        UpdateMass();
        UpdateMotionType();
        SetPose(new(body.Node.Position, body.Node.Rotation), isInterpolated: false);
    }

    public RigidBody RigidBody { get; }
    public KinematicMotion KinematicMotion { get; }

    // Both are 0 for a kinematic or sleeping body.
    public Vector3 Velocity => IsMovedByForces ? RigidBody.Data.Velocity : default;
    public Vector3 AngularVelocity => IsMovedByForces ? RigidBody.Data.AngularVelocity : default;

    private bool IsMovedByForces => !_body.IsKinematic && RigidBody.IsActive;

    /// <summary>Moves the rigid body to its node. Only moves during a physics step are interpolated.</summary>
    public void MoveToNode()
    {
        var pose = new Pose(_body.Node.Position, _body.Node.Rotation);
        if (_poses.Current == pose) return;
        var isNear = Vector3.Distance(_poses.Current.Position, pose.Position) < TeleportDistance;
        SetPose(pose, isInterpolated: isNear && Clock.IsInPhysicsStep);
    }

    private void SetPose(Pose pose, bool isInterpolated)
    {
        _poses.Record(pose, isInterpolated);
        KinematicMotion.ClearTarget();
        // Set the position directly, because its property would update the physics library's tree of colliders.
        // The orientation does that anyway.
        RigidBody.Data.Position = GetCentre(pose);
        RigidBody.Orientation = pose.Rotation;
        if (!_body.IsKinematic) RigidBody.SetActivationState(true);
    }

    /// <summary>Returns where the body's centre of mass is in the world if its node has the given pose.</summary>
    public Vector3 GetCentre(Pose nodePose) => nodePose.Position + GetCentreOffset(nodePose.Rotation);

    private Vector3 GetCentreOffset(Quaternion rotation) =>
        Vector3.Transform(_body.CentreOfMass * _body.Node.WorldScale, rotation);

    public void MoveNodeToBody()
    {
        Quaternion rotation = RigidBody.Data.Orientation;
        Vector3 position = RigidBody.Data.Position - (JVector)GetCentreOffset(rotation);
        // Kinematic bodies aren't interpolated, because they move once per frame and not per step.
        _poses.Record(new(position, rotation), isInterpolated: !_body.IsKinematic);
        _body.MoveNodeAlone(_poses.Current);
    }

    /// <summary>Moves the node to between the body's last two poses.</summary>
    /// <param name="fraction">0 for the pose one step ago, 1 for the pose after the last step.</param>
    public void Interpolate(float fraction)
    {
        // If the game or the network has set a new pose since the last step, leave it unchanged.
        if (_body.IsChangeQueued || KinematicMotion.HasTarget || !_poses.HasMoved) return;
        _body.MoveNodeAlone(_poses.Interpolate(fraction));
    }

    public void UpdateMass()
    {
        var inertia = Vector3.Max(_body.Inertia, new(MinInertia)) * _body.Mass;
        RigidBody.SetMassInertia(JSymmetricMatrix.CreateScale(inertia), _body.Mass);
    }

    public void UpdateMotionType()
    {
        var motionType = _body.IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        if (RigidBody.MotionType != motionType)
        {
            RigidBody.MotionType = motionType;
            RigidBody.Velocity = RigidBody.AngularVelocity = JVector.Zero; // or it would coast on at its old speed
        }
        // A kinematic body follows its node along all axes.
        RigidBody.AllowedMotion = _body.IsKinematic ? MotionAxes.All : GetAllowedMotion(_body.Frozen);
        if (!_body.IsKinematic) RigidBody.SetActivationState(true);
    }

    private static MotionAxes GetAllowedMotion(FrozenMotion frozen)
    {
        var allowedMotion = MotionAxes.All;
        if ((frozen & FrozenMotion.X) != 0) allowedMotion &= ~MotionAxes.LinearX;
        if ((frozen & FrozenMotion.Y) != 0) allowedMotion &= ~MotionAxes.LinearY;
        if ((frozen & FrozenMotion.Z) != 0) allowedMotion &= ~MotionAxes.LinearZ;
        if ((frozen & FrozenMotion.Turning) != 0) allowedMotion &= ~MotionAxes.Angular;
        return allowedMotion;
    }

    public void UpdateCentreOfMass()
    {
        var centre = GetCentre(_poses.Current);
        var offset = centre - (Vector3)RigidBody.Data.Position;
        // The velocity is that of the centre of mass. If the body turns, it differs from point to point.
        if (IsMovedByForces) RigidBody.Velocity += (JVector)Vector3.Cross(AngularVelocity, offset);
        RigidBody.Data.Position = centre;
        foreach (var collider in _body.Colliders) collider.Solids.UpdatePose(); // relative to the new centre of mass
        RigidBody.Orientation = _poses.Current.Rotation; // updates the physics library's tree of colliders, see SetPose
    }
}
