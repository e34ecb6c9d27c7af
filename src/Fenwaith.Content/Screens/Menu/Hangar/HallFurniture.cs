namespace Fenwaith.Content;

/// <summary>What stands along the walls of the hangar. X runs along the wall, y up, and z away from it.</summary>
internal static class HallFurniture
{
    /// <summary>A door, and beside it a switch box with a cable.</summary>
    public static void AddEntrance(this MeshBuilder hall)
    {
        const float boxX = 1.4f;
        hall.AddDoor(-1.2f);
        hall.UsePaint(HallPlan.SteelColor).AddPanel(boxX, 1.7f, width: 0.9f, height: 1.3f);
        hall.UsePaint(HallPlan.Yellow).AddRectangle(boxX, 1.9f, width: 0.34f, height: 0.34f, protrusion: 0.13f);
        hall.UsePaint(HallPlan.RibColor).AddRib(boxX, bottom: 2.35f, top: 7.4f);
    }

    public static void AddDoor(this MeshBuilder hall, float x)
    {
        hall.AddDoor(x, 0, HallPlan.RibColor, HallPlan.SteelColor);
        hall.AddLamp(x, 2.9f);
    }

    public static void AddLamp(this MeshBuilder hall, float x, float y)
    {
        hall.UsePaint(HallPlan.RibColor).AddBox(new(x, y + 0.14f, 0.3f), new(0.9f, 0.12f, 0.6f));
        hall.UseGlow(HallPlan.WarmLight, glow: 0.9f).AddBox(new(x, y, 0.34f), new(0.7f, 0.16f, 0.3f));
    }

    /// <summary>A roller door for vehicles, with a number on it.</summary>
    public static void AddShutter(this MeshBuilder hall, int number)
    {
        const int slatCount = 6;
        const float width = 4.6f, height = 4.8f;
        hall.UsePaint(HallPlan.RibColor).AddPanel(0, height / 2, width + 0.8f, height + 0.8f);
        hall.UsePaint(HallPlan.SteelColor.Shade(0.9f));
        for (var i = 0; i < slatCount; i++)
        {
            float bottomY = height * i / slatCount, topY = height * (i + 1) / slatCount, halfWidth = width / 2;
            hall.AddQuad(
                new(halfWidth, bottomY + 0.07f, 0.24f), new(-halfWidth, bottomY + 0.07f, 0.24f),
                new(-halfWidth, topY, 0.14f), new(halfWidth, topY, 0.14f));
        }
        hall.WithTransform(Matrix4x4.CreateTranslation(0, 0, 0.2f), () => hall.AddStripes(0, 0.36f, width, 0.5f, HallPlan.Yellow));
        hall.UseGlow(HallPlan.LightGrey, glow: 0.25f);
        hall.AddNumber(number, y: 2.7f);
    }

    public static void AddWorkbench(this MeshBuilder hall)
    {
        hall.UsePaint(HallPlan.SteelColor).AddBox(new(0, 0.5f, 0.9f), new(4.4f, 1, 1), bevel: 0.07f);
        hall.UsePaint(HallPlan.DarkGrey);
        foreach (var x in new[] { -1.4f, 0, 1.4f }) hall.AddRectangle(x, 0.5f, width: 1.2f, height: 0.62f, protrusion: 1.42f);
        hall.AddPanel(0, 2.2f, width: 4.2f, height: 1.5f);
        hall.UsePaint(HallPlan.LightGrey);
        for (var i = 0; i < 6; i++) // tools of different sizes, which hang on the panel
        {
            float x = -1.6f + i * 0.64f, y = 2.3f - i % 3 * 0.1f;
            float width = i % 2 == 0 ? 0.12f : 0.3f, height = 0.9f - i % 3 * 0.2f;
            hall.AddRectangle(x, y, width, height, protrusion: 0.13f);
        }
        hall.AddLamp(0, 3.4f);
    }

    public static void AddCupboards(this MeshBuilder hall)
    {
        hall.UsePaint(HallPlan.Teal.Shade(0.8f)).AddBox(new(0, 1.2f, 0.7f), new(4.8f, 2.4f, 1), bevel: 0.07f);
        hall.AddToWall(new Wall(Degrees: 0, Distance: 1.2f), () =>
        {
            for (var i = 0; i < 4; i++) hall.AddPanel(-1.8f + i * 1.2f, 1.2f, width: 1.1f, height: 2.1f);
        });
    }

    public static void AddRack(this MeshBuilder hall)
    {
        hall.UsePaint(HallPlan.Yellow.Shade(0.8f));
        foreach (var x in new[] { -2.7f, 0, 2.7f }) hall.AddBox(new(x, 2.1f, 1.9f), new(0.14f, 4.2f, 0.14f));
        hall.UsePaint(HallPlan.DarkGrey);
        foreach (var y in new[] { 1.5f, 3 }) hall.AddBox(new(0, y, 1.2f), new(5.6f, 0.14f, 1.5f));
        const float middleShelf = 1.57f, upperShelf = 3.07f;
        (float X, float BottomY, float Width, float Height, Color Color)[] boxes =
        [
            (-1.9f, 0,           1.2f, 1,    HallPlan.Orange),
            (-0.6f, 0,           1,    0.8f, HallPlan.SteelColor),
            (1.3f,  0,           2,    1.1f, HallPlan.SteelColor),
            (-1.3f, middleShelf, 2,    0.9f, HallPlan.SteelColor),
            (0.8f,  middleShelf, 1,    1.1f, HallPlan.Teal),
            (2,     middleShelf, 0.9f, 0.7f, HallPlan.SteelColor),
            (-1.8f, upperShelf,  1.2f, 0.8f, HallPlan.Teal),
            (1.4f,  upperShelf,  2.2f, 0.9f, HallPlan.SteelColor),
        ];
        foreach (var (x, bottomY, width, height, color) in boxes)
            hall.UsePaint(color).AddBox(new(x, bottomY + height / 2, 1.2f), new(width, height, 1.2f), bevel: 0.06f);
    }

    /// <summary>Three crates in front of a lit number on the wall.</summary>
    public static void AddCrates(this MeshBuilder hall, int number)
    {
        hall.UsePaint(HallPlan.Orange).AddBox(new(-0.6f, 0.7f, 2.6f), new(1.9f, 1.4f, 1.5f), bevel: 0.08f);
        hall.UsePaint(HallPlan.Teal).AddBox(new(-0.2f, 1.9f, 2.2f), new(1.3f, 1, 1.1f), bevel: 0.08f);
        hall.UsePaint(HallPlan.Teal).AddBox(new(1.5f, 0.7f, 2), new(1.4f, 1.4f, 1.3f), bevel: 0.08f);
        hall.AddLitNumber(number);
    }

    /// <summary>Three barrels, and beside them a ladder on the wall.</summary>
    public static void AddBarrels(this MeshBuilder hall)
    {
        AddBarrel(-1.6f, 1.7f, HallPlan.Teal);
        AddBarrel(-0.5f, 1.5f, HallPlan.SteelColor);
        AddBarrel(-1, 2.6f, HallPlan.Orange);
        hall.AddLadder(1.8f, 0, 7.4f, HallPlan.Yellow);

        void AddBarrel(float x, float z, Color color)
        {
            hall.UsePaint(color);
            hall.AddLathe(new(x, 0, z), Vector3.UnitY, sideCount: 8, new Ring(0, 0.5f), new(1.3f, 0.5f), new(1.38f, 0.42f));
        }
    }
}
