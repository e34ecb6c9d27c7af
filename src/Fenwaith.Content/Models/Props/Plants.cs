using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Builds plants. Each is centred on the origin and stands at y = 0.</summary>
public static class Plants
{
    private static readonly Color _bark = 0x86694B, _palmBark = 0x9A7B56;

    /// <summary>Adds a cactus with ribbed columns, whose arms grow sideways and then up.</summary>
    public static void Cactus(MeshBuilder m, int seed)
    {
        var up = Vector3.UnitY;
        Column(6, Vector3.UnitX, (default, up, 0.3f), (up * 3, up, 0.33f), (up * 3.4f, up, 0));
        for (var i = 0; i < 2 + seed % 2; i++)
        {
            float a = seed + i * 2.6f, y = 1.1f + 0.5f * i, top = y + 1.3f - 0.3f * i;
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            Column(4, new(d.Z, 0, -d.X), (d * 0.26f + up * y, d, 0.13f),
                (d * 0.66f + up * (y + 0.06f), d + up, 0.2f),
                (d * 0.8f + up * (top - 0.2f), up, 0.23f), (d * 0.8f + up * top, up, 0));
        }

        void Column(int ribs, Vector3 side, params (Vector3 At, Vector3 Way, float Radius)[] path) =>
            m.Use(0x6F8F4E).Loft([.. path.Select(step => Enumerable.Range(0, 2 * ribs).Select(i =>
            {
                var (sine, cosine) = MathF.SinCos(i * MathF.PI / ribs);
                var across = Vector3.Cross(Vector3.Normalize(step.Way), side);
                return step.At + (side * cosine + across * sine) * step.Radius * (i % 2 == 0 ? 1.12f : 0.86f);
            }).ToArray())], static (_, i) => i % 2 == 0, hasFirstCap: false);
    }

    /// <summary>Adds grass or a small shrub: pointed leaves around a centre.</summary>
    public static void Tuft(MeshBuilder m, int seed, Color color, int leaves, float height, float spread)
    {
        var start = m.Vertices.Count;
        if (!m.HasBevels) leaves /= 2;
        for (var i = 0; i < leaves; i++)
        {
            float a = i * MathF.Tau / leaves + Noise.At(i, 0, seed), h = height * (0.6f + 0.6f * Noise.At(i, 1, seed));
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            var side = new Vector3(d.Z, 0, -d.X) * spread * 0.2f;
            m.Use(color.Shade(0.86f + 0.3f * Noise.At(i, 2, seed)));
            Vector3 tip = d * spread + Vector3.UnitY * h, root = d * 0.05f,
                belly = d * spread * 0.42f + Vector3.UnitY * h * 0.62f;
            m.Triangle(root, belly - side, belly + side);
            m.Triangle(root, belly + side, belly - side);
            m.Triangle(belly - side, tip, belly + side);
            m.Triangle(belly - side, belly + side, tip);
        }
        MakeTranslucent(m, start, Vector3.Zero, 0, spread * 0.2f);
    }

    /// <summary>
    /// Makes leaves translucent: they are lit almost like the ground, whichever way they face. The effect increases from the centre of the
    /// plant to its edge.
    /// </summary>
    /// <param name="thick">Leaves up to this distance in metres from the centre are opaque.</param>
    /// <param name="thin">Leaves beyond this distance in metres from the centre are fully translucent.</param>
    /// <param name="light">Colour of translucent leaves.</param>
    private static void MakeTranslucent(
        MeshBuilder m, int start, Vector3 middle, float thick, float thin, Color? light = null)
    {
        middle = Vector3.Transform(middle, m.Transform);
        if (light is { } color) m.Repaint(start, corner => corner.Color.Mix(color, Share(corner)));
        foreach (ref var corner in CollectionsMarshal.AsSpan(m.Vertices)[start..])
        {
            var share = Share(corner);
            corner.Normal = Vector3.Normalize(corner.Normal * (1 - 0.5f * share) + Vector3.UnitY * share);
        }

        float Share(in Vertex corner) =>
            Noise.SmoothStep(thick, thin,
                Vector2.Distance(new(corner.Position.X, corner.Position.Z), new(middle.X, middle.Z)));
    }

    /// <summary>Adds a trunk or a branch. Its sides differ a little in colour, so that they are visible in the shade too.</summary>
    private static void Wood(MeshBuilder m, Color bark, Vector3 from, Vector3 way, int sides, params Vector2[] profile)
    {
        var start = m.Vertices.Count;
        m.Use(bark).Lathe(from, way, sides, profile);
        m.Repaint(start, corner => bark.Shade(1 + 0.16f * corner.Normal.Z));
    }

    /// <summary>
    /// Adds triangles between two rings of points. The rings can have different numbers of points, or a single point for a tip.
    /// </summary>
    private static void JoinRings(MeshBuilder m, Vector3[] lower, Vector3[] upper, Func<int, Color> paint)
    {
        for (int i = 0, k = 0; i + k < lower.Length + upper.Length;)
        {
            m.Use(paint(i + k), 1);
            var (low, high) = (lower[i % lower.Length], upper[k % upper.Length]);
            if ((i + 1) * upper.Length <= (k + 1) * lower.Length) m.Triangle(low, lower[++i % lower.Length], high);
            else m.Triangle(low, upper[++k % upper.Length], high);
        }
    }

    /// <summary>Adds a conifer of stacked cones. There is snow on it if a colour for the snow is given.</summary>
    public static void Fir(MeshBuilder m, int seed, Color needles, Color? snow)
    {
        Wood(m, 0x5C4A3F, new(0, -0.4f, 0), Vector3.UnitY, m.HasBevels ? 5 : 3, new Vector2(0, 0.32f), new(3, 0));
        var boughs = m.HasBevels ? 5 : 4;
        for (var i = 0; i < 3; i++)
        {
            float y = 0.8f + i * 1.35f, r = 1.6f - i * 0.42f, shift = (Noise.At(i, 0, seed) - 0.5f) * 0.2f;
            var foot = new Vector3(shift, y, -shift);
            var (hem, shoulder) = (Ring(m.HasBevels ? 2 * boughs : boughs, -0.1f, r),
                Ring(boughs, 0.75f, r * 0.6f));
            var start = m.Vertices.Count;
            JoinRings(m, [foot + Vector3.UnitY * 0.85f], hem, _ => needles); // the underside of the branches
            MakeTranslucent(m, start, foot, 0, 2 * r);
            JoinRings(m, hem, shoulder, k => needles.Shade(0.9f + i * 0.07f + 0.08f * (k % 2)));
            JoinRings(m, shoulder, [foot + Vector3.UnitY * 2.1f], _ => snow ?? needles);

            // Between the tips of the branches, the rim of a cone is higher and closer to the trunk.
            Vector3[] Ring(int count, float up, float radius) => [.. Enumerable.Range(0, count).Select(k =>
            {
                var (sine, cosine) = MathF.SinCos(-k * MathF.Tau / count - seed - 2 * i);
                var (wide, lift) = count > boughs && k % 2 > 0 ? (0.8f, 0.16f) : (1, 0.16f * (Noise.At(k, i, seed) - 0.5f));
                return foot + new Vector3(sine * radius * wide, up + lift, cosine * radius * wide);
            })];
        }
    }

    /// <summary>Adds the trunk of a bare tree or a fir, which stops vehicles and shells.</summary>
    public static void TrunkCollider(MeshBuilder m) =>
        m.Lathe(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 5, new Vector2(0, 0.26f), new(2.3f, 0.13f));

    public static void Trunk(MeshBuilder m, int seed, Color bark)
    {
        Branch(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 2.3f, 0.26f, 2);

        void Branch(Vector3 from, Vector3 d, float length, float r, int depth)
        {
            var paint = bark.Shade(0.9f + 0.2f * Noise.At(depth, seed));
            Wood(m, paint, from, d, 3 + depth, depth switch
            {
                0 => [new(0, r), new(length, 0)],
                1 => [new(0, r), new(length, r * 0.42f)],
                _ => [new(0, r * 1.7f), new(0.7f, r * 0.85f), new(length, r * 0.46f)],
            });
            if (depth == 0) return;
            for (var i = 0; i < 3; i++)
            {
                var a = Noise.At(i, depth, seed) * 6.3f;
                var way = Vector3.Normalize(d + new Vector3(MathF.Sin(a), 0.25f, MathF.Cos(a)) * 0.85f);
                if (i < 2)
                    Branch(
                        from + d * length * (0.72f + 0.24f * i), way, length * 0.62f, r * 0.5f, depth - 1);
                else // a twig
                    Branch(from + d * length * 0.56f, way, length * 0.5f, r * 0.32f, depth: 0);
            }
        }
    }

    /// <summary>Adds the trunk of a palm, which stops vehicles and shells.</summary>
    public static void PalmCollider(MeshBuilder m, int seed) =>
        m.Lathe(new(0, -0.3f, 0), PalmWay(seed), 5, new Vector2(0, 0.26f), new(5.4f + seed, 0.17f));

    private static Vector3 PalmWay(int seed) => new(0.045f * (1 + seed), 1, 0.05f);

    public static void Palm(MeshBuilder m, int seed, Color leaf, Color young)
    {
        float lean = 0.5f + 0.5f * seed, h = 5.4f + seed;
        Vector2[] stem = m.HasBevels
            ? [new(0, 0.42f), new(1, 0.22f), new(h - 0.7f, 0.16f), new(h, 0.34f)]
            : [new(0, 0.26f), new(h, 0.17f)];
        Wood(m, _palmBark, new(0, -0.3f, 0), PalmWay(seed), m.HasBevels ? 5 : 3, stem);

        var start = m.Vertices.Count;
        var top = new Vector3(0.09f * lean * h, h - 0.35f, 0.05f * h);
        for (var i = 0; i < 7; i++)
        {
            float a = i * MathF.Tau / 7 + seed, up = 0.5f - 0.2f * (i % 2);
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            var side = new Vector3(d.Z, 0, -d.X) * 0.46f;
            Vector3 mid = top + d * 1.5f + Vector3.UnitY * up, tip = top + d * 3.1f - Vector3.UnitY * 0.9f;
            var paint = (i % 2 == 0 ? leaf : young).Shade(0.95f + 0.1f * Noise.At(i, seed));
            m.Use(paint, 1).Triangle(top, mid + side, mid - side); // the upper side of the leaf
            m.Triangle(mid - side, mid + side, tip);
            var fold = mid + Vector3.UnitY * 0.2f;
            (Vector3 Left, Vector3 Right, float Tone)[] below = m.HasBevels
                ? [(mid - side, fold, 0.82f), (fold, mid + side, 1.1f)]
                : [(mid - side, mid + side, 1)];
            foreach (var (left, right, tone) in below)
            {
                m.Use(paint.Shade(tone), 1).Triangle(top, left, right);
                m.Triangle(left, tip, right);
            }
        }
        MakeTranslucent(m, start, top, thick: -2.5f, thin: 2); // a little light comes through even at the stem
    }

    /// <summary>Adds the trunk of a tall jungle tree, which stops vehicles and shells.</summary>
    public static void GiantTreeCollider(MeshBuilder m) =>
        m.Lathe(new(0, -0.6f, 0), new(0.04f, 1, 0.02f), 5, new Vector2(0, 1.5f), new(2.2f, 0.62f), new(11.8f, 0.35f));

    /// <summary>Adds a tall jungle tree with buttress roots, and flat crowns in several layers, lit from above.</summary>
    public static void GiantTree(MeshBuilder m, int seed, Color leaf, Color lit)
    {
        lit = lit.Mix(0xB4C650, 0.25f * (seed % 2)); // some trees are yellower than others
        Vector2[] stem = m.HasBevels
            ? [new(0, 1.5f), new(2.2f, 0.62f), new(7.4f, 0.47f), new(12, 0)]
            : [new(0, 1.5f), new(2.2f, 0.62f), new(11.8f, 0.35f)];
        Wood(m, _bark, new(0, -0.6f, 0), new(0.04f, 1, 0.02f), m.HasBevels ? 5 : 3, stem);
        for (var i = 0; i < 3; i++)
        {
            float a = seed * 2.1f + i * 2.3f, away = i == 2 ? 0.5f : 2.3f, radius = 4.9f - 0.7f * i + 0.8f * Noise.At(i, seed);
            var foot = new Vector3(MathF.Sin(a) * away, 7.6f + 1.75f * i, MathF.Cos(a) * away);
            if (i < 2) Bough(m, new(0.2f, 5.2f + 1.6f * i, 0.1f), foot + new Vector3(0, 0.9f, 0), 0.34f);
            Crown(m, foot, radius, 2.5f, seed + i, leaf.Mix(lit, 0.3f * i), lit.Shade(0.9f + 0.08f * i));
        }
    }

    /// <summary>Adds the trunk of a slim tree, which stops vehicles and shells.</summary>
    public static void SlimTreeCollider(MeshBuilder m) =>
        m.Lathe(new(0, -0.6f, 0), Vector3.UnitY, 4, new Vector2(0, 0.7f), new(9, 0.3f));

    /// <summary>Adds a slim tree, for the rows of trees at the border of a map.</summary>
    public static void SlimTree(MeshBuilder m, int seed, Color leaf, Color lit)
    {
        Vector2[] stem = m.HasBevels
            ? [new(0, 0.9f), new(1.7f, 0.6f), new(7.2f, 0.38f), new(11, 0)]
            : [new(0, 0.75f), new(12.4f, 0)];
        Wood(m, _bark, new(0, -0.6f, 0), Vector3.UnitY, m.HasBevels ? 4 : 3, stem);
        for (var i = 0; i < 2; i++)
        {
            var foot = new Vector3(0.9f - 1.8f * i, 7.4f + 2.2f * i, 0.6f * seed - 0.6f);
            Bough(m, new(0, 5.4f + 2 * i, 0), foot + new Vector3(foot.X, 1, foot.Z), 0.26f);
            Crown(m, foot, 4.6f - 1.1f * i, 2.8f, seed + 3 * i, leaf.Mix(lit, 0.2f * i),
                lit.Shade(0.86f + 0.1f * i));
        }
    }

    /// <summary>Adds a branch that leads from the trunk into the leaves.</summary>
    private static void Bough(MeshBuilder m, Vector3 from, Vector3 to, float r)
    {
        if (!m.HasBevels) return;
        Wood(m, _bark, from, to - from, 3,
            new Vector2(0, r), new(0.8f, r * 0.8f), new(Vector3.Distance(from, to), 0));
    }

    /// <summary>Adds the leaves and the flower of a water lily.</summary>
    public static void Lily(MeshBuilder m, int seed, Color leaf, Color flower)
    {
        for (var i = 0; i < 3; i++)
        {
            float a = i * 2.2f + seed, away = 0.9f + 0.5f * Noise.At(i, seed);
            var at = new Vector3(MathF.Sin(a) * away, 0.06f + 0.01f * i, MathF.Cos(a) * away);
            m.Use(leaf.Shade(0.95f + 0.12f * i), 1).Dot(at, Vector3.UnitY, 0.6f + 0.35f * Noise.At(i, seed, 2), 6);
        }
        m.Use(flower, 1).Dot(new(0.1f, 0.2f, 0), Vector3.UnitY, 0.34f, 5);
    }

    /// <summary>
    /// Adds the foliage of a tree: a flat, uneven cushion above a point. Seen from nearby, it has lobes, and an underside that shades the
    /// trunk.
    /// </summary>
    public static void Crown(MeshBuilder m, Vector3 foot, float radius, float height, int seed, Color leaf, Color lit)
    {
        var isNear = m.HasBevels;
        Vector3[] belly = isNear ? Ring(4, 0, 0.35f) : [foot];
        var rim = isNear ? Ring(10, 0.4f, 1, notch: 0.82f) : Ring(4, 0.4f, 1);
        var top = Ring(isNear ? 5 : 4, 1, 0.55f);
        var start = m.Vertices.Count;
        JoinRings(m, [belly[0]], belly, Below);
        JoinRings(m, belly, rim, Below);
        MakeTranslucent(m, start, foot, 0.3f * radius, (isNear ? 1.1f : 1.4f) * radius, lit);
        JoinRings(m, rim, top, i => leaf.Mix(lit, 0.4f + 0.5f * Noise.At(i, seed, 6)));
        JoinRings(m, top, [top[0]], _ => lit);

        Color Below(int i) => leaf.Shade(1 + 0.45f * Noise.At(i, seed, 4)).Mix(lit, 0.5f * Noise.At(i, seed, 5));

        Vector3[] Ring(int count, float storey, float wide, float notch = 1) =>
            [.. Enumerable.Range(0, count).Select(i =>
        {
            float a = -i * MathF.Tau / count - seed,
                r = radius * wide * (0.88f + 0.3f * Noise.At(i, seed)) * (i % 2 > 0 ? notch : 1);
            var up = height * (storey + 0.25f * (Noise.At(i, seed, 3) - 0.5f));
            return foot + new Vector3(MathF.Sin(a) * r, up, MathF.Cos(a) * r);
        })];
    }

    /// <summary>Adds a fern: broad leaves around a few upright ones.</summary>
    public static void Fern(MeshBuilder m, int seed, Color leaf, Color young)
    {
        Tuft(m, seed, leaf, 5, 0.9f, 1.2f);
        m.At(Matrix4x4.CreateRotationY(0.4f), () => Tuft(m, seed + 5, young, 3, 1.3f, 0.62f));
    }
}
