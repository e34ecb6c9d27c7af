using static Fenwaith.Content.HallPlan;

namespace Fenwaith.Content;

/// <summary>The walls of the hangar. The side walls consist of pillars with light strips, and of the bays between them.</summary>
internal static class HallWalls
{
    private const float CentreZ = LastPillarZ - PillarsPerSide / 2 * PillarSpacing;

    private const float PillarWidth = 1.1f;
    private const float LowerWallShade = 0.74f; // brightness, relative to the rest of the wall

    /// <summary>Measurements and brightness of the light strip on each pillar.</summary>
    private const float StripY = 4.4f, StripHeight = 5.2f, StripWidth = 0.24f, StripGlow = 0.85f;

    private static readonly Color _duskColor = 0xA87C7C, _nightColor = 0x5E5C82;

    /// <summary>Contents of the right wall's bays, from the gate to the front.</summary>
    private static readonly Action<MeshBuilder>[] _rightBays =
    [
        HallFurniture.AddEntrance, HallFurniture.AddRack, static hall => hall.AddShutter(number: 2), static hall => hall.AddCrates(number: 3),
        HallFurniture.AddWorkbench, HallFurniture.AddBarrels,
    ];

    /// <summary>Contents of the left wall's bays, from the gate to the front.</summary>
    private static readonly Action<MeshBuilder>[] _leftBays =
    [
        HallFurniture.AddCupboards, static hall => hall.AddShutter(number: 1), static hall => hall.AddCrates(number: 4),
        HallFurniture.AddEntrance, HallFurniture.AddRack, HallFurniture.AddCupboards,
    ];

    /// <summary>Returns functions that build the side walls, each in two halves. Only wide windows show the near halves.</summary>
    public static IEnumerable<Action<MeshBuilder>> GetSideBuilders() =>
        from side in new[] { 1, -1 }
        from isFarHalf in new[] { true, false }
        select (Action<MeshBuilder>)(hall => AddHalfWall(hall, side, isFarHalf));

    /// <param name="side">1 for the right wall, -1 for the left wall.</param>
    private static void AddHalfWall(MeshBuilder hall, int side, bool isFarHalf)
    {
        const int bayCount = PillarsPerSide / 2;
        var firstBay = isFarHalf ? 0 : bayCount;
        for (var i = firstBay; i < firstBay + bayCount; i++) AddBay(hall, side, i);
        var (farZ, nearZ) = isFarHalf ? (BackZ, CentreZ) : (CentreZ, FrontZ);
        hall.WithTransform(Matrix4x4.CreateScale(side, 1, 1), () => hall.AddRail(farZ, nearZ));
    }

    private static void AddBay(MeshBuilder hall, int side, int bayIndex)
    {
        var z = LastPillarZ - bayIndex * PillarSpacing;
        hall.WithTransform(Matrix4x4.CreateScale(side, 1, 1), () =>
        {
            AddPillar(hall, z);
            if (bayIndex == 0) AddWall(hall, BackZ, z);
            AddWall(hall, z - 0.5f, z - PillarSpacing / 2);
            AddWall(hall, z - PillarSpacing / 2, bayIndex == PillarsPerSide - 1 ? FrontZ : z - PillarSpacing + 0.5f);
        });
        // The contents of a bay are modelled as seen from the front, and then rotated to the side wall.
        hall.WithTransform(Matrix4x4.CreateTranslation(0, 0, z - PillarSpacing / 2), () => hall.AddToWall(new(-90 * side, -HalfWidth), () =>
        {
            hall.AddWindow();
            (side > 0 ? _rightBays : _leftBays)[bayIndex](hall);
        }));
    }

    /// <summary>A section of a side wall. It consists of several quads, because their vertices store the light of the lamps.</summary>
    private static void AddWall(MeshBuilder hall, float farZ, float nearZ)
    {
        const float middleHeight = 7.2f;
        float[] heights = [0, LowerWallHeight, middleHeight, CeilingHeight];
        for (var k = 0; k + 1 < heights.Length; k++)
        {
            var (bottomY, topY) = (heights[k], heights[k + 1]);
            hall.UsePaint(WallColor.Shade(k == 0 ? LowerWallShade : 0.9f));
            hall.AddQuad(new(HalfWidth, bottomY, farZ), new(HalfWidth, bottomY, nearZ), new(HalfWidth, topY, nearZ),
                new(HalfWidth, topY, farZ));
        }
    }

    /// <summary>A pillar with a light strip.</summary>
    private static void AddPillar(MeshBuilder hall, float z)
    {
        hall.UsePaint(RibColor);
        hall.AddBox(new(HalfWidth - 0.5f, CeilingHeight / 2, z), new(PillarWidth, CeilingHeight, PillarWidth));
        hall.UseGlow(ColdLight, StripGlow);
        hall.AddBox(new(HalfWidth - PillarWidth, StripY, z), new(0.08f, StripHeight, StripWidth));
    }

    /// <summary>The back wall with the gate, a door and a vent. The crane runs in front of it.</summary>
    public static void AddBack(MeshBuilder hall)
    {
        hall.UsePaint(WallColor);
        hall.AddQuad(new(-HalfWidth, 0, BackZ), new(HalfWidth, 0, BackZ), new(HalfWidth, CeilingHeight, BackZ),
            new(-HalfWidth, CeilingHeight, BackZ));
        HallGate.Add(hall);
        hall.UsePaint(RibColor);
        // pillars that hide the ends of the crane's rails and of the pipes
        hall.WithMirroredCopy(() => hall.AddBox(new(HalfWidth - 1.1f, CeilingHeight / 2, BackZ), new(2.2f, CeilingHeight, 0.8f)));
        hall.AddCrane();
        hall.AddToWall(new(180, -BackZ), () =>
        {
            const float sideX = 19.9f; // the middle of the wall beside the gate
            hall.UsePaint(WallColor.Shade(LowerWallShade));
            foreach (var x in new[] { -sideX, sideX }) hall.AddRectangle(x, LowerWallHeight / 2, width: 8.2f, LowerWallHeight);
            hall.AddDoor(19.5f);
            hall.AddVent(-19.8f, 3.7f, width: 2.4f, height: 1.6f, SteelColor);
        });
    }

    /// <summary>The front wall, which only the showroom shows. It is flat, because the lobby's camera looks through it.</summary>
    public static void AddFront(MeshBuilder hall) => hall.AddToWall(new(0, FrontZ), () =>
    {
        const float sectionWidth = 12, innerPillarX = 7.5f, outerPillarX = 15, windowX = (innerPillarX + outerPillarX) / 2;
        foreach (var x in new[] { -18, -6, 6, 18 })
        {
            hall.UsePaint(WallColor.Shade(LowerWallShade)).AddRectangle(x, LowerWallHeight / 2, sectionWidth, LowerWallHeight, protrusion: 0);
            hall.UsePaint(WallColor)
                .AddRectangle(x, (CeilingHeight + LowerWallHeight) / 2, sectionWidth, CeilingHeight - LowerWallHeight, protrusion: 0);
        }
        AddClosedGate(hall);
        foreach (var x in new[] { -outerPillarX, -innerPillarX, innerPillarX, outerPillarX })
        {
            hall.UsePaint(RibColor).AddRectangle(x, CeilingHeight / 2, PillarWidth, CeilingHeight);
            hall.UseGlow(ColdLight, StripGlow).AddRectangle(x, StripY, StripWidth, StripHeight, protrusion: 0.1f);
        }
        foreach (var x in new[] { -windowX, 0, windowX }) hall.WithTransform(Matrix4x4.CreateTranslation(x, 0, 0), () => hall.AddWindow());
        hall.WithTransform(Matrix4x4.CreateTranslation(-windowX, 0, 0), () => hall.AddEntrance());
        hall.WithTransform(Matrix4x4.CreateTranslation(18.5f, 0, 0), () => hall.AddCupboards());
        hall.WithTransform(Matrix4x4.CreateTranslation(-18.5f, 0, 0), () => hall.AddCrates(number: 5));
    });

    /// <summary>A closed gate in the middle of the front wall. It consists of four columns and three rows of panels.</summary>
    private static void AddClosedGate(MeshBuilder hall)
    {
        const float halfWidth = 5.2f, height = 6.2f, panelWidth = halfWidth / 2, panelHeight = height / 3;
        hall.UsePaint(RibColor).AddRectangle(0, height / 2 + 0.2f, 2 * halfWidth + 0.8f, height + 0.4f);
        for (var column = 0; column < 4; column++)
            for (var row = 0; row < 3; row++)
            {
                var (x, y) = ((column - 1.5f) * halfWidth / 2, (row + 0.5f) * height / 3);
                hall.UsePaint(SteelColor).AddRectangle(x, y, panelWidth - 0.12f, panelHeight - 0.12f, protrusion: 0.1f);
                hall.UsePaint(SteelColor.Shade(0.9f)).AddRectangle(x, y - 0.04f, panelWidth - 0.24f, panelHeight - 0.2f, protrusion: 0.14f);
            }
    }

    /// <summary>A window high up in the wall, with a view of the evening sky.</summary>
    public static void AddWindow(this MeshBuilder hall)
    {
        const float bottomY = 7.9f, topY = 9.7f;
        hall.UsePaint(RibColor).AddRectangle(0, (bottomY + topY) / 2, width: 5.2f, topY - bottomY + 0.4f);
        var firstVertex = hall.Vertices.Count;
        hall.UseGlow(Color.White, glow: 0.5f);
        foreach (var x in new[] { -1.62f, 0, 1.62f }) // three panes
            hall.AddRectangle(x, (bottomY + topY) / 2, width: 1.46f, topY - bottomY, protrusion: 0.1f);
        hall.Repaint(firstVertex, static vertex => _duskColor.Mix(_nightColor, (vertex.Position.Y - bottomY) / (topY - bottomY)));
    }
}
