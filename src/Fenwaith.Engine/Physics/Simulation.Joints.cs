using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

internal sealed partial class Simulation
{
    private readonly List<Joint> _joints = [];

    /// <returns>False while one of the joint's bodies isn't live. The joint stays queued until then.</returns>
    private bool Connect(Joint joint)
    {
        Release(joint);
        if (OwnerOf(joint) is not { } body || joint.ConnectedBody is { IsLive: false }) return false;
        var to = joint.ConnectedBody?.Rigid ?? _staticBody;
        var point = _world.CreateConstraint<BallSocket>(to, body.Rigid);
        point.Initialize(joint.Node.Position);
        var angle = _world.CreateConstraint<FixedAngle>(to, body.Rigid);
        angle.Initialize();
        joint.Constraints = (point, angle);
        _joints.Add(joint);
        return true;
    }

    public void Release(Joint joint)
    {
        if (joint.Constraints is not { } bond) return;
        _world.Remove(bond.Point);
        _world.Remove(bond.Angle);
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
            if (((Vector3)joint.Constraints!.Value.Point.Impulse).Length() / Clock.StepLength > joint.BreakForce) joint.Destroy();
        }
    }
}
