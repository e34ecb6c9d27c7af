using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

internal sealed partial class Simulation
{
    private readonly List<Joint> _joints = [];

    /// <returns>False if one of the two bodies isn't live yet. The joint then stays queued.</returns>
    private bool Connect(Joint joint)
    {
        Release(joint);
        if (FindOwner(joint) is not { } body || joint.ConnectedBody is { IsLive: false }) return false;
        var connectedBody = joint.ConnectedBody?.RigidBody ?? _staticBody;
        var pointConstraint = _world.CreateConstraint<BallSocket>(connectedBody, body.RigidBody);
        pointConstraint.Initialize(joint.Node.Position);
        var angleConstraint = _world.CreateConstraint<FixedAngle>(connectedBody, body.RigidBody);
        angleConstraint.Initialize();
        joint.Constraints = (pointConstraint, angleConstraint);
        _joints.Add(joint);
        return true;
    }

    public void Release(Joint joint)
    {
        if (joint.Constraints is not { } constraints) return;
        _world.Remove(constraints.PointConstraint);
        _world.Remove(constraints.AngleConstraint);
        joint.Constraints = null;
        _joints.Remove(joint);
    }

    /// <summary>Releases the joints of a body that is about to be removed. They are reattached once both bodies are live.</summary>
    private void ReleaseChangedJoints()
    {
        foreach (var joint in _changedJoints) Release(joint);
    }

    private void BreakOverloadedJoints()
    {
        for (var i = _joints.Count - 1; i >= 0; i--)
        {
            var joint = _joints[i];
            if (((Vector3)joint.Constraints!.Value.PointConstraint.Impulse).Length() / Clock.StepLength > joint.BreakForce) joint.Destroy();
        }
    }
}
