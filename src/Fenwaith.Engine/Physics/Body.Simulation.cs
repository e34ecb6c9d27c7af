using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

// Connects the body to the physics library, where the origin of a body is its centre of mass. Node transforms and collider offsets are
// converted accordingly. Gravity and drag are applied in Simulation.Step, not by the library.
public sealed partial class Body
{
    /// <summary>Distance in metres above which a move within one physics step counts as a teleport, which isn't interpolated.</summary>
    private const float TeleportDistance = 3;

    private RigidBody? _rigidBody;
    private Vector3 _boxInertia = GetBoxInertia(Vector3.One);

    /// <summary>
    /// Target pose of <see cref="MoveTo"/>, the seconds in which to reach it, and the maximum speed at which the body pushes others.
    /// </summary>
    private (Vector3 Position, Quaternion Rotation, float Seconds, float Speed)? _target;

    /// <summary>Seconds until <see cref="AverageVelocity"/> is reset to 0, unless the body gets a new target before then.</summary>
    private float _averageVelocitySeconds;

    /// <summary>Poses after the last two physics steps. If <see cref="IsInterpolated"/> is set, the body is drawn between them.</summary>
    private (Vector3 Position, Quaternion Rotation) _previousPose, _currentPose;
    private long _lastMovedStep;

    internal readonly List<Collider> Colliders = [];
    internal readonly WheelSolver Wheels = new();
    internal RigidBody RigidBody => _rigidBody!;
    internal bool IsChangeQueued;

    /// <summary>The rigid body after all pending changes have been applied, so that forces act on its current state.</summary>
    private RigidBody? UpdatedRigidBody
    {
        get
        {
            if (IsLive) Simulation.Current.ApplyChanges();
            return _rigidBody;
        }
    }

    internal override void OnActivated() => Simulation.Current.QueueChange(this);
    internal override void OnDeactivated() => Simulation.Current.Remove(this);

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.QueueChange(this);
    }

    private Vector3 GetCentreOffset(Quaternion rotation) => Vector3.Transform(CentreOfMass * Node.WorldScale, rotation);

    /// <summary>Moves the rigid body to its node. Moves made during a physics step are interpolated; all others are teleports.</summary>
    internal void MoveToNode(Jitter2.World world)
    {
        var (position, rotation) = (Node.Position, Node.Rotation);
        var isContinuous = _rigidBody != null && Clock.IsInPhysicsStep
            && Vector3.Distance(_currentPose.Position, position) < TeleportDistance;
        if (_rigidBody == null)
        {
            _rigidBody = world.CreateRigidBody();
            _rigidBody.Tag = this;
            _rigidBody.AffectedByGravity = false;
            _rigidBody.Damping = (0, 0);
            UpdateMass();
            UpdateMotionType();
        }
        else if (_currentPose == (position, rotation)) return;
        RecordPose(position, rotation, isContinuous);
        _target = null;
        // Set the position directly: its property would update the broad phase, which setting the orientation does anyway.
        _rigidBody.Data.Position = position + GetCentreOffset(rotation);
        _rigidBody.Orientation = rotation;
        if (!IsKinematic) _rigidBody.SetActivationState(true);
        if (_velocity != default) _rigidBody.Velocity = _velocity;
        if (_angularVelocity != default) _rigidBody.AngularVelocity = _angularVelocity;
        (_velocity, _angularVelocity) = (default, default);
    }

    internal void RemoveFromWorld(Jitter2.World world)
    {
        if (_rigidBody != null) world.Remove(_rigidBody);
        (_rigidBody, _target, _velocity, _angularVelocity) = (null, null, default, default);
        Colliders.Clear();
    }

    private void UpdateMotionType()
    {
        if (_rigidBody == null) return;
        var motionType = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        if (_rigidBody.MotionType != motionType)
        {
            _rigidBody.MotionType = motionType;
            Halt(); // stop the body, or it would coast on at its old speed
        }
        var allowedMotion = MotionAxes.All;
        var frozen = IsKinematic ? Freeze.None : Frozen; // a kinematic body follows its node along all axes
        if ((frozen & Freeze.X) != 0) allowedMotion &= ~MotionAxes.LinearX;
        if ((frozen & Freeze.Y) != 0) allowedMotion &= ~MotionAxes.LinearY;
        if ((frozen & Freeze.Z) != 0) allowedMotion &= ~MotionAxes.LinearZ;
        if ((frozen & Freeze.Turning) != 0) allowedMotion &= ~MotionAxes.Angular;
        _rigidBody.AllowedMotion = allowedMotion;
        if (!IsKinematic) _rigidBody.SetActivationState(true);
    }

    private void Halt() => _rigidBody!.Velocity = _rigidBody.AngularVelocity = JVector.Zero;

    private void UpdateMass() => _rigidBody?.SetMassInertia(JSymmetricMatrix.CreateScale(Vector3.Max(Inertia, new(1e-4f)) * Mass), Mass);

    private void UpdateCentreOfMass()
    {
        if (_rigidBody == null) return;
        var (position, rotation) = _currentPose;
        var offset = position + GetCentreOffset(rotation) - (Vector3)_rigidBody.Data.Position;
        if (!IsKinematic && _rigidBody.IsActive) _rigidBody.Velocity += (JVector)Vector3.Cross(AngularVelocity, offset);
        _rigidBody.Data.Position = position + GetCentreOffset(rotation);
        foreach (var collider in Colliders) Simulation.Current.PlaceShapes(collider);
        _rigidBody.Orientation = rotation;
    }

    /// <summary>
    /// Updates everything that depends on the colliders and wheels: the inertia, and whether the body can fall asleep. Bodies with wheels
    /// never do.
    /// </summary>
    internal void UpdateForColliders()
    {
        if (_rigidBody == null) return;
        _rigidBody.DeactivationTime = Wheels.IsEmpty ? TimeSpan.FromSeconds(1) : TimeSpan.FromDays(1);
        if (_inertia != null) return;
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var collider in Colliders)
        {
            if (collider.IsVolume) continue;
            foreach (var solid in collider.Solids)
            {
                solid.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var box);
                (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
            }
        }
        if (min.X > max.X) return;
        _boxInertia = GetBoxInertia(max - min);
        UpdateMass();
    }

    /// <summary>
    /// Average velocity of a kinematic body on its way to its target. The velocity in the physics library only applies to the current step.
    /// </summary>
    internal JVector AverageVelocity { get; private set; }

    /// <summary>Gives a kinematic body the velocity that takes it to its target within this step, or stops it if it has none.</summary>
    internal void MoveToTarget(float seconds)
    {
        _averageVelocitySeconds -= seconds;
        if (_target is not { } target)
        {
            if (_averageVelocitySeconds <= 0) AverageVelocity = default;
            if (_rigidBody!.Data.Velocity != JVector.Zero || _rigidBody.Data.AngularVelocity != JVector.Zero) Halt();
            return;
        }
        _target = null;
        var offset = target.Position + GetCentreOffset(target.Rotation) - (Vector3)_rigidBody!.Data.Position;
        var duration = MathF.Max(target.Seconds, offset.Length() / target.Speed);
        (AverageVelocity, _averageVelocitySeconds) = (duration > 0 ? offset / duration : default, target.Seconds);
        var fraction = seconds / duration;
        if (fraction < 1) TeleportTowards(target.Position, target.Rotation, 1 - fraction);
        _rigidBody.Velocity = (target.Position + GetCentreOffset(target.Rotation) - (Vector3)_rigidBody.Data.Position) / seconds;
        var rotationDelta = target.Rotation * Quaternion.Conjugate(_rigidBody.Data.Orientation);
        Vector3 axis = new(rotationDelta.X, rotationDelta.Y, rotationDelta.Z);
        var sin = axis.Length();
        if (sin < 1e-6f)
        {
            _rigidBody.AngularVelocity = JVector.Zero;
            return;
        }
        var angle = 2 * MathF.Atan2(MathF.CopySign(sin, rotationDelta.W), MathF.Abs(rotationDelta.W));
        _rigidBody.AngularVelocity = axis / sin * (angle / seconds);
    }

    /// <summary>
    /// Teleports the body part of the way to its target. If it moved all the way in one physics step, it would push others too hard.
    /// </summary>
    private void TeleportTowards(Vector3 position, Quaternion rotation, float fraction)
    {
        _rigidBody!.Data.Position = Vector3.Lerp(_rigidBody.Data.Position, position + GetCentreOffset(rotation), fraction);
        _rigidBody.Orientation = Quaternion.Slerp(_rigidBody.Data.Orientation, rotation, fraction);
    }

    internal bool HasTarget => _target != null;

    /// <summary>Moves the node to the body's pose after the last step.</summary>
    internal void UpdateNodeTransform()
    {
        Quaternion rotation = _rigidBody!.Data.Orientation;
        // Kinematic bodies aren't interpolated, because they move once per frame and not per step.
        RecordPose(_rigidBody.Data.Position - (JVector)GetCentreOffset(rotation), rotation, isContinuous: !IsKinematic);
        Simulation.Current.SetPose(Node, _currentPose.Position, _currentPose.Rotation, keepsBodyPose: true);
    }

    private void RecordPose(Vector3 position, Quaternion rotation, bool isContinuous)
    {
        if (!isContinuous) _previousPose = (position, rotation);
        else if (_lastMovedStep != Clock.StepNumber) _previousPose = _currentPose;
        (_currentPose, _lastMovedStep) = ((position, rotation), Clock.StepNumber);
    }

    /// <summary>Draws an interpolated body between its last two steps.</summary>
    /// <param name="fraction">Interpolation factor: 0 for the pose after the step before last, 1 for the pose after the last step.</param>
    internal void Interpolate(float fraction)
    {
        // If the game or the network has set a new pose since the last step, leave it unchanged.
        if (_rigidBody == null || IsChangeQueued || HasTarget || _previousPose == _currentPose) return;
        if (_lastMovedStep != Clock.StepNumber) fraction = 1; // the body didn't move in the last step, so draw it at its last pose
        var position = Vector3.Lerp(_previousPose.Position, _currentPose.Position, fraction);
        var rotation = fraction >= 1 ? _currentPose.Rotation : Quaternion.Slerp(_previousPose.Rotation, _currentPose.Rotation, fraction);
        Simulation.Current.SetPose(Node, position, rotation, keepsBodyPose: true);
    }
}
