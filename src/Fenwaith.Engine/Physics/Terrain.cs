namespace Fenwaith.Engine;

/// <summary>The ground of the map, given by the heights of evenly spaced points.</summary>
/// <remarks>One corner is at the world's origin. The width runs along x, and the length along z.</remarks>
public sealed class Terrain : Collider
{
    private HeightField? _heightField;

    public static Terrain? Active { get; private set; }

    /// <summary>Heights by z and x index, evenly spaced over width and length.</summary>
    public float[,]? Heights { get; set { field = value; _heightField = null; } }
    public float Width { get; set { field = value; _heightField = null; } }
    public float Length { get; set { field = value; _heightField = null; } }

    internal HeightField? Field => _heightField ??= CreateField();

    private HeightField? CreateField()
    {
        if (Heights is not { } heights || heights.GetLength(0) < 2 || heights.GetLength(1) < 2) return null;
        return Width > 0 && Length > 0 ? new HeightField(heights, Width, Length) : null;
    }

    /// <summary>Returns the height of the ground at a point. Outside the map, the nearest edge counts.</summary>
    public float HeightAt(Vector3 point) => Field?.HeightAt(point.X, point.Z) ?? 0;

    public Vector3 NormalAt(Vector3 point) => Field?.NormalAt(point.X, point.Z) ?? Vector3.UnitY;

    /// <summary>Finds where a ray enters the active terrain, if that is on one of the given layers.</summary>
    /// <param name="direction">Normalised.</param>
    internal static bool Raycast(Vector3 origin, Vector3 direction, float length, int mask, out Hit hit)
    {
        hit = default;
        if (Active is not { Field: { } field } terrain || !Layers.Contains(mask, terrain.Node.Layer)) return false;
        if (new GroundRay(field, origin, direction).FindEntry(length) is not { } distance) return false;
        var point = origin + direction * distance;
        hit = new(terrain, point, field.NormalAt(point.X, point.Z), distance);
        return true;
    }

    /// <summary>Whether a cell's diagonal starts at its lowest x and z: at random, to avoid visible rows.</summary>
    public static bool HasDiagonalFromOrigin(int x, int z) => (Noise.Hash(x, z, seed: 5) & 1) == 0;

    internal override void OnActivated() => Active = this;
    internal override void OnDeactivated() => Active = Active == this ? null : Active;
    internal override void OnTransformChanged() { }
    internal override void OnLayerChanged() { }
    internal override void UpdateSolids(RigidBody staticBody) { }
    private protected override void InvalidateShape() { }
    internal static void Reset() => Active = null;
}
