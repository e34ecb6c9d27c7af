namespace Fenwaith.Content;

/// <summary>Builds machines and buildings at the edge of an open pit. Each stands at y = 0 around the origin and faces along z.</summary>
public static class Pithead
{
    private static readonly Color _rubber = 0x2B2C31, _steel = 0x5B6472, _cable = 0x3A3E47, _glass = 0x2F4254, _cabin = 0xE9E4DA;

    /// <summary>The point at which rock gets onto the spreader's belt.</summary>
    public static readonly Vector3 BeltStart = new(0, 5.2f, 2);

    /// <summary>The point at which rock falls off the spreader's belt.</summary>
    public static readonly Vector3 BeltEnd = new(0, 9.6f, 25);

    /// <summary>The point at which rock from the spreader's belt lands.</summary>
    public static readonly Vector3 Heap = new(0, 0.9f, 26.4f);

    private static void Strut(MeshBuilder m, Vector3 from, Vector3 to, float width) =>
        Industry.Beam(m, from, to, width, sides: 3);

    /// <summary>Adds a spreader, a machine that piles up waste rock: a crawler with a long belt, high enough to drive below.</summary>
    public static void Spreader(MeshBuilder m, Color paint)
    {
        const int panels = 6;
        Vector3 mast = new(0, 12, -1.6f), ballast = new(0, 6.4f, -10);
        m.BothSides(() =>
        {
            m.Use(_rubber);
            m.Slab(1, 2.4f, 0.15f, new(-3, -0.9f), new(-3.6f, 0.7f), new(-3, 1.5f), new(3, 1.5f), new(3.6f, 0.7f), new(3, -0.9f));
            m.Use(paint);
            Industry.Beam(m, new(1.5f, 5, -0.4f), mast, 0.42f);
            Strut(m, new(1.1f, 5, -2), ballast + Vector3.UnitX, 0.5f);
            Industry.Beam(m, Boom(0, 0), Boom(panels, 0), 0.34f);
            Strut(m, Boom(1, 1.1f), Boom(panels - 1, 1.1f), 0.24f);
            for (var i = 0; i < panels; i++)
                if (m.HasBevels || i is 0 or panels - 1)
                    Strut(m, Boom(i + i % 2, 0), Boom(i + 1 - i % 2, 1.1f), 0.16f);
            m.Use(_cable);
            Strut(m, mast, ballast + new Vector3(1, 1.2f, 0), 0.14f);
            Strut(m, mast, Boom(panels - 1, 1.1f), 0.14f);
            if (m.HasBevels) Strut(m, mast, Boom(panels / 2, 1.1f), 0.14f);
            m.OnWall(90, 2.4f, () =>
            {
                m.Use(_steel);
                for (var x = -2.4f; x < 3; x += 1.6f) m.Dot(new(x, 0.4f, 0.06f), Vector3.UnitZ, 0.6f, 8);
            }, isLarge: true);
            m.OnWall(90, 1.9f, () => m.Vent(1.3f, 3.7f, 2.6f, 1.2f, _steel), isLarge: true);
        });
        m.Use(_steel);
        m.Box(new(0, 1.2f, 0), new(2.6f, 2.4f, 5));
        m.Box(ballast, new(3.2f, 2.6f, 2.4f), 0.25f);
        m.WithUndersides(() =>
        {
            m.Use(paint).Box(new(0, 3.6f, -0.8f), new(3.8f, 2.8f, 5.6f), 0.25f);
            m.Use(_cabin).Box(new(1.8f, 4, 2), new(1.3f, 2.2f, 2.4f), 0.15f);
        });
        m.Box(BeltEnd + new Vector3(0, 0.2f, 0.4f), new(2.5f, 1.6f, 1.6f), 0.2f);
        m.OnWall(180, 3.6f, () => m.Stripes(0, 2.7f, 3.2f, 0.45f, paint));
        m.Use(_glass);
        m.Box(new(1.8f, 4.3f, 2.1f), new(1.36f, 0.9f, 2.3f));
        m.Use(_rubber);
        m.Loft([Belt(BeltStart), Belt(BeltEnd)]);
        m.UseGlow(0xFF6A4D);
        m.Ball(mast + new Vector3(0, 0.5f, 0), new(0.28f), 0);

        // returns a point on the boom, given the number of panels from its start, and the metres above its lower edge
        static Vector3 Boom(int along, float above) =>
            Vector3.Lerp(BeltStart, BeltEnd, along / (float)panels) + new Vector3(1.1f, above - 0.4f, 0);

        static Vector3[] Belt(Vector3 at)
        {
            const float half = 0.9f, top = -0.1f, bottom = -0.4f;
            Vector3[] around = [new(half, top, 0), new(half, bottom, 0), new(-half, bottom, 0), new(-half, top, 0)];
            return [.. around.Select(corner => at + corner)];
        }
    }

    /// <summary>Adds the rock that falls off the spreader's belt, and the heap below it. Vehicles drive through both.</summary>
    public static void FreshSpoil(MeshBuilder m, Color color)
    {
        var below = Heap with { Y = 0 };
        m.Use(color, 1);
        m.Lathe(below, Vector3.UnitY, 9, new Vector2(-0.5f, 4.2f), new(0.25f, 2.6f), new(1.1f, 0.5f));
        m.Use(color.Shade(1.12f), 1);
        m.Lathe(below, BeltEnd + Vector3.UnitZ * 0.6f - below, 5, new Vector2(0.8f, 0.7f), new(5, 0.4f),
            new(BeltEnd.Y - 0.4f, 0.55f));
    }

    /// <summary>Adds the part of a spreader that stops vehicles and shells.</summary>
    public static void SpreaderCollider(MeshBuilder m) => m.Box(new(0, 1.8f, 0), new(4.8f, 5.4f, 7.2f));

    /// <summary>Adds the tower above a mine shaft, which is seen from far away. A rope runs over its wheel to the winding house.</summary>
    public static void WindingTower(MeshBuilder m, Color frame, Color accent)
    {
        const float high = 30;
        m.Use(frame);
        m.BothSides(() =>
        {
            Strut(m, new(4, -2, 3), new(2.2f, high, 1.5f), 1.1f);
            Strut(m, new(4, -2, -3), new(2.2f, high, -1.5f), 1.1f);
            Strut(m, new(5, -2, -20), new(2.2f, high, -1.5f), 1.3f);
            for (var i = 0; i < 3; i++) Strut(m, new(3.6f, 2 + i * 9, 2.6f), new(3, 10 + i * 9, -2.2f), 0.7f);
        });
        m.Box(new(0, 4, -25), new(13, 12, 11));
        m.Use(accent);
        m.Box(new(0, 10.6f, -25), new(14, 1.4f, 12));
        m.Box(new(0, high, 0), new(6.4f, 1.4f, 6));
        m.Lathe(new(-0.5f, high + 4.2f, 0), Vector3.UnitX, 10, new Vector2(0, 2.6f), new(0, 4), new(1, 4), new(1, 2.6f));
        m.Use(_cable);
        Strut(m, new(0, high + 7, -2.6f), new(0, 10, -22), 0.4f);
    }

    /// <summary>Adds a building with two striped chimneys and their smoke.</summary>
    public static void Smelter(MeshBuilder m, Color wall, Color accent)
    {
        m.Use(_steel);
        m.Box(new(0, 4, 0), new(22, 12, 12), 0.5f);
        foreach (var (x, high) in new[] { (-5f, 30f), (4f, 36f) })
        {
            m.Use(wall);
            m.Lathe(new(x, 0, -2), Vector3.UnitY, 7, ring => ring == 1 ? accent : null,
                new(8, 2), new(high - 8, 1.5f), new(high - 4, 1.4f), new(high, 1.3f));
        }
        m.Use(0xCFC8C0, 1).Glow = 0.3f;
        foreach (var (x, y, size) in new[] { (4.6f, 38.5f, 3f), (9.5f, 42.4f, 4.8f), (18.5f, 46.5f, 5) })
            m.Ball(new(x, y, -2), new(size, size * 0.75f, size), 1);
    }
}
