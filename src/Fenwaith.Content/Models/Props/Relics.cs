namespace Fenwaith.Content;

/// <summary>Builds abandoned objects, and the bones of a giant. Each is centred on the origin and stands at y = 0.</summary>
public static class Relics
{
    /// <summary>Adds a burnt-out tank that has sunk into the ground, with its turret thrown off.</summary>
    public static void Wreck(MeshBuilder m, Color rust)
    {
        Color soot = 0x2E2A2C;
        m.At(Matrix4x4.CreateRotationZ(0.09f) * Matrix4x4.CreateTranslation(0, -0.25f, 0), () =>
        {
            m.BothSides(() =>
            {
                m.Use(soot);
                m.Slab(1.05f, 1.75f, 0.08f,
                    new(2.3f, 0), new(3.1f, 0.75f), new(2.7f, 1.25f), new(-2.7f, 1.25f), new(-3.1f, 0.75f), new(-2.3f, 0));
            });
            m.Use(rust);
            m.Slab(-1.5f, 1.5f, 0.12f,
                new(2.4f, 0.5f), new(3, 1.1f), new(1.2f, 1.75f), new(-2.7f, 1.75f), new(-2.8f, 0.5f));
            m.Use(soot);
            m.Lathe(new(0, 1.7f, -0.3f), Vector3.UnitY, 8, new Vector2(0, 0.95f), new(0.1f, 0.85f)); // the hole where the turret was
        });
        var thrownOff = Matrix4x4.CreateRotationZ(0.5f) * Matrix4x4.CreateRotationY(0.8f)
            * Matrix4x4.CreateTranslation(3.4f, 0.5f, 1.6f);
        m.At(thrownOff, () =>
        {
            m.Use(rust.Shade(0.82f));
            m.WithUndersides(() => m.Box(default, new(2.1f, 1, 2.5f), 0.25f, 0.8f));
            m.Use(soot);
            m.Lathe(new(0, 0, 1.1f), Vector3.UnitZ, 6, new Vector2(0, 0.17f), new(3.2f, 0.14f));
        });
    }

    /// <summary>Adds a tent with an open front, and crates beside it.</summary>
    public static void Tent(MeshBuilder m, Color cloth, Color accent)
    {
        const float half = 2.6f;
        m.Use(cloth);
        m.Slab(-half, half, 0.06f,
            new(2.42f, -0.9f), new(2.1f, 0.7f), new(0, 2.9f), new(-2.1f, 0.7f), new(-2.42f, -0.9f));
        m.Use(accent);
        m.Slab(-0.5f, 0.5f, 0.02f,
            new(2.48f, -0.9f), new(2.16f, 0.72f), new(0, 2.98f), new(-2.16f, 0.72f), new(-2.48f, -0.9f));
        m.Use(0x1D1F24);
        foreach (var end in new[] { -1, 1 }) m.Box(new(end * half, 0.5f, 0), new(0.08f, 2.3f, 1.76f), taper: 0.42f);
        m.Use(0xA9814F);
        m.Box(new(4, 0.1f, 1.1f), new(1.2f, 1.9f, 1.2f), 0.08f);
        m.Box(new(3.9f, 0.05f, -0.5f), new(1, 1.7f, 1.3f), 0.08f);
        m.Box(new(4, 1.4f, 0.9f), new(0.9f, 0.7f, 0.9f), 0.06f);
    }

    /// <summary>Adds half an arch of a giant skeleton's ribs. Two halves form a gate.</summary>
    /// <param name="side">1 for the right half, which carries a piece of the spine; -1 for the left one.</param>
    public static void Rib(MeshBuilder m, int side)
    {
        m.Use(0xFBF3E0);
        RibArc(m, side, 90, m.HasBevels ? 7 : 3);
        if (side == 1) m.Box(new(0, 9.5f, 0), new(1.3f, 1.5f, 2.9f), 0.2f, 0.6f);
    }

    /// <summary>Adds the lower part of a giant rib, which stops vehicles. They can drive through below the arch.</summary>
    public static void RibCollider(MeshBuilder m, int side) => RibArc(m, side, 30, 2);

    private static void RibArc(MeshBuilder m, int side, float lastDegrees, int pieces)
    {
        const float firstDegrees = -22, wide = 7.2f, high = 8, middle = 1.3f, thin = 0.24f, thick = 0.42f;
        m.Loft([.. Enumerable.Range(0, pieces + 1).Select(i =>
        {
            var angle = float.DegreesToRadians(float.Lerp(firstDegrees, lastDegrees, (float)i / pieces));
            var (sine, cosine) = MathF.SinCos(angle);
            var outwards = new Vector3(cosine * side, sine, 0);
            var at = new Vector3(cosine * wide * side, middle + sine * high, 0);
            var half = thin + thick * MathF.Pow(MathF.Cos(angle - 0.5f), 2);
            var forwards = new Vector3(0, 0, half);
            return new[] { at + outwards * half, at + forwards, at - outwards * half, at - forwards };
        })]);
    }
}
