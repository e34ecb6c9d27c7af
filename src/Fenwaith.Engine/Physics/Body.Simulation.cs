using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

// Connects the body to the physics library, where the origin of a body is its centre of mass. Node transforms and collider offsets are
// converted accordingly. Gravity and drag are applied in Simulation.Step, not by the library.
public sealed partial class Body
{
    /// <summary>Distance in metres above which a move within one physics step counts as a teleport, which isn't interpolated.</summary>
    private const float TeleportDistance = 3;

    private RigidBody? _rigid;
    private Vector3 _boxInertia = InertiaOfBox(Vector3.One);

    /// <summary>
    /// Target pose of <see cref="MoveTo"/>, the seconds in which to reach it, and the maximum speed at which the body pushes others.
    /// </summary>
    private (Vector3 Position, Quaternion Rotation, float Seconds, float Speed)? _goal;

    /// <summary>
    /// Seconds for which <see cref="CarriedVelocity"/> remains valid. A long frame has several physics steps, but the body only moves in
    /// the first one.
    /// </summary>
    private float _carriedVelocitySeconds;

    /// <summary>Poses after the last two physics steps. If <see cref="IsInterpolated"/> is set, the body is drawn between them.</summary>
    private (Vector3 Position, Quaternion Rotation) _previousPose, _currentPose;
    private long _lastMovedStep;

    internal readonly List<Collider> Colliders = [];
    internal readonly WheelSolver Wheels = new();
    internal RigidBody Rigid => _rigid!;
    internal bool IsChangeQueued;

    /// <summary>The rigid body after all pending changes have been applied, so that forces act on its current state.</summary>
    private RigidBody? Simulated
    {
        get
        {
            if (IsLive) Simulation.Current.ApplyChanges();
            return _rigid;
        }
    }

    internal override void WentLive() => Simulation.Current.QueueChange(this);
    internal override void WentOff() => Simulation.Current.Remove(this);

    internal override void PoseChanged()
    {
        if (IsLive) Simulation.Current.QueueChange(this);
    }

    private Vector3 CentreOffset(Quaternion rotation) => Vector3.Transform(CentreOfMass * Node.WorldScale, rotation);

    /// <summary>Moves the rigid body to its node. Moves made during a physics step are interpolated; all others are teleports.</summary>
    internal void MoveToNode(Jitter2.World world)
    {
        var (position, rotation) = (Node.Position, Node.Rotation);
        var isOnItsWay = _rigid != null && Clock.IsInStep
            && Vector3.Distance(_currentPose.Position, position) < TeleportDistance;
        if (_rigid == null)
        {
            _rigid = world.CreateRigidBody();
            _rigid.Tag = this;
            _rigid.AffectedByGravity = false;
            _rigid.Damping = (0, 0);
            UpdateMass();
            UpdateMotionType();
        }
        else if (_currentPose == (position, rotation)) return;
        RecordPose(position, rotation, isOnItsWay);
        _goal = null;
        // Setting the Position property would update all colliders in the broad phase. Setting the orientation does that anyway.
        _rigid.Data.Position = position + CentreOffset(rotation);
        _rigid.Orientation = rotation;
        if (!IsKinematic) _rigid.SetActivationState(true);
        if (_velocity != default) _rigid.Velocity = _velocity;
        if (_angularVelocity != default) _rigid.AngularVelocity = _angularVelocity;
        (_velocity, _angularVelocity) = (default, default);
    }

    internal void RemoveFrom(Jitter2.World world)
    {
        if (_rigid != null) world.Remove(_rigid);
        (_rigid, _goal, _velocity, _angularVelocity) = (null, null, default, default);
        Colliders.Clear();
    }

    private void UpdateMotionType()
    {
        if (_rigid == null) return;
        var mode = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        if (_rigid.MotionType != mode)
        {
            _rigid.MotionType = mode;
            Halt(); // otherwise the body would coast on at its old speed
        }
        var allowed = MotionAxes.All;
        var frozen = IsKinematic ? Freeze.None : Frozen; // a kinematic body must be able to follow its node
        if ((frozen & Freeze.X) != 0) allowed &= ~MotionAxes.LinearX;
        if ((frozen & Freeze.Y) != 0) allowed &= ~MotionAxes.LinearY;
        if ((frozen & Freeze.Z) != 0) allowed &= ~MotionAxes.LinearZ;
        if ((frozen & Freeze.Turning) != 0) allowed &= ~MotionAxes.Angular;
        _rigid.AllowedMotion = allowed;
        if (!IsKinematic) _rigid.SetActivationState(true);
    }

    private void Halt() => _rigid!.Velocity = _rigid.AngularVelocity = JVector.Zero;

    private void UpdateMass() => _rigid?.SetMassInertia(JSymmetricMatrix.CreateScale(Vector3.Max(Inertia, new(1e-4f)) * Mass), Mass);

    private void CentreChanged()
    {
        if (_rigid == null) return;
        var (position, rotation) = _currentPose;
        var shift = position + CentreOffset(rotation) - (Vector3)_rigid.Data.Position;
        if (!IsKinematic && _rigid.IsActive) _rigid.Velocity += (JVector)Vector3.Cross(AngularVelocity, shift);
        _rigid.Data.Position = position + CentreOffset(rotation);
        foreach (var collider in Colliders) Simulation.Current.PlaceShapes(collider);
        _rigid.Orientation = rotation;
    }

    /// <summary>
    /// Updates everything that depends on the colliders and wheels: the inertia, and whether the body can fall asleep. Bodies with wheels
    /// never do.
    /// </summary>
    internal void CollidersChanged()
    {
        if (_rigid == null) return;
        _rigid.DeactivationTime = Wheels.IsEmpty ? TimeSpan.FromSeconds(1) : TimeSpan.FromDays(1);
        if (_inertia != null) return;
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var collider in Colliders)
        {
            if (collider.IsVolume) continue;
            foreach (var solid in collider.Solids)
            {
                solid.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var box);
                (low, high) = (Vector3.Min(low, box.Min), Vector3.Max(high, box.Max));
            }
        }
        if (low.X > high.X) return;
        _boxInertia = InertiaOfBox(high - low);
        UpdateMass();
    }

    /// <summary>
    /// Average velocity of a kinematic body on its way to its target. Its velocity in the physics library only describes the current step,
    /// in which the body may cover the whole distance, part of it or none.
    /// </summary>
    internal JVector CarriedVelocity { get; private set; }

    /// <summary>Gives a kinematic body the velocity that takes it to its target within this step, or stops it if it has none.</summary>
    internal void MoveToGoal(float seconds)
    {
        _carriedVelocitySeconds -= seconds;
        if (_goal is not { } goal)
        {
            if (_carriedVelocitySeconds <= 0) CarriedVelocity = default;
            if (_rigid!.Data.Velocity != JVector.Zero || _rigid.Data.AngularVelocity != JVector.Zero) Halt();
            return;
        }
        _goal = null;
        var way = goal.Position + CentreOffset(goal.Rotation) - (Vector3)_rigid!.Data.Position;
        var time = MathF.Max(goal.Seconds, way.Length() / goal.Speed);
        (CarriedVelocity, _carriedVelocitySeconds) = (time > 0 ? way / time : default, goal.Seconds);
        var share = seconds / time;
        if (share < 1) SkipAhead(goal.Position, goal.Rotation, 1 - share);
        _rigid.Velocity = (goal.Position + CentreOffset(goal.Rotation) - (Vector3)_rigid.Data.Position) / seconds;
        var turn = goal.Rotation * Quaternion.Conjugate(_rigid.Data.Orientation);
        Vector3 axis = new(turn.X, turn.Y, turn.Z);
        var sine = axis.Length();
        if (sine < 1e-6f)
        {
            _rigid.AngularVelocity = JVector.Zero;
            return;
        }
        var angle = 2 * MathF.Atan2(MathF.CopySign(sine, turn.W), MathF.Abs(turn.W));
        _rigid.AngularVelocity = axis / sine * (angle / seconds);
    }

    /// <summary>
    /// Teleports the body part of the way to its target. After a long frame or network lag, the whole distance can be too long for one
    /// step, and the body would push others faster than it can drive.
    /// </summary>
    private void SkipAhead(Vector3 position, Quaternion rotation, float share)
    {
        _rigid!.Data.Position = Vector3.Lerp(_rigid.Data.Position, position + CentreOffset(rotation), share);
        _rigid.Orientation = Quaternion.Slerp(_rigid.Data.Orientation, rotation, share);
    }

    internal bool HasGoal => _goal != null;

    /// <summary>Moves the node to the body's pose after the last step.</summary>
    internal void MoveNode()
    {
        Quaternion rotation = _rigid!.Data.Orientation;
        // Kinematic bodies aren't interpolated, because they move once per frame and not per step.
        RecordPose(_rigid.Data.Position - (JVector)CentreOffset(rotation), rotation, isOnItsWay: !IsKinematic);
        Simulation.Current.SetPose(Node, _currentPose.Position, _currentPose.Rotation, keepsBody: true);
    }

    private void RecordPose(Vector3 position, Quaternion rotation, bool isOnItsWay)
    {
        if (!isOnItsWay) _previousPose = (position, rotation);
        else if (_lastMovedStep != Clock.StepNumber) _previousPose = _currentPose;
        (_currentPose, _lastMovedStep) = ((position, rotation), Clock.StepNumber);
    }

    /// <summary>Draws an interpolated body between its last two steps.</summary>
    /// <param name="share">Interpolation factor: 0 for the pose after the step before last, 1 for the pose after the last step.</param>
    internal void Show(float share)
    {
        // If the game or the network has set a new pose since the last step, leave it unchanged.
        if (_rigid == null || IsChangeQueued || HasGoal || _previousPose == _currentPose) return;
        if (_lastMovedStep != Clock.StepNumber) share = 1; // the body didn't move in the last step
        var position = Vector3.Lerp(_previousPose.Position, _currentPose.Position, share);
        var rotation = share >= 1 ? _currentPose.Rotation : Quaternion.Slerp(_previousPose.Rotation, _currentPose.Rotation, share);
        Simulation.Current.SetPose(Node, position, rotation, keepsBody: true);
    }
}
