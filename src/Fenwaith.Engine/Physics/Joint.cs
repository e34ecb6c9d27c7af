using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

/// <summary>Fixes its node's body to another body or to the world, until the force gets too strong.</summary>
public sealed class Joint : Component
{
    /// <summary>The body to which this one is attached, or null to attach it to a fixed point in the world.</summary>
    public Body? ConnectedBody { get; set { field = value; if (IsLive) Simulation.Current.Joints.QueueConnection(this); } }

    /// <summary>The force in newtons at which the joint breaks.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    internal (BallSocket PointConstraint, FixedAngle AngleConstraint)? Constraints;
    internal bool IsAttachedTo(Body body) => ConnectedBody == body || Node.GetAbove<Body>() == body;

    internal override void OnActivated() => Simulation.Current.Joints.QueueConnection(this);
    internal override void OnDeactivated() => Simulation.Current.Joints.Release(this);
}
