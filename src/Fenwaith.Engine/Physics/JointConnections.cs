using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

/// <summary>Connects bodies with joints, and breaks joints on which the force gets too strong.</summary>
/// <param name="staticBody">The rigid body to which joints without a second body are attached.</param>
internal sealed class JointConnections(World world, RigidBody staticBody)
{
    private readonly List<Joint> _connectedJoints = [];

    /// <summary>Joints that have to be connected. Those that are connected already get their new settings this way.</summary>
    private readonly List<Joint> _changedJoints = [];

    public void QueueConnection(Joint joint)
    {
        if (!_changedJoints.Contains(joint)) _changedJoints.Add(joint);
    }

    /// <summary>Connects all changed joints that are live. They stay queued until their bodies are live, too.</summary>
    public void ConnectChanged()
    {
        for (var i = _changedJoints.Count - 1; i >= 0; i--)
        {
            var joint = _changedJoints[i];
            var isDone = !joint.IsLive || TryConnect(joint);
            if (isDone) _changedJoints.RemoveAt(i);
        }
    }

    private bool TryConnect(Joint joint)
    {
        Release(joint);
        var body = Body.FindOwner(joint);
        if (body == null || joint.ConnectedBody is { IsLive: false }) return false;
        var connectedBody = joint.ConnectedBody?.RigidBody ?? staticBody;
        var pointConstraint = world.CreateConstraint<BallSocket>(connectedBody, body.RigidBody);
        pointConstraint.Initialize(joint.Node.Position);
        var angleConstraint = world.CreateConstraint<FixedAngle>(connectedBody, body.RigidBody);
        angleConstraint.Initialize();
        joint.Constraints = (pointConstraint, angleConstraint);
        _connectedJoints.Add(joint);
        return true;
    }

    public void Release(Joint joint)
    {
        if (joint.Constraints is not { } constraints) return;
        world.Remove(constraints.PointConstraint);
        world.Remove(constraints.AngleConstraint);
        joint.Constraints = null;
        _connectedJoints.Remove(joint);
    }

    /// <summary>Releases the joints of a body that is about to be removed. They are reattached once both bodies are live.</summary>
    public void ReleaseFrom(Body body)
    {
        foreach (var joint in _connectedJoints)
            if (joint.IsAttachedTo(body)) QueueConnection(joint);
        foreach (var joint in _changedJoints) Release(joint); // also those queued before, which may still be connected to the body
    }

    public void BreakOverloaded()
    {
        for (var i = _connectedJoints.Count - 1; i >= 0; i--) // backwards, because destroyed joints are removed from the list
        {
            var joint = _connectedJoints[i];
            var force = ((Vector3)joint.Constraints!.Value.PointConstraint.Impulse).Length() / Clock.StepLength;
            if (force > joint.BreakForce) joint.Destroy();
        }
    }
}
