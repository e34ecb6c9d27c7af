namespace Fenwaith.Engine;

internal readonly record struct Pose(Vector3 Position, Quaternion Rotation)
{
    /// <summary>Whether two poses differ by no more than rounding errors.</summary>
    public bool IsNear(Pose other) =>
        Vector3.DistanceSquared(other.Position, Position) < 1e-9f
        && MathF.Abs(Quaternion.Dot(other.Rotation, Rotation)) > 0.9999999f;

    /// <summary>Converts a point and its node's rotation to a body's space, or to world space without one.</summary>
    /// <remarks>World space would be less exact for bodies.</remarks>
    public static Pose RelativeTo(Body? body, Node node, Vector3 point)
    {
        if (body == null) return new(node.ToWorld(point), node.Rotation);
        node.ReportNextMove();
        var rotation = Quaternion.Identity;
        for (var current = node; current != body.Node && current != null; current = current.Parent)
        {
            point = current.LocalPosition + Vector3.Transform(point * current.LocalScale, current.LocalRotation);
            rotation = current.LocalRotation * rotation;
        }
        return new(point * body.Node.WorldScale, rotation);
    }
}

/// <summary>The poses of a body after the last two physics steps. An interpolated body is drawn between them.</summary>
internal sealed class PoseHistory
{
    private Pose _previous;
    private long _lastMovedStep;

    public Pose Current { get; private set; }
    public bool HasMoved => _previous != Current;

    /// <param name="isInterpolated">Whether the body moves to the pose. Otherwise, it jumps there.</param>
    public void Record(Pose pose, bool isInterpolated)
    {
        if (!isInterpolated) _previous = pose;
        else if (_lastMovedStep != Clock.StepNumber) _previous = Current;
        Current = pose;
        _lastMovedStep = Clock.StepNumber;
    }

    /// <param name="fraction">0 for the pose one step ago, 1 for the pose after the last step.</param>
    public Pose Interpolate(float fraction)
    {
        // The body didn't move in the last step, so draw it at its last pose.
        if (_lastMovedStep != Clock.StepNumber) fraction = 1;
        var position = Vector3.Lerp(_previous.Position, Current.Position, fraction);
        var rotation = fraction >= 1 ? Current.Rotation : Quaternion.Slerp(_previous.Rotation, Current.Rotation, fraction);
        return new(position, rotation);
    }
}
