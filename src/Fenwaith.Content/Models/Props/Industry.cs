namespace Fenwaith.Content;

/// <summary>Builds parts of industrial plants and mines. Each is centred on the origin and stands at y = 0.</summary>
public static class Industry
{
    private static readonly Color _iron = 0x474C55, _dark = 0x2B2C31;

    /// <summary>Adds a bar from one point to another. Three sides are enough for a thin bar.</summary>
    public static void Beam(MeshBuilder m, Vector3 from, Vector3 to, float width, int sides = 4) =>
        m.Lathe(from, to - from, sides, new Vector2(0, width * 0.7f), new(Vector3.Distance(from, to), width * 0.7f));

    /// <summary>Adds twelve metres of pipe on three supports, which vehicles can use as cover.</summary>
    public static void Pipe(MeshBuilder m, Color color, Color accent)
    {
        m.Use(color);
        m.Lathe(new(0, 1.5f, -6), Vector3.UnitZ, 8, ring => ring switch { 0 or 6 => _dark, 3 => accent, _ => null },
            new(0, 0), new(0, 0.7f), new(0, 0.85f), new(5.2f, 0.85f),
            new(6.8f, 0.85f), new(12, 0.85f), new(12, 0.7f), new(12, 0));
        m.Use(_iron);
        foreach (var z in new[] { -4.8f, 0, 4.8f }) m.Box(new(0, 0.4f, z), new(1.5f, 1.6f, 0.7f));
        m.OnWall(0, 0, () =>
        {
            m.Use(color.Shade(0.72f));
            foreach (var z in new[] { -2.5f, 2.3f })
                m.Lathe(new(0, 0, z), Vector3.UnitZ, 8, new Vector2(0, 0.92f), new(0.24f, 0.92f));
        }, foot: 1.5f);
        foreach (var side in new[] { -1, 1 })
            m.OnWall(side * 90, 0.785f, () =>
            {
                m.Use(accent);
                foreach (var x in new[] { -3.4f, 3.4f }) Arrow(x, side);
            }, foot: 1.5f);

        // adds an arrow that shows the direction of the flow
        void Arrow(float x, int way)
        {
            const float half = 0.24f, ahead = 0.06f;
            float neck = x + way * 0.4f, tip = neck + way * 0.45f;
            m.Plate(x, 0, 0.8f, 0.14f);
            m.Triangle(new(tip, 0, ahead), new(neck, -half * way, ahead),
                new(neck, half * way, ahead));
        }
    }

    /// <summary>Adds a cooling tower with its steam.</summary>
    public static void CoolingTower(MeshBuilder m, Color shell, Color accent, Color steam)
    {
        m.Use(_iron);
        m.Lathe(default, Vector3.UnitY, 14, new Vector2(-1.5f, 7.6f), new(1.2f, 7.2f));
        m.Use(shell);
        m.Lathe(new(0, 1.2f, 0), Vector3.UnitY, 14, ring => ring == 3 ? accent : null,
            new(0, 6.9f), new(6, 5.3f), new(12, 4.6f), new(15.5f, 4.8f), new(17, 5), new(17, 4.1f), new(15, 4));
        for (var i = 0; i < 14; i++) // openings for air all around, except behind the two ladders
            if (i % 7 != 0)
                m.OnWall(i * 360f / 14, 6.73f, () => m.Use(_dark).Plate(0, 1, 2.2f, 1.4f, 0.1f), foot: 1.2f,
                    lean: 0.27f, isLarge: true);
        foreach (var side in new[] { 0, 180 })
        {
            m.OnWall(side, 6.73f, () => m.Ladder(0, -0.2f, 6.1f, _iron), foot: 1.2f, lean: 0.27f);
            m.OnWall(side, 5.17f, () => m.Ladder(0, -0.1f, 6, _iron), foot: 7.2f, lean: 0.12f);
            m.OnWall(side, 4.48f, () => m.Ladder(0, 0, 3.5f, _iron), foot: 13.2f, lean: -0.06f);
        }
        m.Use(steam, 1).Glow = 0.3f;
        foreach (var (x, y, size) in new[] { (0.3f, 18.5f, 4), (2.2f, 22.5f, 4.9f), (6, 26.5f, 5.4f), (11, 30, 4.2f) })
            m.Ball(new(x, y, 0.2f * x), new(size, size * 0.8f, size), 1, way => Lump(way, (int)x));

        static float Lump(Vector3 way, int seed) =>
            0.92f + 0.16f * Noise.At((int)(way.X * 9), (int)(way.Y * 9), seed);
    }

    /// <summary>Adds the part of a cooling tower that stops vehicles.</summary>
    public static void CoolingTowerCollider(MeshBuilder m) => m.Lathe(default, Vector3.UnitY, 10,
        new Vector2(-1.5f, 7.4f), new(17, 5));

    /// <summary>Adds a lattice tower on four leaning legs, with its load in the middle.</summary>
    public static void Derrick(MeshBuilder m, Color frame, Color accent, float height = 26)
    {
        const int floors = 4;
        const float atFoot = 5, atHead = 1.3f;
        for (var side = 0; side < 4; side++)
        {
            m.Use(frame);
            Beam(m, Corner(side, -0.04f), Corner(side, 1), 0.5f);
            for (var floor = 0; floor < floors; floor++)
            {
                var next = (side + 1) % 4;
                var (low, high) = (floor / (float)floors, (floor + 1f) / floors);
                var (foot, head) = floor % 2 == 0 ? (side, next) : (next, side);
                Beam(m, Corner(side, high), Corner(next, high), 0.3f);
                Beam(m, Corner(foot, low), Corner(head, high), 0.22f);
            }
        }
        m.Use(accent);
        m.Box(new(0, height + 0.7f, 0), new(4, 1.6f, 4), 0.3f);
        m.Use(_dark);
        Beam(m, new(0, 1, 0), new(0, height, 0), 0.4f);
        m.Use(accent);
        m.Box(new(0, height * 0.45f, 0), new(1.6f, 2.4f, 1.6f), 0.2f);
        m.UseGlow(0xFFD05A);
        m.Ball(new(0, height + 2.1f, 0), new(0.5f), 0);

        Vector3 Corner(int side, float share)
        {
            var half = float.Lerp(atFoot, atHead, share);
            return new(side is 0 or 1 ? half : -half, share * height, side is 1 or 2 ? half : -half);
        }
    }

    /// <summary>Adds a lamp on a post, which shows drivers the way at dusk.</summary>
    public static void Beacon(MeshBuilder m, Color light)
    {
        m.Use(_dark);
        m.Box(new(0, 0.2f, 0), new(0.9f, 1, 0.9f), 0.1f);
        Beam(m, new(0, 0.5f, 0), new(0, 3.6f, 0), 0.16f);
        m.UseGlow(light, 0.95f);
        m.Box(new(0, 3.9f, 0), new(0.5f, 0.7f, 0.5f));
        m.Use(_dark);
        m.Box(new(0, 4.35f, 0), new(0.8f, 0.2f, 0.8f));
    }

    /// <summary>Adds a marked circle on level ground, too thin to affect wheels.</summary>
    public static void Pad(MeshBuilder m, Color plate, Color accent)
    {
        const float radius = 9, high = 0.09f;
        const int sides = 20;
        m.Use(plate, 1);
        m.Lathe(default, Vector3.UnitY, sides, ring => ring == 2 ? accent : null,
            new(-0.4f, radius), new(high, radius), new(high, radius - 0.8f), new(high, radius - 1.6f));
    }

    /// <summary>Adds a steel bridge from one wall of a cut to the other, high enough to drive below.</summary>
    public static void Gangway(MeshBuilder m, Color frame, Color accent, float length)
    {
        const float high = 8.4f, panel = 4.5f;
        m.Use(frame);
        m.Box(new(0, high, 0), new(4, 0.7f, length), 0.1f);
        m.BothSides(() =>
        {
            m.Use(accent);
            m.Box(new(1.9f, high + 2, 0), new(0.3f, 0.3f, length));
            m.Use(frame);
            for (var z = -length / 2; z < length / 2 - 1; z += panel)
                Beam(m, new(1.9f, high, z), new(1.9f, high + 2, z + panel), 0.2f);
        });
    }

    /// <summary>Adds the part of a steel bridge that stops shells, and vehicles that fall onto it.</summary>
    public static void GangwayCollider(MeshBuilder m, float length) => m.Box(new(0, 8.4f, 0), new(4, 0.7f, length));

    /// <summary>Adds a striped barrier across a road, seven metres long.</summary>
    public static void Barrier(MeshBuilder m, Color accent)
    {
        const int stripes = 5;
        const float width = 1.4f;
        m.Use(_dark);
        foreach (var x in new[] { -2.6f, 2.6f }) m.Box(new(x, 0.5f, 0), new(0.5f, 1.6f, 1.1f));
        m.WithUndersides(() =>
        {
            for (var i = 0; i < stripes; i++)
            {
                m.Use(i % 2 == 0 ? accent : 0xF2EDE2);
                m.Box(new((i - stripes / 2) * width, 1.3f, 0), new(width, 0.7f, 0.3f));
            }
        });
    }

    /// <summary>Adds a pole that marks the edge of a pit.</summary>
    public static void Marker(MeshBuilder m, Color accent)
    {
        m.Use(0xF2EDE2);
        Beam(m, new(0, -0.4f, 0), new(0, 1.9f, 0), 0.13f);
        m.Use(accent);
        Beam(m, new(0, 1.9f, 0), new(0, 2.7f, 0), 0.16f);
    }
}
