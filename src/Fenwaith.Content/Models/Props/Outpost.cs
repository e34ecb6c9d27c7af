namespace Fenwaith.Content;

/// <summary>
/// Builds houses, containers and walls in the colours of the map. Each is centred on the origin, stands at y = 0, and reaches below the
/// ground for slopes.
/// </summary>
public static class Outpost
{
    public static void Wall(MeshBuilder m, int seed, float length, Color color)
    {
        for (var x = -length / 2; x < length / 2 - 0.1f; x += 1.9f)
        {
            var h = 1.7f + 0.9f * Noise.At((int)(x * 10), 1, seed);
            m.Use(color.Shade(0.94f + 0.1f * Noise.At((int)(x * 10), 2, seed)));
            m.Box(new(x + 0.95f, h / 2 - 0.55f, 0), new(1.86f, h + 1.1f, 0.62f), 0.09f);
        }
    }

    public static void Container(MeshBuilder m, Color color)
    {
        m.Use(color);
        m.Box(new(0, 1, 0), new(2.4f, 3, 5.6f), 0.08f);
        foreach (var side in new[] { 90, 270 }) m.OnWall(side, 1.2f, Ribs, isLarge: true);
        m.OnWall(0, 2.8f, () => m.Use(0xF2EDE2).Plate(0, 1.5f, 1.7f, 0.5f), isLarge: true);
        m.OnWall(180, 2.8f, () => // the doors of the container
        {
            m.Use(color.Shade(0.6f)).Plate(0, 1.45f, 0.1f, 1.8f);
            m.Use(color.Shade(1.3f));
            foreach (var x in new[] { -0.8f, -0.32f, 0.32f, 0.8f }) m.Plate(x, 1.45f, 0.1f, 1.7f);
        });

        void Ribs()
        {
            m.Use(color.Shade(0.78f));
            for (var i = -3; i <= 3; i++) m.Plate(0.8f * i, 1.4f, 0.34f, 1.7f);
        }
    }

    public static void Tower(MeshBuilder m, Color frame, Color cabin, Color accent)
    {
        m.Use(frame);
        foreach (var sx in new[] { -1, 1 })
            foreach (var sz in new[] { -1, 1 })
                m.Lathe(new(1.5f * sx, -0.4f, 1.5f * sz), new(-0.09f * sx, 1, -0.09f * sz), 4,
                    new Vector2(0, 0.16f), new(6.6f, 0.12f));
        m.WithUndersides(() =>
        {
            for (var i = 0; i < 2; i++) m.Box(new(0, 2 + i * 2.2f, 0), new(2.8f - i * 0.4f, 0.14f, 2.8f - i * 0.4f));
        });
        m.Use(cabin);
        m.Box(new(0, 6.9f, 0), new(3, 1.4f, 3), 0.12f);
        m.Use(0x1D1F24);
        m.Box(new(0, 7.95f, 0), new(2.6f, 0.7f, 2.6f));
        m.Use(accent);
        m.Box(new(0, 8.5f, 0), new(3.5f, 0.4f, 3.5f), 0.2f, 0.8f);
        m.Use(frame);
        m.Lathe(new(0.8f, 8.6f, 0.8f), Vector3.UnitY, 4, new Vector2(0, 0.06f), new(2.6f, 0.03f));
        m.UseGlow(0xFF6A4D);
        m.Ball(new(0.8f, 11.2f, 0.8f), new(0.12f), 0);
        for (var side = 0; side < 360; side += 90)
            m.OnWall(side, 1.5f, () => m.Use(accent).Plate(0, 6.55f, 2.9f, 0.3f), isLarge: true);
        foreach (var (side, away) in new[] { (0, 1.5f), (180, -1.7f) }) // the ladder's back is visible between the tower's legs
            m.OnWall(side, away, () => m.Ladder(0, -0.4f, 7.2f, frame));
    }

    public static void Tank(MeshBuilder m, Color color, Color accent)
    {
        m.Use(color);
        m.Lathe(new(0, 0, 0), Vector3.UnitY, 14, i => i switch { 0 => 0x474C55, 2 => accent, _ => null },
            new(-0.5f, 2.1f), new(0.3f, 2.1f), new(2.2f, 2.1f), new(2.6f, 2.1f), new(3.5f, 2.1f), new(4.1f, 1.2f));
        m.Use(0x474C55);
        m.Box(new(0, 4.2f, 0), new(0.9f, 0.5f, 0.9f), 0.1f);
        m.Box(new(2.2f, 1.5f, 0), new(0.24f, 4, 0.7f));
        m.OnWall(90, 2.26f, () => m.Ladder(0, -0.3f, 3.4f, color));
        foreach (var side in new[] { 0, 180 }) m.OnWall(side, 2.05f, Hatch, foot: 1.15f, isLarge: true);

        void Hatch()
        {
            m.Use(0x474C55).Dot(new(0, 0, 0.05f), Vector3.UnitZ, 0.44f, 8);
            m.Use(0x6B717C).Dot(new(0, 0, 0.08f), Vector3.UnitZ, 0.34f, 6);
            m.Use(accent).Plate(0, 0, 0.44f, 0.1f, 0.11f);
        }
    }

    /// <summary>Adds a round building of a research station.</summary>
    public static void Dome(MeshBuilder m, Color shell, Color accent)
    {
        m.Use(0x474C55);
        m.Lathe(Vector3.Zero, Vector3.UnitY, 12, new Vector2(-0.6f, 4.1f), new(0.5f, 4.1f));
        m.Use(shell);
        m.Lathe(new(0, 0.5f, 0), Vector3.UnitY, 12, i => i == 1 ? accent : i == 3 ? shell.Shade(1.05f) : null,
            new(0, 3.9f), new(1.1f, 3.8f), new(1.5f, 3.7f), new(2.7f, 2.9f), new(3.5f, 1.5f), new(3.75f, 0.5f));
        m.Use(accent);
        m.Box(new(0, 1, 3.9f), new(1.9f, 3.1f, 1.2f), 0.2f);
        m.Use(0x1D1F24);
        m.Box(new(0, 1.1f, 4.5f), new(1.1f, 1.8f, 0.06f));
        for (var side = 60; side <= 300; side += 60)
            m.OnWall(side, 3.57f, () => m.Window(0, 0.72f, 0.84f, 0.54f, 0x474C55), foot: 2, lean: 0.67f, isLarge: true);
    }
}
