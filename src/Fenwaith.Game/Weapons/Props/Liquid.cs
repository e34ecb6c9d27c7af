namespace Fenwaith.Game;

/// <summary>
/// Water or lava that fills the map's hollows up to a certain height. Shells fly through it to the ground, but the splash appears where
/// they entered the surface.
/// </summary>
public sealed class Liquid : Component, IRegistered
{
    /// <summary>Height of the surface, in metres.</summary>
    public required float Level { get; init; }
    public bool IsLava { get; init; }

    /// <summary>Null on a map without water or lava.</summary>
    public static Liquid? Instance => Registry<Liquid>.Newest;

    public ExplosionEnum Splash => IsLava ? ExplosionEnum.CartridgeHitLava : ExplosionEnum.CartridgeHitWater;

    /// <summary>Whether a hit on the ground is below the surface, and where the projectile entered the liquid.</summary>
    /// <param name="way">Direction of the projectile, with a length of 1.</param>
    public bool TryGetSurfaceHit(in Hit hit, Vector3 way, out Hit surface)
    {
        const float steepest = -0.05f; // a flatter shot would have entered far away
        var back = (hit.Point.Y - Level) / MathF.Min(way.Y, steepest);
        surface = hit with { Point = (hit.Point - way * back) with { Y = Level }, Normal = Vector3.UnitY };
        return hit.Point.Y < Level;
    }
}
