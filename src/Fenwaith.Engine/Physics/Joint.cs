using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

/// <summary>Fixes the body of its node to another body or to the world. It is destroyed when the force gets too strong.</summary>
public sealed class Joint : Component
{
    /// <summary>The other body, or null for the world.</summary>
    public Body? ConnectedBody { get; set { field = value; if (IsLive) Simulation.Current.QueueChange(this); } }

    /// <summary>The force in newtons at which the joint breaks.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    internal (BallSocket Point, FixedAngle Angle)? Constraints;
    internal bool Connects(Body body) => ConnectedBody == body || Node.GetAbove<Body>() == body;

    internal override void WentLive() => Simulation.Current.QueueChange(this);
    internal override void WentOff() => Simulation.Current.Release(this);
}
