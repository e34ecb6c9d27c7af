namespace Fenwaith.Content;

/// <summary>A supply ship that is stuck in the ice, whose surface is at y = 0. It is 46 m long, and its bow points along z.</summary>
internal sealed class SupplyShip(MeshBuilder mesh)
{
    /// <summary>Angle in radians by which the ship leans to one side.</summary>
    private const float HeelAngle = 0.11f;

    // heights at which the colour of the hull changes
    private const float KeelHeight = -2.4f, WaterlineHeight = 1.4f, RailHeight = 5.2f, RailTop = 6.3f;

    /// <summary>Distance from the middle of the ship to the straight part of its sides.</summary>
    private const float SideX = 5.6f;

    // the lower house, on which the bridge stands
    private const float HouseHalfWidth = 4.3f, HouseFrontZ = -7, BridgeZ = -10.6f;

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

    public static void AddHull(MeshBuilder mesh) =>
        mesh.WithTransform(Matrix4x4.CreateRotationZ(HeelAngle), new SupplyShip(mesh).AddHullParts);

    /// <summary>Adds the ship's bridge, funnel and crane.</summary>
    public static void AddSuperstructure(MeshBuilder mesh) =>
        mesh.WithTransform(Matrix4x4.CreateRotationZ(HeelAngle), new SupplyShip(mesh).AddSuperstructureParts);

    private void AddHullParts()
    {
        AddHullBand(0x3E4A5C, relativeWidth: 0.86f, KeelHeight, WaterlineHeight, bowRise: 0.6f);
        AddHullBand(_rust, relativeWidth: 1, WaterlineHeight, RailHeight, bowRise: 1.2f);
        AddHullBand(StationColors.White, relativeWidth: 1.05f, RailHeight, RailTop, bowRise: 2);
        mesh.UseFlatPaint(StationColors.Snow).AddBox(new(0, 6, -1), new(9.6f, 0.9f, 20), bevel: 0.2f); // snow on the deck
        mesh.WithMirroredCopy(() =>
        {
            mesh.AddToWall(Facing.Right, SideX, AddStripes);
            mesh.AddSmallPartsToWall(Facing.Right, SideX, AddSideDetails);
            mesh.AddSmallPartsToWall(degrees: 78, distance: 7.14f, AddAnchor); // on the slanted side of the bow
        });
    }

    /// <summary>Adds one band of the hull, which is higher at the bow than at the stern.</summary>
    /// <param name="relativeWidth">Width of the band as a fraction of the ship's. Narrower bands are also a little shorter.</param>
    /// <param name="bowRise">Metres by which the upper edge of the band is higher at the bow.</param>
    private void AddHullBand(Color color, float relativeWidth, float bottom, float top, float bowRise)
    {
        var bottomRise = MathF.Max(0, bowRise - 0.8f); // the top edge of the band below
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
        const float x = -10.7f;
        mesh.UsePaint(StationColors.Dark).AddRectangle(x, 4, width: 1.4f, height: 1.2f); // the opening in the hull
        mesh.UsePaint(PropColors.Steel).AddRectangle(x, 3.4f, width: 0.24f, height: 1.8f, protrusion: 0.1f); // shank
        mesh.AddRectangle(x, 2.55f, width: 1.3f, height: 0.26f, protrusion: 0.13f);
        foreach (var armX in new[] { -0.62f, 0.62f }) mesh.AddRectangle(x + armX, 2.85f, width: 0.2f, height: 0.5f, protrusion: 0.1f);
    }

    private void AddSuperstructureParts()
    {
        mesh.UsePaint(StationColors.White);
        mesh.AddBox(new(0, 8, HouseFrontZ - 5), new(2 * HouseHalfWidth, 5, 10), bevel: 0.25f);
        mesh.AddBox(new(0, 12, BridgeZ), new(10.4f, 3, 6), bevel: 0.25f);
        AddWindows();
        mesh.AddSmallPartsToWall(Facing.Front, HouseFrontZ,
            () => mesh.AddDoor(x: 2.4f, footHeight: 6.5f, PropColors.Steel, StationColors.Orange));
        mesh.WithMirroredCopy(() => mesh.AddSmallPartsToWall(Facing.Right, HouseHalfWidth, AddLifebelt));
        mesh.UseFlatPaint(StationColors.Snow).AddBox(new(0, 13.7f, BridgeZ), new(10.6f, 0.5f, 6.2f), bevel: 0.2f); // snow on the roof
        AddFunnel();
        AddMast();
        AddCrane();
    }

    private void AddWindows()
    {
        const float bridgeWindowHeight = 12.3f, size = 1.1f;
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, bridgeWindowHeight, -7.6f), new(9, size, 0.2f));
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 5.2f, bridgeWindowHeight, -10.4f), new(0.2f, size, 4.6f));
        foreach (var side in new[] { -1, 1 })
            for (var i = 0; i < 3; i++) mesh.AddBox(new(side * HouseHalfWidth, 8.4f, -9 - i * 3), new(0.12f, 0.9f, 0.9f));
    }

    private void AddLifebelt()
    {
        const float x = 10.5f, y = 8.4f;
        mesh.UsePaint(StationColors.Orange).AddDisc(new(x, y, 0.06f), Vector3.UnitZ, radius: 0.5f, sideCount: 8);
        mesh.UsePaint(StationColors.White).AddDisc(new(x, y, 0.1f), Vector3.UnitZ, radius: 0.27f, sideCount: 8);
    }

    private void AddFunnel() => mesh.UseFlatPaint(StationColors.Snow).AddLathe(new(0, 10, -15.5f), new(0, 1, -0.12f), sideCount: 8,
        new Ring(Distance: 0, Radius: 1.7f, StationColors.Orange),
        new(3.2f, 1.6f, StationColors.White), new(4.2f, 1.6f, StationColors.Orange), new(5.6f, 1.5f));

    private void AddMast()
    {
        const float z = -9.5f;
        mesh.UsePaint(PropColors.Steel).AddLathe(new(0, 13, z), Vector3.UnitY, sideCount: 4, new Ring(0, 0.3f), new(7, 0.1f));
        mesh.AddBox(new(0, 17, z), new(3.4f, 0.18f, 0.18f));
    }

    private void AddCrane()
    {
        const float z = 7;
        mesh.UsePaint(0xF2B134).AddLathe(new(0, 6, z), Vector3.UnitY, sideCount: 4, new Ring(0, 0.7f), new(6, 0.5f));
        mesh.AddLathe(new(0, 11.6f, z), new(0.5f, 0.5f, 1), sideCount: 4, new Ring(0, 0.5f), new(13, 0.2f)); // arm
    }
}
