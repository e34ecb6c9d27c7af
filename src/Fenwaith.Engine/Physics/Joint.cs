using Jitter2.Dynamics.Constraints;

namespace Fenwaith.Engine;

/// <summary>Holds the body of its node to another one, or to the world, until the force is too great; then it is gone.</summary>
public sealed class Joint : Component
{
    /// <summary>None: the world.</summary>
    public Body? To { get; set { field = value; if (IsLive) Simulation.Now.Await(this); } }

    /// <summary>In newtons.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    internal (BallSocket Point, FixedAngle Angle)? Bond;
    internal bool Holds(Body body) => To == body || Node.GetAbove<Body>() == body;

    internal override void WentLive() => Simulation.Now.Await(this);
    internal override void WentOff() => Simulation.Now.Release(this);
}
