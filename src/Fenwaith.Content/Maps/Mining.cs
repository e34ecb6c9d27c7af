namespace Fenwaith.Content;

/// <summary>Open-pit mine: terraces of ochre and violet rock, yellow machines, dusty noon.</summary>
public sealed class Mining : Land
{
    private static readonly Color _floor = 0xD2B796, _gravel = 0xAD9282, _ore = 0x857A9C;
    private static readonly Color[] _walls = [0xB8734A, 0x8E5A50, 0x7D6A8C, 0xC08A55];
    private static readonly Color _machine = 0xF2B134, _steel = 0x5B6472;

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.74f, 0.66f, -0.2f),
        Sun = 0xFFF4DE,
        SunPower = 0.98f,
        AmbientUp = 0xC3D0E2,
        AmbientDown = 0xA8978A,
        AmbientPower = 0.42f,
        Horizon = 0xEFE0CC,
        Middle = 0xBFD0DC,
        Zenith = 0x5F8FB8,
        SunGlow = 0x3A3020,
        FogReach = 420,
        Shadow = 0x2E2A40,
        Rim = 0.35f,
    };

    public override Color Dust => 0xD6C6B4;
    public override BattlePlaces Places { get; } = new([(new(60, 60), new(452, 452)), (new(60, 452), new(452, 60))], BattlePlaces.Around);

    /// <summary>Terraces: the pit rises in steps from its middle to the rim. Whole steps, and how far up the next wall.</summary>
    private static (float Whole, float Part) Terrace(float x, float z)
    {
        float d = Vector2.Distance(new((x - Middle.X) * 0.95f, z - Middle.Y + 30), Vector2.Zero) + 12 * Noise.Smooth(x / 52, z / 52, 91);
        float step = MathF.Max(0, d - 62) / 34, whole = MathF.Floor(step);
        return whole >= 4 ? (4, 0) : (whole, Noise.Step(0.55f, 0.92f, step - whole));
    }

    protected override float Height(float x, float z)
    {
        var (whole, part) = Terrace(x, z);
        return 4 + 11 * (whole + part) + 0.9f * Noise.Layered(x / 30, z / 30, 92);
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        var (whole, part) = Terrace(at.X, at.Z);
        float chance = Noise.At((int)at.X, (int)at.Z, 2);
        if (n.Y < 0.95f || part is > 0.1f and < 0.9f) return _walls[(int)(at.Y / 11) & 3].Shade(0.95f + 0.1f * chance);
        float patch = Noise.Layered(at.X / 28, at.Z / 28, 93, 2);
        float road = MathF.Abs(at.X - Middle.X - 12 * MathF.Sin(at.Z / 40) + 8);
        return _floor.Mix(_gravel, MathF.Max(Noise.Step(0, 0.6f, patch), 0.8f * Noise.Step(7, 4, road))).Mix(_ore, 0.6f * Noise.Step(-0.25f, -0.65f, patch)).Shade(0.96f + 0.08f * chance);
    }

    protected override void Furnish(Scenery s)
    {
        s.Place("digger", Digger, 288, 204, -0.8f, 1.15f, reach: 4);
        s.Place("belt", Conveyor, 224, 196, 0.8f, 0.9f, reach: 3);
        s.Place("tower", m => Outpost.Tower(m, _steel, 0xE9E4DA, _machine), 226, 178, 0.3f);
        s.Place("tank", m => Outpost.Tank(m, 0xE9E4DA, _machine), 292, 176);
        s.Place("tank", m => Outpost.Tank(m, 0xE9E4DA, _machine), 296.5f, 178.5f, 1, 0.9f);
        s.Place("box1", m => Outpost.Container(m, 0x3D7F9A), 234, 184, 0.4f);
        s.Place("box2", m => Outpost.Container(m, 0xD9603B), 280, 186, 1.5f);
        foreach (var (x, z, r, i) in new[] { (232f, 214f, 7f, 0), (243f, 222f, 9f, 1), (274f, 226f, 8f, 2), (302f, 190f, 5f, 0) })
            s.Place("heap" + i, m => Rocks.Mountain(m, i + 3, 1, 0.62f, [i == 1 ? _ore : _gravel, i == 1 ? _ore.Shade(1.1f) : _gravel.Shade(1.08f)], _floor, 9, 9), x, z, i, r, reach: 0.8f);
        foreach (var (x, z, i) in new[] { (236f, 166f, 1), (244f, 200f, 2), (276f, 168f, 3), (270f, 206f, 0), (288f, 190f, 1) })
            s.Place("block" + i, m => Rocks.Cover(m, i + 4, [_walls[i]], _walls[i].Mix(_floor, 0.6f)), x, z, i, 2.6f + 0.5f * i);
        s.Scatter(51, 420, (x, z) => 0.3f + Noise.Smooth(x / 22, z / 22, 94), (x, z, i) =>
            s.Place("cover" + i % 4, m => Rocks.Cover(m, i % 4, _walls, _floor), x, z, i, 0.4f + 2 * MathF.Pow(Noise.At(i, 9), 3), sight: Scenery.Small));
        s.Scatter(52, 2200, (x, z) => 0.4f + Noise.Smooth(x / 14, z / 14, 95), (x, z, i) =>
            s.Place("stone" + i % 2, m => { m.Use(i % 2 == 0 ? _ore : _gravel.Shade(0.85f)); m.Turned(Vector3.Zero, new(0.1f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.6f, 0.55f)); }, x, z, i, 0.16f + 0.3f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    internal override void Litter(Action<Node, float, float, float> place)
    {
        foreach (var (x, z) in new[] { (256f, 190f), (262f, 216f), (240f, 176f), (252f, 236f), (284f, 216f), (214f, 206f), (300f, 218f), (268f, 158f), (222f, 232f), (288f, 244f) }) place(Hazards.Mine(), x, z, 0);
        foreach (var (x, z, degrees) in new[] { (230f, 186f, 10f), (231.4f, 187f, 40f), (283f, 182f, 70f) }) place(Breakables.Box(), x, z, degrees);
        foreach (var (x, z) in new[] { (289f, 179.5f), (290.2f, 180f), (238f, 183f) }) place(Breakables.Barrel(), x, z, 0);
    }

    private static void Digger(MeshBuilder m)
    {
        foreach (int s in new[] { -1, 1 }) { m.Use(0x2F3138); m.Slab(s * 2.6f - 0.6f, s * 2.6f + 0.6f, 0.1f, new(-3.4f, 0), new(-3.9f, 0.7f), new(-3.2f, 1.5f), new(3.2f, 1.5f), new(3.9f, 0.7f), new(3.4f, 0)); }
        m.Use(_steel);
        m.Turned(new(0, 1.2f, 0), Vector3.UnitY, 12, new Vector2(0, 1.9f), new Vector2(0.9f, 1.9f));
        m.Use(_machine);
        m.Box(new(0, 3.5f, -0.9f), new(4.4f, 3, 5.6f), 0.3f);
        m.Box(new(-1.3f, 5.6f, 1), new(1.7f, 1.7f, 1.9f), 0.2f);
        m.Use(0x2F4254);
        m.Box(new(-1.3f, 5.7f, 1.97f), new(1.3f, 1, 0.06f));
        void Beam(Vector3 a, Vector3 b, float w) { m.Use(_machine); m.Turned(a, b - a, 4, new Vector2(0, w), new Vector2(Vector3.Distance(a, b), w * 0.7f)); }
        Beam(new(0.9f, 3.4f, 1.4f), new(0.9f, 9, 7), 0.55f);
        Beam(new(0.9f, 9, 7), new(0.9f, 4.6f, 11.4f), 0.42f);
        m.Use(_steel);
        m.Slab(-0.3f, 2.1f, 0.08f, new(10.6f, 4.8f), new(12.6f, 4.6f), new(12.9f, 2.8f), new(11, 2), new(10.2f, 3));
    }

    private static void Conveyor(MeshBuilder m)
    {
        m.Use(_steel);
        m.Slab(-0.9f, 0.9f, 0.06f, new(-9, 0.6f), new(9, 7.4f), new(9, 8), new(-9, 1.2f));
        m.Use(0x2F3138);
        m.Slab(-0.7f, 0.7f, 0.02f, new(-9, 1.2f), new(9, 8), new(9, 8.12f), new(-9, 1.32f));
        m.Use(_machine);
        m.Box(new(0, 8, 9.3f), new(2.4f, 1.5f, 1.3f), 0.15f);
        foreach (float z in new[] { -2f, 5.5f }) foreach (int s in new[] { -1, 1 }) { m.Use(_machine.Shade(0.85f)); float h = 4.4f + z * 0.38f; m.Box(new(s * 0.95f, h / 2 - 0.2f, z), new(0.26f, h, 0.26f)); }
    }

    protected override void Backdrop(MeshBuilder m)
    {
        Clouds(m, 12, 260, 0xFFFFFF, 15);
        Plain(m, 47, _floor);
    }
}
