namespace Fenwaith.Content;

/// <summary>Temple ruins in a jungle: warm light through haze, grey-gold stone against saturated green.</summary>
public sealed class Aztecs : Land
{
    private static readonly Color _moss = 0x8AA257, _grass = 0x6F9150, _soil = 0xB08A55, _path = 0xD2B98A;
    private static readonly Color[] _stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _leaf = 0x4F8A4A, _young = 0x8DB552;

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.62f, 0.7f, -0.3f),
        Sun = 0xFFF0C2,
        SunPower = 0.95f,
        AmbientUp = 0xB4D4C8,
        AmbientDown = 0x8F9A5E,
        AmbientPower = 0.5f,
        Horizon = 0xE9EFCB,
        Middle = 0xB5DAD0,
        Zenith = 0x4B9DB4,
        SunGlow = 0x5A5020,
        FogReach = 300,
        Shadow = 0x1E3A32,
        Rim = 0.4f,
    };

    public override Color Dust => 0xCDBB8E;
    public override BattlePlaces Places { get; } = new([(new(76, 76), new(472, 424)), (new(124, 448), new(460, 64))], BattlePlaces.Around);
    private const float Water = 2.4f;

    private static float River(float x, float z) => MathF.Abs(x - 292 - 12 * MathF.Sin(z / 24));
    private static float Road(float x, float z) => MathF.Abs(x - Middle.X - 7 * MathF.Sin(z / 38));

    protected override float Height(float x, float z)
    {
        float hills = 3.6f * Noise.Layered(x / 60, z / 60, 81) + 0.35f * Noise.Smooth(x / 12, z / 12, 82);
        float arena = 1 - 0.75f * Noise.Step(110, 46, Vector2.Distance(new(x, z), Middle));
        return float.Lerp(5 + hills * arena - 4.4f * Noise.Step(12, 5, River(x, z)), 9, Edge(x, z));
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        float patch = Noise.Layered(at.X / 26, at.Z / 26, 83, 2);
        var c = _grass.Mix(_moss, Noise.Step(-0.3f, 0.5f, patch)).Mix(_soil, 0.7f * Noise.Step(0.3f, 0.75f, patch));
        c = c.Mix(_path, 0.8f * Noise.Step(6, 3, Road(at.X, at.Z)));
        return c.Mix(_soil, Noise.Step(Water + 1.5f, Water + 0.3f, at.Y)).Shade(0.95f + 0.1f * Noise.At((int)at.X, (int)at.Z, 2));
    }

    protected override Mesh? Flood(Ground ground) => ground.Flood(Water, (x, z) => (((Color)0x4FA59A).Mix(0x7CC4B0, Noise.At((int)(x / 4), (int)(z / 4), 6) * 0.7f), 0.1f));

    protected override void Furnish(Scenery s)
    {
        s.Place("temple", m => Temple(m, 7), 244, 262, 0.1f, 1.35f, reach: 5);
        s.Place("shrine", m => Temple(m, 4), 214, 206, 0.5f, 0.9f, reach: 4);
        s.Place("shrine", m => Temple(m, 4), 318, 216, -0.4f, 0.9f, reach: 4);
        s.Place("enemy flag", m => Outpost.Portal(m, 0xFF6A5E), 266, 214, -0.5f);
        s.Place("own flag", m => Outpost.Portal(m, 0x5F8CFF), 250, 96, 2.6f);
        foreach (var (x, z, i) in new[] { (240f, 178f, 0), (240f, 192f, 1), (240f, 206f, 2), (271f, 178f, 1), (271f, 192f, 2), (271f, 206f, 0) })
            s.Place("pillar" + i, m => Pillar(m, i), x, z, i);
        for (int i = 0; i < 3; i++) s.Place("wall" + i, m => Outpost.Wall(m, i, 7.6f, _stone[0]), 224 + i * 3, 170 - i * 9, 1.2f);

        float Free(float x, float z) => Road(x, z) < 15 && z < 250 || River(x, z) < 8 ? 0 : 1;
        s.Scatter(41, 1100, (x, z) => Free(x, z) * (0.6f + 0.8f * Noise.Smooth(x / 40, z / 40, 84)), (x, z, i) =>
            s.Place("palm" + i % 3, m => Palm(m, i % 3), x, z, i, 0.9f + 0.7f * Noise.At(i, 9), reach: 2, solid: m => Stem(m, i % 3)));
        s.Scatter(42, 1300, (x, z) => (Road(x, z) < 11 ? 0 : 1) * (0.6f + Noise.Smooth(x / 26, z / 26, 85)), (x, z, i) =>
            s.Place("bush" + i % 2, m => Bush(m, i % 2), x, z, i, 0.8f + 1.1f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(43, 3200, (x, z) => (Road(x, z) < 4 ? 0 : 1) * (0.5f + Noise.Smooth(x / 15, z / 15, 86)), (x, z, i) =>
            s.Place("grass" + i % 3, m => Plants.Tuft(m, i % 3, i % 3 == 0 ? _young : 0x6E9A44, 6, 0.6f, 0.4f), x, z, i, 0.8f + 0.8f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    private static void Temple(MeshBuilder m, int steps)
    {
        for (int i = 0; i < steps; i++)
        {
            float w = 22 - i * 22f / (steps + 2), y = i * 2.1f;
            m.Use(_stone[i % 3]);
            m.Box(new(0, y + 1, 0), new(w, 2.2f, w), 0.3f, 0.97f);
        }
        float top = steps * 2.1f, half = 11 - (steps - 1) * 11f / (steps + 2);
        m.Use(_stone[2]);
        m.Slab(-2, 2, 0.15f, new(-11.6f, 0), new(-half + 0.2f, top + 0.1f), new(-half + 1.4f, top + 0.1f), new(-half + 1.4f, 0)); // stairs towards the arena
        m.Use(_stone[1]);
        m.Box(new(0, top + 1.4f, 0.4f), new(5.4f, 3, 4.4f), 0.3f);
        m.Use(0x2E3A30);
        m.Box(new(0, top + 1.1f, -1.82f), new(1.6f, 2.2f, 0.1f));
        m.Use(0xD9603B);
        m.Box(new(0, top + 3.2f, 0.4f), new(6.2f, 0.6f, 5.2f), 0.2f);
    }

    private static void Pillar(MeshBuilder m, int seed)
    {
        m.Use(_stone[seed % 3]);
        m.Box(new(0, 0.3f, 0), new(2, 1, 2), 0.12f);
        m.Turned(new(0, 0.7f, 0), Vector3.UnitY, 8, new Vector2(0, 0.72f), new Vector2(3.4f - seed * 0.8f, 0.62f));
        if (seed == 0) m.Box(new(0, 4.4f, 0), new(1.9f, 0.7f, 1.9f), 0.12f);
        m.Use(_leaf);
        m.Ball(new(0.5f, 0.8f, 0.6f), new Vector3(0.6f, 0.4f, 0.6f), 1);
    }

    private static void Stem(MeshBuilder m, int seed) => m.Use(0x9A7B56).Turned(new(0, -0.3f, 0), new(0.045f * (1 + seed), 1, 0.05f), 5, new Vector2(0, 0.26f), new Vector2(5.4f + seed, 0.17f));

    private static void Palm(MeshBuilder m, int seed)
    {
        float lean = 0.5f + 0.5f * seed, h = 5.4f + seed;
        Stem(m, seed);
        var top = new Vector3(0.09f * lean * h, h - 0.35f, 0.05f * h);
        for (int i = 0; i < 7; i++)
        {
            float a = i * MathF.Tau / 7 + seed, up = 0.5f - 0.2f * (i % 2);
            var d = new Vector3(MathF.Sin(a), 0, MathF.Cos(a));
            var side = new Vector3(d.Z, 0, -d.X) * 0.46f;
            Vector3 mid = top + d * 1.5f + Vector3.UnitY * up, tip = top + d * 3.1f - Vector3.UnitY * 0.9f;
            m.Use((i % 2 == 0 ? _leaf : _young).Shade(0.95f + 0.1f * Noise.At(i, seed)), 1);
            foreach (bool under in new[] { false, true })
            {
                if (under) { m.Triangle(top, mid + side, mid - side); m.Triangle(mid - side, mid + side, tip); }
                else { m.Triangle(top, mid - side, mid + side); m.Triangle(mid - side, tip, mid + side); }
            }
        }
    }

    private static void Bush(MeshBuilder m, int seed)
    {
        Plants.Tuft(m, seed, seed == 0 ? _leaf : 0x5F9A4C, 9, 0.9f, 1.1f);
        m.At(Matrix4x4.CreateRotationY(0.4f), () => Plants.Tuft(m, seed + 5, _young, 7, 1.35f, 0.62f));
    }

    protected override void Backdrop(MeshBuilder m)
    {
        Clouds(m, 14, 240, 0xFFFFFF, 12);
        Plain(m, 9, _grass);
        for (int i = 0; i < 24; i++)
        {
            float a = i * MathF.Tau / 24 + 0.2f * Noise.At(i, 1), d = 400 + 300 * Noise.At(i, 2);
            m.At(Matrix4x4.CreateTranslation(MathF.Sin(a) * d, 6, MathF.Cos(a) * d), () => Rocks.Mountain(m, i, 90 + 60 * Noise.At(i, 5), 40 + 90 * Noise.At(i, 3), [0x5F8A58, 0x547D52, 0x6B945C], 0x7FA85C, 0.8f, 9));
        }
    }
}
