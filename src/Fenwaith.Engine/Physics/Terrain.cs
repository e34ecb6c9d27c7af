namespace Fenwaith.Engine;

/// <summary>The map's ground: a grid of heights with its corner at the world's origin. Width runs along x, length along z.</summary>
public sealed class Terrain : Collider
{
    private HeightField? _field;

    public static Terrain? Active { get; private set; }

    /// <summary>Heights by z and x index, evenly spaced over width and length.</summary>
    public float[,]? Heights { get; set { field = value; _field = null; } }
    public float Width { get; set { field = value; _field = null; } }
    public float Length { get; set { field = value; _field = null; } }

    internal HeightField? Field => _field ??= MakeField();

    private HeightField? MakeField()
    {
        if (Heights is not { } heights || heights.GetLength(0) < 2 || heights.GetLength(1) < 2) return null;
        return Width > 0 && Length > 0 ? new HeightField(heights, Width, Length) : null;
    }

    /// <summary>Height of the drawn surface below or above a point; beyond the map that of the nearest edge.</summary>
    public float HeightAt(Vector3 point) => Field?.HeightAt(point.X, point.Z) ?? 0;

    public Vector3 NormalAt(Vector3 point) => Field?.NormalAt(point.X, point.Z) ?? Vector3.UnitY;

    /// <summary>
    /// Each cell is two triangles. Chance says which way it is cut, so that the facets do not line up: from its corner at the
    /// lower x and z to the opposite one, or between the other two. Whoever draws the ground asks here too.
    /// </summary>
    public static bool IsCutFromOrigin(int x, int z) => (Noise.Hash(x, z, seed: 5) & 1) == 0;

    internal override void WentLive() => Active = this;
    internal override void WentOff() => Active = Active == this ? null : Active;
    internal override void PoseChanged() { }
    internal override void LayerChanged() { }
    private protected override void ShapeChanged() { }
    internal static void Forget() => Active = null;
}
