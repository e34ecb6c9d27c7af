namespace Fenwaith.Game;

/// <summary>
/// Water or lava that fills the map's hollows up to one height. Shells reach the ground below and throw it up where they went in.
/// </summary>
public sealed class Liquid : Component, IKnown
{
    /// <summary>Height of the surface.</summary>
    public required float Level { get; init; }
    public bool IsLava { get; init; }

    /// <summary>None on a map without.</summary>
    public static Liquid? Instance => Known<Liquid>.One;

    public ExplosionEnum Splash => IsLava ? ExplosionEnum.CartridgeHitLava : ExplosionEnum.CartridgeHitWater;

    /// <summary>Where something that struck the ground came through the surface, if any is above it.</summary>
    /// <param name="way">Of the thing, one metre long.</param>
    public bool Covers(in Hit hit, Vector3 way, out Hit surface)
    {
        const float steepest = -0.05f; // a flat shot would come through far away
        var back = (hit.Point.Y - Level) / MathF.Min(way.Y, steepest);
        surface = hit with { Point = (hit.Point - way * back) with { Y = Level }, Normal = Vector3.UnitY };
        return hit.Point.Y < Level;
    }
}
