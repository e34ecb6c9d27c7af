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
    public static Liquid? Instance => Registry<Liquid>.NewestComponent;

    public ExplosionEnum SplashEffect => IsLava ? ExplosionEnum.CartridgeHitLava : ExplosionEnum.CartridgeHitWater;

    /// <summary>
    /// Checks whether a hit on the ground is below the surface, and finds the point at which the projectile entered the liquid.
    /// </summary>
    /// <param name="direction">Direction of the projectile, with a length of 1.</param>
    public bool TryGetSurfaceHit(in Hit hit, Vector3 direction, out Hit surfaceHit)
    {
        const float maxDirectionY = -0.05f; // a flatter shot would have entered the liquid far away
        var distance = (hit.Point.Y - Level) / MathF.Min(direction.Y, maxDirectionY);
        surfaceHit = hit with { Point = (hit.Point - direction * distance) with { Y = Level }, Normal = Vector3.UnitY };
        return hit.Point.Y < Level;
    }
}
