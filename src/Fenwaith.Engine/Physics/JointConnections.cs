using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

/// <summary>Connects bodies with joints, and breaks joints on which the force gets too strong.</summary>
/// <param name="staticBody">The rigid body to which joints without a second body are attached.</param>
internal sealed class JointConnections(World world, RigidBody staticBody)
{
    private readonly List<Joint> _connectedJoints = [];

    /// <summary>Joints that are new, have new settings, or wait for a body to become live.</summary>
    private readonly List<Joint> _jointsToConnect = [];

    public void QueueConnection(Joint joint)
    {
        if (!_jointsToConnect.Contains(joint)) _jointsToConnect.Add(joint);
    }

    public void ConnectQueued()
    {
        for (var i = _jointsToConnect.Count - 1; i >= 0; i--)
        {
            var joint = _jointsToConnect[i];
            var isDone = !joint.IsLive || TryConnect(joint);
            if (isDone) _jointsToConnect.RemoveAt(i);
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

    /// <summary>Releases the joints of a body before it is removed, until both bodies are live again.</summary>
    public void ReleaseFrom(Body body)
    {
        foreach (var joint in _connectedJoints)
            if (joint.IsAttachedTo(body)) QueueConnection(joint);
        // Joints that were queued before may still be connected to the body, too.
        foreach (var joint in _jointsToConnect) Release(joint);
    }

    public void BreakOverloaded()
    {
        // Go backwards, because destroyed joints are removed from the list.
        for (var i = _connectedJoints.Count - 1; i >= 0; i--)
        {
            var joint = _connectedJoints[i];
            var impulse = (Vector3)joint.Constraints!.Value.PointConstraint.Impulse; // in the last step
            var force = impulse.Length() / Clock.StepLength;
            if (force > joint.BreakForce) joint.Destroy();
        }
    }
}
