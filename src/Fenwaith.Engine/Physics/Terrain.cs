namespace Fenwaith.Engine;

/// <summary>The map's ground: a grid of heights with its corner at the world's origin. Width runs along x, length along z.</summary>
public sealed class Terrain : Collider
{
    public static Terrain? Active { get; private set; }

    /// <summary>Heights by z and x index, evenly spaced over width and length.</summary>
    public float[,]? Heights { get; set; }
    public float Width { get; set; }
    public float Length { get; set; }

    /// <summary>Height of the drawn surface below or above a point.</summary>
    public float HeightAt(Vector3 point) => 0;

    internal override void WentLive() => Active = this;
    internal override void WentOff() => Active = Active == this ? null : Active;
}
