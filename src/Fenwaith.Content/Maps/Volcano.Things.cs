namespace Fenwaith.Content;

// This part places the scenery of the volcano map.
public sealed partial class Volcano
{
    protected override void PlaceScenery(Scenery s)
    {
        PlaceCliffs(s);
        PlaceIndustry(s);
        PlaceCover(s);
        s.PlaceBeside("wall", "pickaxe", SmallProps.Pickaxe, new(-1.4f, 0.31f));
        s.PlaceBeside("tent", "fireplace", SmallProps.Fireplace, new(-4.4f, 0.4f), share: 1);
        ScatterRocks(s);
        AddRuts(s);
    }

    /// <summary>Places the rim of the valley, and the rocks between the three routes.</summary>
    private static void PlaceCliffs(Scenery s)
    {
        Crag(147, 161, 26, 31, 9);
        Crag(382, 198, 18, 20, 12);
        Crag(38, 196, 26, 30, 8);
        s.PlaceInBothHalves("organ", Organ, 256, 152, 0.3f, 6, sink: 4, reach: 9);
        // these rocks hide each camp from players who come from the other camp
        s.PlaceInBothHalves("organ", Organ, 287, 223, 0, 3.1f, sink: 1.5f, reach: 9);
        foreach (var x in new[] { 218, 294 }) // these two hide the bridges from each other
            s.Place("organ", Organ, x, Middle.Y, x, 4.6f, sink: 2, reach: 9);
        s.Place("fall", Fall, 51, 256, MathF.PI / 2, reach: 9);
        s.Place("fall", Fall, Ground.Size - 51, 256, -MathF.PI / 2, reach: 9);

        Scenery.PlaceAllAround(10, 266, (x, z, i) => Cliff(x, z, i, size: 1));
        foreach (var (x, z, size) in new[] { (26, 184, 0.3f), (25, 327, 0.2f), (41, 480, 0.34f), (24.5f, 437, 0.34f) })
            Cliff(x, z, 4, size); // these fill corners in which cars and flying vehicles got stuck

        void Cliff(float x, float z, int i, float size)
        {
            var (radius, height, layers) = (39 + 9 * Noise.At(i, 11), 16 + 28 * Noise.At(i, 12), 2 + i % 3);
            s.Place($"cliff{i}", m => Rocks.Layers(m, 40 + i, radius, height, layers, 0.36f, 0.4f, _cliff, _ash, 10), x, z,
                i * 2.4f, size, BorderRise(x, z), reach: 9);
        }

        void Crag(float x, float z, float radius, float height, int seed) =>
            s.PlaceInBothHalves($"crag{seed}", m => Rocks.Mountain(m, seed, radius, height, _rock, _ash, 0.78f), x, z, seed,
                reach: 9);

        static void Organ(MeshBuilder m) => Rocks.Columns(m, 1, _rock[1], _ash, fall: 0.55f);
        static void Fall(MeshBuilder m) => Rocks.LavaFall(m, _cliff, _ash, _lava, _hot);
    }

    /// <summary>Places the drill tower on the island, the cooling towers beside the low road, and the camps.</summary>
    private void PlaceIndustry(Scenery s)
    {
        const float plinth = 9; // high enough to hide the camps from each other
        s.Place("plinth", static m => Rocks.Layers(m, 71, 14, plinth, 2, 0.2f, 0.2f, _cliff, _ash, 10), Middle.X,
            Middle.Y, reach: 6);
        s.Place("derrick", static m => Industry.Derrick(m, _iron, _accent, 30), Middle.X, Middle.Y, 0.4f,
            sink: -plinth, reach: 4);
        Tank(244, 238);
        Tank(239, 241);
        Pipe(272, 236, 1.2f);
        RedBox(238, 226, 0.5f);

        // a lookout's hut beside the road to the dam
        s.PlaceInBothHalves("dome", static m => Outpost.Dome(m, _shell, _accent), 64, 150, 1.9f, reach: 3);
        RedBox(74, 138, 0.8f);

        Cooler(454, 176, 1);
        Cooler(456, 204, 0.85f);
        Pipe(440, 142, 1.4f);
        Pipe(400, 176, 0.2f);
        Pipe(438, 226, 0);
        BlueBox(404, 208, 0.3f);
        RedBox(397, 222, 1.4f);

        s.PlaceAtStarts(Places, "wreck", static m => Relics.Wreck(m, 0x7A4A3A), -26, 15, 0.9f);
        s.PlaceAtStarts(Places, "tent", static m => Relics.Tent(m, _shell, _accent), 22, 48, -0.4f);
        foreach (var ahead in new[] { 20, 40 })
            s.PlaceAtStarts(Places, "beacon", static m => Industry.Beacon(m, _accent), -21, ahead);

        // the base of each team, with entrances in the west and east
        s.PlaceInBothHalves("pad", static m => Industry.Pad(m, 0x6E646C, _accent), _base.X, _base.Y,
            sight: Scenery.Small);
        Wall(247, 118, 0.1f);
        Wall(256, 120, 0);
        Wall(265, 118, -0.1f);
        Wall(250, 82, 0);
        Wall(262, 82, 0);
        s.PlaceInBothHalves("tower", static m => Outpost.Tower(m, _iron, _shell, _accent), 238, 84, 0.2f);
        BlueBox(276, 86, 0.9f);
        RedBox(232, 116.6f, 1.9f); // this container leaves room for the largest tank beside it

        void Tank(float x, float z) =>
            s.PlaceInBothHalves("tank", static m => Outpost.Tank(m, _shell, _accent), x, z, x);
        void Pipe(float x, float z, float turn) =>
            s.PlaceInBothHalves("pipe", static m => Industry.Pipe(m, _shell, _accent), x, z, turn);
        void RedBox(float x, float z, float turn) =>
            s.PlaceInBothHalves("box1", static m => Outpost.Container(m, 0xB4543A), x, z, turn);
        void BlueBox(float x, float z, float turn) =>
            s.PlaceInBothHalves("box2", static m => Outpost.Container(m, 0x3D7F86), x, z, turn);

        void Wall(float x, float z, float turn)
        {
            var seed = (int)x % 3;
            s.PlaceInBothHalves("wall" + seed, m => Outpost.Wall(m, seed, 7.6f, 0x8B7F86), x, z, turn);
        }

        void Cooler(float x, float z, float scale) => s.PlaceInBothHalves(
            "cooler", static m => Industry.CoolingTower(m, _shell, _accent, 0xA8848A), x, z, x, scale,
            reach: 4, solid: Industry.CoolingTowerCollider);
    }

    private static void PlaceCover(Scenery s)
    {
        (float X, float Z, float Size)[] columns =
        [
            (122, 122, 1.6f), (88, 132, 1.9f), (76, 172, 1.6f), (139, 186, 2), (190, 128, 1.5f), (318, 196, 1.6f),
            (196, 236, 1.8f), (316, 238, 2), (436, 118, 1.8f), (386, 130, 1.5f), (60, 230, 1.7f),
        ];
        (float X, float Z, float Size)[] rocks =
        [
            (138, 104, 2.8f), (110, 160, 2.4f), (200, 112, 3), (222, 140, 2.4f), (290, 138, 2.8f),
            (318, 118, 2.6f), (352, 132, 3), (364, 154, 2.2f), (420, 170, 2.6f), (101, 238, 2.2f),
            (89, 218, 2.2f), (264, 206, 2.8f), (420, 240, 2.4f), (64, 124, 3), (458, 132, 3),
        ];

        foreach (var (x, z, size) in columns)
        {
            var seed = (int)x % 3;
            s.PlaceInBothHalves($"columns{seed}", m => Rocks.Columns(m, seed, _rock[1], _ash, 1, 3.4f), x, z, x, size, 0.4f,
                reach: 3);
        }
        foreach (var (x, z, size) in rocks)
            s.PlaceInBothHalves($"cover{(int)x % 4}", m => Rocks.CoverRock(m, (int)x % 4, _cliff, _ash), x, z, x, size);
        foreach (var (x, z, size) in new[] { (176f, 214f, 5f), (338f, 222f, 4.4f) })
            s.PlaceInBothHalves("vent", static m => Rocks.Vent(m, 3, _rock, _hot), x, z, x, size, reach: 1);
    }

    /// <summary>Adds ruts from the camps to the island.</summary>
    private static void AddRuts(Scenery s)
    {
        Press(new(132, 48), new(160, 70), new(184, 100), new(198, 134), new(214, 166), new(208, 206));
        Press(new(380, 48), new(352, 70), new(322, 92), new(308, 116), new(306, 138), new(298, 166), new(304, 206));

        void Press(params Vector2[] way) => s.AddRuts(apart: 2.4f, width: 0.5f, way);
    }

    private void ScatterRocks(Scenery s)
    {
        s.Scatter(24, 420, (x, z) => Noise.SmoothStep(30, 14, River(x, z)) * Dry(x, z), (x, z, i) =>
            Crack(x, z, i, 0.7f + 0.6f * Noise.At(i, 9)));
        s.Scatter(21, 160, (x, z) => Dry(x, z) * (0.2f + Noise.Smooth(x / 30, z / 30, 24)), (x, z, i) =>
            s.Place("dead" + i % 3, m => Plants.Trunk(m, i % 3, 0x2E2930), x, z, i, 0.8f + 0.8f * Noise.At(i, 9),
                sight: Scenery.Small));
        s.Scatter(22, 270, (x, z) => Dry(x, z) * (0.35f + Noise.Smooth(x / 22, z / 22, 25)), (x, z, i) =>
        {
            var size = 0.4f + 0.6f * Noise.At(i, 9);
            s.Place("rock" + i % 4, m => Rocks.CoverRock(m, i % 4, _rock, _ash), x, z, i, size,
                sight: Scenery.Small);
        });
        s.Scatter(23, 1500, (x, z) => Dry(x, z) * (0.3f + Noise.Smooth(x / 14, z / 14, 26)), (x, z, i) =>
        {
            var size = 0.2f + 0.4f * Noise.At(i, 9);
            s.Place("cinder" + i % 2, m => Cinder(m, i % 2), x, z, i, size, reach: 0.4f, sight: Scenery.Tiny);
        });

        // glowing cracks and patches of dry grass in front of the camps
        s.ScatterAtStarts(Places, 25, 60, static (x, z) => Noise.Smooth(x / 16, z / 16, 27), (x, z, i) =>
            Crack(x, z, i, 0.5f + 0.5f * Noise.At(i, 9)));
        s.ScatterAtStarts(Places, 26, 240, static (x, z) => 0.15f + Noise.Smooth(x / 9, z / 9, 28), (x, z, i) =>
        {
            var size = 0.8f + 0.8f * Noise.At(i, 9);
            Color color = i % 3 == 0 ? 0xA88C6C : 0x7C6660;
            s.Place("dry" + i % 3, m => Plants.Tuft(m, i % 3, color, 5, 0.6f, 0.4f), x, z, i, size, reach: 0.4f,
                sight: Scenery.Tiny);
        });

        void Crack(float x, float z, int i, float size)
        {
            // cracks lie across the slope; along it, the ground bends, and one end would hang in the air
            var up = s.Ground.Normal(x, z);
            s.Place("crack" + i % 3, m => Rocks.Crack(m, i % 3, _lava), x, z, MathF.Atan2(up.X, up.Z), size,
                sight: Scenery.Small, isLying: true);
        }

        float Dry(float x, float z)
        {
            var isDry = s.Ground.Height(x, z) > LavaHeight + 1 && !_roads.IsOn(x, z) && s.Ground.Normal(x, z).Y > 0.88f;
            return isDry ? 1 : 0;
        }
    }

    private static void Cinder(MeshBuilder m, int seed)
    {
        m.Use(seed == 0 ? 0x3A343F : 0x8A7E85);
        m.Lathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new(0.6f, 0.5f));
    }

    /// <summary>Adds lamps along the ramps, dead trees, and supplies.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> put)
    {
        (float X, float Z)[] lamps =
        [
            (106, 200), (81, 200), (109, 236), (83, 236), (197.5f, 190), (224.5f, 190),
            (287.5f, 190), (314.5f, 190), (410, 232), (242, 108), (270, 108),
        ];
        (float X, float Z)[] trees = [(140, 116), (126, 140), (226, 120), (284, 116), (332, 110), (392, 106), (60, 136)];
        (float X, float Z)[] barrels = [(262, 240), (263.2f, 240.6f), (244, 90), (406, 190), (434, 190), (435, 191)];
        (float X, float Z, float Degrees)[] boxes =
            [(246, 228, 10), (247.4f, 227.4f, 40), (268, 88, 20), (412, 200, 60), (413.4f, 201, 15), (430, 214, 0)];
        (float X, float Z, float Degrees)[] sandbags =
            [(88, 214, 0), (96, 228, 0), (214, 204, 0), (298, 204, 0), (240, 100, 90), (272, 100, 90), (424, 180, 5)];

        foreach (var (x, z) in lamps) put(FallingProps.Lamp, x, z, 0);
        foreach (var (x, z) in trees) put(FallingProps.CharredTree, x, z, x * 7);
        foreach (var (x, z, degrees) in boxes) put(Breakables.Box, x, z, degrees);
        foreach (var (x, z) in barrels) put(Breakables.Barrel, x, z, 0);
        foreach (var (x, z, degrees) in sandbags) put(Breakables.Sandbags, x, z, degrees);
    }
}
