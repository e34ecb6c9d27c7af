namespace Fenwaith.Content;

// This part places the scenery of the arctic map.
public sealed partial class Arctic
{
    protected override void PlaceScenery(Scenery scenery)
    {
        PlaceCliff(scenery);
        PlaceShip(scenery);
        PlaceStation(scenery);
        PlaceCover(scenery);
        scenery.PlaceAtStarts(BattlePositions, "crawler", ArcticStation.AddCrawler, 25, 46, -0.7f);
        scenery.PlaceAtStarts(BattlePositions, "tent", static m => Relics.AddTent(m, 0xE9E4DA, _accentColor), 26, 23.5f, 0.4f);
        scenery.PlaceBeside("snow", "skis", SmallProps.AddSkis, new(1.2f, 0.9f));
        PlaceBorderMountains(scenery);
        PlacePlants(scenery);
        AddRuts(scenery);
    }

    /// <summary>Places the cliff in the north, with the remains of the old station on top.</summary>
    private static void PlaceCliff(Scenery scenery)
    {
        const float cliffHeight = 52;
        PlaceIce(256, 436, 40, cliffHeight, 1, 3, roughness: 0.28f);
        PlaceIce(208, 442, 30, 36, 2, 2);
        PlaceIce(306, 444, 32, 41, 3, 2);
        PlaceIce(168, 458, 26, 22, 4, 1);
        PlaceIce(346, 460, 26, 26, 5, 1);
        PlaceIce(284, 461.5f, 8, 18, 16, 1, roughness: 0.2f); // fills a corner behind the cliff in which flying vehicles got stuck
        PlaceIceTwice(138, 326, 12, 13, 6, 1, roughness: 0.25f); // together with the next block, fills the gap at the end of the ice shelf
        // this block is sunk a little, because vehicles that fell off the cliff got stuck on its peak
        PlaceIceTwice(153, 328, 9, 11, 14, 1, roughness: 0.25f, sinkDepth: 1.1f);
        (float X, float Z, float Size)[] spires =
        [
            (228, 404, 7), (286, 406, 8), (180, 420, 7), (330, 420, 7.6f), (320, 416, 4.6f),
            (229.5f, 411, 10), (237, 402, 6), (293, 414, 6.4f), // these fill corners in which tanks and flying vehicles got stuck
        ];
        foreach (var (x, z, size) in spires)
            scenery.PlaceProp("ice" + (int)x % 4, GetSpireBuilder((int)x % 4), x, z, x, size, GetIceSinkDepth(scenery, x, z),
                shadeRange: 0.5f);
        scenery.PlaceProp("lost station", ArcticStation.AddRemains, 256, 419, 0.05f, 1.4f, sinkDepth: -cliffHeight + 0.6f, shadeRange: 5);
        scenery.PlaceProp("fallen", ArcticStation.AddFallenModule, 284, 372, 0.7f, shadeRange: 3);
        scenery.PlaceProp("fallen", ArcticStation.AddFallenModule, 224, 380, 2.3f, 0.9f, shadeRange: 3);

        // blocks of ice that broke off the cliff and hide the teams' camps from each other
        PlaceIceTwice(206, 258, 10, 12, 8, 2, roughness: 0.3f);
        // this block is far enough from the hall for vehicles to turn between them
        PlaceIceTwice(240.5f, 213, 7, 9, 10, 1, roughness: 0.3f);
        PlaceIceTwice(188, 229, 8, 10, 12, 1, roughness: 0.3f);

        void PlaceIce(float x, float z, float radius, float height, int seed, int layerCount, float roughness = 0.55f, float sinkDepth = 0)
        {
            scenery.PlaceProp($"ice cliff{seed}", BuildIce, x, z, sinkDepth: sinkDepth, shadeRange: 9);

            void BuildIce(MeshBuilder m) =>
                Rocks.AddLayeredRock(m, seed + 30, radius, height + sinkDepth, layerCount, 0.26f, roughness, _iceColors, _snow,
                    10, 0xDDF1F8);
        }

        // places a block of ice in each half of the map, with a different shape in each
        void PlaceIceTwice(float x, float z, float radius, float height, int seed, int layerCount, float roughness, float sinkDepth = 0)
        {
            PlaceIce(x, z, radius, height, seed, layerCount, roughness, sinkDepth);
            PlaceIce(Ground.Size - x, z, radius, height, seed + 1, layerCount, roughness, sinkDepth);
        }
    }

    /// <summary>Places a ship that is frozen into the river.</summary>
    private static void PlaceShip(Scenery scenery)
    {
        scenery.PlaceProp("ship", SupplyShip.AddHull, 250, 122, 1.2f, shadeRange: 5);
        scenery.PlaceProp("ship house", SupplyShip.AddSuperstructure, 250, 122, 1.2f, shadeRange: 4);
        foreach (var (x, z, heading) in new[] { (234f, 124f, -1.4f), (262f, 136f, 0.3f) })
            scenery.PlaceProp("floes", static m => IceProps.AddFloes(m, 1, _iceColors[1], 0xE6F6FA), x, z, heading, 1.2f,
                GetIceSinkDepth(scenery, x, z));
    }

    /// <summary>Places the new station in the middle of the map.</summary>
    private static void PlaceStation(Scenery scenery)
    {
        scenery.PlaceProp("pad", ArcticStation.AddLandingPad, Centre.X, Centre.Y, 0.3f, drawDistance: 400);
        scenery.PlaceInBothHalves("crawler", ArcticStation.AddCrawler, 232, 275.2f, 2.2f, shadeRange: 3);
        scenery.PlaceInBothHalves("crawler", ArcticStation.AddCrawler, 168, 240, 0.5f, 0.95f, shadeRange: 3);
        scenery.PlaceInBothHalves("dome", AddDome, 214, 282, 2.6f, 1.2f, shadeRange: 3);
        scenery.PlaceInBothHalves("dome", AddDome, 201.8f, 269.4f, 2.2f, 0.9f, shadeRange: 3);
        scenery.PlaceInBothHalves("hall", ArcticStation.AddHall, 214, 212, 0.35f, shadeRange: 4);
        scenery.PlaceInBothHalves("dish post", ArcticStation.AddDishPost, 176, 192, 0.5f, 1.5f, shadeRange: 3);
        scenery.PlaceInBothHalves("dish", ArcticStation.AddDish, 176, 192, 0.5f, 1.5f, shadeRange: 3);
        scenery.PlaceInBothHalves("box1", AddBlueContainer, 222, 236, 0.5f);
        // the containers touch, so that no car gets stuck between them
        scenery.PlaceInBothHalves("box2", AddOrangeContainer, 224.4f, 233.6f, 0.5f);
        // these storage tanks fill the gap between the ice and the hall, so that no vehicle gets stuck there
        scenery.PlaceInBothHalves("tank", AddTank, 198.5f, 226, scale: 1.3f);
        scenery.PlaceInBothHalves("tank", AddTank, 203, 221.5f, 1, 1.3f);
        scenery.PlaceProp("tower", AddTower, 240, 291, 0.5f, 1.3f); // the tower touches the ice, so that no vehicle gets stuck between them
        scenery.PlaceInBothHalves("box2", AddOrangeContainer, 96, 236, 1.4f);
        scenery.PlaceInBothHalves("box1", AddBlueContainer, 142, 296, 1.2f);
    }

    private static void PlaceCover(Scenery scenery)
    {
        (float X, float Z, float Heading, float Length)[] walls =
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

        foreach (var (x, z, heading, length) in walls)
            scenery.PlaceInBothHalves($"snow{(int)x % 2} {length}", m => IceProps.AddSnowWall(m, (int)x % 2, length), x, z, heading);
        foreach (var (x, z, size) in spires)
            scenery.PlaceInBothHalves("ice" + (int)x % 4, GetSpireBuilder((int)x % 4), x, z, x, size, GetIceSinkDepth(scenery, x, z),
                shadeRange: 0.5f);
        foreach (var (x, z, size) in rocks)
            scenery.PlaceInBothHalves("cover" + (int)x % 4, m => Rocks.AddCoverRock(m, (int)x % 4, _rockColors, _snow, _snow),
                x, z, x, size);
        foreach (var (x, z, size, kind) in peaks)
            scenery.PlaceInBothHalves($"peak{kind}", GetPeakBuilder(kind), x, z, x, size, shadeRange: 9);
        var (postX, postZ, postSize, postKind) = peaks[0]; // the first mountain that players in the southern camps see
        scenery.PlaceInBothHalves("listening post", BuildPost, postX, postZ, postX, postSize, shadeRange: 5);

        void BuildPost(MeshBuilder m) =>
            BuildOnTop(m, GetPeakBuilder(postKind), 1 / postSize,
                static top => MountainBuildings.AddListeningPost(top, _buildingColor, _accentColor));
    }

    /// <summary>Adds ruts that tracked trucks have left between the camps and the station.</summary>
    private static void AddRuts(Scenery scenery)
    {
        AddRutsAlong(new(34, 216), new(62, 205), new(94, 216), new(120, 239), new(158, 250), new(196, 246));
        AddRutsAlong(new(34, 330), new(62, 322), new(92, 307), new(119, 303), new(140, 276), new(150, 256), new(196, 250));

        void AddRutsAlong(params Vector2[] path) => scenery.AddRuts(spacing: 2.6f, width: 0.7f, path);
    }

    /// <summary>Places mountains all around the map.</summary>
    private static void PlaceBorderMountains(Scenery scenery) => Scenery.PlaceAllAround(10, 254, (x, z, i) =>
        scenery.PlaceProp($"peak{i % 7}", GetPeakBuilder(i % 7), x, z, i * 2.4f, 0.9f + 0.3f * Noise.GetValue(i, 11), GetBorderRise(x, z),
            shadeRange: 9));

    private void PlacePlants(Scenery scenery)
    {
        scenery.Scatter(11, 4200, (x, z) => CanHoldTrees(x, z) ? GetWoodMask(x, z) + 0.02f : 0, (x, z, i) =>
        {
            var size = 1 + 0.9f * Noise.GetValue(i, 9);
            scenery.PlaceProp("fir" + i % 3, m => Plants.AddFir(m, i % 3, 0x47776F, 0xEFF5FA), x, z, i, size,
                buildCollider: Plants.AddTrunkCollider);
        }, minSpacing: 7);
        scenery.Scatter(14, 1300, (x, z) => CanHoldRidges(x, z) ? 0.3f + Noise.GradientNoise(x / 20, z / 20, 17) : 0, (x, z, i) =>
        {
            float heading = 2.2f + 0.5f * Noise.GetValue(i, 8), size = 0.7f + 1.3f * Noise.GetValue(i, 9);
            scenery.PlaceProp("ridge" + i % 2, m => AddSnowRidge(m, i % 2), x, z, heading, size, sinkDepth: 0.1f,
                drawDistance: Scenery.MediumDistance, followsSlope: true);
        });
        scenery.Scatter(13, 1500, (x, z) => IsOpenArea(x, z) ? 0 : 0.25f + Noise.GradientNoise(x / 14, z / 14, 16), (x, z, i) =>
        {
            var size = 0.25f + 0.5f * Noise.GetValue(i, 9);
            scenery.PlaceProp("clump" + i % 2, m => AddIceClump(m, i % 2), x, z, i, size, shadeRange: 0.4f,
                drawDistance: Scenery.NearDistance);
        });
        // grass that sticks out of the snow
        scenery.ScatterAtStarts(BattlePositions, 15, 240, static (x, z) => 0.1f + Noise.GradientNoise(x / 9, z / 9, 18), (x, z, i) =>
        {
            var size = 0.8f + 0.8f * Noise.GetValue(i, 9);
            Color color = i % 3 == 0 ? 0xB9B48F : 0x8FA394;
            scenery.PlaceProp("grass" + i % 3, m => Plants.AddTuft(m, i % 3, color, 5, 0.5f, 0.36f), x, z, i, size, shadeRange: 0.4f,
                drawDistance: Scenery.NearDistance);
        });

        bool CanHoldTrees(float x, float z) =>
            !_tracks.IsOnRoad(x, z, margin: 1) && GetRiverMask(x, z) <= 0.05f && !IsSteep(x, z) && !IsOpenArea(x, z);
        bool CanHoldRidges(float x, float z) =>
            GetRiverMask(x, z) < 0.05f && !_tracks.IsOnRoad(x, z) && !IsSteep(x, z) && !IsOpenArea(x, z);
        static bool IsSteep(float x, float z) => GetShelfMask(x, z) is > 0.02f and < 0.98f;
    }

    /// <summary>
    /// Whether a position must stay free of trees and ridges: at starting points, at flags, and in the open middle of the map.
    /// </summary>
    private bool IsOpenArea(float x, float z) => BattlePositions.MustStayFree(x, z) || Vector2.Distance(Centre, new(x, z)) < 40;

    /// <summary>
    /// Returns the depth by which to sink a prop so that it stands on the river's ice instead of the riverbed. It is zero or negative.
    /// </summary>
    private static float GetIceSinkDepth(Scenery scenery, float x, float z) => MathF.Min(0, scenery.Ground.GetHeight(x, z) - IceHeight);

    /// <summary>Adds the station's supplies, beacons and young trees.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> placeProp)
    {
        placeProp(MovingProps.BuildBell, 236, 148, 30);
        placeProp(Breakables.BuildBox, 220, 240, 10);
        placeProp(Breakables.BuildBox, 221.4f, 241, 35);
        placeProp(Breakables.BuildBox, 230, 262, 60);
        placeProp(Breakables.BuildBox, 136, 296, 60);
        placeProp(Breakables.BuildBarrel, 202.4f, 226.2f, 0);
        placeProp(Breakables.BuildBarrel, 203.6f, 226.8f, 0);
        placeProp(Breakables.BuildBarrel, 232, 136, 0);
        placeProp(Breakables.BuildBarrel, 216, 366, 0);
        placeProp(Breakables.BuildSandbags, 236, 252, 90);
        placeProp(Breakables.BuildSandbags, 236, 255.4f, 84);
        placeProp(Breakables.BuildSandbags, 186, 340, 90);
        placeProp(Breakables.BuildSandbags, 132, 244, 20);
        for (var i = 0; i < 8; i++) PlaceBeacon(_flagPosition, 15, 8, i);
        // only half of this circle, because everything here is also placed in the other half of the map
        for (var i = 3; i < 6; i++) PlaceBeacon(Centre, 17, 6, i);
        (float X, float Z)[] firs = [(92, 226), (110, 238), (148, 270), (88, 300), (160, 296), (74, 178), (126, 226), (172, 226)];
        foreach (var (x, z) in firs) placeProp(FallingProps.BuildYoungFir, x, z, x * 7);
        for (var i = 0; i < 4; i++) placeProp(FallingProps.BuildFence, 166, 276 + i * 3.1f, 90);

        void PlaceBeacon(Vector2 centre, float radius, int count, int index)
        {
            var (sin, cos) = MathF.SinCos((index + 0.5f) * MathF.Tau / count);
            placeProp(Breakables.BuildBeacon, centre.X + radius * sin, centre.Y + radius * cos, 0);
        }
    }

    private static void AddDome(MeshBuilder mesh) => Outpost.AddDome(mesh, _buildingColor, _accentColor);
    private static void AddTank(MeshBuilder mesh) => Outpost.AddTank(mesh, _buildingColor, _accentColor);
    private static void AddTower(MeshBuilder mesh) => Outpost.AddTower(mesh, PropColors.Steel, _buildingColor, _accentColor);
    private static void AddBlueContainer(MeshBuilder mesh) => Outpost.AddContainer(mesh, 0x2F6F9F);
    private static void AddOrangeContainer(MeshBuilder mesh) => Outpost.AddContainer(mesh, _accentColor);
    private static Action<MeshBuilder> GetSpireBuilder(int seed) => m => IceProps.AddSpire(m, seed, _iceColors, 0xE6F6FA);
    private static Action<MeshBuilder> GetPeakBuilder(int kind) =>
        m => Rocks.AddMountain(m, kind + 1, 32, 20 + 5 * kind, _rockColors, _snow, sideCount: 9);

    /// <summary>
    /// Places a structure on the peak of a mountain. The structure is sunk into the rock, so that no gap shows on the slopes.
    /// </summary>
    private static void BuildOnTop(MeshBuilder mesh, Action<MeshBuilder> buildBase, float scale, Action<MeshBuilder> buildTop)
    {
        const float sinkDepth = 3.2f;
        var baseMesh = new MeshBuilder();
        buildBase(baseMesh);
        var topPosition = baseMesh.Vertices.MaxBy(static vertex => vertex.Position.Y).Position;
        mesh.WithTransform(
            Matrix4x4.CreateTranslation(0, -sinkDepth, 0) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(topPosition),
            () => buildTop(mesh));
    }

    /// <summary>Adds a ridge of snow shaped by the wind: long, low, and steep on one side.</summary>
    private static void AddSnowRidge(MeshBuilder mesh, int seed)
    {
        Vector3 a = new(-2.4f, 0, 0.2f), b = new(2.2f, 0, -0.1f), top = new(-0.5f + 0.8f * seed, 0.42f, 0.14f);
        Vector3 leePoint = new(0.2f, 0, 0.5f), windwardPoint = new(-0.2f, 0, -1.5f);
        mesh.UsePaint(_snow, 1);
        mesh.AddTriangle(a, windwardPoint, top);
        mesh.AddTriangle(windwardPoint, b, top);
        mesh.AddTriangle(top, b, leePoint);
        mesh.AddTriangle(top, leePoint, a);
    }

    private static void AddIceClump(MeshBuilder mesh, int seed)
    {
        mesh.UsePaint(seed == 0 ? _snow : 0x7C8998);
        mesh.AddLathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new(0.45f, 0.55f));
    }
}
