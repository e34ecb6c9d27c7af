namespace Fenwaith.Content;

/// <summary>
/// A research station that the ice has broken. Both sides see the same land, mirrored from west to east. In the north a shelf of ice
/// leads along under the cliff, in the middle the way lies open between houses, in the south a frozen river carries who is quick.
/// </summary>
[LandOf("Scene003_Arctic")]
public sealed class Arctic : Land
{
    private static readonly Color _snow = 0xF1F5FA, _drift = 0xD6E4F2, _packed = 0xBFD3E8, _track = 0xA4B9D0;
    private static readonly Color[] _ice = [0x8CC9DC, 0xA9DBE8, 0x74B4CE], _rock = [0x66768C, 0x768799, 0x5B6A80];
    private static readonly Color _shell = 0xF3F1EC, _accent = 0xF0763A;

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
        Dust = 0xF4F8FC,
        Rim = 0.5f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(68, 206), new(444, 206)), (new(68, 318), new(444, 318))],
        [
            new(256, 256), new(120, 262), new(392, 262), // most ways cross the middle anyway
            new(256, 364), new(190, 364), new(322, 364), new(146, 356), new(366, 356),
            new(256, 92), new(206, 120), new(306, 120), new(140, 130), new(372, 130),
        ])
    {
        Flags = (_flag, new(Ground.Size - _flag.X, _flag.Y)),
        Pads = [new(110, 84), new(402, 84), new(256, 348)],
        PadColor = 0x8FA6B8,
    };

    protected override Specks? Specks => new(0xFFFFFF, 0.8f, 1.4f);

    /// <summary>Heights of the river's ice, of the land, and of the shelf and the hills above that.</summary>
    private const float Lake = 2.2f, Shore = 5.5f, Shelf = 7, Mound = 4.5f;

    private static readonly Vector2 _flag = new(122, 262), _mound = new(176, 192);
    protected override float IceLevel => Lake;

    /// <summary>Tracks of the western half: through the middle, up to the shelf, and down to the river.</summary>
    private static readonly Roads _tracks = new(Halves.WestAndEast,
        new(6, new Vector2(56, 206), _flag, new(188, 242), new(214, 238), new(256, 256)),
        new(6, new Vector2(56, 318), _flag),
        new(6, new Vector2(60, 324), new(112, 362), new(170, 366), new(256, 362)),
        new(6, new Vector2(60, 204), new(98, 152), new(146, 132), new(206, 106), new(256, 94)),
        new(6, new Vector2(256, 256), new(256, 364)));

    /// <summary>Woods of the western half.</summary>
    private static readonly (Vector2 At, float Radius)[] _woods =
    [
        (new(132, 196), 17), (new(150, 316), 17), (new(56, 262), 12), (new(206, 204), 9), (new(44, 120), 20), (new(150, 64), 24),
        (new(206, 52), 20), (new(92, 46), 22), (new(256, 50), 14), (new(58, 394), 24), (new(116, 410), 24), (new(204, 302), 8),
    ];

    public override Halves Halves => Halves.WestAndEast;

    private static float Wood(float x, float z) => _woods.Max(wood => Noise.Step(wood.Radius, wood.Radius * 0.75f, Vector2.Distance(wood.At, new(OwnSide(x), z))));

    /// <summary>1 on the river's ice, 0 beyond its banks. In the middle it widens to a lake.</summary>
    private static float River(float x, float z)
    {
        float lake = Noise.Step(90, 20, MathF.Abs(x - Middle.X)), middle = 132 - 12 * lake + 7 * MathF.Sin(OwnSide(x) / 24);
        return Noise.Step(30 + 20 * lake, 15 + 18 * lake, MathF.Abs(z - middle));
    }

    /// <summary>The shelf breaks off towards the middle; ramps lead up at both its ends and in front of the cliff.</summary>
    private static float OnShelf(float x, float z) => Noise.Step(104, 152, OwnSide(x)) * Noise.Step(MathF.Abs(x - Middle.X) <= 16 ? 284 : 323.9f, 328.1f, z);

    protected override float Height(float x, float z)
    {
        float hills = 3 * Noise.Layered(x / 66, z / 66, 31) + 0.35f * Noise.Smooth(x / 14, z / 14, 32);
        float calm = Noise.Step(18, 60, MathF.Min(Vector2.Distance(_flag, new(OwnSide(x), z)), Vector2.Distance(Middle, new(x, z))));
        float land = Shore + hills * (0.1f + 0.9f * calm) + Shelf * OnShelf(x, z) + Mound * Noise.Step(34, 12, Vector2.Distance(_mound, new(OwnSide(x), z)));
        return float.Lerp(float.Lerp(land, Lake - 1, River(x, z)), 9, Edge(x, z)) + Bank(x, z);
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        float patch = Noise.Layered(at.X / 34, at.Z / 34, 41, 2), chance = Noise.At((int)at.X, (int)at.Z, 2);
        if (at.Y < Lake) return _ice[1];
        var c = _snow.Mix(_drift, Noise.Step(-0.2f, 0.5f, patch)).Mix(_packed, Noise.Step(0.35f, 0.8f, patch));
        c = c.Mix(_track, 0.7f * _tracks.Worn(at.X, at.Z)).Mix(0xB4D2E4, Noise.Step(Lake + 1.4f, Lake, at.Y));
        return c.Mix(_ice[(int)(chance * 2.99f)], Noise.Step(0.9f, 0.78f, n.Y)).Shade(0.985f + 0.03f * chance);
    }

    protected override Mesh? Flood(Ground ground) => ground.Flood(Lake, (x, z) =>
    {
        float crack = MathF.Abs(Noise.Smooth(x / 19, z / 11, 35));
        return (((Color)0x9FD2E2).Mix(0xCBE8F0, Noise.At((int)(x / 4), (int)(z / 4), 6) * 0.6f).Mix(_snow, 0.8f * Noise.Step(0.09f, 0.03f, crack)), 0);
    });

    protected override void Furnish(Scenery s)
    {
        // the cliff, and on it what is left of the old station
        const float CliffHeight = 52;
        Ice(256, 436, 40, CliffHeight, 1, 3, rough: 0.28f);
        Ice(208, 442, 30, 36, 2, 2);
        Ice(306, 444, 32, 41, 3, 2);
        Ice(168, 458, 26, 22, 4, 1);
        Ice(346, 460, 26, 26, 5, 1);
        foreach (float x in new[] { 138, Ground.Size - 138 })
            Ice(x, 326, 12, 13, x < Middle.X ? 6 : 7, 1, rough: 0.25f); // they close the shelf's edge where it runs out
        foreach (float x in new[] { 153, Ground.Size - 153 })
            Ice(x, 328, 9, 11, x < Middle.X ? 14 : 15, 1, rough: 0.25f); // who fell off the edge here was caught between it and the peak
        foreach (var (x, z, size) in new[] { (228f, 404f, 7f), (234f, 398f, 4.4f), (286f, 406f, 8f), (180f, 420f, 7f), (330f, 420f, 7.6f), (322f, 414f, 4.6f) })
            Spire(x, z, size);
        s.Place("lost station", Icebound.Station, 256, 419, 0.05f, 1.4f, sink: -CliffHeight + 0.6f, reach: 5);
        s.Place("fallen", Icebound.Fallen, 284, 372, 0.7f, reach: 3);
        s.Place("fallen", Icebound.Fallen, 224, 380, 2.3f, 0.9f, reach: 3);

        // blocks that came down with it: no camp sees the other past them
        foreach (float x in new[] { 206, Ground.Size - 206 }) Ice(x, 258, 10, 12, x < Middle.X ? 8 : 9, 2, rough: 0.3f);
        foreach (float x in new[] { 236, Ground.Size - 236 }) Ice(x, 213, 7, 9, x < Middle.X ? 10 : 11, 1, rough: 0.3f);
        foreach (float x in new[] { 188, Ground.Size - 188 }) Ice(x, 229, 8, 10, x < Middle.X ? 12 : 13, 1, rough: 0.3f);

        // the ship in the ice
        s.Place("ship", Icebound.ShipHull, 250, 122, 1.2f, reach: 5);
        s.Place("ship house", Icebound.ShipHouse, 250, 122, 1.2f, reach: 4);

        foreach (var (x, z, turn) in new[] { (234f, 124f, -1.4f), (262f, 136f, 0.3f) })
            s.Place("floes", m => Icebound.Floes(m, 1, _ice[1], 0xE6F6FA), x, z, turn, 1.2f, OnIce(x, z));

        // the new station in the middle
        s.Place("pad", Icebound.LandingPad, Middle.X, Middle.Y, 0.3f, sight: 400);
        s.PlaceTwice("crawler", Icebound.Crawler, 232, 274, 2.2f, reach: 3);
        s.PlaceTwice("crawler", Icebound.Crawler, 168, 240, 0.5f, 0.95f, reach: 3);
        s.PlaceTwice("dome", m => Outpost.Dome(m, _shell, _accent), 214, 282, 2.6f, 1.2f, reach: 3);
        s.PlaceTwice("dome", m => Outpost.Dome(m, _shell, _accent), 201, 272, 2.2f, 0.9f, reach: 3);
        s.PlaceTwice("hall", Icebound.Hall, 214, 212, 0.35f, reach: 4);
        s.PlaceTwice("dish", Icebound.Dish, 176, 192, 0.5f, 1.5f, reach: 3);
        s.PlaceTwice("box1", m => Outpost.Container(m, 0x2F6F9F), 222, 236, 0.5f);
        s.PlaceTwice("box2", m => Outpost.Container(m, _accent), 224.4f, 233.6f, 0.5f); // side by side: no car gets caught between them
        s.PlaceTwice("tank", m => Outpost.Tank(m, _shell, _accent), 198.5f, 226); // from the ice to the hall: nobody gets caught between them
        s.PlaceTwice("tank", m => Outpost.Tank(m, _shell, _accent), 203, 221.5f, 1, 1.1f);
        s.Place("tower", m => Outpost.Tower(m, 0x5B6472, _shell, _accent), 240, 291, 0.5f, 1.3f); // against the ice: nobody gets caught between them
        s.PlaceTwice("box2", m => Outpost.Container(m, _accent), 96, 236, 1.4f);
        s.PlaceTwice("box1", m => Outpost.Container(m, 0x2F6F9F), 142, 296, 1.2f);

        foreach (var (x, z, turn, length) in new[]
        {
            (244f, 229f, 0.2f, 7f), (178f, 262f, 1.4f, 10f), (152f, 240f, 1.57f, 7f), (232f, 300f, -0.3f, 7f), (106f, 288f, 0.5f, 10f),
            (100f, 216f, -0.4f, 10f), (166f, 350f, 1.3f, 7f), (130f, 352f, 0.9f, 7f)
        })
            s.PlaceTwice($"snow{(int)x % 2} {length}", m => Icebound.SnowWall(m, (int)x % 2, length), x, z, turn);
        foreach (var (x, z, size) in new[]
        {
            (150f, 122f, 3.4f), (153f, 124f, 2.2f), (112f, 140f, 3f), (186f, 140f, 3.6f), (206f, 96f, 3f), (209f, 98f, 2f), (226f, 148f, 2.6f),
            (88f, 116f, 2.6f), (238f, 327f, 5.6f), (239f, 319f, 4.8f), (239f, 311f, 4.4f), (239f, 304f, 3.8f), (239f, 295.5f, 4.6f),
            (208f, 352f, 3.4f), (188f, 372f, 3.6f), (191f, 374f, 2.4f), (150f, 372f, 2.6f), (178f, 310f, 3f)
        })
            s.PlaceTwice("ice" + (int)x % 4, m => Icebound.Spire(m, (int)x % 4, _ice, 0xE6F6FA), x, z, x, size, OnIce(x, z), reach: 0.5f);
        foreach (var (x, z, size) in new[]
        {
            (162f, 214f, 3.4f), (232f, 184f, 3f), (140f, 166f, 3.4f), (112f, 316f, 3f), (86f, 344f, 3.4f), (250f, 196f, 2.6f), (96f, 180f, 3f)
        })
            s.PlaceTwice("cover" + (int)x % 4, m => Rocks.Cover(m, (int)x % 4, _rock, _snow, _snow), x, z, x, size);

        foreach (var (x, z, size, kind) in new[]
        {
            (134f, 168f, 0.62f, 1), (196f, 168f, 0.45f, 3), (152f, 312f, 0.55f, 5), (40f, 256f, 0.5f, 2), (46f, 152f, 0.55f, 4)
        })
            s.PlaceTwice($"peak{kind}", m => Peak(m, kind), x, z, x, size, reach: 9);

        s.PlaceAtStarts(Places, "crawler", Icebound.Crawler, 18, 38, -0.7f);
        s.PlaceAtStarts(Places, "tent", static m => Relics.Tent(m, 0xE9E4DA, _accent), 25, 26, 0.4f);
        Rim(s);
        Grow(s);

        void Spire(float x, float z, float size) =>
            s.Place("ice" + (int)x % 4, m => Icebound.Spire(m, (int)x % 4, _ice, 0xE6F6FA), x, z, x, size, OnIce(x, z), reach: 0.5f);

        // things on the river stand on its ice, not on its bed
        float OnIce(float x, float z) => MathF.Min(0, s.Ground.Height(x, z) - Lake);

        void Ice(float x, float z, float radius, float height, int seed, int layers, float rough = 0.55f) =>
            s.Place($"ice cliff{seed}", m => Rocks.Layers(m, seed + 30, radius, height, layers, 0.26f, rough, _ice, _snow, 10, 0xDDF1F8), x, z, reach: 9);
    }

    /// <summary>Mountains all around.</summary>
    private static void Rim(Scenery s)
    {
        Scenery.Surround(10, 254, (x, z, i) =>
        {
            int kind = i % 7;
            s.Place($"peak{kind}", m => Peak(m, kind), x, z, i * 2.4f, 0.9f + 0.3f * Noise.At(i, 11), Bank(x, z), reach: 9);
        });
    }

    private static void Peak(MeshBuilder m, int kind) => Rocks.Mountain(m, kind + 1, 32, 20 + 5 * kind, _rock, _snow, sides: 9);

    private void Grow(Scenery s)
    {
        float Free(float x, float z) => _tracks.IsOn(x, z, beside: 1) || River(x, z) > 0.05f || OnShelf(x, z) is > 0.02f and < 0.98f || IsBusy(x, z) ? 0 : 1;
        s.Scatter(11, 4200, (x, z) => Free(x, z) * (Wood(x, z) + 0.02f), (x, z, i) =>
            s.Place("fir" + i % 3, m => Plants.Fir(m, i % 3, 0x47776F, 0xEFF5FA), x, z, i, 1 + 0.9f * Noise.At(i, 9), solid: Plants.Stem), apart: 7);
        s.Scatter(14, 1300, (x, z) => (River(x, z) < 0.05f && !_tracks.IsOn(x, z) && !IsBusy(x, z) ? 1 : 0) * (0.3f + Noise.Smooth(x / 20, z / 20, 17)), (x, z, i) =>
            s.Place("ridge" + i % 2, m => Ridge(m, i % 2), x, z, 2.2f + 0.5f * Noise.At(i, 8), 0.7f + 1.3f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(13, 1500, (x, z) => IsBusy(x, z) ? 0 : 0.25f + Noise.Smooth(x / 14, z / 14, 16), (x, z, i) =>
            s.Place("clump" + i % 2, m => Clump(m, i % 2), x, z, i, 0.25f + 0.5f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
        s.ScatterAtStarts(Places, 15, 240, static (x, z) => 0.1f + Noise.Smooth(x / 9, z / 9, 18), (x, z, i) => // grass that sticks out of the snow
            s.Place("grass" + i % 3, m => Plants.Tuft(m, i % 3, i % 3 == 0 ? 0xB9B48F : 0x8FA394, 5, 0.5f, 0.36f), x, z, i, 0.8f + 0.8f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    /// <summary>Where vehicles begin and fight for flags, and the open place in the middle.</summary>
    private bool IsBusy(float x, float z) => Places.IsKeptFree(x, z) || Vector2.Distance(Middle, new(x, z)) < 40;

    /// <summary>Supplies of the station.</summary>
    internal override void Litter(Action<Func<Node>, float, float, float> put)
    {
        put(Curiosities.Bell, 232, 148, 30);
        put(Breakables.Box, 220, 240, 10);
        put(Breakables.Box, 221.4f, 241, 35);
        put(Breakables.Box, 230, 262, 60);
        put(Breakables.Box, 136, 296, 60);
        put(Breakables.Barrel, 200, 226, 0);
        put(Breakables.Barrel, 201.2f, 226.8f, 0);
        put(Breakables.Barrel, 232, 136, 0);
        put(Breakables.Barrel, 216, 366, 0);
        put(Breakables.Sandbags, 236, 252, 90);
        put(Breakables.Sandbags, 236, 255.4f, 84);
        put(Breakables.Sandbags, 186, 340, 90);
        put(Breakables.Sandbags, 132, 244, 20);
        for (var i = 0; i < 8; i++) Ring(_flag, 15, 8, i);
        for (var i = 3; i < 6; i++) Ring(Middle, 17, 6, i); // the western half; the twins close the circle
        foreach (var (x, z) in new[] { (92f, 226f), (110f, 238f), (148f, 270f), (88f, 300f), (160f, 296f), (74f, 178f), (126f, 226f), (172f, 226f) }) put(Fallers.YoungFir, x, z, x * 7);
        for (var i = 0; i < 4; i++) put(Fallers.Fence, 166, 276 + i * 3.1f, 90);

        void Ring(Vector2 middle, float radius, int count, int number)
        {
            var (sine, cosine) = MathF.SinCos((number + 0.5f) * MathF.Tau / count);
            put(Breakables.Beacon, middle.X + radius * sine, middle.Y + radius * cosine, 0);
        }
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
        Horizon(m, 22, 430, 420, 6, i =>
            Rocks.Mountain(m, i, 100 + 70 * Noise.At(i, 5), 80 + 150 * Noise.At(i, 3) * Noise.At(i, 4), _rock, _snow, 0.6f, 9));
    }
}
