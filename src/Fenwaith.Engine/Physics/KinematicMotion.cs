using Jitter2.LinearMath;

namespace Fenwaith.Engine;

/// <summary>
/// Moves a kinematic body to the poses that it gets from <see cref="Body.MoveTo"/>. It travels there with a velocity, so that it pushes
/// others.
/// </summary>
internal sealed class KinematicMotion(SimulatedBody body)
{
    /// <param name="Seconds">The time in which the body should reach the pose.</param>
    /// <param name="MaxSpeed">The maximum speed at which the body pushes others, in metres per second.</param>
    private readonly record struct Target(Pose Pose, float Seconds, float MaxSpeed);

    private Target? _target;

    /// <summary>Seconds until <see cref="AverageVelocity"/> is reset to 0, unless the body gets a new target before then.</summary>
    private float _averageVelocitySeconds;

    /// <summary>
    /// Average velocity of the body on its way to its target. Its velocity in the physics library only applies to the current step.
    /// </summary>
    public JVector AverageVelocity { get; private set; }

    public bool HasTarget => _target != null;

    public void SetTarget(Pose pose, float maxSpeed) => _target = new(pose, (_target?.Seconds ?? 0) + Clock.Delta, maxSpeed);

    public void ClearTarget() => _target = null;

    /// <summary>Gives the body the velocity that takes it to its target within this physics step, or stops it if it has none.</summary>
    public void Step()
    {
        _averageVelocitySeconds -= Clock.StepLength;
        if (_target is { } target)
        {
            _target = null;
            MoveTowards(target);
            return;
        }
        if (_averageVelocitySeconds <= 0) AverageVelocity = default;
        var rigidBody = body.RigidBody;
        if (rigidBody.Data.Velocity != JVector.Zero || rigidBody.Data.AngularVelocity != JVector.Zero)
            rigidBody.Velocity = rigidBody.AngularVelocity = JVector.Zero;
    }

    private void MoveTowards(in Target target)
    {
        var (rigidBody, centre, rotation) = (body.RigidBody, body.GetCentre(target.Pose), target.Pose.Rotation);
        var offset = centre - (Vector3)rigidBody.Data.Position;
        var duration = MathF.Max(target.Seconds, offset.Length() / target.MaxSpeed);
        (AverageVelocity, _averageVelocitySeconds) = (duration > 0 ? offset / duration : default, target.Seconds);

        // Teleport the body part of the way. If it moved all the way in one physics step, it would push others too hard.
        var stepFraction = Clock.StepLength / duration;
        if (stepFraction < 1)
        {
            rigidBody.Data.Position = Vector3.Lerp(rigidBody.Data.Position, centre, 1 - stepFraction);
            rigidBody.Orientation = Quaternion.Slerp(rigidBody.Data.Orientation, rotation, 1 - stepFraction);
        }
        rigidBody.Velocity = (centre - (Vector3)rigidBody.Data.Position) / Clock.StepLength;
        rigidBody.AngularVelocity = GetAngularVelocity(rigidBody.Data.Orientation, rotation);
    }

    /// <summary>Returns the angular velocity that turns a body from one rotation to another within one physics step.</summary>
    private static Vector3 GetAngularVelocity(Quaternion from, Quaternion to)
    {
        var difference = to * Quaternion.Conjugate(from);
        Vector3 axis = new(difference.X, difference.Y, difference.Z);
        var sin = axis.Length();
        if (sin < 1e-6f) return default;
        var angle = 2 * MathF.Atan2(MathF.CopySign(sin, difference.W), MathF.Abs(difference.W));
        return axis / sin * (angle / Clock.StepLength);
    }
}
