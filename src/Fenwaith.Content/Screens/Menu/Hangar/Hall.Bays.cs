namespace Fenwaith.Content;

/// <summary>The long side walls of the hangar: pillars with light strips, and the contents of the bays between them.</summary>
internal static partial class Hall
{
    private const int PillarsPerSide = 6;
    private const float PillarSpacing = 7.5f, LastPillarZ = 32, Dado = 2.4f;
    private const float MiddleZ = LastPillarZ - PillarsPerSide / 2 * PillarSpacing;

    private static readonly Color _dull = 0x3B465C, _pale = 0x7A88A5, _yellow = 0x8F7238, _steel = 0x5A6784;
    private static readonly Color _orange = 0xA8693F, _teal = 0x38757A;
    private static readonly Color _dusk = 0xA87C7C, _night = 0x5E5C82, _warm = 0xFFD9A0, _cold = 0x9FC6FF;

    /// <summary>Contents of the right wall's bays, from the gate to the front.</summary>
    private static readonly Action<MeshBuilder>[] _rightBays =
        [AddEntrance, AddRack, static m => AddShutter(m, 2), static m => AddCrates(m, 3), AddWorkbench, AddBarrels];
    /// <summary>Contents of the left wall's bays, from the gate to the front.</summary>
    private static readonly Action<MeshBuilder>[] _leftBays =
        [AddCupboards, static m => AddShutter(m, 1), static m => AddCrates(m, 4), AddEntrance, AddRack, AddCupboards];

    /// <summary>
    /// Functions that build the two side walls. Each wall consists of a far and a near half, because the menu shows the near halves only if
    /// the window is wide.
    /// </summary>
    private static IEnumerable<Action<MeshBuilder>> Sides()
    {
        foreach (var side in new[] { 1, -1 })
            foreach (var first in new[] { 0, PillarsPerSide / 2 })
                yield return hall =>
                {
                    for (var i = first; i < first + PillarsPerSide / 2; i++) AddBay(hall, side, i);
                    var (far, near) = first == 0 ? (Back, MiddleZ) : (MiddleZ, Front);
                    hall.At(Matrix4x4.CreateScale(side, 1, 1), () => AddRail(hall, far, near));
                };
    }

    /// <param name="side">1 for the right wall, -1 for the left wall.</param>
    private static void AddBay(MeshBuilder hall, int side, int i)
    {
        var z = LastPillarZ - i * PillarSpacing;
        hall.At(Matrix4x4.CreateScale(side, 1, 1), () =>
        {
            AddPillar(hall, z);
            if (i == 0) AddWall(hall, Back, z);
            AddWall(hall, z - 0.5f, z - PillarSpacing / 2);
            AddWall(hall, z - PillarSpacing / 2, i == PillarsPerSide - 1 ? Front : z - PillarSpacing + 0.5f);
        });
        // The contents of a bay are modelled as seen from the front, and then rotated to the side wall.
        hall.At(Matrix4x4.CreateTranslation(0, 0, z - PillarSpacing / 2), () => hall.OnWall(-90 * side, -HalfWidth, () =>
        {
            AddWindow(hall);
            (side > 0 ? _rightBays : _leftBays)[i](hall);
        }));
    }

    /// <summary>
    /// A section of a side wall. It consists of several quads, because the light of the lamps is stored in their vertices.
    /// </summary>
    private static void AddWall(MeshBuilder hall, float far, float near)
    {
        float[] heights = [0, Dado, 7.2f, CeilingHeight];
        for (var k = 0; k + 1 < heights.Length; k++)
        {
            var (low, high) = (heights[k], heights[k + 1]);
            hall.Use(_wall.Shade(k == 0 ? 0.74f : 0.9f));
            hall.Quad(new(HalfWidth, low, far), new(HalfWidth, low, near), new(HalfWidth, high, near),
                new(HalfWidth, high, far));
        }
    }

    /// <summary>A pillar with a light strip.</summary>
    private static void AddPillar(MeshBuilder hall, float z)
    {
        hall.Use(_rib);
        hall.Box(new(HalfWidth - 0.5f, CeilingHeight / 2, z), new(1.1f, CeilingHeight, 1.1f));
        hall.UseGlow(_cold, 0.85f);
        hall.Box(new(HalfWidth - 1.1f, 4.4f, z), new(0.08f, 5.2f, 0.24f));
    }

    /// <summary>A window high up in the wall, with a view of the evening sky.</summary>
    private static void AddWindow(MeshBuilder hall)
    {
        const float low = 7.9f, high = 9.7f;
        hall.Use(_rib).Plate(0, (low + high) / 2, 5.2f, high - low + 0.4f);
        var start = hall.Vertices.Count;
        hall.UseGlow(Color.White, 0.5f);
        foreach (var x in new[] { -1.62f, 0, 1.62f }) hall.Plate(x, (low + high) / 2, 1.46f, high - low, 0.1f);
        hall.Repaint(start, static corner => _dusk.Mix(_night, (corner.Position.Y - low) / (high - low)));
    }

    /// <summary>A roller door for vehicles, with a number on it.</summary>
    private static void AddShutter(MeshBuilder hall, int number)
    {
        const int slats = 6;
        const float wide = 4.6f, high = 4.8f;
        hall.Use(_rib).Panel(0, high / 2, wide + 0.8f, high + 0.8f);
        hall.Use(_steel.Shade(0.9f));
        for (var i = 0; i < slats; i++)
        {
            float low = high * i / slats, top = high * (i + 1) / slats, half = wide / 2;
            hall.Quad(new(half, low + 0.07f, 0.24f), new(-half, low + 0.07f, 0.24f), new(-half, top, 0.14f),
                new(half, top, 0.14f));
        }
        hall.At(Matrix4x4.CreateTranslation(0, 0, 0.2f), () => hall.Stripes(0, 0.36f, wide, 0.5f, _yellow));
        hall.UseGlow(_pale, 0.25f);
        AddNumber(hall, number, 2.7f);
    }

    private static void AddEntrance(MeshBuilder hall)
    {
        AddDoor(hall, -1.2f);
        hall.Use(_steel).Panel(1.4f, 1.7f, 0.9f, 1.3f); // a switch box with a cable
        hall.Use(_yellow).Plate(1.4f, 1.9f, 0.34f, 0.34f, 0.13f);
        hall.Use(_rib).Rib(1.4f, 2.35f, 7.4f);
    }

    private static void AddDoor(MeshBuilder hall, float x)
    {
        hall.Door(x, 0, _rib, _steel);
        AddLamp(hall, x, 2.9f);
    }

    private static void AddLamp(MeshBuilder hall, float x, float y)
    {
        hall.Use(_rib).Box(new(x, y + 0.14f, 0.3f), new(0.9f, 0.12f, 0.6f));
        hall.UseGlow(_warm, 0.9f).Box(new(x, y, 0.34f), new(0.7f, 0.16f, 0.3f));
    }

    /// <summary>A number on the wall, lit by a lamp above it.</summary>
    private static void AddLitNumber(MeshBuilder hall, int number)
    {
        const float high = 6.5f, reach = 2.6f, ahead = 0.06f;
        AddLamp(hall, 0, high + 0.1f);
        var (start, lamp) = (hall.Vertices.Count, Vector3.Transform(new(0, high, ahead), hall.Transform));
        hall.BothSides(() => hall.Use(_wall).Quad(
            new(reach, Dado, ahead),
            new(0, Dado, ahead),
            new(0, high, ahead),
            new(reach / 5, high, ahead)));
        hall.Repaint(start,
            corner => _wall.Shade(0.9f).Mix(_warm, Math.Max(0.5f - Vector3.Distance(corner.Position, lamp), 0)));
        hall.UseGlow(0xA89C92, 0.3f);
        AddNumber(hall, number, 4.8f);
    }

    private static void AddWorkbench(MeshBuilder hall)
    {
        hall.Use(_steel).Box(new(0, 0.5f, 0.9f), new(4.4f, 1, 1), 0.07f);
        hall.Use(_dull);
        foreach (var x in new[] { -1.4f, 0, 1.4f }) hall.Plate(x, 0.5f, 1.2f, 0.62f, 1.42f);
        hall.Use(_dull).Panel(0, 2.2f, 4.2f, 1.5f);
        hall.Use(_pale);
        for (var i = 0; i < 6; i++) // tools that hang on the wall
            hall.Plate(-1.6f + i * 0.64f, 2.3f - i % 3 * 0.1f, i % 2 == 0 ? 0.12f : 0.3f, 0.9f - i % 3 * 0.2f, 0.13f);
        AddLamp(hall, 0, 3.4f);
    }

    private static void AddCupboards(MeshBuilder hall)
    {
        hall.Use(_teal.Shade(0.8f)).Box(new(0, 1.2f, 0.7f), new(4.8f, 2.4f, 1), 0.07f);
        hall.OnWall(0, 1.2f, () =>
        {
            for (var i = 0; i < 4; i++) hall.Panel(-1.8f + i * 1.2f, 1.2f, 1.1f, 2.1f);
        });
    }

    private static void AddRack(MeshBuilder hall)
    {
        hall.Use(_yellow.Shade(0.8f));
        foreach (var x in new[] { -2.7f, 0, 2.7f }) hall.Box(new(x, 2.1f, 1.9f), new(0.14f, 4.2f, 0.14f));
        hall.Use(_dull);
        foreach (var y in new[] { 1.5f, 3 }) hall.Box(new(0, y, 1.2f), new(5.6f, 0.14f, 1.5f));
        foreach (var (x, y, wide, high, color) in new (float, float, float, float, Color)[]
        {
            (-1.9f, 0, 1.2f, 1, _orange), (-0.6f, 0, 1, 0.8f, _steel), (1.3f, 0, 2, 1.1f, _steel),
            (-1.3f, 1.57f, 2, 0.9f, _steel), (0.8f, 1.57f, 1, 1.1f, _teal), (2, 1.57f, 0.9f, 0.7f, _steel),
            (-1.8f, 3.07f, 1.2f, 0.8f, _teal), (1.4f, 3.07f, 2.2f, 0.9f, _steel),
        })
            hall.Use(color).Box(new(x, y + high / 2, 1.2f), new(wide, high, 1.2f), 0.06f);
    }

    private static void AddCrates(MeshBuilder hall, int number)
    {
        hall.Use(_orange).Box(new(-0.6f, 0.7f, 2.6f), new(1.9f, 1.4f, 1.5f), 0.08f);
        hall.Use(_teal).Box(new(-0.2f, 1.9f, 2.2f), new(1.3f, 1, 1.1f), 0.08f);
        hall.Box(new(1.5f, 0.7f, 2), new(1.4f, 1.4f, 1.3f), 0.08f);
        AddLitNumber(hall, number);
    }

    private static void AddBarrels(MeshBuilder hall)
    {
        foreach (var (x, z, color) in new[] { (-1.6f, 1.7f, _teal), (-0.5f, 1.5f, _steel), (-1, 2.6f, _orange) })
            hall.Use(color).Lathe(new(x, 0, z), Vector3.UnitY, 8, new Vector2(0, 0.5f), new(1.3f, 0.5f), new(1.38f, 0.42f));
        hall.Ladder(1.8f, 0, 7.4f, _yellow);
    }

    // Digits made of rectangles, in an area 2 units wide and 4 units high.
    private static readonly Dictionary<int, (float Left, float Low, float Right, float Top)[]> _numbers = new()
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
        foreach (var (left, low, right, top) in _numbers[number])
            hall.Plate((1 - (left + right) / 2) / 2, y + ((low + top) / 2 - 2) / 2, (right - left) / 2,
                (top - low) / 2, 0.26f);
    }

    /// <summary>Brightens the vertices near the light strips on the pillars.</summary>
    private static void AddLamplight(Span<Vertex> corners)
    {
        foreach (ref var corner in corners)
        {
            if (corner.Glow > 0) continue;
            var (x, y, z) = (corner.Position.X, corner.Position.Y, corner.Position.Z);
            var rib = LastPillarZ - PillarSpacing * Math.Clamp(MathF.Round((LastPillarZ - z) / PillarSpacing), 0, PillarsPerSide - 1);
            var way = new Vector3(MathF.CopySign(HalfWidth - 1.2f, x), Math.Clamp(y, 1.8f, 7), rib) - corner.Position;
            var distance = way.Length();
            var facing = 0.6f + 0.4f * Vector3.Dot(corner.Normal, way / MathF.Max(distance, 0.01f));
            corner.Glow = (byte)(150 * facing * MathF.Max(1 - distance / 4, 0));
        }
    }
}
