namespace Fenwaith.Content;

/// <summary>Builds props for maps in the ice, such as ships and stations. Each is centred on the origin and stands at y = 0.</summary>
public static class ArcticProps
{
    private static readonly Color _white = 0xF3F1EC, _orange = 0xF0763A, _steel = 0x5B6472, _rust = 0xD0603A;
    private static readonly Color _dark = 0x28303C, _glass = 0x2F4254, _snow = 0xF1F5FA;

    /// <summary>Angle in radians by which the ship leans to one side.</summary>
    private const float HeelAngle = 0.11f;

    /// <summary>Height in metres of an antenna dish above the foot of its post.</summary>
    private const float DishHeight = 4.8f;

    /// <summary>
    /// Adds the hull of a supply ship that is stuck in the ice and lifted by it. It is 46 m long, and its bow points along z.
    /// </summary>
    public static void ShipHull(MeshBuilder m) => m.At(Matrix4x4.CreateRotationZ(HeelAngle), () =>
    {
        Strake(0x3E4A5C, 0.86f, -2.4f, 1.4f, 0.6f); // this band overlaps the next one
        Strake(_rust, 1, 1.4f, 5.2f, 1.2f);
        Strake(_white, 1.05f, 5.2f, 6.3f, 2);
        m.Use(_snow, 1).Box(new(0, 6, -1), new(9.6f, 0.9f, 20), 0.2f);
        m.BothSides(() =>
        {
            m.Use(_white);
            m.OnWall(90, 5.6f, Bands, isLarge: true);
            m.OnWall(90, 5.6f, Portholes);
            m.OnWall(78, 7.14f, () => Anchor(-10.7f));
        });

        void Bands()
        {
            foreach (var (left, right) in new[] { (-6.4f, -4f), (-7.5f, -7f) })
                m.Quad(new(right, 1.6f, 0.1f), new(left, 1.6f, 0.1f), new(left - 1.2f, 5.1f, 0.1f), new(right - 1.2f, 5.1f, 0.1f));
        }

        void Portholes()
        {
            m.Use(_rust.Shade(0.8f));
            foreach (var seam in new[] { -1.6f, 3.6f, 8.8f }) m.Plate(seam, 3.3f, 0.1f, 3.7f);
            for (var x = -0.3f; x < 11; x += 2.6f)
            {
                m.Use(_white).Dot(new(x, 4.2f, 0.06f), Vector3.UnitZ, 0.46f, 8);
                m.Use(_glass).Dot(new(x, 4.2f, 0.1f), Vector3.UnitZ, 0.32f, 8);
            }
            m.Ladder(6.2f, 0.2f, 3.4f, _steel);
        }

        void Anchor(float x)
        {
            m.Use(_dark).Plate(x, 4, 1.4f, 1.2f);
            m.Use(_steel).Plate(x, 3.4f, 0.24f, 1.8f, 0.1f);
            m.Plate(x, 2.55f, 1.3f, 0.26f, 0.13f);
            foreach (var arm in new[] { -0.62f, 0.62f }) m.Plate(x + arm, 2.85f, 0.2f, 0.5f, 0.1f);
        }

        // adds one band of the hull, which is higher at the bow than at the stern
        void Strake(Color color, float width, float low, float high, float rise)
        {
            (float Z, float HalfWidth, float Share)[] ribs =
                [(-22, 4.2f, 0), (-11, 5.6f, 0), (8, 5.6f, 0.1f), (16, 3.9f, 0.5f), (23, 0.3f, 1)];
            var lift = MathF.Max(0, rise - 0.8f);
            m.Use(color).Hull([.. ribs.Select(rib => new Section(
                rib.Z * (0.9f + 0.1f * width), rib.HalfWidth * width, low + rib.Share * lift,
                high + rib.Share * rise, 0.04f))]);
        }
    });

    /// <summary>Adds the ship's bridge, funnel and crane.</summary>
    public static void ShipSuperstructure(MeshBuilder m) => m.At(Matrix4x4.CreateRotationZ(HeelAngle), () =>
    {
        m.Use(_white).Box(new(0, 8, -12), new(8.6f, 5, 10), 0.25f);
        m.Use(_white).Box(new(0, 12, -10.6f), new(10.4f, 3, 6), 0.25f);
        m.Use(_glass);
        m.Box(new(0, 12.3f, -7.6f), new(9, 1.1f, 0.2f));
        foreach (var s in new[] { -1, 1 }) m.Box(new(s * 5.2f, 12.3f, -10.4f), new(0.2f, 1.1f, 4.6f));
        foreach (var s in new[] { -1, 1 })
            for (var i = 0; i < 3; i++) m.Box(new(s * 4.3f, 8.4f, -9 - i * 3), new(0.12f, 0.9f, 0.9f));
        m.OnWall(0, -7, () => m.Door(2.4f, 6.5f, _steel, _orange));
        m.BothSides(() => m.OnWall(90, 4.3f, () => // lifebelts
        {
            m.Use(_orange).Dot(new(10.5f, 8.4f, 0.06f), Vector3.UnitZ, 0.5f, 8);
            m.Use(_white).Dot(new(10.5f, 8.4f, 0.1f), Vector3.UnitZ, 0.27f, 8);
        }));
        m.Use(_snow, 1).Box(new(0, 13.7f, -10.6f), new(10.6f, 0.5f, 6.2f), 0.2f);
        m.Lathe(new(0, 10, -15.5f), new(0, 1, -0.12f), 8, ring => ring == 1 ? _white : _orange,
            new(0, 1.7f), new(3.2f, 1.6f), new(4.2f, 1.6f), new(5.6f, 1.5f));
        m.Use(_steel);
        m.Lathe(new(0, 13, -9.5f), Vector3.UnitY, 4, new Vector2(0, 0.3f), new(7, 0.1f));
        m.Box(new(0, 17, -9.5f), new(3.4f, 0.18f, 0.18f));
        m.Use(0xF2B134);
        m.Lathe(new(0, 6, 7), Vector3.UnitY, 4, new Vector2(0, 0.7f), new(6, 0.5f));
        m.Lathe(new(0, 11.6f, 7), new(0.5f, 0.5f, 1), 4, new Vector2(0, 0.5f), new(13, 0.2f));
    });

    /// <summary>Adds the remains of a station whose ground broke away towards -z: decks, a cracked dome and a leaning mast.</summary>
    public static void Station(MeshBuilder m)
    {
        m.Use(_steel);
        // the deck juts out over a cliff, so its underside is visible
        m.WithUndersides(() => m.Box(new(0, 1.6f, 3), new(34, 1, 15), 0.1f));
        foreach (var x in new[] { -15f, -5, 5, 15 })
            foreach (var z in new[] { -3f, 9 }) m.Box(new(x, 0, z), new(0.9f, 4, 0.9f));
        Module(m, new(-11, 5, 1), new(0, 0.04f, 0));
        Module(m, new(2, 5, 1), new(0, -0.03f, 0.02f));
        Module(m, new(13.4f, 2.4f, -6.4f), new(0.1f, 0.9f, -0.42f)); // this module has broken off and hangs over the edge
        m.Lathe(new(-6, 2, 8), Vector3.UnitY, 11, i => i switch { 1 => _orange, 3 => _white.Shade(0.94f), _ => _white },
            new(0, 6.4f), new(4, 6.4f), new(5, 6.3f), new(8.4f, 5), new(11, 2.8f), new(11.8f, 0));
        m.Use(_dark, 1).Ball(new(-8.6f, 9.6f, 4.6f), new(2.6f, 2.2f, 2.2f), 0);
        m.Use(_steel).Lathe(new(8, 2, 8), new(0.16f, 1, -0.1f), 4, i => i % 2 == 0 ? _orange : _white,
            new(0, 0.95f), new(5, 0.85f), new(10, 0.7f), new(15, 0.55f), new(20, 0.4f), new(25, 0.2f));
        m.UseGlow(_orange, 0.8f).Ball(new(12.1f, 27, 5.5f), new(0.7f), 0);
        m.At(Matrix4x4.CreateScale(1.5f) * Matrix4x4.CreateTranslation(15, 2, 7), () =>
        {
            DishPost(m);
            Dish(m);
        });
    }

    /// <summary>
    /// Adds an upright block of ice, about 2 metres wide and 3 metres high. It extends below the ground, so that it can be tilted against a
    /// wall without showing its base.
    /// </summary>
    public static void Spire(MeshBuilder m, int seed, Color[] ice, Color top)
    {
        const int sides = 6;
        Vector3[][] rings = [Ring(-1.3f, 1.1f), Ring(0, 1), Ring(0.9f, 0.82f), Ring(2.2f, 0.42f)];
        for (var i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            for (var k = 0; k < 3; k++)
            {
                var height = Math.Max(k, 1);
                m.Use(ice[(i + height + seed) % ice.Length].Shade(0.84f + 0.1f * height), 1);
                m.Quad(rings[k][i], rings[k][next], rings[k + 1][next], rings[k + 1][i]);
            }
            if (i > 0 && i + 1 < sides) m.Use(top, 1).Triangle(rings[^1][0], rings[^1][i], rings[^1][next]);
        }

        Vector3[] Ring(float y, float radius) => [.. Enumerable.Range(0, sides).Select(i =>
        {
            float a = -i * MathF.Tau / sides, r = radius * (0.75f + 0.5f * Noise.At(i, seed));
            var up = y + 0.5f * Noise.At(i, seed, (int)(y + 3)) * MathF.Max(0, y);
            return new Vector3(MathF.Sin(a) * r + 0.12f * y, up, MathF.Cos(a) * r);
        })];
    }

    /// <summary>Adds tilted plates of ice that were pushed up from below.</summary>
    public static void Floes(MeshBuilder m, int seed, Color ice, Color top)
    {
        for (var i = 0; i < 5; i++)
        {
            var tilt = Matrix4x4.CreateRotationX(0.25f + 0.4f * Noise.At(i, 1, seed));
            var turn = Matrix4x4.CreateRotationY(0.5f * (i - 2));
            var place = Matrix4x4.CreateTranslation((i - 2) * 2.3f, 0.3f, 1.4f * Noise.At(i, 3, seed));
            m.Use(ice.Shade(0.9f + 0.07f * i));
            m.Edge = top;
            m.At(tilt * turn * place, () => m.Box(default, new(2.6f + Noise.At(i, 2, seed), 0.9f, 3.4f), 0.12f));
        }
    }

    /// <summary>Adds a tube-shaped part of a station, 12 m long along x.</summary>
    private static void Module(MeshBuilder m, Vector3 at, Vector3 turn) =>
        m.At(Matrix4x4.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z) * Matrix4x4.CreateTranslation(at),
            () => Tube(m));

    private static void Tube(MeshBuilder m)
    {
        m.Use(_white).Lathe(new(-6, 0, 0), Vector3.UnitX, 10, i => i switch { 0 => _dark, 2 or 6 => _orange, _ => null },
            new(0, 0), new(0, 2.4f), new(0.6f, 3.1f), new(1.8f, 3.1f), new(6, 3.1f),
            new(10.2f, 3.1f), new(10.8f, 3.1f), new(12, 3.1f), new(12.05f, 2.6f));
        m.Use(_dark).Dot(new(6.08f, 0, 0), Vector3.UnitX, 2.5f, 8);
        for (var i = 0; i < 3; i++) m.Use(_glass).Box(new(-2.8f + i * 2.6f, 0.5f, -2.95f), new(1.3f, 1.1f, 0.3f));
        m.OnWall(0, 2.95f, () =>
        {
            m.Use(_orange).Dot(new(0, 0, 0.06f), Vector3.UnitZ, 0.85f, 8);
            foreach (var x in new[] { -2.6f, 2.6f }) m.Use(_glass).Plate(x, 0.2f, 1.2f, 0.9f);
        }, isLarge: true);
        m.OnWall(0, 2.95f, () => m.Use(_steel).Dot(new(0, 0, 0.1f), Vector3.UnitZ, 0.4f, 8));
    }

    /// <summary>Adds a module that fell from the cliff and is half covered by snow.</summary>
    public static void Fallen(MeshBuilder m)
    {
        m.At(Matrix4x4.CreateRotationZ(0.1f) * Matrix4x4.CreateTranslation(0, 1.5f, 0), () => Tube(m));
        m.Use(_snow, 1).Ball(new(-4, 0, -1.5f), new(4.4f, 1.8f, 4), 1);
    }

    public static void Dish(MeshBuilder m)
    {
        var axis = Vector3.Normalize(new(-0.3f, 0.7f, -0.7f));
        var foot = new Vector3(0, DishHeight, 0);
        m.Use(_white).Lathe(foot, axis, 10, i => i == 3 ? _white.Shade(0.8f) : null,
            new(0, 0), new(0, 0.5f), new(0.5f, 2.2f), new(1.4f, 3.4f), new(0.7f, 2), new(0.35f, 0));
        m.Use(_orange).Lathe(foot, axis, 4, new Vector2(0, 0.12f), new(2.6f, 0.12f));
    }

    /// <summary>Adds the post of an antenna dish. It is a prop of its own, so that vehicles can drive below the dish.</summary>
    public static void DishPost(MeshBuilder m) =>
        m.Use(_steel).Lathe(default, Vector3.UnitY, 6, new Vector2(-0.6f, 0.9f), new(DishHeight, 0.4f));

    /// <summary>Adds a hall for vehicles with a round roof and closed gates, 20 m long along x.</summary>
    public static void Hall(MeshBuilder m)
    {
        const float half = 10, radius = 7;
        const int bows = 8;
        for (var i = 0; i < bows; i++)
        {
            var color = i switch
            {
                0 or bows - 1 => _steel.Shade(1.2f),
                3 or 4 => _snow,
                _ => _white.Shade(0.93f + 0.02f * (i % 3)),
            };
            m.Use(color, 1);
            m.Quad(On(-half, i), On(half, i), On(half, i + 1),
                On(-half, i + 1));
        }
        foreach (var s in new[] { -1, 1 })
        {
            m.Use(_orange, 1);
            for (var i = 0; i < bows; i++) // the end wall, which reaches the outer edge of the roof's ribs
            {
                var (back, front) = s < 0 ? (i, i + 1) : (i + 1, i);
                m.Triangle(new(s * half, -0.8f, 0), Out(s * half, back),
                    Out(s * half, front));
            }
            m.Use(_dark).Box(new(s * half, 1.7f, 0), new(0.3f, 5, 6.6f));
            m.Use(_white).Box(new(s * half, 5.1f, 0), new(0.3f, 0.7f, 5));
            m.OnWall(s * 90, half + 0.15f, Gate, isLarge: true);
            m.OnWall(90 - s * 90, radius + 0.12f, Windows, foot: -0.8f, lean: 0.2f, isLarge: true);
        }
        // at the other end, the snow lies too high for a door
        m.OnWall(270, half, () => m.Door(-4.7f, 0, _steel, _white), isLarge: true);
        // the ribs of the roof: one at each end and one in the middle
        foreach (var x in new[] { -half + 0.36f, 0, half - 0.36f })
            m.Use(_orange, 1).Loft([.. Enumerable.Range(0, bows + 1).Select(i => Rib(x, i))]);

        void Gate()
        {
            m.Stripes(0, 4.45f, 6.4f, 0.45f, _orange);
            m.Use(_steel);
            foreach (var x in new[] { -1.65f, 0, 1.65f }) m.Plate(x, 1.7f, 0.1f, 4.8f);
            foreach (var x in new[] { -2.45f, -0.82f, 0.82f, 2.45f }) m.Plate(x, 2.9f, 0.9f, 0.5f);
        }

        void Windows()
        {
            foreach (var x in new[] { -7, -2.6f, 2.6f, 7 }) m.Window(x, 2.7f, 1.4f, 0.7f, _white);
        }

        static Vector3 On(float x, int i)
        {
            // the lowest points are below the ground
            if (i is 0 or bows) return new(x, -0.8f, (i == 0 ? -1 : 1) * (radius + 0.12f));
            var angle = i * MathF.PI / bows;
            return new(x, MathF.Sin(angle) * radius - 0.2f, -MathF.Cos(angle) * radius);
        }
        static Vector3 Out(float x, int i) => On(x, i) * new Vector3(1, 1.025f, 1.025f);
        static Vector3[] Rib(float x, int i) =>
            [On(x - 0.35f, i), Out(x - 0.35f, i), Out(x + 0.35f, i), On(x + 0.35f, i)];
    }

    /// <summary>Adds a landing pad that is level with the snow.</summary>
    public static void LandingPad(MeshBuilder m)
    {
        const int sides = 16;
        Disc(_steel.Shade(1.1f), 13, 0.14f);
        Disc(_orange, 10.6f, 0.16f);
        Disc(_steel.Shade(1.16f), 9.6f, 0.18f);
        m.Use(_white, 1);
        foreach (var s in new[] { -1, 1 }) m.Box(new(s * 2.4f, 0.1f, 0), new(1.2f, 0.2f, 7.6f));
        m.Box(new(0, 0.1f, 0), new(3.8f, 0.2f, 1.2f));

        void Disc(Color color, float radius, float height) =>
            m.Use(color, 1).Lathe(default, Vector3.UnitY, sides, new Vector2(-0.6f, radius), new(height, radius));
    }

    /// <summary>Adds an abandoned tracked truck of the station, 9 m long along z.</summary>
    public static void Crawler(MeshBuilder m)
    {
        foreach (var s in new[] { -1, 1 })
            m.Use(0x2F3138).Slab(s * 1.9f - 0.6f, s * 1.9f + 0.6f, 0.1f,
                new(-3.42f, -0.7f), new(-4.4f, 0.6f), new(-3.6f, 1.3f), new(3.6f, 1.3f), new(4.4f, 0.7f), new(3.46f, -0.7f));
        m.Use(_steel).Box(new(0, 1.5f, 0), new(4, 0.6f, 8.4f), 0.1f);
        m.Use(_orange).Box(new(0, 3.2f, -1.6f), new(4.4f, 3, 5.2f), 0.25f);
        m.Use(_white).Box(new(0, 2.9f, 2.6f), new(4.2f, 2.4f, 2.9f), 0.3f, 0.9f);
        m.Use(_glass).Box(new(0, 3.3f, 3.98f), new(3.3f, 0.9f, 0.2f));
        foreach (var s in new[] { -1, 1 }) m.Use(_glass).Box(new(s * 1.98f, 3.3f, 2.7f), new(0.2f, 0.9f, 1.6f));
        m.Use(_snow, 1).Box(new(0, 4.85f, -1.6f), new(4.2f, 0.4f, 5), 0.2f);
        m.Use(_steel).Lathe(new(1.6f, 4.6f, 0.4f), Vector3.UnitY, 4, new Vector2(0, 0.14f), new(2.6f, 0.05f));
        m.BothSides(() =>
        {
            m.OnWall(90, 2.5f, () =>
            {
                m.Use(_steel.Shade(0.85f));
                for (var x = -2.7f; x < 3; x += 1.8f) m.Dot(new(x, 0.3f, 0.05f), Vector3.UnitZ, 0.6f, 6);
            });
            m.OnWall(90, 2.2f, () =>
            {
                m.Use(_white).Plate(1.6f, 4.1f, 5, 0.35f);
                m.Vent(3, 2.8f, 1.4f, 1, _steel);
            }, isLarge: true);
        });
        m.OnWall(180, 4.2f, () => m.Door(0, 1.85f, _steel, _white), isLarge: true);
    }

    /// <summary>Adds a lamp on a post, which marks a spot in the snow.</summary>
    public static void Beacon(MeshBuilder m)
    {
        m.Use(_steel).Lathe(Vector3.Zero, Vector3.UnitY, 5, new Vector2(-0.4f, 0.3f), new(2.2f, 0.2f));
        m.UseGlow(0xFFB04A, 0.9f).Lathe(new(0, 2.2f, 0), Vector3.UnitY, 5,
            new Vector2(0, 0.34f), new(0.7f, 0.34f), new(0.9f, 0));
    }

    /// <summary>Adds a wall of snow blocks that gives shelter from the wind.</summary>
    public static void SnowWall(MeshBuilder m, int seed, float length)
    {
        const float block = 2.4f;
        var count = (int)(length / block);
        for (var i = 0; i < count; i++)
        {
            var height = 1.5f + 1.3f * Noise.At(i, 1, seed);
            var at = new Vector3((i + 0.5f - count / 2f) * block, height / 2 - 0.4f, 0.2f * (Noise.At(i, 2, seed) - 0.5f));
            m.Use(((Color)0xCFE0EE).Shade(0.96f + 0.06f * (i % 2))).Box(at, new(block - 0.05f, height + 0.8f, 1.6f), 0.18f);
        }
    }
}
