namespace Fenwaith.Content;

[MapScene("Scene001_Desert")]
public sealed class Desert : MapDesign
{
    private static readonly Color _sand = 0xE6BD83, _pale = 0xF0CF9C, _dark = 0xCB9558, _track = 0xC88F58;
    private static readonly Color[] _rock = [0xC9754A, 0xB5603D, 0xD88C5A];
    private static readonly Color _cap = 0xE6AE74;

    /// <summary>Colour of the tops of low rocks, dark enough to stand out against the sand.</summary>
    private static readonly Color _top = _cap.Mix(_rock[0], 0.5f);

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.72f, 0.62f, -0.25f),
        Sun = 0xFFE9C4,
        SunPower = 0.92f,
        AmbientUp = 0xB9CDEB,
        AmbientDown = 0xC98F66,
        AmbientPower = 0.5f,
        Horizon = 0xF7DCB4,
        Middle = 0xBBD4DF,
        Zenith = 0x3A7FC2,
        SunGlow = 0x6A4A2C,
        FogReach = 520,
        Shadow = 0x3A2A44,
        Dust = 0xE2C292,
    };

    public override BattlePlaces Places { get; } = new(
        // the teams face each other diagonally, so that nothing stands right in front of the players
        [(new(116, 76), new(396, 436)), (new(84, 436), new(428, 76))],
        [
            new(256, 190), new(256, 322), new(214, 262), new(298, 250), new(64, 190), new(448, 322), new(104, 200), new(408, 312),
            new(66, 262), new(446, 250), new(62, 340), new(450, 172), new(250, 72), new(262, 440), new(332, 128), new(180, 384),
        ])
    {
        Flags = (_flag, new(Ground.Size - _flag.X, Ground.Size - _flag.Y)),
        TeleportPads = [new(50, 300), new(462, 212)],
        PadColor = 0x9A7A5C,
    };

    protected override Deposits Deposits { get; } = new()
    {
        Wind = new(-0.6f, 0.8f),
        Dust = _pale,
        Things =
        [
            ("mesa", _rock[1], _top), ("cover", _rock[0], _top), ("wall", 0xC8925E, 0xE0B078),
            ("box", null, _cap), ("tank", null, _cap), ("tent", null, _cap), ("wreck", null, _cap),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x6A5440)],
        Grass = [0xB9A45A, 0x93954F, 0xA89A55],
        GrassAmount = 0.35f,
    };

    /// <summary>Centre of the flat-topped hill in the southern half that overlooks the middle of the map.</summary>
    private static readonly Vector2 _mound = new(332, 128);

    /// <summary>Centre of the flat-topped hill beside the western route, which overlooks the outpost.</summary>
    private static readonly Vector2 _lookout = new(104, 200);

    private static readonly Vector2 _flag = new(74, 256);

    /// <summary>
    /// Tracks of the southern half, from the camps to the outpost and along the border. The northern half has the same tracks, rotated by
    /// 180 degrees.
    /// </summary>
    private static readonly Roads _tracks = new(MapSymmetry.HalfTurn,
        new(6, new Vector2(100, 56), new(116, 76), new(160, 132), new(212, 152), new(262, 150)),
        new(6, new Vector2(444, 60), new(428, 76), new(380, 118), new(344, 118), new(290, 146)),
        new(6, new Vector2(116, 76), new(74, 96), new(62, 170), new(66, 256)),
        new(5, new Vector2(62, 178), _lookout, new(142, 190), new(206, 180)),
        new(6, new Vector2(428, 76), new(456, 120), new(446, 200), new(446, 256)));

    public override MapSymmetry Symmetry => MapSymmetry.HalfTurn;

    protected override float Height(float x, float z)
    {
        var dunes = 2.6f * Noise.Layered(x / 74, z / 74, 3) + 0.5f * Noise.Smooth(x / 17, z / 17, 8);
        var arena = 1 - 0.75f * Noise.SmoothStep(110, 40, Vector2.Distance(new(x, z), Middle));
        var fromFlag = MathF.Min(Vector2.Distance(_flag, new(x, z)),
            Vector2.Distance(_flag, new(Ground.Size - x, Ground.Size - z)));
        var afar = Noise.SmoothStep(14, 40, fromFlag); // flags stand on level ground
        var bed = 2.4f * Noise.SmoothStep(15, 4, DistanceToRiverbed(x, z));
        var land = 4 + (dunes * arena - bed) * afar + MoundHeight(x, z)
            + MoundHeight(Ground.Size - x, Ground.Size - z);
        return float.Lerp(land, 7, EdgeMask(x, z)) + BorderRise(x, z);
    }

    private static float MoundHeight(float x, float z)
    {
        var at = new Vector2(x, z);
        return 7.5f * Noise.SmoothStep(52, 20, Vector2.Distance(at, _mound))
            + 6 * Noise.SmoothStep(37, 12, Vector2.Distance(at, _lookout));
    }

    /// <summary>Returns the distance in metres from the dry river that crosses the middle of the map.</summary>
    private static float DistanceToRiverbed(float x, float z) => MathF.Abs(z - Middle.Y - 9 * MathF.Sin((x - Middle.X) / 34));

    private static float Track(float x, float z) => MathF.Abs(x - Middle.X - 16 * MathF.Sin((z - Middle.Y) / 46));

    protected override Color GetGroundColor(Vector3 at, Vector3 n)
    {
        var patch = Noise.Layered(at.X / 38, at.Z / 38, 21, 2);
        var c = patch > 0.25f
            ? _sand.Mix(_pale, Noise.SmoothStep(0.25f, 0.6f, patch))
            : _sand.Mix(_dark, 0.55f * Noise.SmoothStep(0.1f, -0.6f, patch));
        var worn = MathF.Max(
            Noise.SmoothStep(6, 2.5f, Track(at.X, at.Z)), _tracks.GetWear(at.X, at.Z));
        c = c.Mix(_track, 0.6f * worn);
        c = c.Mix(_pale, 0.55f * Noise.SmoothStep(9, 4, DistanceToRiverbed(at.X, at.Z)));
        c = c.Mix(_rock[0], Noise.SmoothStep(0.92f, 0.8f, n.Y));
        return c.Shade(0.97f + 0.06f * Noise.At((int)at.X, (int)at.Z, 2));
    }

    protected override void PlaceScenery(Scenery s)
    {
        PlaceMesas(s);
        PlaceOutposts(s);
        PlaceBorderWays(s);
        PlaceCamps(s);
        PlaceCover(s);
        s.PlaceBeside("wall", "spare wheel", SmallProps.SpareWheel, new(1.6f, 0.31f));
        s.PlaceBeside("tent", "fireplace", SmallProps.Fireplace, new(-4.4f, 0.4f), share: 1);
        PlacePlants(s);
        AddRuts(s);
    }

    /// <summary>Places the large rocks around the valley and between its routes.</summary>
    private static void PlaceMesas(Scenery s)
    {
        MesaTwice(186, 236, 19, 27, 1);
        MesaTwice(170, 214, 12, 15, 2, 3);
        MesaTwice(180, 216, 5, 8, 61, 2); // closes the gap between the previous two rocks
        MesaTwice(352, 214, 14, 22, 4, 4);
        MesaTwice(110, 140, 26, 26, 10);
        MesaTwice(404, 150, 26, 30, 11, 5);
        MesaTwice(214, 106, 20, 17, 12, 3);
        MesaTwice(300, 102, 17, 36, 5, 5);
        MesaTwice(134, 246, 20, 17, 14, 3);

        Mesa(256, 256, 13, 46, 16, 6); // this needle in the middle is visible from everywhere, and hides the teams from each other
        MesaTwice(275.4f, 244, 10, 15, 17, 2); // this rock and the next touch the needle, because tanks got stuck in the gaps
        MesaTwice(240, 246.5f, 9, 12, 18, 2);

        // rocks along the rim of the valley
        Scenery.PlaceAllAround(10, 252,
            (x, z, i) => Mesa(x, z, 26 + 6 * Noise.At(i, 11), 18 + 22 * Noise.At(i, 12), 20 + i, 2 + i % 3));
        MesaTwice(81, 21, 13, 16, 123, 2); // this rock and the next close gaps in the rim that are too narrow to turn in
        Mesa(493, 433, 10, 13, 60, 2);

        void Mesa(float x, float z, float radius, float height, int seed, int layers) =>
            s.Place($"mesa{seed}", Recipe(radius, height, seed, layers, sides: 11), x, z,
                sink: BorderRise(x, z), reach: 9);

        void MesaTwice(float x, float z, float radius, float height, int seed, int layers = 4) =>
            s.PlaceInBothHalves($"mesa{seed}", Recipe(radius, height, seed, layers, sides: 9), x, z, reach: 9);

        static Action<MeshBuilder> Recipe(float radius, float height, int seed, int layers, int sides) =>
            m => Rocks.Layers(m, seed, radius, height, layers, 0.34f, 0.42f, _rock, _cap, sides);
    }

    /// <summary>Places one outpost on either side of the middle.</summary>
    private static void PlaceOutposts(Scenery s)
    {
        s.PlaceInBothHalves("tower", Tower, 226, 226, 0.3f);
        s.PlaceInBothHalves("tank", Tank, 216, 206);
        s.PlaceInBothHalves("tank", Tank, 211.4f, 208.6f, 1, 0.9f);
        s.PlaceInBothHalves("box1", BlueBox, 229, 204, 1.2f);
        s.PlaceInBothHalves("box2", RedBox, 292, 196, 0.35f);
        s.PlaceInBothHalves("box1", BlueBox, 296.5f, 193.5f, 0.55f);
        for (var i = 0; i < 4; i++) // far enough from the rock for the widest vehicle to pass
            s.PlaceInBothHalves("wall", Wall, 290 + i * 9, 222 - i * 3.5f, 0.35f + 0.06f * i);
        for (var i = 0; i < 2; i++) s.PlaceInBothHalves("wall", Wall, 236 - i * 9, 190 - i * 2, -0.2f);
    }

    /// <summary>Places props on the routes along the border: the ribs of a giant skeleton, and a convoy that never arrived.</summary>
    private static void PlaceBorderWays(Scenery s)
    {
        for (var i = 0; i < 4; i++) // the ribs are far enough apart for vehicles to leave between them
            foreach (var side in new[] { -1, 1 })
            {
                var size = 1.02f - 0.06f * MathF.Abs(i - 1.6f);
                s.PlaceInBothHalves("rib" + side, m => Relics.Rib(m, side), 62 + 0.6f * i, 126 + i * 8, 0.12f, size,
                    lean: 0.1f, reach: 1, solid: m => Relics.RibCollider(m, side));
            }
        s.PlaceInBothHalves("wreck", Wreck, 76, 318, 0.4f);
        s.PlaceInBothHalves("box1", BlueBox, 54, 326, 0.2f);
        s.PlaceInBothHalves("box2", RedBox, 74, 342, 1.1f);
        s.PlaceInBothHalves("wreck", Wreck, 56, 358, 2.9f);
        s.PlaceInBothHalves("wall", Wall, 112, 210, -0.9f); // a wall on the hill beside the western route
        s.PlaceInBothHalves("wall", Wall, 114, 188, 1.3f);
    }

    /// <summary>Places the camps at the starting points.</summary>
    private void PlaceCamps(Scenery s)
    {
        s.PlaceAtStarts(Places, "tower", Tower, -27, 22);
        s.PlaceAtStarts(Places, "tent", static m => Relics.Tent(m, 0xD8C39A, 0xD9603B), -24, 9, 0.5f);
        // this container touches a rock beside one of the camps
        s.PlaceAtStarts(Places, "box1", BlueBox, -35, 14, 1.1f);
        s.PlaceAtStarts(Places, "tank", Tank, 30, 17);
        s.PlaceAtStarts(Places, "wall", Wall, 24, 29, 0.2f);
        s.PlaceAtStarts(Places, "wreck", Wreck, 15, 52, 2.2f);
        s.PlaceAtStarts(Places, "dead", DeadTree, -22, 33, scale: 1.4f);
    }

    /// <summary>Adds ruts from the camps to the outposts.</summary>
    private static void AddRuts(Scenery s)
    {
        Press(new(84, 46), new(106, 62), new(138, 98), new(156, 115), new(182, 140), new(204, 152), new(236, 150));
        Press(new(460, 50), new(438, 64), new(404, 98), new(376, 120), new(344, 120));

        void Press(params Vector2[] way) => s.AddRuts(apart: 2.4f, width: 0.5f, way);
    }

    private static void PlaceCover(Scenery s)
    {
        (float X, float Z, float Size)[] rocks =
        [
            (236, 178, 3.2f), (239, 180.5f, 2), (277, 183, 2.8f), (274.5f, 185, 1.7f), (251, 206, 2.6f), (286, 158, 3.4f),
            (229, 160, 2.4f), (330, 128, 3), (318, 140, 2.2f), (82, 176, 2.8f), (46, 202, 3), (452, 172, 3),
            (150, 120, 3.2f), (170, 292, 2.6f), (250, 82, 3.2f), (258, 62, 2.6f),
        ];
        foreach (var (x, z, size) in rocks)
            s.PlaceInBothHalves("cover" + (int)x % 4, m => Rocks.CoverRock(m, (int)x % 4, _rock, _top),
                x, z, x, size);
        s.PlaceInBothHalves("dead", DeadTree, 238, 172, 1, 1.3f, solid: Plants.TrunkCollider);
        s.PlaceInBothHalves("dead", DeadTree, 289, 176, 3, 1.1f, solid: Plants.TrunkCollider);
    }

    private void PlacePlants(Scenery s)
    {
        s.Scatter(1, 190, (x, z) => Free(x, z) * (0.35f + Noise.Smooth(x / 30, z / 30, 4)), (x, z, i) =>
            s.Place("cactus" + i % 3, m => Plants.Cactus(m, i % 3), x, z, i, 0.8f + 0.6f * Noise.At(i, 9),
                sight: Scenery.Small));
        s.Scatter(2, 420, (x, z) => Free(x, z) * (0.3f + Noise.Smooth(x / 24, z / 24, 5)), (x, z, i) =>
        {
            var size = 0.4f + 0.5f * MathF.Pow(Noise.At(i, 9), 3); // small, because shells and vehicles pass through these boulders
            s.Place("boulder" + i % 4, m => Rocks.Boulder(m, i % 4, _rock[i % 2], 0xDE9C68), x, z, i, size, 0.2f,
                sight: Scenery.Small);
        });
        s.Scatter(3, 1500, (x, z) => Free(x, z) * (0.3f + Noise.Smooth(x / 18, z / 18, 6)), (x, z, i) =>
            Tuft(x, z, i, 0.8f + 0.8f * Noise.At(i, 9)));
        s.ScatterAtStarts(Places, 5, 240,
            (x, z) => _tracks.IsOn(x, z, beside: -2) ? 0 : 0.15f + Noise.Smooth(x / 9, z / 9, 9),
            (x, z, i) => Tuft(x, z, i, 0.9f + 0.9f * Noise.At(i, 9)));
        s.Scatter(4, 1900, (x, z) => 0.5f + Noise.Smooth(x / 12, z / 12, 7), (x, z, i) =>
        {
            var size = 0.16f + 0.3f * Noise.At(i, 9) * Noise.At(i, 8);
            s.Place("pebble" + i % 3, m => Pebble(m, i % 3), x, z, i, size, reach: 0.4f, sight: Scenery.Tiny);
        });

        float Free(float x, float z) =>
            Track(x, z) < 9 || _tracks.IsOn(x, z) || Places.IsKeptFree(x, z) ? 0 : 1;

        void Tuft(float x, float z, int i, float size)
        {
            var kind = i % 3;
            Color color = kind == 0 ? 0xB9A45A : 0x93954F;
            s.Place("tuft" + kind, m => Plants.Tuft(m, kind, color, 5, 0.55f, 0.42f), x, z, i, size, reach: 0.4f,
                sight: Scenery.Tiny);
        }
    }

    private static void Tower(MeshBuilder m) => Outpost.Tower(m, 0x6D6259, 0xD9C7A4, 0xD9603B);
    private static void Tank(MeshBuilder m) => Outpost.Tank(m, 0xE8DCC4, 0xD9603B);
    private static void BlueBox(MeshBuilder m) => Outpost.Container(m, 0x3F8F93);
    private static void RedBox(MeshBuilder m) => Outpost.Container(m, 0xD9603B);
    private static void Wreck(MeshBuilder m) => Relics.Wreck(m, 0x9A6A4C);
    private static void DeadTree(MeshBuilder m) => Plants.Trunk(m, 3, 0x8B7466);
    private static void Wall(MeshBuilder m) => Outpost.Wall(m, 4, 7.6f, 0xD8A670);

    /// <summary>Adds supplies and young trees around both outposts.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> put)
    {
        put(static () => MovingProps.Bunker(0xD8A670, 0xB9744C), 52, 226, 70);
        put(Breakables.Box, 233, 208, 10);
        put(Breakables.Box, 234.4f, 207.4f, 35);
        put(Breakables.Box, 288, 199, 60);
        put(Breakables.Barrel, 220, 209, 0);
        put(Breakables.Barrel, 221.1f, 208.4f, 0);
        put(Breakables.Barrel, 290, 191, 0);
        put(Breakables.Barrel, 262, 172, 0);
        put(Breakables.Sandbags, 254, 186, 8);
        put(Breakables.Sandbags, 257.4f, 186.2f, -6);
        put(Breakables.Sandbags, 271, 214, 30);
        foreach (var (x, z) in new[] { (248f, 172f), (300f, 214f), (214f, 180f), (318f, 156f), (190f, 130f), (92f, 104f) })
            put(FallingProps.DeadTree, x, z, x * 7);
        for (var i = 0; i < 5; i++) put(FallingProps.Fence, 243 + i * 3.1f, 148 + i * 0.4f, -7);
    }

    private static void Pebble(MeshBuilder m, int seed)
    {
        m.Use(seed == 0 ? 0xB9744C : 0xD09A66);
        m.Lathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.6f, 0.6f));
    }

    protected override void AddBackdrop(MeshBuilder m)
    {
        AddClouds(m, 16, 250, 0xFFF6EA, 5);
        AddPlain(m, 7, _dark.Mix(_sand, 0.5f));
        AddToHorizon(m, 26, 420, 420, 6, i =>
        {
            float radius = 40 + 60 * Noise.At(i, 5), height = 40 + 90 * Noise.At(i, 3) * Noise.At(i, 4);
            Rocks.Layers(m, i, radius, height, 3, 0.3f, 0.5f, _rock, _cap, 8);
        });
    }
}
