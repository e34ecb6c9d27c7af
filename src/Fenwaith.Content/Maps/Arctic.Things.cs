namespace Fenwaith.Content;

// This part places the scenery of the arctic map.
public sealed partial class Arctic
{
    protected override void PlaceScenery(Scenery s)
    {
        PlaceCliff(s);
        PlaceShip(s);
        PlaceStation(s);
        PlaceCover(s);
        s.PlaceAtStarts(Places, "crawler", ArcticProps.Crawler, 25, 46, -0.7f);
        s.PlaceAtStarts(Places, "tent", static m => Relics.Tent(m, 0xE9E4DA, _accent), 26, 23.5f, 0.4f);
        s.PlaceBeside("snow", "skis", SmallProps.Skis, new(1.2f, 0.9f));
        PlaceBorderMountains(s);
        PlacePlants(s);
        AddRuts(s);
    }

    /// <summary>Places the cliff in the north, with the remains of the old station on top.</summary>
    private static void PlaceCliff(Scenery s)
    {
        const float cliffHeight = 52;
        Ice(256, 436, 40, cliffHeight, 1, 3, rough: 0.28f);
        Ice(208, 442, 30, 36, 2, 2);
        Ice(306, 444, 32, 41, 3, 2);
        Ice(168, 458, 26, 22, 4, 1);
        Ice(346, 460, 26, 26, 5, 1);
        Ice(284, 461.5f, 8, 18, 16, 1, rough: 0.2f); // fills a corner behind the cliff in which flying vehicles got stuck
        IceTwice(138, 326, 12, 13, 6, 1, rough: 0.25f); // this block and the next close the gap where the edge of the shelf ends
        // this block is sunk a little, because vehicles that fell off the cliff got stuck on its peak
        IceTwice(153, 328, 9, 11, 14, 1, rough: 0.25f, sink: 1.1f);
        (float X, float Z, float Size)[] spires =
        [
            (228, 404, 7), (286, 406, 8), (180, 420, 7), (330, 420, 7.6f), (320, 416, 4.6f),
            (229.5f, 411, 10), (237, 402, 6), (293, 414, 6.4f), // these fill corners in which tanks and flying vehicles got stuck
        ];
        foreach (var (x, z, size) in spires)
            s.Place("ice" + (int)x % 4, Spire((int)x % 4), x, z, x, size, SinkToIce(s, x, z), reach: 0.5f);
        s.Place("lost station", ArcticProps.Station, 256, 419, 0.05f, 1.4f, sink: -cliffHeight + 0.6f, reach: 5);
        s.Place("fallen", ArcticProps.Fallen, 284, 372, 0.7f, reach: 3);
        s.Place("fallen", ArcticProps.Fallen, 224, 380, 2.3f, 0.9f, reach: 3);

        // blocks of ice that broke off the cliff and hide the teams' camps from each other
        IceTwice(206, 258, 10, 12, 8, 2, rough: 0.3f);
        // this block is far enough from the hall for vehicles to turn between them
        IceTwice(240.5f, 213, 7, 9, 10, 1, rough: 0.3f);
        IceTwice(188, 229, 8, 10, 12, 1, rough: 0.3f);

        void Ice(float x, float z, float radius, float height, int seed, int layers, float rough = 0.55f, float sink = 0)
        {
            s.Place($"ice cliff{seed}", Build, x, z, sink: sink, reach: 9);

            void Build(MeshBuilder m) =>
                Rocks.Layers(m, seed + 30, radius, height + sink, layers, 0.26f, rough, _ice, _snow, 10, 0xDDF1F8);
        }

        // places one block in each half, with different shapes
        void IceTwice(float x, float z, float radius, float height, int seed, int layers, float rough, float sink = 0)
        {
            Ice(x, z, radius, height, seed, layers, rough, sink);
            Ice(Ground.Size - x, z, radius, height, seed + 1, layers, rough, sink);
        }
    }

    /// <summary>Places a ship that is frozen into the river.</summary>
    private static void PlaceShip(Scenery s)
    {
        s.Place("ship", ArcticProps.ShipHull, 250, 122, 1.2f, reach: 5);
        s.Place("ship house", ArcticProps.ShipSuperstructure, 250, 122, 1.2f, reach: 4);
        foreach (var (x, z, turn) in new[] { (234f, 124f, -1.4f), (262f, 136f, 0.3f) })
            s.Place("floes", static m => ArcticProps.Floes(m, 1, _ice[1], 0xE6F6FA), x, z, turn, 1.2f,
                SinkToIce(s, x, z));
    }

    /// <summary>Places the new station in the middle of the map.</summary>
    private static void PlaceStation(Scenery s)
    {
        s.Place("pad", ArcticProps.LandingPad, Middle.X, Middle.Y, 0.3f, sight: 400);
        s.PlaceInBothHalves("crawler", ArcticProps.Crawler, 232, 275.2f, 2.2f, reach: 3);
        s.PlaceInBothHalves("crawler", ArcticProps.Crawler, 168, 240, 0.5f, 0.95f, reach: 3);
        s.PlaceInBothHalves("dome", Dome, 214, 282, 2.6f, 1.2f, reach: 3);
        s.PlaceInBothHalves("dome", Dome, 201.8f, 269.4f, 2.2f, 0.9f, reach: 3);
        s.PlaceInBothHalves("hall", ArcticProps.Hall, 214, 212, 0.35f, reach: 4);
        s.PlaceInBothHalves("dish post", ArcticProps.DishPost, 176, 192, 0.5f, 1.5f, reach: 3);
        s.PlaceInBothHalves("dish", ArcticProps.Dish, 176, 192, 0.5f, 1.5f, reach: 3);
        s.PlaceInBothHalves("box1", BlueBox, 222, 236, 0.5f);
        // the containers touch, so that no car gets stuck between them
        s.PlaceInBothHalves("box2", OrangeBox, 224.4f, 233.6f, 0.5f);
        // this tank fills the gap between the ice and the hall, so that no vehicle gets stuck there
        s.PlaceInBothHalves("tank", Tank, 198.5f, 226, scale: 1.3f);
        s.PlaceInBothHalves("tank", Tank, 203, 221.5f, 1, 1.3f);
        s.Place("tower", Tower, 240, 291, 0.5f, 1.3f); // the tower touches the ice, so that no vehicle gets stuck between them
        s.PlaceInBothHalves("box2", OrangeBox, 96, 236, 1.4f);
        s.PlaceInBothHalves("box1", BlueBox, 142, 296, 1.2f);
    }

    private static void PlaceCover(Scenery s)
    {
        (float X, float Z, float Turn, float Length)[] walls =
        [
            (244, 229, 0.2f, 7), (178, 262, 1.4f, 10), (152, 240, 1.57f, 7), (232, 300, -0.3f, 7),
            (106, 288, 0.5f, 10), (103, 217, -0.25f, 10), (166, 350, 1.3f, 7), (130, 352, 0.9f, 7),
        ];
        (float X, float Z, float Size)[] spires =
        [
            (150, 122, 3.4f), (153, 124, 2.2f), (112, 140, 3), (186, 140, 3.6f), (206, 96, 3), (209, 98, 2),
            (226, 148, 2.6f), (88, 116, 2.6f), (238, 327, 5.6f), (239, 319, 4.8f), (239, 311, 4.4f), (239, 303.2f, 4.8f),
            (239, 294.8f, 5), (208, 352, 3.4f), (188, 372, 3.6f), (191, 374, 2.4f), (150, 372, 2.6f), (178, 310, 3),
        ];
        (float X, float Z, float Size)[] rocks =
            [(162, 214, 3.4f), (232, 184, 3), (140, 166, 3.4f), (112, 316, 3), (86, 344, 3.4f), (250, 196, 2.6f), (96, 180, 3)];
        (float X, float Z, float Size, int Kind)[] peaks =
            [(134, 168, 0.62f, 1), (196, 168, 0.45f, 3), (152, 312, 0.55f, 5), (40, 256, 0.5f, 2), (46, 152, 0.55f, 4)];

        foreach (var (x, z, turn, length) in walls)
            s.PlaceInBothHalves($"snow{(int)x % 2} {length}", m => ArcticProps.SnowWall(m, (int)x % 2, length), x, z, turn);
        foreach (var (x, z, size) in spires)
            s.PlaceInBothHalves("ice" + (int)x % 4, Spire((int)x % 4), x, z, x, size, SinkToIce(s, x, z),
                reach: 0.5f);
        foreach (var (x, z, size) in rocks)
            s.PlaceInBothHalves("cover" + (int)x % 4, m => Rocks.CoverRock(m, (int)x % 4, _rock, _snow, _snow),
                x, z, x, size);
        foreach (var (x, z, size, kind) in peaks)
            s.PlaceInBothHalves($"peak{kind}", Peak(kind), x, z, x, size, reach: 9);
        var (postX, postZ, postSize, under) = peaks[0]; // the first mountain that players in the southern camps see
        s.PlaceInBothHalves("listening post", BuildPost, postX, postZ, postX, postSize, reach: 5);

        void BuildPost(MeshBuilder m) =>
            BuildOnTop(m, Peak(under), 1 / postSize,
                static top => MountainBuildings.ListeningPost(top, _shell, _accent));
    }

    /// <summary>Adds ruts that the crawlers have left between the camps and the station.</summary>
    private static void AddRuts(Scenery s)
    {
        Press(new(34, 216), new(62, 205), new(94, 216), new(120, 239), new(158, 250), new(196, 246));
        Press(new(34, 330), new(62, 322), new(92, 307), new(119, 303), new(140, 276), new(150, 256), new(196, 250));

        void Press(params Vector2[] way) => s.AddRuts(apart: 2.6f, width: 0.7f, way);
    }

    /// <summary>Places mountains all around the map.</summary>
    private static void PlaceBorderMountains(Scenery s) => Scenery.PlaceAllAround(10, 254, (x, z, i) =>
        s.Place($"peak{i % 7}", Peak(i % 7), x, z, i * 2.4f, 0.9f + 0.3f * Noise.At(i, 11), BorderRise(x, z),
            reach: 9));

    private void PlacePlants(Scenery s)
    {
        s.Scatter(11, 4200, (x, z) => IsForTrees(x, z) ? WoodMask(x, z) + 0.02f : 0, (x, z, i) =>
        {
            var size = 1 + 0.9f * Noise.At(i, 9);
            s.Place("fir" + i % 3, m => Plants.Fir(m, i % 3, 0x47776F, 0xEFF5FA), x, z, i, size,
                solid: Plants.TrunkCollider);
        }, apart: 7);
        s.Scatter(14, 1300, (x, z) => IsForRidges(x, z) ? 0.3f + Noise.Smooth(x / 20, z / 20, 17) : 0, (x, z, i) =>
        {
            float turn = 2.2f + 0.5f * Noise.At(i, 8), size = 0.7f + 1.3f * Noise.At(i, 9);
            s.Place("ridge" + i % 2, m => SnowRidge(m, i % 2), x, z, turn, size, sink: 0.1f,
                sight: Scenery.Small, isLying: true);
        });
        s.Scatter(13, 1500, (x, z) => IsBusy(x, z) ? 0 : 0.25f + Noise.Smooth(x / 14, z / 14, 16), (x, z, i) =>
        {
            var size = 0.25f + 0.5f * Noise.At(i, 9);
            s.Place("clump" + i % 2, m => IceClump(m, i % 2), x, z, i, size, reach: 0.4f, sight: Scenery.Tiny);
        });
        // grass that sticks out of the snow
        s.ScatterAtStarts(Places, 15, 240, static (x, z) => 0.1f + Noise.Smooth(x / 9, z / 9, 18), (x, z, i) =>
        {
            var size = 0.8f + 0.8f * Noise.At(i, 9);
            Color color = i % 3 == 0 ? 0xB9B48F : 0x8FA394;
            s.Place("grass" + i % 3, m => Plants.Tuft(m, i % 3, color, 5, 0.5f, 0.36f), x, z, i, size, reach: 0.4f,
                sight: Scenery.Tiny);
        });

        bool IsForTrees(float x, float z) =>
            !_tracks.IsOn(x, z, beside: 1) && River(x, z) <= 0.05f && !IsSteep(x, z) && !IsBusy(x, z);
        bool IsForRidges(float x, float z) => River(x, z) < 0.05f && !_tracks.IsOn(x, z) && !IsSteep(x, z) && !IsBusy(x, z);
        static bool IsSteep(float x, float z) => ShelfMask(x, z) is > 0.02f and < 0.98f;
    }

    /// <summary>
    /// Whether a position must stay free of trees and ridges: at starting points, at flags, and in the open middle of the map.
    /// </summary>
    private bool IsBusy(float x, float z) => Places.IsKeptFree(x, z) || Vector2.Distance(Middle, new(x, z)) < 40;

    /// <summary>
    /// Returns the depth by which to sink a prop so that it stands on the river's ice instead of the riverbed. It is zero or negative.
    /// </summary>
    private static float SinkToIce(Scenery s, float x, float z) => MathF.Min(0, s.Ground.Height(x, z) - IceHeight);

    /// <summary>Adds the station's supplies, beacons and young trees.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> put)
    {
        put(MovingProps.Bell, 236, 148, 30);
        put(Breakables.Box, 220, 240, 10);
        put(Breakables.Box, 221.4f, 241, 35);
        put(Breakables.Box, 230, 262, 60);
        put(Breakables.Box, 136, 296, 60);
        put(Breakables.Barrel, 202.4f, 226.2f, 0);
        put(Breakables.Barrel, 203.6f, 226.8f, 0);
        put(Breakables.Barrel, 232, 136, 0);
        put(Breakables.Barrel, 216, 366, 0);
        put(Breakables.Sandbags, 236, 252, 90);
        put(Breakables.Sandbags, 236, 255.4f, 84);
        put(Breakables.Sandbags, 186, 340, 90);
        put(Breakables.Sandbags, 132, 244, 20);
        for (var i = 0; i < 8; i++) Ring(_flag, 15, 8, i);
        // only the beacons in the western half, because everything here is repeated in the eastern half
        for (var i = 3; i < 6; i++) Ring(Middle, 17, 6, i);
        (float X, float Z)[] firs = [(92, 226), (110, 238), (148, 270), (88, 300), (160, 296), (74, 178), (126, 226), (172, 226)];
        foreach (var (x, z) in firs) put(FallingProps.YoungFir, x, z, x * 7);
        for (var i = 0; i < 4; i++) put(FallingProps.Fence, 166, 276 + i * 3.1f, 90);

        void Ring(Vector2 middle, float radius, int count, int number)
        {
            var (sine, cosine) = MathF.SinCos((number + 0.5f) * MathF.Tau / count);
            put(Breakables.Beacon, middle.X + radius * sine, middle.Y + radius * cosine, 0);
        }
    }

    private static void Dome(MeshBuilder m) => Outpost.Dome(m, _shell, _accent);
    private static void Tank(MeshBuilder m) => Outpost.Tank(m, _shell, _accent);
    private static void Tower(MeshBuilder m) => Outpost.Tower(m, 0x5B6472, _shell, _accent);
    private static void BlueBox(MeshBuilder m) => Outpost.Container(m, 0x2F6F9F);
    private static void OrangeBox(MeshBuilder m) => Outpost.Container(m, _accent);
    private static Action<MeshBuilder> Spire(int seed) => m => ArcticProps.Spire(m, seed, _ice, 0xE6F6FA);
    private static Action<MeshBuilder> Peak(int kind) =>
        m => Rocks.Mountain(m, kind + 1, 32, 20 + 5 * kind, _rock, _snow, sides: 9);

    /// <summary>Builds a structure on the highest point of a mesh, sunk deep enough for its base to reach the slopes.</summary>
    private static void BuildOnTop(MeshBuilder m, Action<MeshBuilder> foot, float scale, Action<MeshBuilder> build)
    {
        const float sink = 3.2f;
        var below = new MeshBuilder();
        foot(below);
        var top = below.Vertices.MaxBy(static corner => corner.Position.Y).Position;
        m.At(Matrix4x4.CreateTranslation(0, -sink, 0) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(top),
            () => build(m));
    }

    /// <summary>Adds a ridge of snow shaped by the wind: long, low, and steep on one side.</summary>
    private static void SnowRidge(MeshBuilder m, int seed)
    {
        Vector3 a = new(-2.4f, 0, 0.2f), b = new(2.2f, 0, -0.1f), top = new(-0.5f + 0.8f * seed, 0.42f, 0.14f);
        Vector3 lee = new(0.2f, 0, 0.5f), luff = new(-0.2f, 0, -1.5f);
        m.Use(_snow, 1);
        m.Triangle(a, luff, top);
        m.Triangle(luff, b, top);
        m.Triangle(top, b, lee);
        m.Triangle(top, lee, a);
    }

    private static void IceClump(MeshBuilder m, int seed)
    {
        m.Use(seed == 0 ? _snow : 0x7C8998);
        m.Lathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new(0.45f, 0.55f));
    }
}
