namespace Fenwaith.Content;

/// <summary>The walls of the hangar. Side walls consist of pillars and of the bays between them, counted from the gate.</summary>
internal static class HallWalls
{
    private const int BaysPerHalf = HallPlan.PillarsPerSide / 2;
    private const float CentreZ = HallPlan.LastPillarZ - BaysPerHalf * HallPlan.PillarSpacing; // between the two halves of a side wall

    private const float PillarWidth = 1.1f;
    private const float PillarOffset = 0.5f; // walls begin this far from the centres of pillars, where the pillars hide their edges
    private const float LowerWallShade = 0.74f, SideWallShade = 0.9f; // brightness, relative to the other walls

    // The light strip on each pillar
    private const float StripY = 4.4f, StripHeight = 5.2f, StripWidth = 0.24f, StripGlow = 0.85f;

    private static readonly Color _duskColor = 0xA87C7C, _nightColor = 0x5E5C82;

    // The contents of the bays between pillars. There is one for each pillar, because the last bay reaches to the corner.
    private static readonly Action<MeshBuilder>[] _rightBays =
    [
        HallFurniture.AddEntrance, HallFurniture.AddRack, static hall => hall.AddShutter(number: 2),
        static hall => hall.AddCrates(number: 3), HallFurniture.AddWorkbench, HallFurniture.AddBarrels,
    ];

    private static readonly Action<MeshBuilder>[] _leftBays =
    [
        HallFurniture.AddCupboards, static hall => hall.AddShutter(number: 1), static hall => hall.AddCrates(number: 4),
        HallFurniture.AddEntrance, HallFurniture.AddRack, HallFurniture.AddCupboards,
    ];

    /// <summary>Returns functions that build the side walls, each in two halves. Only wide windows show the near halves.</summary>
    public static IEnumerable<Action<MeshBuilder>> GetSideBuilders() =>
    [
        static hall => AddHalfWall(hall, side: 1, isFarHalf: true), static hall => AddHalfWall(hall, side: 1, isFarHalf: false),
        static hall => AddHalfWall(hall, side: -1, isFarHalf: true), static hall => AddHalfWall(hall, side: -1, isFarHalf: false),
    ];

    /// <param name="side">1 for the right wall, -1 for the left wall, which is a mirrored copy except for the contents of its bays.</param>
    private static void AddHalfWall(MeshBuilder hall, int side, bool isFarHalf)
    {
        var firstBay = isFarHalf ? 0 : BaysPerHalf;
        for (var i = firstBay; i < firstBay + BaysPerHalf; i++)
        {
            hall.WithTransform(Matrix4x4.CreateScale(side, 1, 1), () => AddBay(hall, i));
            AddBayContents(hall, side, i);
        }
        var (farZ, nearZ) = isFarHalf ? (HallPlan.BackZ, CentreZ) : (CentreZ, HallPlan.FrontZ);
        hall.WithTransform(Matrix4x4.CreateScale(side, 1, 1), () => hall.AddRail(farZ, nearZ));
    }

    private static float GetPillarZ(int bayIndex) => HallPlan.LastPillarZ - bayIndex * HallPlan.PillarSpacing;

    /// <summary>A pillar, and the wall from there to the next one or to the corner of the hall.</summary>
    private static void AddBay(MeshBuilder hall, int bayIndex)
    {
        var pillarZ = GetPillarZ(bayIndex);
        var centreZ = pillarZ - HallPlan.PillarSpacing / 2;
        var isLastBay = bayIndex == HallPlan.PillarsPerSide - 1;
        AddPillar(hall, pillarZ);
        if (bayIndex == 0) AddWallSection(hall, HallPlan.BackZ, pillarZ);
        AddWallSection(hall, pillarZ - PillarOffset, centreZ);
        AddWallSection(hall, centreZ, isLastBay ? HallPlan.FrontZ : pillarZ - HallPlan.PillarSpacing + PillarOffset);
    }

    /// <summary>Adds what stands in a bay. It is modelled as seen from the front, and then rotated to the side wall.</summary>
    private static void AddBayContents(MeshBuilder hall, int side, int bayIndex)
    {
        var addContents = (side > 0 ? _rightBays : _leftBays)[bayIndex];
        var centreZ = GetPillarZ(bayIndex) - HallPlan.PillarSpacing / 2;
        hall.WithTransform(Matrix4x4.CreateTranslation(0, 0, centreZ), () =>
            hall.AddToWall(new Wall(Degrees: -90 * side, Distance: -HallPlan.HalfWidth), () => // negative, to face the inside of the hall
            {
                hall.AddWindow();
                addContents(hall);
            }));
    }

    /// <summary>A section of the right wall. It consists of several quads, because their vertices store the light of the lamps.</summary>
    private static void AddWallSection(MeshBuilder hall, float farZ, float nearZ)
    {
        const float x = HallPlan.HalfWidth, middleHeight = 7.2f;
        float[] heights = [0, HallPlan.LowerWallHeight, middleHeight, HallPlan.CeilingHeight];
        for (var i = 0; i + 1 < heights.Length; i++)
        {
            var (bottomY, topY) = (heights[i], heights[i + 1]);
            hall.UsePaint(HallPlan.WallColor.Shade(i == 0 ? LowerWallShade : SideWallShade));
            hall.AddQuad(new(x, bottomY, farZ), new(x, bottomY, nearZ), new(x, topY, nearZ), new(x, topY, farZ));
        }
    }

    /// <summary>A pillar of the right wall, with a light strip.</summary>
    private static void AddPillar(MeshBuilder hall, float z)
    {
        const float height = HallPlan.CeilingHeight;
        hall.UsePaint(HallPlan.RibColor);
        hall.AddBox(new(HallPlan.HalfWidth - PillarOffset, height / 2, z), new(PillarWidth, height, PillarWidth));
        hall.UseGlow(HallPlan.ColdLight, StripGlow);
        hall.AddBox(new(HallPlan.HalfWidth - PillarWidth, StripY, z), new(0.08f, StripHeight, StripWidth));
    }

    /// <summary>The back wall with the gate, a door and a vent. The crane runs in front of it.</summary>
    public static void AddBack(MeshBuilder hall)
    {
        const float halfWidth = HallPlan.HalfWidth, height = HallPlan.CeilingHeight, z = HallPlan.BackZ;
        hall.UsePaint(HallPlan.WallColor);
        hall.AddQuad(new(-halfWidth, 0, z), new(halfWidth, 0, z), new(halfWidth, height, z), new(-halfWidth, height, z));
        HallGate.Add(hall);
        hall.UsePaint(HallPlan.RibColor);
        // pillars that hide the ends of the crane's rails and of the pipes
        hall.WithMirroredCopy(() => hall.AddBox(new(halfWidth - 1.1f, height / 2, z), new(2.2f, height, 0.8f)));
        hall.AddCrane();
        hall.AddToWall(new Wall(Degrees: 180, Distance: -z), () =>
        {
            const float besideGateX = 19.9f; // the middle of the wall between the gate and the corner
            const float doorX = 19.5f, ventX = -19.8f, ventY = 3.7f;
            hall.UsePaint(HallPlan.WallColor.Shade(LowerWallShade));
            foreach (var x in new[] { -besideGateX, besideGateX })
                hall.AddRectangle(x, HallPlan.LowerWallHeight / 2, width: 8.2f, HallPlan.LowerWallHeight);
            hall.AddDoor(doorX);
            hall.AddVent(ventX, ventY, width: 2.4f, height: 1.6f, HallPlan.SteelColor);
        });
    }

    /// <summary>
    /// The front wall, which can be seen in the showroom. The lobby's camera is outside and looks through it, so it only has flat parts,
    /// which are invisible from behind.
    /// </summary>
    public static void AddFront(MeshBuilder hall) => hall.AddToWall(new Wall(Degrees: 0, Distance: HallPlan.FrontZ), () =>
    {
        const float innerPillarX = 7.5f, outerPillarX = 15, windowX = (innerPillarX + outerPillarX) / 2, cornerX = 18.5f;
        AddFrontSurface(hall);
        AddClosedGate(hall);
        foreach (var x in new[] { -outerPillarX, -innerPillarX, innerPillarX, outerPillarX })
        {
            hall.UsePaint(HallPlan.RibColor).AddRectangle(x, HallPlan.CeilingHeight / 2, PillarWidth, HallPlan.CeilingHeight);
            hall.UseGlow(HallPlan.ColdLight, StripGlow).AddRectangle(x, StripY, StripWidth, StripHeight, protrusion: 0.1f);
        }
        foreach (var x in new[] { -windowX, 0, windowX }) AddAt(x, () => hall.AddWindow());
        AddAt(-windowX, () => hall.AddEntrance());
        AddAt(cornerX, () => hall.AddCupboards());
        AddAt(-cornerX, () => hall.AddCrates(number: 5));

        void AddAt(float x, Action addDetail) => hall.WithTransform(Matrix4x4.CreateTranslation(x, 0, 0), addDetail);
    });

    private static void AddFrontSurface(MeshBuilder hall)
    {
        const float sectionWidth = 12, lowerHeight = HallPlan.LowerWallHeight, height = HallPlan.CeilingHeight;
        foreach (var x in new[] { -18, -6, 6, 18 }) // the centres of the sections
        {
            hall.UsePaint(HallPlan.WallColor.Shade(LowerWallShade));
            hall.AddRectangle(x, lowerHeight / 2, sectionWidth, lowerHeight, protrusion: 0);
            hall.UsePaint(HallPlan.WallColor);
            hall.AddRectangle(x, (height + lowerHeight) / 2, sectionWidth, height - lowerHeight, protrusion: 0);
        }
    }

    /// <summary>A closed gate in the middle of the front wall. It consists of four columns and three rows of panels.</summary>
    private static void AddClosedGate(MeshBuilder hall)
    {
        const float halfWidth = 5.2f, height = 6.2f, panelWidth = halfWidth / 2, panelHeight = height / 3;
        hall.UsePaint(HallPlan.RibColor).AddRectangle(0, height / 2 + 0.2f, 2 * halfWidth + 0.8f, height + 0.4f);
        for (var column = 0; column < 4; column++)
            for (var row = 0; row < 3; row++)
            {
                var (x, y) = ((column - 1.5f) * panelWidth, (row + 0.5f) * height / 3);
                hall.UsePaint(HallPlan.SteelColor);
                hall.AddRectangle(x, y, panelWidth - 0.12f, panelHeight - 0.12f, protrusion: 0.1f);
                hall.UsePaint(HallPlan.SteelColor.Shade(0.9f));
                hall.AddRectangle(x, y - 0.04f, panelWidth - 0.24f, panelHeight - 0.2f, protrusion: 0.14f);
            }
    }

    /// <summary>A window high up in the wall, with a view of the evening sky.</summary>
    public static void AddWindow(this MeshBuilder hall)
    {
        const float bottomY = 7.9f, topY = 9.7f, height = topY - bottomY, centreY = (bottomY + topY) / 2;
        const float paneSpacing = 1.62f, paneWidth = 1.46f;
        hall.UsePaint(HallPlan.RibColor).AddRectangle(0, centreY, width: 5.2f, height + 0.4f);
        var firstVertex = hall.Vertices.Count;
        hall.UseGlow(Color.White, glow: 0.5f);
        foreach (var x in new[] { -paneSpacing, 0, paneSpacing }) hall.AddRectangle(x, centreY, paneWidth, height, protrusion: 0.1f);
        hall.Repaint(firstVertex, static vertex => _duskColor.Mix(_nightColor, (vertex.Position.Y - bottomY) / height));
    }
}
