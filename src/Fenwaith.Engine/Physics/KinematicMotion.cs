using Jitter2.LinearMath;

namespace Fenwaith.Engine;

/// <summary>Moves a kinematic body to its poses from <see cref="Body.MoveTo"/>, with a velocity, so that it pushes others.</summary>
internal sealed class KinematicMotion(SimulatedBody body)
{
    /// <param name="Seconds">The time in which the body should reach the pose: that since it got its last target.</param>
    /// <param name="MaxSpeed">The maximum speed at which the body pushes others, in metres per second.</param>
    private readonly record struct Target(Pose Pose, float Seconds, float MaxSpeed);

    private Target? _target;

    /// <summary>Seconds until <see cref="AverageVelocity"/> is reset to 0, unless the body gets a new target before then.</summary>
    private float _secondsUntilReset;

    /// <summary>Average velocity of the body on its way to its target. That of the rigid body only applies to the current step.</summary>
    public JVector AverageVelocity { get; private set; }

    public bool HasTarget => _target != null;

    /// <summary>Sets a new target. Called once per frame, so several times per physics step at a high frame rate.</summary>
    public void SetTarget(Pose pose, float maxSpeed)
    {
        var secondsSinceStep = _target?.Seconds ?? 0;
        _target = new(pose, secondsSinceStep + Clock.Delta, maxSpeed);
    }

    public void ClearTarget() => _target = null;

    /// <summary>Gives the body the velocity that takes it to its target within this physics step, or stops it if it has none.</summary>
    public void Step()
    {
        _secondsUntilReset -= Clock.StepLength;
        if (_target is { } target)
        {
            _target = null;
            MoveTowards(target);
            return;
        }
        if (_secondsUntilReset <= 0) AverageVelocity = default;
        var rigidBody = body.RigidBody;
        var isMoving = rigidBody.Data.Velocity != JVector.Zero || rigidBody.Data.AngularVelocity != JVector.Zero;
        if (isMoving) rigidBody.Velocity = rigidBody.AngularVelocity = JVector.Zero; // setting them keeps the body awake
    }

    private void MoveTowards(in Target target)
    {
        var rigidBody = body.RigidBody;
        var centre = body.GetCentre(target.Pose);
        var rotation = target.Pose.Rotation;
        var offset = centre - (Vector3)rigidBody.Data.Position;
        var duration = MathF.Max(target.Seconds, offset.Length() / target.MaxSpeed);
        AverageVelocity = duration > 0 ? offset / duration : default;
        _secondsUntilReset = target.Seconds;

        // Teleport the body part of the way. If it moved all the way in one physics step, it would push others too hard.
        var teleportedFraction = 1 - Clock.StepLength / duration;
        if (teleportedFraction > 0)
        {
            rigidBody.Data.Position = Vector3.Lerp(rigidBody.Data.Position, centre, teleportedFraction);
            rigidBody.Orientation = Quaternion.Slerp(rigidBody.Data.Orientation, rotation, teleportedFraction);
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
