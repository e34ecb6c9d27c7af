namespace Fenwaith.Content;

/// <summary>
/// Builds houses, containers and walls in the colours of the map. Each is centred on the origin, stands at y = 0, and reaches below the
/// ground for slopes.
/// </summary>
public static class Outpost
{
    public static void AddWall(MeshBuilder mesh, int seed, float length, Color color)
    {
        for (var x = -length / 2; x < length / 2 - 0.1f; x += 1.9f)
        {
            var height = 1.7f + 0.9f * Noise.GetValue((int)(x * 10), 1, seed);
            mesh.UsePaint(color.Shade(0.94f + 0.1f * Noise.GetValue((int)(x * 10), 2, seed)));
            mesh.AddBox(new(x + 0.95f, height / 2 - 0.55f, 0), new(1.86f, height + 1.1f, 0.62f), 0.09f);
        }
    }

    public static void AddContainer(MeshBuilder mesh, Color color)
    {
        mesh.UsePaint(color);
        mesh.AddBox(new(0, 1, 0), new(2.4f, 3, 5.6f), 0.08f);
        foreach (var degrees in new[] { 90, 270 }) mesh.AddToWall(degrees, 1.2f, AddRibs, isLarge: true);
        mesh.AddToWall(0, 2.8f, () => mesh.UsePaint(0xF2EDE2).AddRectangle(0, 1.5f, 1.7f, 0.5f), isLarge: true);
        mesh.AddToWall(180, 2.8f, () => // the doors of the container
        {
            mesh.UsePaint(color.Shade(0.6f)).AddRectangle(0, 1.45f, 0.1f, 1.8f);
            mesh.UsePaint(color.Shade(1.3f));
            foreach (var x in new[] { -0.8f, -0.32f, 0.32f, 0.8f }) mesh.AddRectangle(x, 1.45f, 0.1f, 1.7f);
        });

        void AddRibs()
        {
            mesh.UsePaint(color.Shade(0.78f));
            for (var i = -3; i <= 3; i++) mesh.AddRectangle(0.8f * i, 1.4f, 0.34f, 1.7f);
        }
    }

    public static void AddTower(MeshBuilder mesh, Color frameColor, Color cabinColor, Color accentColor)
    {
        mesh.UsePaint(frameColor);
        foreach (var sideX in new[] { -1, 1 })
            foreach (var sideZ in new[] { -1, 1 })
                mesh.AddLathe(new(1.5f * sideX, -0.4f, 1.5f * sideZ), new(-0.09f * sideX, 1, -0.09f * sideZ), 4,
                    new Vector2(0, 0.16f), new(6.6f, 0.12f));
        mesh.WithUndersides(() =>
        {
            for (var i = 0; i < 2; i++) mesh.AddBox(new(0, 2 + i * 2.2f, 0), new(2.8f - i * 0.4f, 0.14f, 2.8f - i * 0.4f));
        });
        mesh.UsePaint(cabinColor);
        mesh.AddBox(new(0, 6.9f, 0), new(3, 1.4f, 3), 0.12f);
        mesh.UsePaint(0x1D1F24);
        mesh.AddBox(new(0, 7.95f, 0), new(2.6f, 0.7f, 2.6f));
        mesh.UsePaint(accentColor);
        mesh.AddBox(new(0, 8.5f, 0), new(3.5f, 0.4f, 3.5f), 0.2f, 0.8f);
        mesh.UsePaint(frameColor);
        mesh.AddLathe(new(0.8f, 8.6f, 0.8f), Vector3.UnitY, 4, new Vector2(0, 0.06f), new(2.6f, 0.03f));
        mesh.UseGlow(0xFF6A4D);
        mesh.AddBall(new(0.8f, 11.2f, 0.8f), new(0.12f), 0);
        for (var degrees = 0; degrees < 360; degrees += 90)
            mesh.AddToWall(degrees, 1.5f, () => mesh.UsePaint(accentColor).AddRectangle(0, 6.55f, 2.9f, 0.3f), isLarge: true);
        // ladders are visible from one side only, so a second one forms the back, which players see between the tower's legs
        foreach (var (degrees, distance) in new[] { (0, 1.5f), (180, -1.7f) })
            mesh.AddToWall(degrees, distance, () => mesh.AddLadder(0, -0.4f, 7.2f, frameColor));
    }

    public static void AddTank(MeshBuilder mesh, Color color, Color accentColor)
    {
        mesh.UsePaint(color);
        mesh.AddLathe(new(0, 0, 0), Vector3.UnitY, 14, i => i switch { 0 => 0x474C55, 2 => accentColor, _ => null },
            new(-0.5f, 2.1f), new(0.3f, 2.1f), new(2.2f, 2.1f), new(2.6f, 2.1f), new(3.5f, 2.1f), new(4.1f, 1.2f));
        mesh.UsePaint(0x474C55);
        mesh.AddBox(new(0, 4.2f, 0), new(0.9f, 0.5f, 0.9f), 0.1f);
        mesh.AddBox(new(2.2f, 1.5f, 0), new(0.24f, 4, 0.7f));
        mesh.AddToWall(90, 2.26f, () => mesh.AddLadder(0, -0.3f, 3.4f, color));
        foreach (var degrees in new[] { 0, 180 }) mesh.AddToWall(degrees, 2.05f, AddHatch, footHeight: 1.15f, isLarge: true);

        void AddHatch()
        {
            mesh.UsePaint(0x474C55).AddDisc(new(0, 0, 0.05f), Vector3.UnitZ, 0.44f, 8);
            mesh.UsePaint(0x6B717C).AddDisc(new(0, 0, 0.08f), Vector3.UnitZ, 0.34f, 6);
            mesh.UsePaint(accentColor).AddRectangle(0, 0, 0.44f, 0.1f, 0.11f);
        }
    }

    /// <summary>Adds a round building of a research station.</summary>
    public static void AddDome(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        mesh.UsePaint(0x474C55);
        mesh.AddLathe(Vector3.Zero, Vector3.UnitY, 12, new Vector2(-0.6f, 4.1f), new(0.5f, 4.1f));
        mesh.UsePaint(wallColor);
        mesh.AddLathe(new(0, 0.5f, 0), Vector3.UnitY, 12, i => i == 1 ? accentColor : i == 3 ? wallColor.Shade(1.05f) : null,
            new(0, 3.9f), new(1.1f, 3.8f), new(1.5f, 3.7f), new(2.7f, 2.9f), new(3.5f, 1.5f), new(3.75f, 0.5f));
        mesh.UsePaint(accentColor);
        mesh.AddBox(new(0, 1, 3.9f), new(1.9f, 3.1f, 1.2f), 0.2f);
        mesh.UsePaint(0x1D1F24);
        mesh.AddBox(new(0, 1.1f, 4.5f), new(1.1f, 1.8f, 0.06f));
        for (var degrees = 60; degrees <= 300; degrees += 60)
            mesh.AddToWall(degrees, 3.57f, () => mesh.AddWindow(0, 0.72f, 0.84f, 0.54f, 0x474C55), footHeight: 2, lean: 0.67f,
                isLarge: true);
    }
}
