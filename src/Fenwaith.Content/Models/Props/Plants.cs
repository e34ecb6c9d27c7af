using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Recipes for what grows. Each stands on y = 0 around the origin.</summary>
public static class Plants
{
    public static void Cactus(MeshBuilder m, int seed)
    {
        Color green = 0x6F8F4E;
        Column(Vector3.Zero, 3.4f, 0.34f);
        for (var i = 0; i < 2 + seed % 2; i++)
        {
            float a = seed + i * 2.6f, y = 1.1f + 0.5f * i;
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            m.Use(green.Shade(0.92f));
            m.Turned(new Vector3(0, y, 0), d + Vector3.UnitY * 0.15f, 4, new Vector2(0, 0.2f), new(0.9f, 0.2f));
            Column(d * 0.78f + new Vector3(0, y - 0.06f, 0), 1.3f - 0.3f * i, 0.23f);
        }

        void Column(Vector3 from, float height, float r)
        {
            m.Use(green);
            m.Turned(from, Vector3.UnitY, 6, i => i == 0 ? null : green.Shade(1.1f),
                new(0, r), new(height * 0.88f, r * 0.92f), new(height, r * 0.4f));
        }
    }

    /// <summary>Grass and small shrubs: pointed leaves around a middle.</summary>
    public static void Tuft(MeshBuilder m, int seed, Color color, int leaves, float height, float spread)
    {
        var start = m.Corners.Count;
        if (!m.HasBevels) leaves /= 2;
        for (var i = 0; i < leaves; i++)
        {
            float a = i * MathF.Tau / leaves + Noise.At(i, 0, seed), h = height * (0.6f + 0.6f * Noise.At(i, 1, seed));
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            var side = new Vector3(d.Z, 0, -d.X) * spread * 0.2f;
            m.Use(color.Shade(0.86f + 0.3f * Noise.At(i, 2, seed)));
            Vector3 tip = d * spread + Vector3.UnitY * h, root = d * 0.05f, belly = d * spread * 0.42f + Vector3.UnitY * h * 0.62f;
            m.Triangle(root, belly - side, belly + side);
            m.Triangle(root, belly + side, belly - side);
            m.Triangle(belly - side, tip, belly + side);
            m.Triangle(belly - side, belly + side, tip);
        }
        LightFromAbove(m, start);
    }

    /// <summary>Thin leaves let light through: they are lit nearly like the ground, from whichever side one looks.</summary>
    private static void LightFromAbove(MeshBuilder m, int start)
    {
        foreach (ref var corner in CollectionsMarshal.AsSpan(m.Corners)[start..])
            corner.Normal = Vector3.Normalize(corner.Normal * 0.35f + Vector3.UnitY);
    }

    /// <summary>Conifer of stacked cones; the arctic one carries snow.</summary>
    public static void Fir(MeshBuilder m, int seed, Color needles, Color? snow)
    {
        m.Use(0x5C4A3F);
        m.Turned(Vector3.Zero, Vector3.UnitY, 4, new Vector2(-0.4f, 0.2f), new(1.2f, 0.14f));
        var sides = m.HasBevels ? 6 : 4;
        m.WithUndersides(() => // one looks up at its branches
        {
            for (var i = 0; i < 3; i++)
            {
                float y = 0.8f + i * 1.35f, r = 1.6f - i * 0.42f, shift = (Noise.At(i, 0, seed) - 0.5f) * 0.2f;
                m.Use(needles.Shade(0.9f + i * 0.07f));
                m.Turned(new(shift, y, -shift), Vector3.UnitY, sides, k => k == 1 ? snow : null,
                    new(-0.1f, r), new(0.75f, r * 0.6f), new(2.1f, 0));
            }
        });
    }

    /// <summary>The part of a bare tree or a fir that stops vehicles and shells.</summary>
    public static void Stem(MeshBuilder m) =>
        m.Turned(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 5, new Vector2(0, 0.26f), new(2.3f, 0.13f));

    public static void Trunk(MeshBuilder m, int seed, Color bark)
    {
        Branch(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 2.3f, 0.26f, 2);

        void Branch(Vector3 from, Vector3 d, float length, float r, int depth)
        {
            m.Use(bark.Shade(0.9f + 0.2f * Noise.At(depth, seed)));
            m.Turned(from, d, 5, new Vector2(0, r), new(length, r * 0.5f));
            if (depth == 0) return;
            for (var i = 0; i < 2; i++)
            {
                var a = Noise.At(i, depth, seed) * 6.3f;
                var way = Vector3.Normalize(d + new Vector3(MathF.Sin(a), 0.25f, MathF.Cos(a)) * 0.85f);
                Branch(from + d * length * (0.72f + 0.22f * i), way, length * 0.62f, r * 0.5f, depth - 1);
            }
        }
    }

    public static void PalmStem(MeshBuilder m, int seed) =>
        m.Use(0x9A7B56).Turned(new(0, -0.3f, 0), new(0.045f * (1 + seed), 1, 0.05f), m.HasBevels ? 5 : 3,
            new Vector2(0, 0.26f), new(5.4f + seed, 0.17f));

    public static void Palm(MeshBuilder m, int seed, Color leaf, Color young)
    {
        float lean = 0.5f + 0.5f * seed, h = 5.4f + seed;
        PalmStem(m, seed);
        var start = m.Corners.Count;
        var top = new Vector3(0.09f * lean * h, h - 0.35f, 0.05f * h);
        for (var i = 0; i < 7; i++)
        {
            float a = i * MathF.Tau / 7 + seed, up = 0.5f - 0.2f * (i % 2);
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            var side = new Vector3(d.Z, 0, -d.X) * 0.46f;
            Vector3 mid = top + d * 1.5f + Vector3.UnitY * up, tip = top + d * 3.1f - Vector3.UnitY * 0.9f;
            m.Use((i % 2 == 0 ? leaf : young).Shade(0.95f + 0.1f * Noise.At(i, seed)), 1);
            m.Triangle(top, mid - side, mid + side);
            m.Triangle(mid - side, tip, mid + side);
            m.Triangle(top, mid + side, mid - side); // from above
            m.Triangle(mid - side, mid + side, tip);
        }
        LightFromAbove(m, start);
    }

    public static void GiantStem(MeshBuilder m) =>
        m.Use(0x86694B).Turned(new(0, -0.6f, 0), new(0.04f, 1, 0.02f), m.HasBevels ? 5 : 3,
            new Vector2(0, 1.5f), new(2.2f, 0.62f), new(11.8f, 0.35f));

    /// <summary>The tall tree of the jungle: roots like buttresses, flat crowns in storeys, lit from above.</summary>
    public static void Giant(MeshBuilder m, int seed, Color leaf, Color lit)
    {
        GiantStem(m);
        for (var i = 0; i < 3; i++)
        {
            float a = seed * 2.1f + i * 2.3f, away = i == 2 ? 0.5f : 2.3f, radius = 4.9f - 0.7f * i + 0.8f * Noise.At(i, seed);
            var foot = new Vector3(MathF.Sin(a) * away, 7.6f + 1.75f * i, MathF.Cos(a) * away);
            Crown(m, foot, radius, 2.5f, seed + i, leaf.Mix(lit, 0.3f * i), lit.Shade(0.9f + 0.08f * i));
        }
    }

    /// <summary>A slimmer one, for the rows behind.</summary>
    public static void Slim(MeshBuilder m, int seed, Color leaf, Color lit)
    {
        SlimStem(m);
        for (var i = 0; i < 2; i++)
        {
            var foot = new Vector3(0.9f - 1.8f * i, 7.4f + 2.2f * i, 0.6f * seed - 0.6f);
            Crown(m, foot, 4.6f - 1.1f * i, 2.8f, seed + 3 * i, leaf.Mix(lit, 0.2f * i), lit.Shade(0.86f + 0.1f * i));
        }
    }

    public static void SlimStem(MeshBuilder m) =>
        m.Use(0x86694B).Turned(new(0, -0.6f, 0), Vector3.UnitY, m.HasBevels ? 4 : 3,
            new Vector2(0, 0.7f), new(9, 0.3f));

    /// <summary>Leaves that swim on the water, and a flower.</summary>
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

    /// <summary>Foliage as a flat, uneven cushion over a point.</summary>
    public static void Crown(MeshBuilder m, Vector3 foot, float radius, float height, int seed, Color leaf, Color lit)
    {
        var sides = m.HasBevels ? 6 : 4;
        var (rim, top) = (Ring(0.4f, 1), Ring(1, 0.55f));
        for (var i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            m.Use(leaf.Shade(0.8f), 1).Triangle(foot, rim[next], rim[i]);
            m.Use(leaf.Mix(lit, 0.5f + 0.3f * (i % 2)), 1).Quad(rim[i], rim[next], top[next], top[i]);
            if (i > 0 && i + 1 < sides) m.Use(lit, 1).Triangle(top[0], top[i], top[next]);
        }

        Vector3[] Ring(float storey, float wide) => [.. Enumerable.Range(0, sides).Select(i =>
        {
            float a = -i * MathF.Tau / sides - seed, r = radius * wide * (0.8f + 0.4f * Noise.At(i, seed));
            var up = height * (storey + 0.2f * (Noise.At(i, seed, 3) - 0.5f));
            return foot + new Vector3(MathF.Sin(a) * r, up, MathF.Cos(a) * r);
        })];
    }

    /// <summary>Broad leaves around a few that stand up.</summary>
    public static void Fern(MeshBuilder m, int seed, Color leaf, Color young)
    {
        Tuft(m, seed, leaf, 5, 0.9f, 1.2f);
        m.At(Matrix4x4.CreateRotationY(0.4f), () => Tuft(m, seed + 5, young, 3, 1.3f, 0.62f));
    }
}
