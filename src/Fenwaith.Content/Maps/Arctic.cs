namespace Fenwaith.Content;

public sealed class Arctic : Land
{
    private static readonly Color _snow = 0xF1F5FA, _drift = 0xD6E4F2, _packed = 0xBFD3E8, _stone = 0x64707F;
    private static readonly Color[] _ice = [0x8CC9DC, 0xA9DBE8, 0x74B4CE], _rock = [0x66768C, 0x768799, 0x5B6A80];

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.78f, 0.5f, -0.2f),
        Sun = 0xFFECD2,
        SunPower = 1.2f,
        AmbientUp = 0xA6C4F2,
        AmbientDown = 0xB4CBEA,
        AmbientPower = 0.5f,
        Horizon = 0xF0EEF0,
        Middle = 0xB8D7EE,
        Zenith = 0x4C8ECB,
        SunGlow = 0x5A3F28,
        FogReach = 460,
        Shadow = 0x5478B4,
        Rim = 0.5f,
    };

    public override Color Dust => 0xF4F8FC;
    public override BattlePlaces Places { get; } = new([(new(52, 52), new(460, 472)), (new(100, 472), new(472, 40))], BattlePlaces.Around);
    protected override Specks? Specks => new(0xFFFFFF, 0.8f, 1.4f);

    private const float Lake = 2.2f;
    protected override float IceLevel => Lake;

    protected override float Height(float x, float z)
    {
        float hills = 4.4f * Noise.Layered(x / 66, z / 66, 31) + 0.35f * Noise.Smooth(x / 14, z / 14, 32);
        float lake = 5.5f * Noise.Step(62, 26, Vector2.Distance(new(x * 0.8f, z), new(292 * 0.8f, 214)));
        float arena = 1 - 0.7f * Noise.Step(120, 50, Vector2.Distance(new(x, z), Middle));
        return float.Lerp(5.5f + hills * arena - lake, 9, Edge(x, z));
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        float patch = Noise.Layered(at.X / 34, at.Z / 34, 41, 2);
        var c = _snow.Mix(_drift, Noise.Step(-0.2f, 0.5f, patch)).Mix(_packed, Noise.Step(0.35f, 0.8f, patch));
        c = c.Mix(0xBBD3E6, Noise.Step(Lake + 1.4f, Lake, at.Y));
        return c.Mix(_stone, Noise.Step(0.86f, 0.72f, n.Y)).Shade(0.985f + 0.03f * Noise.At((int)at.X, (int)at.Z, 2));
    }

    protected override Mesh? Flood(Ground ground) => ground.Flood(Lake, (x, z) => (((Color)0x9FD2E2).Mix(0xCBE8F0, Noise.At((int)(x / 4), (int)(z / 4), 6) * 0.7f), 0));

    protected override void Furnish(Scenery s)
    {
        void Peak(float x, float z, float r, float h, int seed) => s.Place($"peak{seed}", m => Rocks.Mountain(m, seed, r, h, _rock, _snow), x, z, reach: 9);
        Peak(176, 236, 32, 34, 1); Peak(346, 262, 38, 46, 2); Peak(214, 352, 36, 34, 3); Peak(300, 390, 46, 56, 4);
        Peak(112, 300, 46, 54, 5); Peak(410, 180, 36, 38, 6); Peak(132, 150, 32, 30, 7);

        void Ice(float x, float z, float size, int seed) => s.Place($"ice{seed % 4}", m => Rocks.Layers(m, seed % 4 + 10, 1, 2.6f, 2, 0.7f, 0.8f, _ice, 0xE6F6FA, 6), x, z, seed, size, lean: 0.12f);
        Ice(318, 200, 3.6f, 1); Ice(324, 206, 2.4f, 2); Ice(312, 232, 4.4f, 3); Ice(228, 182, 2.2f, 4); Ice(231, 184.5f, 1.3f, 5); Ice(283, 188, 1.6f, 6); Ice(240, 214, 2.4f, 7);

        s.Place("dome", m => Outpost.Dome(m, 0xF3F1EC, 0xF0763A), 226, 212, 2.6f, reach: 3);
        s.Place("dome", m => Outpost.Dome(m, 0xF3F1EC, 0xF0763A), 216, 203, 2.2f, 0.8f, reach: 3);
        s.Place("tower", m => Outpost.Tower(m, 0x5B6472, 0xF3F1EC, 0xF0763A), 236, 224, 0.5f);
        s.Place("box1", m => Outpost.Container(m, 0x2F6F9F), 296, 186, 0.7f);
        s.Place("box2", m => Outpost.Container(m, 0xF0763A), 220, 192, 1.9f);

        s.Scatter(11, 560, (x, z) => (MathF.Abs(x - Middle.X) < 34 && z < 250 ? 0 : 1) * (0.25f + 1.3f * Noise.Smooth(x / 36, z / 36, 14)) * (s.Ground.Height(x, z) > Lake + 0.8f ? 1 : 0), (x, z, i) =>
            s.Place("fir" + i % 3, m => Plants.Fir(m, i % 3, 0x47776F, 0xEFF5FA), x, z, i, 0.9f + 0.8f * Noise.At(i, 9)));
        s.Scatter(12, 260, (x, z) => 0.3f + Noise.Smooth(x / 22, z / 22, 15), (x, z, i) =>
            s.Place("cover" + i % 4, m => Rocks.Cover(m, i % 4, _rock, _snow, _snow), x, z, i, 0.5f + 2.2f * MathF.Pow(Noise.At(i, 9), 3), sight: Scenery.Small));
        s.Scatter(14, 1500, (x, z) => (s.Ground.Height(x, z) > Lake + 0.5f ? 1 : 0) * (0.5f + Noise.Smooth(x / 20, z / 20, 17)), (x, z, i) =>
            s.Place("ridge" + i % 2, m => Ridge(m, i % 2), x, z, 2.2f + 0.5f * Noise.At(i, 8), 0.7f + 1.1f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(13, 1500, (x, z) => 0.25f + Noise.Smooth(x / 14, z / 14, 16), (x, z, i) =>
            s.Place("clump" + i % 2, m => Clump(m, i % 2), x, z, i, 0.25f + 0.5f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    /// <summary>A ridge the wind has left: long, low, steep on one side.</summary>
    private static void Ridge(MeshBuilder m, int seed)
    {
        Vector3 a = new(-2.4f, 0, 0.2f), b = new(2.2f, 0, -0.1f), top = new(-0.5f + 0.8f * seed, 0.42f, 0.14f), lee = new(0.2f, 0, 0.5f), luff = new(-0.2f, 0, -1.5f);
        m.Use(_snow, 1);
        m.Triangle(a, luff, top);
        m.Triangle(luff, b, top);
        m.Triangle(top, b, lee);
        m.Triangle(top, lee, a);
    }

    private static void Clump(MeshBuilder m, int seed)
    {
        m.Use(seed == 0 ? _snow : 0x7C8998);
        m.Turned(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.45f, 0.55f));
    }

    protected override void Backdrop(MeshBuilder m)
    {
        Clouds(m, 10, 300, 0xFFFFFF, 9);
        Plain(m, 9, _drift);
        for (int i = 0; i < 22; i++)
        {
            float a = i * MathF.Tau / 22 + 0.2f * Noise.At(i, 1), d = 430 + 420 * Noise.At(i, 2), h = 80 + 150 * Noise.At(i, 3) * Noise.At(i, 4);
            m.At(Matrix4x4.CreateTranslation(MathF.Sin(a) * d, 6, MathF.Cos(a) * d), () => Rocks.Mountain(m, i, 100 + 70 * Noise.At(i, 5), h, _rock, _snow, 0.6f, 9));
        }
    }
}
