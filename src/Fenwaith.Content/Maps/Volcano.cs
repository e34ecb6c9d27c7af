namespace Fenwaith.Content;

/// <summary>
/// A river of lava parts two camps and flows around an island with a drill tower. Three ways lead across: a high dam in the west,
/// the island, and the low road past the cooling towers in the east. North and south mirror each other.
/// </summary>
[LandOf("Scene004_Volcano")]
public sealed class Volcano : Land
{
    private static readonly Color _basalt = 0x57505C, _ash = 0x82767B, _cinder = 0x3D3843, _warm = 0x9A5440, _road = 0x988987;
    private static readonly Color[] _rock = [0x4B4552, 0x5A5260, 0x403A47], _cliff = [0x5A4C56, 0x4B424E, 0x66565C];
    private static readonly Color _lava = 0xFF8A2B, _hot = 0xFFD05A, _crust = 0x7E2F22;
    private static readonly Color _shell = 0xB9AEB2, _accent = 0xFFB938, _iron = 0x3A3640;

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
        FogReach = 680,
        Shadow = 0x1C1526,
        Dust = 0x7C7076,
        Rim = 0.7f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(166, 74), new(346, 438)), (new(346, 74), new(166, 438))],
        [
            new(256, 232), new(256, 280), new(92, 256), new(424, 256), new(212, 170), new(212, 342), new(300, 170), new(300, 342), new(350, 146),
            new(350, 366), new(104, 150), new(104, 362), new(412, 150), new(412, 362), new(256, 104), new(256, 408),
        ])
    {
        Bases = (_base, new(_base.X, Ground.Size - _base.Y)),
        Pads = [new(94, 256), new(318, 256), new(424, 256)],
        PadColor = 0x4A434E,
    };

    protected override Specks? Specks => new(0xFFB45A, 0.95f, -1.1f);

    private const float Lava = 2, Bed = 1.2f, Level = 5.6f;

    /// <summary>The middle of the southern side's base.</summary>
    private static readonly Vector2 _base = new(256, 102);

    private static readonly Roads _roads = new(Halves.NorthAndSouth,
        new(9, new Vector3(60, Level, 104), new(112, Level, 80), new(176, Level, 84), new(256, Level, 102), new(336, Level, 84), new(400, Level, 80), new(452, Level, 104)),
        new(12, new Vector3(142, Level, 82), new(118, 6, 126), new(92, 11, 186), new(98, 12, 222), new(94, 12, 256)) { Bank = 18 }, // up to the dam; who slides off it gets up again
        new(13, new Vector3(184, Level, 86), new(196, Level, 130), new(214, Level, 166), new(208, 6.4f, 214), new(214, 7, 256)) { Bank = 12 }, // to the island
        new(13, new Vector3(326, Level, 86), new(318, Level, 124), new(298, Level, 166), new(304, 6.4f, 214), new(298, 7, 256)) { Bank = 12 },
        new(12, new Vector3(376, Level, 82), new(414, Level, 132), new(412, 5, 176), new(426, 4.6f, 218), new(422, 4.6f, 256)) { Bank = 15 }, // the low road
        new(13, new Vector3(_base.X - 3, Level, _base.Y), new(_base.X + 3, Level, _base.Y)));

    /// <summary>Metres from the middle of the river, which flows from west to east and parts around the island.</summary>
    private static float River(float x, float z)
    {
        var apart = 62 * Noise.Step(124, 58, MathF.Abs(x - Middle.X) + 9 * MathF.Sin(OwnSide(z) / 9));
        return MathF.Abs(MathF.Abs(z - Middle.Y - 6 * MathF.Sin(x / 19)) - apart) + 5 * Noise.Smooth(x / 22, OwnSide(z) / 22, 54);
    }

    /// <summary>Beside the ways to the island the lava has cooled: one can turn off there without driving into it.</summary>
    private static float Ford(float x, float z) => Noise.Step(32, 18, Vector2.Distance(new(MathF.Abs(x - Middle.X), z), new(76, 196)));

    /// <summary>A flat-topped hill on each side looks down on the island and the low road.</summary>
    private static float Lookout(float x, float z) => 6.5f * Noise.Step(44, 17, Vector2.Distance(new(x, z), new(350, 146)));

    public override Halves Halves => Halves.NorthAndSouth;

    protected override float Height(float x, float z)
    {
        var ownZ = OwnSide(z);
        var land = Level + 1.1f * Noise.Layered(x / 58, z / 58, 51) + 0.4f * Noise.Smooth(x / 13, z / 13, 52) + Lookout(x, ownZ);
        land = float.Lerp(land, Bed, Noise.Step(31, 10 + 3 * Noise.Smooth(x / 16, z / 16, 53), River(x, z)) * (1 - Ford(x, ownZ)));
        land = _roads.Level(land, x, z);
        return float.Lerp(land, 9, Edge(x, z)) + Bank(x, z);
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        if (at.Y < Lava) return _lava; // hidden below it, but the minimap shows the ground alone
        var patch = Noise.Layered(at.X / 46, at.Z / 46, 61, 2);
        var c = _basalt.Mix(_ash, Noise.Step(0.08f, 0.4f, patch)).Mix(_cinder, Noise.Step(-0.08f, -0.4f, patch));
        c = c.Mix(_road, 0.75f * _roads.Worn(at.X, at.Z));
        c = c.Mix(_rock[0], Noise.Step(0.9f, 0.78f, n.Y));
        c = c.Mix(_warm, 0.85f * Noise.Step(Lava + 3, Lava + 0.3f, at.Y)); // light of the lava on its banks
        return c.Shade(0.95f + 0.1f * Noise.At((int)at.X, (int)at.Z, 2));
    }

    internal override float LavaLevel => Lava;
    internal override float FarHaze => 0.42f; // the burning mountains have to stand out

    protected override Mesh? Flood(Ground ground) => ground.Flood(Lava, (x, z) =>
    {
        var flow = Noise.Layered(x / 13, z / 13, 71, 2) + 0.4f * (Noise.At((int)(x * 2), (int)(z * 2), 7) - 0.5f);
        return flow < -0.3f ? (_crust, 0.55f) : (_lava.Mix(_hot, Noise.Step(0, 0.6f, flow)), 0.9f);
    });

    protected override void Furnish(Scenery s)
    {
        PlaceCliffs(s);
        PlacePlant(s);
        PlaceCover(s);
        Strew(s);
    }

    /// <summary>The rim of the valley, and the crags that part the three ways.</summary>
    private static void PlaceCliffs(Scenery s)
    {
        void Crag(float x, float z, float radius, float height, int seed) => s.PlaceTwice($"crag{seed}", m => Rocks.Mountain(m, seed, radius, height, _rock, _ash, 0.78f), x, z, seed, reach: 9);
        Crag(147, 161, 26, 31, 9);
        Crag(382, 198, 18, 20, 12);
        Crag(38, 196, 26, 30, 8);
        s.PlaceTwice("organ", static m => Rocks.Columns(m, 1, _rock[1], _ash, fall: 0.55f), 256, 152, 0.3f, 6, sink: 4, reach: 9);
        s.PlaceTwice("organ", static m => Rocks.Columns(m, 1, _rock[1], _ash, fall: 0.55f), 287, 223, 0, 3.1f, sink: 1.5f, reach: 9); // hides each camp from who drives up from the other
        foreach (var x in new[] { 218, 294 }) s.Place("organ", static m => Rocks.Columns(m, 1, _rock[1], _ash, fall: 0.55f), x, Middle.Y, x, 4.6f, sink: 2, reach: 9); // hide one bridge from the other
        s.Place("fall", static m => Rocks.LavaFall(m, _cliff, _ash, _lava, _hot), 51, 256, MathF.PI / 2, reach: 9);
        s.Place("fall", static m => Rocks.LavaFall(m, _cliff, _ash, _lava, _hot), Ground.Size - 51, 256, -MathF.PI / 2, reach: 9);

        Scenery.Surround(10, 266, (x, z, i) =>
        {
            var (radius, height) = (39 + 9 * Noise.At(i, 11), 16 + 28 * Noise.At(i, 12));
            s.Place($"cliff{i}", m => Rocks.Layers(m, 40 + i, radius, height, 2 + i % 3, 0.36f, 0.4f, _cliff, _ash, 10), x, z, turn: i * 2.4f, sink: Bank(x, z), reach: 9);
        });
    }

    /// <summary>The drill tower on the island, the cooling towers beside the low road, and the camps.</summary>
    private void PlacePlant(Scenery s)
    {
        const float plinth = 9; // hides one camp from the other
        s.Place("plinth", static m => Rocks.Layers(m, 71, 14, plinth, 2, 0.2f, 0.2f, _cliff, _ash, 10), Middle.X, Middle.Y, reach: 6);
        s.Place("derrick", static m => Works.Derrick(m, _iron, _accent, 30), Middle.X, Middle.Y, 0.4f, sink: -plinth, reach: 4);
        void Tank(float x, float z) => s.PlaceTwice("tank", static m => Outpost.Tank(m, _shell, _accent), x, z, x);
        void Pipe(float x, float z, float turn) => s.PlaceTwice("pipe", static m => Works.Pipe(m, _shell, _accent), x, z, turn);
        void Box(float x, float z, float turn, bool isRed = false) => s.PlaceTwice(isRed ? "box1" : "box2", m => Outpost.Container(m, isRed ? 0xB4543A : 0x3D7F86), x, z, turn);
        void Wall(float x, float z, float turn) => s.PlaceTwice("wall" + (int)x % 3, m => Outpost.Wall(m, (int)x % 3, 7.6f, 0x8B7F86), x, z, turn);
        void Tower(float x, float z, float turn) => s.PlaceTwice("tower", static m => Outpost.Tower(m, _iron, _shell, _accent), x, z, turn);

        Tank(244, 238); Tank(239, 241); Pipe(272, 236, 1.2f); Box(238, 226, 0.5f, isRed: true);
        s.PlaceTwice("dome", static m => Outpost.Dome(m, _shell, _accent), 64, 150, 1.9f, reach: 3); Box(74, 138, 0.8f, isRed: true); // a lookout's hut on the way to the dam
        void Cooler(float x, float z, float scale) => s.PlaceTwice("cooler", static m => Works.Cooler(m, _shell, _accent, 0xA8848A), x, z, x, scale, reach: 4, solid: Works.CoolerBody);
        Cooler(454, 176, 1); Cooler(456, 204, 0.85f);
        Pipe(440, 142, 1.4f); Pipe(400, 176, 0.2f); Pipe(438, 226, 0); Box(404, 208, 0.3f); Box(397, 222, 1.4f, isRed: true);

        s.PlaceAtStarts(Places, "wreck", static m => Relics.Wreck(m, 0x7A4A3A), -26, 15, 0.9f);
        s.PlaceAtStarts(Places, "tent", static m => Relics.Tent(m, _shell, _accent), 22, 48, -0.4f);
        foreach (var ahead in new[] { 20, 40 }) s.PlaceAtStarts(Places, "beacon", static m => Works.Beacon(m, _accent), -12, ahead);

        // each side's base, with ways in from west and east
        s.PlaceTwice("pad", static m => Works.Pad(m, 0x6E646C, _accent), _base.X, _base.Y, sight: Scenery.Small);
        Wall(247, 118, 0.1f); Wall(256, 120, 0); Wall(265, 118, -0.1f); Wall(250, 82, 0); Wall(262, 82, 0);
        Tower(238, 84, 0.2f); Box(276, 86, 0.9f); Box(234, 116, 1.9f, isRed: true);
    }

    private static void PlaceCover(Scenery s)
    {
        void Basalt(float x, float z, float size) => s.PlaceTwice($"columns{(int)x % 3}", m => Rocks.Columns(m, (int)x % 3, _rock[1], _ash, 1, 3.4f), x, z, x, size, 0.4f, reach: 3);
        foreach (var (x, z, size) in new[] { (122f, 122f, 1.6f), (88f, 132f, 1.9f), (76f, 172f, 1.6f), (139f, 186f, 2f), (190f, 128f, 1.5f),
            (318f, 196f, 1.6f), (196f, 236f, 1.8f), (316f, 238f, 2f),
            (436f, 118f, 1.8f), (386f, 130f, 1.5f), (60f, 230f, 1.7f) })
            Basalt(x, z, size);
        foreach (var (x, z, size) in new[] { (138f, 104f, 2.8f), (110f, 160f, 2.4f), (200f, 112f, 3f), (222f, 140f, 2.4f), (290f, 138f, 2.8f),
            (318f, 118f, 2.6f), (352f, 132f, 3f), (364f, 154f, 2.2f), (420f, 170f, 2.6f), (101f, 238f, 2.2f), (89f, 218f, 2.2f),
            (264f, 206f, 2.8f), (420f, 240f, 2.4f), (64f, 124f, 3f), (458f, 132f, 3f) })
            s.PlaceTwice($"cover{(int)x % 4}", m => Rocks.Cover(m, (int)x % 4, _cliff, _ash), x, z, x, size);
        foreach (var (x, z, size) in new[] { (176f, 214f, 5f), (338f, 222f, 4.4f) })
            s.PlaceTwice("vent", m => Rocks.Vent(m, 3, _rock, _hot), x, z, x, size, reach: 1);
    }

    private void Strew(Scenery s)
    {
        float Dry(float x, float z) => s.Ground.Height(x, z) > Lava + 1 && !_roads.IsOn(x, z) && s.Ground.Normal(x, z).Y > 0.88f ? 1 : 0;
        s.Scatter(24, 420, (x, z) => Noise.Step(30, 14, River(x, z)) * Dry(x, z), (x, z, i) =>
            s.Place("crack" + i % 3, m => Rocks.Crack(m, i % 3, _lava), x, z, i, 0.7f + 0.6f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(21, 160, (x, z) => Dry(x, z) * (0.2f + Noise.Smooth(x / 30, z / 30, 24)), (x, z, i) =>
            s.Place("dead" + i % 3, m => Plants.Trunk(m, i % 3, 0x2E2930), x, z, i, 0.8f + 0.8f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(22, 270, (x, z) => Dry(x, z) * (0.35f + Noise.Smooth(x / 22, z / 22, 25)), (x, z, i) =>
            s.Place("rock" + i % 4, m => Rocks.Cover(m, i % 4, _rock, _ash), x, z, i, 0.4f + 0.6f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(23, 1500, (x, z) => Dry(x, z) * (0.3f + Noise.Smooth(x / 14, z / 14, 26)), (x, z, i) =>
            s.Place("cinder" + i % 2, m => Cinder(m, i % 2), x, z, i, 0.2f + 0.4f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));

        // before the camps the ground glows in its cracks, and grass that the heat has dried stands in patches
        s.ScatterAtStarts(Places, 25, 60, static (x, z) => Noise.Smooth(x / 16, z / 16, 27), (x, z, i) =>
            s.Place("crack" + i % 3, m => Rocks.Crack(m, i % 3, _lava), x, z, i, 0.5f + 0.5f * Noise.At(i, 9), sight: Scenery.Small));
        s.ScatterAtStarts(Places, 26, 240, static (x, z) => 0.15f + Noise.Smooth(x / 9, z / 9, 28), (x, z, i) =>
            s.Place("dry" + i % 3, m => Plants.Tuft(m, i % 3, i % 3 == 0 ? 0xA88C6C : 0x7C6660, 5, 0.6f, 0.4f), x, z, i, 0.8f + 0.8f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    private static void Cinder(MeshBuilder m, int seed)
    {
        m.Use(seed == 0 ? 0x3A343F : 0x8A7E85);
        m.Turned(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.6f, 0.5f));
    }

    /// <summary>Lamps that lead over the ramps, trees that the heat has killed, and supplies.</summary>
    internal override void Litter(Action<Func<Node>, float, float, float> put)
    {
        foreach (var (x, z) in new[] { (106f, 200f), (81f, 200f), (109f, 236f), (83f, 236f), (197.5f, 190f), (224.5f, 190f), (287.5f, 190f), (314.5f, 190f),
            (410f, 232f), (242f, 108f), (270f, 108f) }) put(Fallers.Lamp, x, z, 0);
        foreach (var (x, z) in new[] { (140f, 116f), (126f, 140f), (226f, 120f), (284f, 116f), (332f, 110f), (392f, 106f), (60f, 136f) }) put(Fallers.CharredTree, x, z, x * 7);
        foreach (var (x, z, degrees) in new[] { (246f, 228f, 10f), (247.4f, 227.4f, 40f), (268f, 88f, 20f), (412f, 200f, 60f), (413.4f, 201f, 15f),
            (430f, 214f, 0f) }) put(Breakables.Box, x, z, degrees);
        foreach (var (x, z) in new[] { (262f, 240f), (263.2f, 240.6f), (244f, 90f), (406f, 190f), (434f, 190f), (435f, 191f) }) put(Breakables.Barrel, x, z, 0);
        foreach (var (x, z, degrees) in new[] { (88f, 214f, 0f), (96f, 228f, 0f), (214f, 204f, 0f), (298f, 204f, 0f), (240f, 100f, 90f),
            (272f, 100f, 90f), (424f, 180f, 5f) }) put(Breakables.Sandbags, x, z, degrees);
    }

    protected override void Backdrop(MeshBuilder m)
    {
        Plain(m, 8, _basalt);
        Horizon(m, 18, 430, 320, 6, i =>
            Rocks.Mountain(m, i, 90 + 60 * Noise.At(i, 5), 50 + 90 * Noise.At(i, 3) * Noise.At(i, 4), _rock, _ash, 0.85f, 9));
        // both sides look at a burning mountain: the great one in the north, its broken brother in the south
        m.At(Matrix4x4.CreateScale(1.12f) * Matrix4x4.CreateTranslation(40, 0, 760), () => Crater(m, 1));
        m.At(Matrix4x4.CreateScale(0.9f, 0.72f, 0.9f) * Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(50, 0, -700), () => Crater(m, 2));
    }

    /// <summary>A mountain with a burning crater, streams down its flank and a plume.</summary>
    private static void Crater(MeshBuilder m, int seed)
    {
        const int sides = 26;
        float[] heights = [0, 50, 105, 160, 188], radii = [400, 250, 150, 84, 58];
        for (var k = 0; k + 1 < heights.Length; k++)
        {
            var (low, high) = (Ring(heights[k], radii[k], k), Ring(heights[k + 1], radii[k + 1], k + 1));
            for (var i = 0; i < sides; i++)
            {
                var isStream = i is 12 or 16 && k > 0 || i == 14 && k > 1;
                m.Use(isStream ? _lava : _rock[(i + k) % 3], 1);
                m.Glow = isStream ? 0.8f : 0;
                m.Quad(low[(i + 1) % sides], low[i], high[i], high[(i + 1) % sides]);
            }
        }
        m.Shine(_hot, 0.9f);
        var rim = Ring(185, 56, 4);
        for (var i = 1; i + 1 < sides; i++) m.Triangle(rim[0], rim[i + 1], rim[i]);
        const int puffs = 13;
        for (var i = 0; i < puffs; i++) // the plume: dark, and lit from below by the crater
        {
            var (t, start) = (i / (puffs - 1f), m.Corners.Count);
            var size = 44 + 95 * t * (1.3f - t);
            m.Use(((Color)0x1A1218).Mix(0x3A2C3C, t), 1);
            m.Ball(new(16 + t * t * 250 + 22 * MathF.Sin(i * 2), 205 + t * 250, 24 * MathF.Cos(i * 3)), new(size, size * 0.8f, size), 1, way => 0.86f + 0.28f * Noise.At((int)(way.X * 9), (int)(way.Y * 9), i));
            m.Repaint(start, corner => corner.Normal.Y < -0.2f ? ((Color)0xB8502A).Mix(0x140E14, MathF.Min(1, t * 2.5f)) : null);
        }

        Vector3[] Ring(float y, float radius, int ring) => [.. Enumerable.Range(0, sides).Select(i =>
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / sides);
            var r = radius * (0.9f + 0.2f * Noise.At(i, ring, seed - 1));
            return new Vector3(sine * r, y, cosine * r);
        })];
    }
}
