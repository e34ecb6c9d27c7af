namespace Fenwaith.Content;

/// <summary>Builds stone structures of a lost civilisation. Each is centred on the origin and stands at y = 0.</summary>
public static partial class Ruins
{
    private static readonly Color[] _stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _vine = 0x5F8F45, _red = 0xD9603B, _gold = 0xF0BE57, _dark = 0x2E3A30;
    private static readonly Color _deep = _stone[1].Shade(0.74f), _faded = _red.Mix(_stone[1], 0.45f);

    /// <summary>
    /// Adds a stepped pyramid with a house on top and a golden sun on its roof. The stairs are props of their own with their own colliders,
    /// so that vehicles can drive into the corners between them.
    /// </summary>
    public static void Temple(MeshBuilder m, int steps, float width, float rise, float inset)
    {
        const float besideStairs = 5.5f;
        float top = steps * rise, narrow = width - 2 * inset * steps;
        for (var i = 0; i < steps; i++)
        {
            float w = width - 2 * inset * i, low = i == 0 ? -2 : 0; // the lowest step reaches into the ground
            m.Use(_stone[i % 3].Shade(0.97f));
            m.Box(new(0, (i * rise + low + (i + 1) * rise) / 2, 0),
                new(w, rise - low, w), 0.5f, 0.985f);
        }
        for (var side = 0; side < 4; side++)
            m.At(Matrix4x4.CreateRotationY(side * MathF.PI / 2), () =>
            {
                if (steps > 2) m.OnWall(0, width / 2, Friezes, foot: -2, lean: 0.068f, isLarge: true);
                for (var i = 0; i < steps - 1; i++) // plants hang over the edges
                {
                    var x = (Noise.At(i, side) - 0.5f) * (width - 2 * inset * i) * 0.8f;
                    if (MathF.Abs(x) < besideStairs) continue;
                    Creeper(m, x, (i + 1) * rise, width / 2 - inset * i, 2.4f + 2.2f * Noise.At(i, side, 2),
                        rise * 0.85f);
                }
            });
        House(m, top, narrow * 0.62f);

        void Friezes()
        {
            var free = width / 2 - besideStairs;
            foreach (var s in new[] { -1, 1 })
                Frieze(m, s * (besideStairs + free / 2), 4.2f, free - 4, 2.2f, 6);
        }
    }

    /// <summary>Adds the stairs on two opposite sides of a temple. Their measures must be the same as the temple's.</summary>
    public static void Stairs(MeshBuilder m, int steps, float width, float rise, float inset)
    {
        var edge = width / 2 - inset * (steps - 1);
        foreach (var turn in new[] { 0, MathF.PI })
            m.At(Matrix4x4.CreateRotationY(turn),
                () => Stair(m, width / 2, edge, edge - inset * 0.4f, steps * rise, 8));
    }

    /// <param name="edge">Distance from the centre of the temple to its topmost step.</param>
    private static void Stair(
        MeshBuilder m, float foot, float edge, float head, float top, float width)
    {
        const int treads = 12;
        const float rail = 0.8f, bevel = 0.65f;
        // the steps end at the rails, because corners inside the rails would be dark
        float reach = foot + 3, beside = width / 2 - rail;
        for (var i = 0; i < treads; i++)
        {
            m.Use(_stone[2].Shade(i % 2 == 0 ? 1.04f : 0.9f), 1);
            m.Quad(At(-beside, i), At(-beside, i + 1), At(beside, i + 1), At(beside, i));
        }
        m.Use(_stone[1]);
        foreach (var s in new[] { -1, 1 })
            m.Slab(s * width / 2 - rail, s * width / 2 + rail, 0.15f,
                new(reach + 0.4f, -1), new(reach + 0.4f, 0.9f), new(head, top + 0.9f), new(head, -1));

        Vector3 At(float x, int tread)
        {
            var share = (float)tread / treads;
            var y = tread == 0 ? -1 : float.Lerp(0.3f, top + 0.05f, share); // the first step begins below the ground, for slopes
            return new(x, y, float.Lerp(reach, edge - bevel, share));
        }
    }

    private static void House(MeshBuilder m, float floor, float width)
    {
        m.Use(_stone[0]).Box(new(0, floor + 2.6f, 0), new(width, 5.2f, width), 0.3f, 0.96f);
        m.Use(_dark);
        for (var side = 0; side < 4; side++) m.At(Matrix4x4.CreateRotationY(side * MathF.PI / 2), Door);
        m.Use(_red).Box(new(0, floor + 5.7f, 0), new(width * 1.16f, 1.1f, width * 1.16f), 0.35f);
        m.Use(_stone[2]).Box(new(0, floor + 7.4f, 0), new(width * 0.3f, 2.6f, width * 0.8f), 0.2f, 0.9f);
        m.UseGlow(_gold, 0.35f).Lathe(new(-0.5f, floor + 11, 0), Vector3.UnitX, 12,
            new Vector2(0, 0.01f), new(0.05f, 2.9f), new(0.95f, 2.9f), new(1, 0.01f));
        for (var i = 0; i < 8; i++)
            m.At(Matrix4x4.CreateRotationX(i * MathF.PI / 4) * Matrix4x4.CreateTranslation(0, floor + 11, 0), Ray);

        void Door() => m.Box(new(0, floor + 1.9f, width / 2 - 0.1f), new(width * 0.3f, 3.8f, 0.3f));
        void Ray() => m.Box(new(0, 3.7f, 0), new(0.5f, 1.3f, 0.9f), taper: 0.2f);
    }

    /// <summary>Adds plants that hang over an edge, in front of a wall that faces along z.</summary>
    private static void Creeper(MeshBuilder m, float x, float top, float wall, float width, float length)
    {
        for (var i = 0; i < 3; i++)
        {
            float left = x + (i - 1.5f) * width / 3, right = left + width / 3;
            var drop = length * (0.5f + 0.5f * Noise.At(i, (int)(x * 9)));
            var paint = _vine.Shade(0.9f + 0.12f * i);
            Vector3 from = new(left, top + 0.1f, wall + 0.12f), to = new(right, top + 0.1f, wall + 0.12f);
            Vector3 fold = (from + to) / 2 - Vector3.UnitZ * 0.1f, tip = new((left + right) / 2, top - drop, wall + 0.2f);
            m.Use(paint.Shade(0.86f), 1).Triangle(from, fold, tip);
            m.Use(paint.Shade(1.1f), 1).Triangle(fold, to, tip);
            m.Use(paint, 1).Triangle(to, from, tip); // the back of the plant
            m.Quad(
                new(left, top + 0.12f, wall - 1.1f), new(right, top + 0.12f, wall - 1.1f),
                new(right, top + 0.1f, wall + 0.14f), new(left, top + 0.1f, wall + 0.14f));
        }
    }

    /// <summary>Adds a pillar. With seed 0 it is whole; the higher the seed, the more is broken off.</summary>
    public static void Pillar(MeshBuilder m, int seed)
    {
        m.Use(_stone[seed % 3]);
        m.Box(new(0, 0.3f, 0), new(2.4f, 1.4f, 2.4f), 0.14f);
        var height = 6 - seed * 1.5f;
        // Parts inside the base or the capital are dark. So the shaft begins on top of the base, and an extra ring below the capital ends
        // the dark part.
        m.Lathe(new(0, 1, 0), Vector3.UnitY, 8, new Vector2(0, 0.88f), new(height - 0.6f, 0.77f), new(height, 0.76f));
        if (seed == 0)
        {
            m.Use(_red).Box(new(0, 7.2f, 0), new(2, 0.4f, 2));
            m.Use(_stone[2]).Box(new(0, 7.8f, 0), new(2.6f, 0.9f, 2.6f), 0.16f);
        }
        m.OnWall(0, 0, Band, foot: 1.9f, isLarge: true);
        m.Use(_vine).At(Matrix4x4.CreateTranslation(0.9f, 0.9f, 0.7f), () => Plants.Tuft(m, seed, _vine, 5, 0.9f, 0.7f));

        void Band() => m.Use(_faded).Lathe(default, Vector3.UnitY, 8, new Vector2(0, 0.93f), new(0.3f, 0.92f));
    }

    /// <summary>Adds a slim carved stone that leans a little.</summary>
    public static void Stele(MeshBuilder m) => m.At(Matrix4x4.CreateRotationZ(0.05f), () =>
    {
        m.Use(_stone[1]).Box(new(0, 0.2f, 0), new(1.7f, 0.9f, 1.7f), 0.12f);
        m.Use(_stone[0]).Box(new(0, 2.6f, 0), new(1.1f, 4.2f, 1.1f), 0.08f, 0.86f);
        m.Use(_red).Box(new(0, 3.5f, 0), new(1.12f, 0.3f, 1.12f));
        m.Use(_stone[2]).Box(new(0, 5, 0), new(1.2f, 0.7f, 1.2f), 0.1f, 0.5f);
        m.Use(_dark).Box(new(0, 2.2f, 0.52f), new(0.4f, 0.9f, 0.1f));
    });

    /// <summary>Adds one block of a totem: a face that looks along z. The topmost block has a crown.</summary>
    public static void TotemFace(MeshBuilder m, int seed)
    {
        m.Use(_stone[seed % 3]).Box(new(0, 0.8f, 0), new(2.2f, 1.62f, 2.2f), 0.16f);
        m.Use(_stone[(seed + 2) % 3]).Box(new(0, 0.75f, 1.15f), new(0.5f, 0.7f, 0.4f), 0.08f, 0.7f);
        foreach (var side in new[] { -1, 1 }) m.Use(_dark).Box(new(side * 0.58f, 1, 1.08f), new(0.42f, 0.34f, 0.12f));
        m.Use(seed % 2 == 0 ? _red : _gold).Box(new(0, 0.28f, 1.08f), new(1.3f, 0.2f, 0.14f));
        if (seed == 3) m.Use(_red).Box(new(0, 1.9f, 0), new(2.5f, 0.6f, 2.5f), 0.2f, 0.7f);
    }

    /// <summary>Adds a column that has fallen and broken into three drums.</summary>
    public static void FallenColumn(MeshBuilder m)
    {
        for (var i = 0; i < 3; i++)
            m.Use(_stone[i]).Lathe(new(-3.4f + i * 2.5f, 0.7f, 0.3f * (i % 2)), new(1, 0, 0.12f * i), 8,
                new Vector2(0, 0.01f), new(0.02f, 0.95f), new(2.1f, 0.9f), new(2.12f, 0.01f));
    }

    /// <summary>Adds one tower of a town gate.</summary>
    public static void Pylon(MeshBuilder m)
    {
        m.Use(_stone[1]).Box(new(0, 0.6f, 0), new(6.4f, 3.2f, 5.4f), 0.25f);
        m.Use(_stone[0]).Box(new(0, 5.4f, 0), new(5.4f, 8.4f, 4.4f), 0.2f, 0.9f);
        m.Use(_red).Box(new(0, 9.9f, 0), new(5.2f, 0.7f, 4.3f), 0.1f);
        m.Use(_stone[2]).Box(new(0, 10.9f, 0), new(5.8f, 1.4f, 4.8f), 0.3f);
        foreach (var side in new[] { 0, 180 })
        {
            m.OnWall(side, 2.2f, () => Mask(m, 0, 3.7f, 3.2f), foot: 1.2f, lean: 0.026f, isLarge: true);
            m.OnWall(side + 90, 2.7f, () => Frieze(m, 0, 3.7f, 3.4f, 1.35f, 3), foot: 1.2f, lean: 0.032f, isLarge: true);
        }
        Creeper(m, 0.8f, 11.6f, 2.4f, 3, 5);
    }

    /// <summary>Adds the beam that lies on two gate towers and is broken off at one end.</summary>
    public static void Lintel(MeshBuilder m, float length)
    {
        m.Use(_stone[2]).Box(new(0, 12.2f, 0), new(length, 1.8f, 3.6f), 0.25f);
        m.Use(_stone[1]).Box(new(-length * 0.12f, 13.7f, 0), new(length * 0.6f, 1.4f, 2.8f), 0.25f);
        foreach (var s in new[] { -1, 1 })
            m.UseGlow(_gold, 0.3f).Lathe(new(-length * 0.12f, 13.6f, s * 1.3f), Vector3.UnitZ * s, 10,
                new Vector2(0, 0), new(0, 1.5f), new(0.3f, 1.3f));
        foreach (var side in new[] { 0, 180 })
            m.OnWall(side, 1.8f, () =>
            {
                m.Use(_faded);
                for (var i = -4; i <= 4; i++) Steps(m, i * length / 9.4f, 12.1f);
            }, isLarge: true);
        foreach (var x in new[] { -0.3f, 0.05f, 0.34f }) Creeper(m, x * length, 13.1f, 1.8f, 3.4f, 3.5f);
    }

    /// <summary>Adds the lower part of a ruined wall, which is good cover for a vehicle.</summary>
    public static void Wall(MeshBuilder m, int seed, float length)
    {
        const float block = 2.2f;
        var count = (int)(length / block);
        for (var i = 0; i < count; i++)
        {
            var height = 1.6f + 1.7f * Noise.At(i, 1, seed);
            // reaches deep enough into the ground for slopes
            var at = new Vector3((i + 0.5f - count / 2f) * block, height / 2 - 0.8f, 0);
            m.Use(_stone[(i + seed) % 3]).Box(at, new(block - 0.06f, height + 1.6f, 1.5f), 0.14f);
        }
        m.At(Matrix4x4.CreateTranslation(length * 0.3f, 0, 1), () => Plants.Tuft(m, seed, _vine, 6, 1, 0.8f));
    }

    /// <summary>Adds a storehouse, 16 m long along x. Half of its roof has fallen in.</summary>
    public static void Store(MeshBuilder m)
    {
        m.Use(_stone[1]).Box(new(0, 0, 0), new(17, 2, 11), 0.3f);
        m.Use(_stone[0]).Box(new(-2, 3.2f, 0), new(12, 5, 9), 0.15f, 0.96f);
        m.Use(_stone[2]).Box(new(6, 2, 0), new(4, 3, 8.6f), 0.15f, 0.96f);
        m.Use(_red).Box(new(-2.2f, 5.9f, 0), new(12.6f, 0.6f, 9.6f), 0.1f);
        m.Use(_stone[2]).Box(new(-2.6f, 6.8f, 0), new(12.4f, 1.2f, 10), 0.3f);
        m.Use(_dark);
        foreach (var s in new[] { -1, 1 })
        {
            foreach (var x in new[] { -5.6f, -2, 1.6f }) m.Box(new(x, 2.8f, s * 4.36f), new(1.7f, 3.6f, 0.3f));
            m.At(Matrix4x4.CreateRotationY(s > 0 ? 0 : MathF.PI), () => Creeper(m, s * -4.5f, 7.3f, 5, 4, 4));
            m.Use(_dark);
        }
        m.At(Matrix4x4.CreateTranslation(6, 3.4f, 0), () => Plants.Tuft(m, 3, _vine, 7, 1.6f, 1.5f));
        m.OnWall(270, 8, () => Frieze(m, 0, 2.8f, 7, 1.9f, 4), foot: 0.7f, lean: 0.048f, isLarge: true);
        m.OnWall(90, 8, () => Mask(m, 0, 1.45f, 2.3f), foot: 0.5f, lean: 0.027f, isLarge: true);
        foreach (var s in new[] { -1, 1 })
            m.OnWall(90 - s * 90, 4.5f, () => // faded paint above the doors
            {
                m.Use(_faded);
                foreach (var x in new[] { -5.6f, -2, 1.6f }) m.Plate(x * s, 4.3f, 2.4f, 0.4f);
            }, foot: 0.7f, lean: 0.036f);
    }

    /// <summary>Adds the stone head of a forgotten king with his helmet, sunk into the ground up to its chin.</summary>
    public static void StoneHead(MeshBuilder m)
    {
        m.Use(_stone[0]).Box(new(0, 1.9f, 0), new(4.6f, 5.4f, 4.2f), 0.9f, 0.94f);
        m.Use(_stone[1]).Box(new(0, 4.9f, -0.1f), new(5.2f, 2.2f, 4.9f), 0.9f, 0.86f); // helmet
        m.OnWall(180, 2.1f, () => Mask(m, 0, 2.9f, 3.2f), foot: -0.8f, lean: 0.023f, isLarge: true);
        m.Use(_stone[2]);
        m.Box(new(0, 3.75f, 2.15f), new(4.3f, 0.5f, 0.7f), 0.12f);
        m.Box(new(0, 2.35f, 2.3f), new(1.5f, 1.5f, 0.9f), 0.2f, 0.5f);
        foreach (var lip in new[] { 0.62f, 1.12f }) m.Box(new(0, lip, 2.1f), new(2.7f, 0.42f, 0.8f), 0.12f);
        foreach (var s in new[] { -1, 1 })
        {
            m.Use(_dark).Box(new(s * 1.3f, 3.1f, 2), new(1.15f, 0.7f, 0.35f));
            m.Use(_stone[2]).Box(new(s * 1.3f, 3.05f, 2.1f), new(0.5f, 0.42f, 0.36f));
            m.Use(_stone[1])
                .Lathe(new(s * 2.1f, 2.5f, 0.3f), new(s, 0, 0), 8, new Vector2(0, 1.05f), new(0.6f, 0.8f));
        }
    }
}
