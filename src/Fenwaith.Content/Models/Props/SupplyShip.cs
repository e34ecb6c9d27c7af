namespace Fenwaith.Content;

/// <summary>The hull of a supply ship that is stuck in the ice, whose surface is at y = 0. Its bow points along z.</summary>
internal sealed class SupplyShip(MeshBuilder mesh)
{
    public static readonly Matrix4x4 Heel = Matrix4x4.CreateRotationZ(0.11f);

    // heights at which the colour of the hull changes
    private const float KeelHeight = -2.4f, WaterlineHeight = 1.4f, RailHeight = 5.2f, RailTop = 6.3f;
    private const float SideX = 5.6f;
    private static readonly Color _rust = 0xD0603A;

    /// <summary>A cross-section of the hull.</summary>
    /// <param name="RiseFraction">How much the hull rises here: 0 at the stern, 1 at the bow.</param>
    private readonly record struct Section(float Z, float HalfWidth, float RiseFraction);

    private static readonly ImmutableArray<Section> _sections =
    [
        //  z    half width rise
        new(-22, 4.2f,      0),
        new(-11, SideX,     0),
        new(8,   SideX,     0.1f),
        new(16,  3.9f,      0.5f),
        new(23,  0.3f,      1),
    ];

    public void AddParts() => mesh.WithTransform(Heel, () =>
    {
        AddHullBand(0x3E4A5C, relativeWidth: 0.86f, KeelHeight, WaterlineHeight, bowRise: 0.6f);
        AddHullBand(_rust, relativeWidth: 1, WaterlineHeight, RailHeight, bowRise: 1.2f);
        AddHullBand(StationColors.White, relativeWidth: 1.05f, RailHeight, RailTop, bowRise: 2);
        mesh.UseFlatPaint(StationColors.Snow).AddBox(new(0, 6, -1), new(9.6f, 0.9f, 20), bevel: 0.2f); // snow on the deck
        mesh.WithMirroredCopy(() =>
        {
            mesh.AddToWall(new(Facing.Right, SideX), AddStripes);
            mesh.AddSmallPartsToWall(new(Facing.Right, SideX), AddSideDetails);
            mesh.AddSmallPartsToWall(new(Degrees: 78, Distance: 7.14f), AddAnchor); // on the slanted side of the bow
        });
    });

    /// <summary>Adds one band of the hull, which is higher at the bow than at the stern.</summary>
    /// <param name="relativeWidth">Width of the band as a fraction of the ship's. Narrower bands are also a little shorter.</param>
    /// <param name="bowRise">Metres by which the upper edge of the band is higher at the bow.</param>
    private void AddHullBand(Color color, float relativeWidth, float bottom, float top, float bowRise)
    {
        // not more than the band below rises, so that no gap shows between them
        var bottomRise = MathF.Max(0, bowRise - 0.8f);
        var relativeLength = 0.9f + 0.1f * relativeWidth;
        mesh.UsePaint(color).AddHull([.. _sections.Select(section => new HullSection(
            section.Z * relativeLength, section.HalfWidth * relativeWidth, bottom + section.RiseFraction * bottomRise,
            top + section.RiseFraction * bowRise, cornerCut: 0.04f))]);
    }

    private void AddStripes()
    {
        const float bottom = 1.6f, top = 5.1f, slant = 1.2f, protrusion = 0.1f;
        mesh.UsePaint(StationColors.White);
        foreach (var (left, right) in new[] { (-6.4f, -4f), (-7.5f, -7f) })
            mesh.AddQuad(new(right, bottom, protrusion), new(left, bottom, protrusion), new(left - slant, top, protrusion),
                new(right - slant, top, protrusion));
    }

    private void AddSideDetails()
    {
        const float portholeHeight = 4.2f;
        mesh.UsePaint(_rust.Shade(0.8f));
        foreach (var seamX in new[] { -1.6f, 3.6f, 8.8f }) mesh.AddRectangle(seamX, 3.3f, width: 0.1f, height: 3.7f);
        for (var x = -0.3f; x < 11; x += 2.6f)
        {
            mesh.UsePaint(StationColors.White).AddDisc(new(x, portholeHeight, 0.06f), Vector3.UnitZ, radius: 0.46f, sideCount: 8);
            mesh.UsePaint(PropColors.Glass).AddDisc(new(x, portholeHeight, 0.1f), Vector3.UnitZ, radius: 0.32f, sideCount: 8);
        }
        mesh.AddLadder(x: 6.2f, bottom: 0.2f, top: 3.4f, PropColors.Steel);
    }

    private void AddAnchor()
    {
        const float x = -10.7f; // on this wall, x runs from the bow to the stern
        mesh.UsePaint(StationColors.Dark).AddRectangle(x, 4, width: 1.4f, height: 1.2f); // the opening in the hull
        mesh.UsePaint(PropColors.Steel).AddRectangle(x, 3.4f, width: 0.24f, height: 1.8f, protrusion: 0.1f); // shank
        mesh.AddRectangle(x, 2.55f, width: 1.3f, height: 0.26f, protrusion: 0.13f);
        foreach (var armX in new[] { -0.62f, 0.62f }) mesh.AddRectangle(x + armX, 2.85f, width: 0.2f, height: 0.5f, protrusion: 0.1f);
    }
}
