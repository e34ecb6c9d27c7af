namespace Fenwaith.Engine;

/// <summary>Holds the body of its node to another one, or to the world, until the force is too great.</summary>
public sealed class Joint : Component
{
    public Body? To { get; set; }

    /// <summary>In newtons.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;
}
