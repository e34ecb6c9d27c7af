namespace Fenwaith.Content;

public sealed class Volcano : Land
{
    private static readonly Color _basalt = 0x57505C, _ash = 0x776C74, _cinder = 0x453F4B, _warm = 0x9A5440;
    private static readonly Color[] _rock = [0x4B4552, 0x5A5260, 0x403A47];
    private static readonly Color _lava = 0xFF8A2B, _hot = 0xFFD05A, _crust = 0x7E2F22;

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.55f, 0.5f, -0.5f),
        Sun = 0xFFC49A,
        SunPower = 0.95f,
        AmbientUp = 0xB9A6CC,
        AmbientDown = 0xE08A5A,
        AmbientPower = 0.62f,
        Horizon = 0xD9784A,
        Middle = 0x8A5560,
        Zenith = 0x3A3048,
        SunGlow = 0x5A2A16,
        FogReach = 330,
        Shadow = 0x1C1526,
        Rim = 0.7f,
    };

    public override Color Dust => 0x7C7076;
    public override BattlePlaces Places { get; } = new([(new(52, 64), new(472, 472)), (new(88, 472), new(472, 40))], BattlePlaces.Around);
    protected override Specks? Specks => new(0xFFB45A, 0.95f, -1.1f);

    private const float Lava = 1.6f;

    /// <summary>Distance to the nearer of two streams that meet beyond the arena.</summary>
    private static float River(float x, float z) => MathF.Min(MathF.Abs(z - 222 - 12 * MathF.Sin(x / 38)), MathF.Abs(x - 287 - 9 * MathF.Sin(z / 17)) + MathF.Max(0, z - 222));

    protected override float Height(float x, float z)
    {
        float hills = 3.6f * Noise.Layered(x / 58, z / 58, 51) + 0.5f * Noise.Smooth(x / 13, z / 13, 52);
        float arena = 1 - 0.72f * Noise.Step(120, 46, Vector2.Distance(new(x, z), Middle));
        float cut = 5.2f * Noise.Step(13, 6, River(x, z));
        return float.Lerp(5 + hills * arena - cut, 8, Edge(x, z));
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        float patch = Noise.Layered(at.X / 30, at.Z / 30, 61, 2);
        var c = _basalt.Mix(_ash, Noise.Step(0.05f, 0.6f, patch)).Mix(_cinder, Noise.Step(0, -0.6f, patch));
        c = c.Mix(_warm, 0.85f * Noise.Step(Lava + 3.2f, Lava + 0.4f, at.Y)); // light of the lava on its banks
        return c.Shade(0.95f + 0.1f * Noise.At((int)at.X, (int)at.Z, 2));
    }

    internal override float LavaLevel => Lava;

    protected override Mesh? Flood(Ground ground) => ground.Flood(Lava, (x, z) =>
    {
        float flow = Noise.Layered(x / 13, z / 13, 71, 2) + 0.4f * (Noise.At((int)(x * 2), (int)(z * 2), 7) - 0.5f);
        return flow < -0.3f ? (_crust, 0.55f) : (_lava.Mix(_hot, Noise.Step(0, 0.6f, flow)), 0.9f);
    });

    protected override void Furnish(Scenery s)
    {
        void Crag(float x, float z, float r, float h, int seed) => s.Place($"crag{seed}", m => Rocks.Mountain(m, seed, r, h, _rock, _ash, 0.78f), x, z, reach: 9);
        Crag(180, 240, 28, 34, 1); Crag(346, 258, 32, 44, 2); Crag(206, 340, 30, 34, 3); Crag(120, 290, 44, 52, 5); Crag(410, 190, 36, 38, 6); Crag(130, 160, 32, 32, 7);

        void Basalt(float x, float z, float size, int seed) => s.Place($"columns{seed % 3}", m => Rocks.Columns(m, seed % 3, _rock[1], _ash), x, z, seed, size, 0.4f, reach: 3);
        Basalt(229, 188, 1.2f, 1); Basalt(236, 184, 0.7f, 2); Basalt(274, 208, 1.2f, 3); Basalt(243, 230, 1.6f, 4); Basalt(300, 236, 1.9f, 5); Basalt(222, 164, 1, 6); Basalt(282, 232, 1.2f, 7); Basalt(302, 166, 1.1f, 8);

        s.Place("tower", m => Outpost.Tower(m, 0x3A3640, 0xB9AEB2, 0xFFB938), 222, 204, 0.3f);
        s.Place("tank", m => Outpost.Tank(m, 0xB9AEB2, 0xFFB938), 212, 194);
        s.Place("box1", m => Outpost.Container(m, 0xB4543A), 234, 200, 1.1f);
        s.Place("box2", m => Outpost.Container(m, 0x3D7F86), 232, 176, 0.4f);

        s.Scatter(24, 420, (x, z) => Noise.Step(26, 12, River(x, z)) * Dry(x, z), (x, z, i) => s.Place("crack" + i % 3, m => Rocks.Crack(m, i % 3, _lava), x, z, i, 0.7f + 0.6f * Noise.At(i, 9), sight: Scenery.Small));

        float Dry(float x, float z) => s.Ground.Height(x, z) > Lava + 1 ? 1 : 0;
        s.Scatter(21, 260, (x, z) => Dry(x, z) * (0.25f + Noise.Smooth(x / 30, z / 30, 24)), (x, z, i) => s.Place("dead" + i % 3, m => Plants.Trunk(m, i % 3, 0x2E2930), x, z, i, 0.8f + 0.8f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(22, 380, (x, z) => Dry(x, z) * (0.35f + Noise.Smooth(x / 22, z / 22, 25)), (x, z, i) => s.Place("cover" + i % 4, m => Rocks.Cover(m, i % 4, _rock, _ash), x, z, i, 0.4f + 2 * MathF.Pow(Noise.At(i, 9), 3), sight: Scenery.Small));
        s.Scatter(23, 1500, (x, z) => Dry(x, z) * (0.3f + Noise.Smooth(x / 14, z / 14, 26)), (x, z, i) => s.Place("cinder" + i % 2, m => Cinder(m, i % 2), x, z, i, 0.2f + 0.4f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    private static void Cinder(MeshBuilder m, int seed)
    {
        m.Use(seed == 0 ? 0x3A343F : 0x8A7E85);
        m.Turned(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.6f, 0.5f));
    }

    protected override void Backdrop(MeshBuilder m)
    {
        Plain(m, 8, _basalt);
        for (int i = 0; i < 22; i++)
        {
            float a = i * MathF.Tau / 22 + 0.2f * Noise.At(i, 1), d = 430 + 320 * Noise.At(i, 2), h = 50 + 90 * Noise.At(i, 3) * Noise.At(i, 4);
            m.At(Matrix4x4.CreateTranslation(MathF.Sin(a) * d, 6, MathF.Cos(a) * d), () => Rocks.Mountain(m, i, 90 + 60 * Noise.At(i, 5), h, _rock, _ash, 0.85f, 9));
        }
        // the mountain itself, with a burning crater and streams down its flank
        m.At(Matrix4x4.CreateTranslation(215, 0, 800), () =>
        {
            const int sides = 26;
            Vector3[] Ring(float y, float r, int seed) => Enumerable.Range(0, sides).Select(i => { float a = i * MathF.Tau / sides, k = r * (0.9f + 0.2f * Noise.At(i, seed)); return new Vector3(MathF.Sin(a) * k, y, MathF.Cos(a) * k); }).ToArray();
            float[] heights = [0, 50, 105, 160, 188], radii = [400, 250, 150, 84, 58];
            for (int k = 0; k + 1 < heights.Length; k++)
            {
                var (low, high) = (Ring(heights[k], radii[k], k), Ring(heights[k + 1], radii[k + 1], k + 1));
                for (int i = 0; i < sides; i++)
                {
                    bool stream = i is 12 or 16 && k > 0 || i == 14 && k > 1;
                    m.Use(stream ? _lava : _rock[(i + k) % 3], 1);
                    m.Glow = stream ? 0.8f : 0;
                    m.Quad(low[(i + 1) % sides], low[i], high[i], high[(i + 1) % sides]);
                }
            }
            m.Shine(_hot, 0.9f);
            var rim = Ring(185, 56, 4);
            for (int i = 1; i + 1 < sides; i++) m.Triangle(rim[0], rim[i + 1], rim[i]);
            for (int i = 0; i < 12; i++) // its plume
            {
                float t = i / 11f;
                m.Use(((Color)0x6A3B3E).Mix(0x4A3A48, t), 1);
                m.Glow = 0.25f * (1 - t);
                m.Ball(new(30 + t * t * 330 + 20 * MathF.Sin(i * 2), 200 + t * 150, 20 * MathF.Cos(i * 3)), new Vector3(46 + 70 * t) * new Vector3(1, 0.75f, 1), 1, d => 0.9f + 0.2f * Noise.At((int)(d.X * 9), (int)(d.Y * 9), i));
            }
        });
    }
}
