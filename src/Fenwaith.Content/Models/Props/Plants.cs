namespace Fenwaith.Content;

/// <summary>Recipes for what grows. Each stands on y = 0 around the origin.</summary>
public static class Plants
{
    public static void Cactus(MeshBuilder m, int seed)
    {
        Color green = 0x6F8F4E;
        void Column(Vector3 from, float height, float r)
        {
            m.Use(green);
            m.Turned(from, Vector3.UnitY, 6, i => i == 0 ? null : green.Shade(1.1f), new(0, r), new(height * 0.88f, r * 0.92f), new(height, r * 0.4f));
        }
        Column(Vector3.Zero, 3.4f, 0.34f);
        for (int i = 0; i < 2 + seed % 2; i++)
        {
            float a = seed + i * 2.6f, y = 1.1f + 0.5f * i;
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            m.Use(green.Shade(0.92f));
            m.Turned(new Vector3(0, y, 0), d + Vector3.UnitY * 0.15f, 4, new Vector2(0, 0.2f), new Vector2(0.9f, 0.2f));
            Column(d * 0.78f + new Vector3(0, y - 0.06f, 0), 1.3f - 0.3f * i, 0.23f);
        }
    }

    /// <summary>Grass and small shrubs: pointed leaves around a middle.</summary>
    public static void Tuft(MeshBuilder m, int seed, Color color, int leaves, float height, float spread)
    {
        for (int i = 0; i < leaves; i++)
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
    }

    /// <summary>Conifer of stacked cones; the arctic one carries snow.</summary>
    public static void Fir(MeshBuilder m, int seed, Color needles, Color? snow)
    {
        m.Use(0x5C4A3F);
        m.Turned(Vector3.Zero, Vector3.UnitY, 5, new Vector2(-0.4f, 0.2f), new Vector2(1.2f, 0.14f));
        for (int i = 0; i < 4; i++)
        {
            float y = 0.8f + i * 1.15f, r = 1.5f - i * 0.32f, shift = (Noise.At(i, 0, seed) - 0.5f) * 0.2f;
            m.Use(needles.Shade(0.9f + i * 0.06f));
            m.Turned(new(shift, y, -shift), Vector3.UnitY, 7, k => k == 1 ? snow : null, new(-0.1f, r), new(0.55f, r * 0.62f), new(1.7f, 0.01f));
        }
    }

    /// <summary>The part of a bare tree that stops vehicles.</summary>
    public static void Stem(MeshBuilder m) => m.Turned(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 5, new Vector2(0, 0.26f), new Vector2(2.3f, 0.13f));

    public static void Trunk(MeshBuilder m, int seed, Color bark)
    {
        void Branch(Vector3 from, Vector3 d, float length, float r, int depth)
        {
            m.Use(bark.Shade(0.9f + 0.2f * Noise.At(depth, seed)));
            m.Turned(from, d, 5, new Vector2(0, r), new Vector2(length, r * 0.5f));
            if (depth == 0) return;
            for (int i = 0; i < 2; i++)
            {
                float a = Noise.At(i, depth, seed) * 6.3f;
                Branch(from + d * length * (0.72f + 0.22f * i), Vector3.Normalize(d + new Vector3(MathF.Sin(a), 0.25f, MathF.Cos(a)) * 0.85f), length * 0.62f, r * 0.5f, depth - 1);
            }
        }
        Branch(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 2.3f, 0.26f, 2);
    }
}
