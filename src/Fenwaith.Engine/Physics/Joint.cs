using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

/// <summary>Fixes the body of its node to another body or to the world. It is destroyed when the force gets too strong.</summary>
public sealed class Joint : Component
{
    /// <summary>The other body, or null for the world.</summary>
    public Body? To { get; set { field = value; if (IsLive) Simulation.Now.Await(this); } }

    /// <summary>The force in newtons at which the joint breaks.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    internal (BallSocket Point, FixedAngle Angle)? Bond;
    internal bool Holds(Body body) => To == body || Node.GetAbove<Body>() == body;

    internal override void WentLive() => Simulation.Now.Await(this);
    internal override void WentOff() => Simulation.Now.Release(this);
}
