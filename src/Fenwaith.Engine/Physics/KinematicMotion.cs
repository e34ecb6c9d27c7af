namespace Fenwaith.Engine;

/// <summary>Gives a kinematic body the velocity that takes it to its next pose, so that it pushes others.</summary>
/// <remarks>
/// <see cref="Body.MoveTo"/> sets a new pose in each frame, and the body has to be there after the next physics step.
/// At 10 frames and 50 steps per second, for example, the node moves for 0.1 seconds, but a step only lasts 0.02. To
/// move no faster than the node, the body skips the first 80 % of the way, covers the rest in one step, and stands
/// still for the next four. During these, vehicles are still pushed with the <see cref="NodeVelocity"/>.
/// </remarks>
internal sealed class KinematicMotion(SimulatedBody body)
{
    /// <summary>The newest pose that the body should reach in the next physics step.</summary>
    /// <param name="TravelSeconds">How long the node has moved there: all frames since the last step.</param>
    /// <param name="MaxSpeed">The maximum speed at which the body pushes others, in metres per second.</param>
    private readonly record struct Target(Pose Pose, float TravelSeconds, float MaxSpeed);

    private Target? _target;

    /// <summary>Estimated time until the next pose. It probably takes as long as the last one.</summary>
    private float _secondsUntilNextPose;

    /// <summary>The node's velocity in metres per second. It lasts until the next pose is due.</summary>
    public JVector NodeVelocity { get; private set; }

    public bool HasTarget => _target != null;

    /// <summary>Sets a new target. At a high frame rate, this happens several times per physics step.</summary>
    public void SetTarget(Pose pose, float maxSpeed)
    {
        var earlierSeconds = _target?.TravelSeconds ?? 0;
        _target = new(pose, earlierSeconds + Clock.Delta, maxSpeed);
    }

    public void ClearTarget() => _target = null;

    /// <summary>Makes the body reach its target in this physics step, or stops it if it has none.</summary>
    public void Step()
    {
        _secondsUntilNextPose -= Clock.StepLength;
        if (_target is { } target)
        {
            _target = null;
            MoveTowards(target);
            return;
        }
        if (_secondsUntilNextPose <= 0) NodeVelocity = default;
        var rigidBody = body.RigidBody;
        // Only set the velocities if they change, because setting them keeps the body awake.
        var isMoving = rigidBody.Data.Velocity != JVector.Zero || rigidBody.Data.AngularVelocity != JVector.Zero;
        if (isMoving) rigidBody.Velocity = rigidBody.AngularVelocity = JVector.Zero;
    }

    private void MoveTowards(in Target target)
    {
        var rigidBody = body.RigidBody;
        var centre = body.GetCentre(target.Pose);
        var rotation = target.Pose.Rotation;
        var offset = centre - (Vector3)rigidBody.Data.Position;
        // The node may have moved faster than the body is allowed to push others. Then allow more time.
        var travelSeconds = MathF.Max(target.TravelSeconds, offset.Length() / target.MaxSpeed);
        NodeVelocity = travelSeconds > 0 ? offset / travelSeconds : default;
        _secondsUntilNextPose = target.TravelSeconds;

        var skippedFraction = MathF.Max(0, 1 - Clock.StepLength / travelSeconds);
        if (skippedFraction > 0)
        {
            rigidBody.Data.Position = Vector3.Lerp(rigidBody.Data.Position, centre, skippedFraction);
            rigidBody.Orientation = Quaternion.Slerp(rigidBody.Data.Orientation, rotation, skippedFraction);
        }
        rigidBody.Velocity = (centre - (Vector3)rigidBody.Data.Position) / Clock.StepLength;
        rigidBody.AngularVelocity = GetAngularVelocity(rigidBody.Data.Orientation, rotation);
    }

    /// <summary>Returns the angular velocity that takes a body to another rotation in one physics step.</summary>
    private static Vector3 GetAngularVelocity(Quaternion from, Quaternion to)
    {
        var difference = to * Quaternion.Conjugate(from);
        if (float.IsNegative(difference.W)) difference = -difference; // the same rotation, but the shorter way round
        // X, Y and Z of a quaternion are the axis times the sine of half the angle. W is its cosine.
        Vector3 axis = new(difference.X, difference.Y, difference.Z);
        var sin = axis.Length();
        if (sin < 1e-6f) return default;
        var angle = 2 * MathF.Atan2(sin, difference.W);
        return axis / sin * (angle / Clock.StepLength);
    }
}
