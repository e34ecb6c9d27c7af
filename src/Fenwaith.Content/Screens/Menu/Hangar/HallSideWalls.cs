namespace Fenwaith.Content;

/// <summary>The side walls of the hangar: pillars with bays between them, counted from the gate.</summary>
internal static class HallSideWalls
{
    private const int BaysPerHalf = HallPlan.PillarsPerSide / 2;
    // between the two halves of a wall
    private const float CentreZ = HallPlan.LastPillarZ - BaysPerHalf * HallPlan.PillarSpacing;

    // Walls begin this far from the centres of pillars, where the pillars hide their edges.
    private const float PillarOffset = 0.5f;
    private const float WallShade = 0.9f; // brightness, relative to the other walls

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

    /// <summary>Returns functions that build both walls, each in two halves. Narrow windows hide the near ones.</summary>
    public static IEnumerable<Action<MeshBuilder>> GetBuilders() =>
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
            // the distance is negative, so that the details face the inside of the hall
            hall.AddToWall(new Wall(Degrees: -90 * side, Distance: -HallPlan.HalfWidth), () =>
            {
                hall.AddWindow();
                addContents(hall);
            }));
    }

    private static float GetPillarZ(int bayIndex) => HallPlan.LastPillarZ - bayIndex * HallPlan.PillarSpacing;

    /// <summary>A section of the right wall, in several quads, because their vertices store the lamplight.</summary>
    private static void AddWallSection(MeshBuilder hall, float farZ, float nearZ)
    {
        const float x = HallPlan.HalfWidth, middleHeight = 7.2f;
        float[] heights = [0, HallPlan.LowerWallHeight, middleHeight, HallPlan.CeilingHeight];
        for (var i = 0; i + 1 < heights.Length; i++)
        {
            var (bottomY, topY) = (heights[i], heights[i + 1]);
            hall.UsePaint(HallPlan.WallColor.Shade(i == 0 ? HallPlan.LowerWallShade : WallShade));
            hall.AddQuad(new(x, bottomY, farZ), new(x, bottomY, nearZ), new(x, topY, nearZ), new(x, topY, farZ));
        }
    }

    /// <summary>A pillar of the right wall, with a light strip.</summary>
    private static void AddPillar(MeshBuilder hall, float z)
    {
        const float height = HallPlan.CeilingHeight;
        hall.UsePaint(HallPlan.RibColor);
        hall.AddBox(new(HallPlan.HalfWidth - PillarOffset, height / 2, z), new(HallPlan.PillarWidth, height, HallPlan.PillarWidth));
        hall.UseGlow(HallPlan.ColdLight, HallPlan.LightStripGlow);
        var stripSize = new Vector3(0.08f, HallPlan.LightStripHeight, HallPlan.LightStripWidth);
        hall.AddBox(new(HallPlan.HalfWidth - HallPlan.PillarWidth, HallPlan.LightStripY, z), stripSize);
    }
}
