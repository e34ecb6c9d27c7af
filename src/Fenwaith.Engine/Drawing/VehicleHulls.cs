namespace Fenwaith.Engine;

/// <summary>An octagonal cross-section of a vehicle's hull at a given z: a rectangle with its corners cut off.</summary>
public readonly record struct HullSection(float Z, float HalfWidth, float Bottom, float Top, Vector2 TopCut, Vector2 BottomCut)
{
    public HullSection(float z, float halfWidth, float bottom, float top, float cornerCut)
        : this(z, halfWidth, bottom, top, new(cornerCut), new(cornerCut)) { }
}

/// <summary>Adds the main bodies of vehicles to a mesh.</summary>
public static class VehicleHulls
{
    /// <summary>Adds the main body of a vehicle by connecting octagonal sections along z.</summary>
    public static void AddHull(this MeshBuilder builder, params HullSection[] sections) =>
        builder.AddLoft([.. sections.Select(GetOutline)], static (_, side) => int.IsEvenInteger(side)); // the cut-off corners

    /// <summary>Returns the eight points of a section. Each cut-off corner lies between an even point and the next one.</summary>
    private static Vector3[] GetOutline(HullSection section)
    {
        var (width, bottom, top, z) = (section.HalfWidth, section.Bottom, section.Top, section.Z);
        var (topCut, bottomCut) = (section.TopCut, section.BottomCut);
        return
        [
            new(width - bottomCut.X, bottom, z), new(width, bottom + bottomCut.Y, z),
            new(width, top - topCut.Y, z), new(width - topCut.X, top, z),
            new(-width + topCut.X, top, z), new(-width, top - topCut.Y, z),
            new(-width, bottom + bottomCut.Y, z), new(-width + bottomCut.X, bottom, z),
        ];
    }
}
