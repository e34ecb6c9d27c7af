namespace Fenwaith.Content;

/// <summary>The long side walls of the hangar: pillars with light strips, and the contents of the bays between them.</summary>
internal static partial class Hall
{
    private const int PillarsPerSide = 6;
    private const float PillarSpacing = 7.5f, LastPillarZ = 32, DadoHeight = 2.4f;
    private const float CentreZ = LastPillarZ - PillarsPerSide / 2 * PillarSpacing;

    private static readonly Color _darkGrey = 0x3B465C, _lightGrey = 0x7A88A5, _yellow = 0x8F7238, _steelColor = 0x5A6784;
    private static readonly Color _orange = 0xA8693F, _teal = 0x38757A;
    private static readonly Color _duskColor = 0xA87C7C, _nightColor = 0x5E5C82, _warmLight = 0xFFD9A0, _coldLight = 0x9FC6FF;

    /// <summary>Contents of the right wall's bays, from the gate to the front.</summary>
    private static readonly Action<MeshBuilder>[] _rightBays =
        [AddEntrance, AddRack, static m => AddShutter(m, 2), static m => AddCrates(m, 3), AddWorkbench, AddBarrels];
    /// <summary>Contents of the left wall's bays, from the gate to the front.</summary>
    private static readonly Action<MeshBuilder>[] _leftBays =
        [AddCupboards, static m => AddShutter(m, 1), static m => AddCrates(m, 4), AddEntrance, AddRack, AddCupboards];

    /// <summary>
    /// Returns functions that build the side walls, each in a far and a near half. The menu shows the near halves only in wide windows.
    /// </summary>
    private static IEnumerable<Action<MeshBuilder>> GetSideWallBuilders()
    {
        foreach (var side in new[] { 1, -1 })
            foreach (var firstBay in new[] { 0, PillarsPerSide / 2 })
                yield return hall =>
                {
                    for (var i = firstBay; i < firstBay + PillarsPerSide / 2; i++) AddBay(hall, side, i);
                    var (farZ, nearZ) = firstBay == 0 ? (BackZ, CentreZ) : (CentreZ, FrontZ);
                    hall.WithTransform(Matrix4x4.CreateScale(side, 1, 1), () => AddRail(hall, farZ, nearZ));
                };
    }

    /// <param name="side">1 for the right wall, -1 for the left wall.</param>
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
        hall.WithTransform(Matrix4x4.CreateTranslation(0, 0, z - PillarSpacing / 2), () => hall.AddToWall(-90 * side, -HalfWidth, () =>
        {
            AddWindow(hall);
            (side > 0 ? _rightBays : _leftBays)[bayIndex](hall);
        }));
    }

    /// <summary>
    /// A section of a side wall. It consists of several quads, because the light of the lamps is stored in their vertices.
    /// </summary>
    private static void AddWall(MeshBuilder hall, float farZ, float nearZ)
    {
        float[] heights = [0, DadoHeight, 7.2f, CeilingHeight];
        for (var k = 0; k + 1 < heights.Length; k++)
        {
            var (bottomY, topY) = (heights[k], heights[k + 1]);
            hall.UsePaint(_wallColor.Shade(k == 0 ? 0.74f : 0.9f));
            hall.AddQuad(new(HalfWidth, bottomY, farZ), new(HalfWidth, bottomY, nearZ), new(HalfWidth, topY, nearZ),
                new(HalfWidth, topY, farZ));
        }
    }

    /// <summary>A pillar with a light strip.</summary>
    private static void AddPillar(MeshBuilder hall, float z)
    {
        hall.UsePaint(_ribColor);
        hall.AddBox(new(HalfWidth - 0.5f, CeilingHeight / 2, z), new(1.1f, CeilingHeight, 1.1f));
        hall.UseGlow(_coldLight, 0.85f);
        hall.AddBox(new(HalfWidth - 1.1f, 4.4f, z), new(0.08f, 5.2f, 0.24f));
    }

    /// <summary>A window high up in the wall, with a view of the evening sky.</summary>
    private static void AddWindow(MeshBuilder hall)
    {
        const float bottomY = 7.9f, topY = 9.7f;
        hall.UsePaint(_ribColor).AddRectangle(0, (bottomY + topY) / 2, 5.2f, topY - bottomY + 0.4f);
        var firstVertex = hall.Vertices.Count;
        hall.UseGlow(Color.White, 0.5f);
        foreach (var x in new[] { -1.62f, 0, 1.62f }) hall.AddRectangle(x, (bottomY + topY) / 2, 1.46f, topY - bottomY, 0.1f);
        hall.Repaint(firstVertex, static vertex => _duskColor.Mix(_nightColor, (vertex.Position.Y - bottomY) / (topY - bottomY)));
    }

    /// <summary>A roller door for vehicles, with a number on it.</summary>
    private static void AddShutter(MeshBuilder hall, int number)
    {
        const int slatCount = 6;
        const float width = 4.6f, height = 4.8f;
        hall.UsePaint(_ribColor).AddPanel(0, height / 2, width + 0.8f, height + 0.8f);
        hall.UsePaint(_steelColor.Shade(0.9f));
        for (var i = 0; i < slatCount; i++)
        {
            float bottomY = height * i / slatCount, topY = height * (i + 1) / slatCount, halfWidth = width / 2;
            hall.AddQuad(new(halfWidth, bottomY + 0.07f, 0.24f), new(-halfWidth, bottomY + 0.07f, 0.24f), new(-halfWidth, topY, 0.14f),
                new(halfWidth, topY, 0.14f));
        }
        hall.WithTransform(Matrix4x4.CreateTranslation(0, 0, 0.2f), () => hall.AddStripes(0, 0.36f, width, 0.5f, _yellow));
        hall.UseGlow(_lightGrey, 0.25f);
        AddNumber(hall, number, 2.7f);
    }

    private static void AddEntrance(MeshBuilder hall)
    {
        AddDoor(hall, -1.2f);
        hall.UsePaint(_steelColor).AddPanel(1.4f, 1.7f, 0.9f, 1.3f); // a switch box with a cable
        hall.UsePaint(_yellow).AddRectangle(1.4f, 1.9f, 0.34f, 0.34f, 0.13f);
        hall.UsePaint(_ribColor).AddRib(1.4f, 2.35f, 7.4f);
    }

    private static void AddDoor(MeshBuilder hall, float x)
    {
        hall.AddDoor(x, 0, _ribColor, _steelColor);
        AddLamp(hall, x, 2.9f);
    }

    private static void AddLamp(MeshBuilder hall, float x, float y)
    {
        hall.UsePaint(_ribColor).AddBox(new(x, y + 0.14f, 0.3f), new(0.9f, 0.12f, 0.6f));
        hall.UseGlow(_warmLight, 0.9f).AddBox(new(x, y, 0.34f), new(0.7f, 0.16f, 0.3f));
    }

    /// <summary>A number on the wall, lit by a lamp above it.</summary>
    private static void AddLitNumber(MeshBuilder hall, int number)
    {
        const float topY = 6.5f, halfWidth = 2.6f, wallDistance = 0.06f;
        AddLamp(hall, 0, topY + 0.1f);
        var (firstVertex, lampPosition) = (hall.Vertices.Count, Vector3.Transform(new(0, topY, wallDistance), hall.Transform));
        hall.WithMirroredCopy(() => hall.UsePaint(_wallColor).AddQuad(
            new(halfWidth, DadoHeight, wallDistance),
            new(0, DadoHeight, wallDistance),
            new(0, topY, wallDistance),
            new(halfWidth / 5, topY, wallDistance)));
        hall.Repaint(firstVertex,
            vertex => _wallColor.Shade(0.9f).Mix(_warmLight, Math.Max(0.5f - Vector3.Distance(vertex.Position, lampPosition), 0)));
        hall.UseGlow(0xA89C92, 0.3f);
        AddNumber(hall, number, 4.8f);
    }

    private static void AddWorkbench(MeshBuilder hall)
    {
        hall.UsePaint(_steelColor).AddBox(new(0, 0.5f, 0.9f), new(4.4f, 1, 1), 0.07f);
        hall.UsePaint(_darkGrey);
        foreach (var x in new[] { -1.4f, 0, 1.4f }) hall.AddRectangle(x, 0.5f, 1.2f, 0.62f, 1.42f);
        hall.UsePaint(_darkGrey).AddPanel(0, 2.2f, 4.2f, 1.5f);
        hall.UsePaint(_lightGrey);
        for (var i = 0; i < 6; i++) // tools that hang on the wall
            hall.AddRectangle(-1.6f + i * 0.64f, 2.3f - i % 3 * 0.1f, i % 2 == 0 ? 0.12f : 0.3f, 0.9f - i % 3 * 0.2f, 0.13f);
        AddLamp(hall, 0, 3.4f);
    }

    private static void AddCupboards(MeshBuilder hall)
    {
        hall.UsePaint(_teal.Shade(0.8f)).AddBox(new(0, 1.2f, 0.7f), new(4.8f, 2.4f, 1), 0.07f);
        hall.AddToWall(0, 1.2f, () =>
        {
            for (var i = 0; i < 4; i++) hall.AddPanel(-1.8f + i * 1.2f, 1.2f, 1.1f, 2.1f);
        });
    }

    private static void AddRack(MeshBuilder hall)
    {
        hall.UsePaint(_yellow.Shade(0.8f));
        foreach (var x in new[] { -2.7f, 0, 2.7f }) hall.AddBox(new(x, 2.1f, 1.9f), new(0.14f, 4.2f, 0.14f));
        hall.UsePaint(_darkGrey);
        foreach (var y in new[] { 1.5f, 3 }) hall.AddBox(new(0, y, 1.2f), new(5.6f, 0.14f, 1.5f));
        foreach (var (x, y, width, height, color) in new (float, float, float, float, Color)[]
        {
            (-1.9f, 0, 1.2f, 1, _orange), (-0.6f, 0, 1, 0.8f, _steelColor), (1.3f, 0, 2, 1.1f, _steelColor),
            (-1.3f, 1.57f, 2, 0.9f, _steelColor), (0.8f, 1.57f, 1, 1.1f, _teal), (2, 1.57f, 0.9f, 0.7f, _steelColor),
            (-1.8f, 3.07f, 1.2f, 0.8f, _teal), (1.4f, 3.07f, 2.2f, 0.9f, _steelColor),
        })
            hall.UsePaint(color).AddBox(new(x, y + height / 2, 1.2f), new(width, height, 1.2f), 0.06f);
    }

    private static void AddCrates(MeshBuilder hall, int number)
    {
        hall.UsePaint(_orange).AddBox(new(-0.6f, 0.7f, 2.6f), new(1.9f, 1.4f, 1.5f), 0.08f);
        hall.UsePaint(_teal).AddBox(new(-0.2f, 1.9f, 2.2f), new(1.3f, 1, 1.1f), 0.08f);
        hall.AddBox(new(1.5f, 0.7f, 2), new(1.4f, 1.4f, 1.3f), 0.08f);
        AddLitNumber(hall, number);
    }

    private static void AddBarrels(MeshBuilder hall)
    {
        foreach (var (x, z, color) in new[] { (-1.6f, 1.7f, _teal), (-0.5f, 1.5f, _steelColor), (-1, 2.6f, _orange) })
            hall.UsePaint(color).AddLathe(new(x, 0, z), Vector3.UnitY, 8, new Vector2(0, 0.5f), new(1.3f, 0.5f), new(1.38f, 0.42f));
        hall.AddLadder(1.8f, 0, 7.4f, _yellow);
    }

    // Digits made of rectangles, in an area 2 units wide and 4 units high.
    private static readonly Dictionary<int, (float Left, float Bottom, float Right, float Top)[]> _digitShapes = new()
    {
        [1] = [(0.7f, 0, 1.4f, 4), (0.1f, 3.3f, 0.7f, 4)],
        [2] = [(0, 3.3f, 2, 4), (1.3f, 2.35f, 2, 3.3f), (0, 1.65f, 2, 2.35f), (0, 0.7f, 0.7f, 1.65f), (0, 0, 2, 0.7f)],
        [3] = [(0, 3.3f, 1.3f, 4), (1.3f, 0, 2, 4), (0.4f, 1.65f, 1.3f, 2.35f), (0, 0, 1.3f, 0.7f)],
        [4] = [(0, 1.4f, 0.7f, 4), (0.7f, 1.4f, 1.3f, 2.1f), (1.3f, 0, 2, 4)],
        [5] = [(0, 3.3f, 2, 4), (0, 2.35f, 0.7f, 3.3f), (0, 1.65f, 2, 2.35f), (1.3f, 0.7f, 2, 1.65f), (0, 0, 2, 0.7f)],
    };

    /// <summary>Paints a number on the wall. It is two metres high.</summary>
    private static void AddNumber(MeshBuilder hall, int number, float y)
    {
        foreach (var (left, bottom, right, top) in _digitShapes[number])
            hall.AddRectangle((1 - (left + right) / 2) / 2, y + ((bottom + top) / 2 - 2) / 2, (right - left) / 2,
                (top - bottom) / 2, 0.26f);
    }

    /// <summary>Brightens the vertices near the light strips on the pillars.</summary>
    private static void AddLamplight(Span<Vertex> vertices)
    {
        foreach (ref var vertex in vertices)
        {
            if (vertex.Glow > 0) continue;
            var (x, y, z) = (vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            var pillarZ = LastPillarZ - PillarSpacing * Math.Clamp(MathF.Round((LastPillarZ - z) / PillarSpacing), 0, PillarsPerSide - 1);
            var lightOffset = new Vector3(MathF.CopySign(HalfWidth - 1.2f, x), Math.Clamp(y, 1.8f, 7), pillarZ) - vertex.Position;
            var distance = lightOffset.Length();
            var brightness = 0.6f + 0.4f * Vector3.Dot(vertex.Normal, lightOffset / MathF.Max(distance, 0.01f));
            vertex.Glow = (byte)(150 * brightness * MathF.Max(1 - distance / 4, 0));
        }
    }
}
