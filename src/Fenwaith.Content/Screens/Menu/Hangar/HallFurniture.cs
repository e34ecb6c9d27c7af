using static Fenwaith.Content.HallPlan;

namespace Fenwaith.Content;

/// <summary>What stands along the walls of the hangar, or hangs on them. X runs along the wall and y up from its foot.</summary>
internal static class HallFurniture
{
    public static void AddEntrance(this MeshBuilder hall)
    {
        hall.AddDoor(-1.2f);
        hall.UsePaint(SteelColor).AddPanel(1.4f, 1.7f, 0.9f, 1.3f); // a switch box with a cable
        hall.UsePaint(Yellow).AddRectangle(1.4f, 1.9f, 0.34f, 0.34f, 0.13f);
        hall.UsePaint(RibColor).AddRib(1.4f, 2.35f, 7.4f);
    }

    public static void AddDoor(this MeshBuilder hall, float x)
    {
        hall.AddDoor(x, 0, RibColor, SteelColor);
        hall.AddLamp(x, 2.9f);
    }

    public static void AddLamp(this MeshBuilder hall, float x, float y)
    {
        hall.UsePaint(RibColor).AddBox(new(x, y + 0.14f, 0.3f), new(0.9f, 0.12f, 0.6f));
        hall.UseGlow(WarmLight, glow: 0.9f).AddBox(new(x, y, 0.34f), new(0.7f, 0.16f, 0.3f));
    }

    /// <summary>A roller door for vehicles, with a number on it.</summary>
    public static void AddShutter(this MeshBuilder hall, int number)
    {
        const int slatCount = 6;
        const float width = 4.6f, height = 4.8f;
        hall.UsePaint(RibColor).AddPanel(0, height / 2, width + 0.8f, height + 0.8f);
        hall.UsePaint(SteelColor.Shade(0.9f));
        for (var i = 0; i < slatCount; i++)
        {
            float bottomY = height * i / slatCount, topY = height * (i + 1) / slatCount, halfWidth = width / 2;
            hall.AddQuad(new(halfWidth, bottomY + 0.07f, 0.24f), new(-halfWidth, bottomY + 0.07f, 0.24f), new(-halfWidth, topY, 0.14f),
                new(halfWidth, topY, 0.14f));
        }
        hall.WithTransform(Matrix4x4.CreateTranslation(0, 0, 0.2f), () => hall.AddStripes(0, 0.36f, width, 0.5f, Yellow));
        hall.UseGlow(LightGrey, glow: 0.25f);
        hall.AddNumber(number, 2.7f);
    }

    public static void AddWorkbench(this MeshBuilder hall)
    {
        hall.UsePaint(SteelColor).AddBox(new(0, 0.5f, 0.9f), new(4.4f, 1, 1), 0.07f);
        hall.UsePaint(DarkGrey);
        foreach (var x in new[] { -1.4f, 0, 1.4f }) hall.AddRectangle(x, 0.5f, 1.2f, 0.62f, 1.42f);
        hall.UsePaint(DarkGrey).AddPanel(0, 2.2f, 4.2f, 1.5f);
        hall.UsePaint(LightGrey);
        for (var i = 0; i < 6; i++) // tools that hang on the wall
            hall.AddRectangle(-1.6f + i * 0.64f, 2.3f - i % 3 * 0.1f, i % 2 == 0 ? 0.12f : 0.3f, 0.9f - i % 3 * 0.2f, 0.13f);
        hall.AddLamp(0, 3.4f);
    }

    public static void AddCupboards(this MeshBuilder hall)
    {
        hall.UsePaint(Teal.Shade(0.8f)).AddBox(new(0, 1.2f, 0.7f), new(4.8f, 2.4f, 1), 0.07f);
        hall.AddToWall(degrees: 0, distance: 1.2f, () =>
        {
            for (var i = 0; i < 4; i++) hall.AddPanel(-1.8f + i * 1.2f, 1.2f, 1.1f, 2.1f);
        });
    }

    public static void AddRack(this MeshBuilder hall)
    {
        hall.UsePaint(Yellow.Shade(0.8f));
        foreach (var x in new[] { -2.7f, 0, 2.7f }) hall.AddBox(new(x, 2.1f, 1.9f), new(0.14f, 4.2f, 0.14f));
        hall.UsePaint(DarkGrey);
        foreach (var y in new[] { 1.5f, 3 }) hall.AddBox(new(0, y, 1.2f), new(5.6f, 0.14f, 1.5f));
        foreach (var (x, y, width, height, color) in new (float, float, float, float, Color)[]
        {
            (-1.9f, 0, 1.2f, 1, Orange), (-0.6f, 0, 1, 0.8f, SteelColor), (1.3f, 0, 2, 1.1f, SteelColor),
            (-1.3f, 1.57f, 2, 0.9f, SteelColor), (0.8f, 1.57f, 1, 1.1f, Teal), (2, 1.57f, 0.9f, 0.7f, SteelColor),
            (-1.8f, 3.07f, 1.2f, 0.8f, Teal), (1.4f, 3.07f, 2.2f, 0.9f, SteelColor),
        })
            hall.UsePaint(color).AddBox(new(x, y + height / 2, 1.2f), new(width, height, 1.2f), 0.06f);
    }

    public static void AddCrates(this MeshBuilder hall, int number)
    {
        hall.UsePaint(Orange).AddBox(new(-0.6f, 0.7f, 2.6f), new(1.9f, 1.4f, 1.5f), 0.08f);
        hall.UsePaint(Teal).AddBox(new(-0.2f, 1.9f, 2.2f), new(1.3f, 1, 1.1f), 0.08f);
        hall.AddBox(new(1.5f, 0.7f, 2), new(1.4f, 1.4f, 1.3f), 0.08f);
        hall.AddLitNumber(number);
    }

    public static void AddBarrels(this MeshBuilder hall)
    {
        foreach (var (x, z, color) in new[] { (-1.6f, 1.7f, Teal), (-0.5f, 1.5f, SteelColor), (-1, 2.6f, Orange) })
            hall.UsePaint(color).AddLathe(new(x, 0, z), Vector3.UnitY, sideCount: 8, new Ring(0, 0.5f), new(1.3f, 0.5f), new(1.38f, 0.42f));
        hall.AddLadder(1.8f, 0, 7.4f, Yellow);
    }

    /// <summary>A number on the wall, lit by a lamp above it.</summary>
    private static void AddLitNumber(this MeshBuilder hall, int number)
    {
        const float topY = 6.5f, halfWidth = 2.6f, wallDistance = 0.06f;
        hall.AddLamp(0, topY + 0.1f);
        var (firstVertex, lampPosition) = (hall.Vertices.Count, Vector3.Transform(new(0, topY, wallDistance), hall.Transform));
        hall.WithMirroredCopy(() => hall.UsePaint(WallColor).AddQuad(
            new(halfWidth, DadoHeight, wallDistance),
            new(0, DadoHeight, wallDistance),
            new(0, topY, wallDistance),
            new(halfWidth / 5, topY, wallDistance)));
        hall.Repaint(firstVertex,
            vertex => WallColor.Shade(0.9f).Mix(WarmLight, Math.Max(0.5f - Vector3.Distance(vertex.Position, lampPosition), 0)));
        hall.UseGlow(0xA89C92, glow: 0.3f);
        hall.AddNumber(number, 4.8f);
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
    private static void AddNumber(this MeshBuilder hall, int number, float y)
    {
        foreach (var (left, bottom, right, top) in _digitShapes[number])
            hall.AddRectangle((1 - (left + right) / 2) / 2, y + ((bottom + top) / 2 - 2) / 2, (right - left) / 2,
                (top - bottom) / 2, 0.26f);
    }
}
