namespace Fenwaith.Content;

[MapScene("Scene001_Desert")]
public sealed class Desert : MapDesign
{
    private static readonly Color _sand = 0xE6BD83, _paleSand = 0xF0CF9C, _darkSand = 0xCB9558, _trackColor = 0xC88F58;
    private static readonly Color[] _rockColors = [0xC9754A, 0xB5603D, 0xD88C5A];
    private static readonly Color _rockTop = 0xE6AE74;

    /// <summary>Colour of the tops of low rocks, dark enough to stand out against the sand.</summary>
    private static readonly Color _lowRockTop = _rockTop.Mix(_rockColors[0], 0.5f);

    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.72f, 0.62f, -0.25f),
        Sun = 0xFFE9C4,
        SunPower = 0.92f,
        SkyAmbientColor = 0xB9CDEB,
        GroundAmbientColor = 0xC98F66,
        AmbientPower = 0.5f,
        HorizonColor = 0xF7DCB4,
        LowSkyColor = 0xBBD4DF,
        ZenithColor = 0x3A7FC2,
        SunGlowColor = 0x6A4A2C,
        FogReach = 520,
        ShadowColor = 0x3A2A44,
        DustColor = 0xE2C292,
    };

    public override BattlePositions BattlePositions { get; } = new(
        // the teams start in diagonally opposite corners, so that nothing blocks the players' view ahead
        [(new(116, 76), new(396, 436)), (new(84, 436), new(428, 76))],
        [
            new(256, 190), new(256, 322), new(214, 262), new(298, 250), new(64, 190), new(448, 322), new(104, 200), new(408, 312),
            new(66, 262), new(446, 250), new(62, 340), new(450, 172), new(250, 72), new(262, 440), new(332, 128), new(180, 384),
        ])
    {
        Flags = (_flagPosition, new(Ground.Size - _flagPosition.X, Ground.Size - _flagPosition.Y)),
        TeleportPads = [new(50, 300), new(462, 212)],
        PadColor = 0x9A7A5C,
    };

    protected override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.6f, 0.8f),
        DriftColor = _paleSand,
        Props =
        [
            ("mesa", _rockColors[1], _lowRockTop), ("cover", _rockColors[0], _lowRockTop), ("wall", 0xC8925E, 0xE0B078),
            ("box", null, _rockTop), ("tank", null, _rockTop), ("tent", null, _rockTop), ("wreck", null, _rockTop),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x6A5440)],
        GrassColors = [0xB9A45A, 0x93954F, 0xA89A55],
        GrassAmount = 0.35f,
    };

    /// <summary>Centre of the flat-topped hill in the southern half that overlooks the middle of the map.</summary>
    private static readonly Vector2 _moundPosition = new(332, 128);

    /// <summary>Centre of the flat-topped hill beside the western route, which overlooks the outpost.</summary>
    private static readonly Vector2 _lookoutPosition = new(104, 200);

    private static readonly Vector2 _flagPosition = new(74, 256);

    /// <summary>
    /// Worn tracks in the southern half of the map, from the camps to the outpost and along the border. Rotated by 180 degrees, they are
    /// also the tracks of the northern half.
    /// </summary>
    private static readonly RoadNetwork _tracks = new(MapSymmetry.HalfTurn,
        new(6, new Vector2(100, 56), new(116, 76), new(160, 132), new(212, 152), new(262, 150)),
        new(6, new Vector2(444, 60), new(428, 76), new(380, 118), new(344, 118), new(290, 146)),
        new(6, new Vector2(116, 76), new(74, 96), new(62, 170), new(66, 256)),
        new(5, new Vector2(62, 178), _lookoutPosition, new(142, 190), new(206, 180)),
        new(6, new Vector2(428, 76), new(456, 120), new(446, 200), new(446, 256)));

    public override MapSymmetry Symmetry => MapSymmetry.HalfTurn;

    protected override float GetHeight(float x, float z)
    {
        var dunes = 2.6f * Noise.FractalNoise(x / 74, z / 74, 3) + 0.5f * Noise.GradientNoise(x / 17, z / 17, 8);
        var duneFactor = 1 - 0.75f * Noise.SmoothStep(110, 40, Vector2.Distance(new(x, z), Centre));
        var flagDistance = MathF.Min(Vector2.Distance(_flagPosition, new(x, z)),
            Vector2.Distance(_flagPosition, new(Ground.Size - x, Ground.Size - z)));
        var unevenness = Noise.SmoothStep(14, 40, flagDistance); // flags stand on level ground
        var riverbedDepth = 2.4f * Noise.SmoothStep(15, 4, GetDistanceToRiverbed(x, z));
        var height = 4 + (dunes * duneFactor - riverbedDepth) * unevenness + GetMoundHeight(x, z)
            + GetMoundHeight(Ground.Size - x, Ground.Size - z);
        return float.Lerp(height, 7, GetEdgeMask(x, z)) + GetBorderRise(x, z);
    }

    private static float GetMoundHeight(float x, float z)
    {
        var position = new Vector2(x, z);
        return 7.5f * Noise.SmoothStep(52, 20, Vector2.Distance(position, _moundPosition))
            + 6 * Noise.SmoothStep(37, 12, Vector2.Distance(position, _lookoutPosition));
    }

    /// <summary>Returns the distance in metres from the dry river that crosses the middle of the map.</summary>
    private static float GetDistanceToRiverbed(float x, float z) => MathF.Abs(z - Centre.Y - 9 * MathF.Sin((x - Centre.X) / 34));

    private static float GetDistanceToTrack(float x, float z) => MathF.Abs(x - Centre.X - 16 * MathF.Sin((z - Centre.Y) / 46));

    protected override Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        var patchNoise = Noise.FractalNoise(position.X / 38, position.Z / 38, 21, 2);
        var color = patchNoise > 0.25f
            ? _sand.Mix(_paleSand, Noise.SmoothStep(0.25f, 0.6f, patchNoise))
            : _sand.Mix(_darkSand, 0.55f * Noise.SmoothStep(0.1f, -0.6f, patchNoise));
        var wear = MathF.Max(
            Noise.SmoothStep(6, 2.5f, GetDistanceToTrack(position.X, position.Z)), _tracks.GetWear(position.X, position.Z));
        color = color.Mix(_trackColor, 0.6f * wear);
        color = color.Mix(_paleSand, 0.55f * Noise.SmoothStep(9, 4, GetDistanceToRiverbed(position.X, position.Z)));
        color = color.Mix(_rockColors[0], Noise.SmoothStep(0.92f, 0.8f, normal.Y));
        return color.Shade(0.97f + 0.06f * Noise.GetValue((int)position.X, (int)position.Z, 2));
    }

    protected override void PlaceScenery(Scenery scenery)
    {
        PlaceMesas(scenery);
        PlaceOutposts(scenery);
        PlaceBorderProps(scenery);
        PlaceCamps(scenery);
        PlaceCover(scenery);
        scenery.PlaceBeside("wall", "spare wheel", SmallProps.AddSpareWheel, new(1.6f, 0.31f));
        scenery.PlaceBeside("tent", "fireplace", SmallProps.AddFireplace, new(-4.4f, 0.4f), fraction: 1);
        PlacePlants(scenery);
        AddRuts(scenery);
    }

    /// <summary>Places the large rocks around the valley and between its routes.</summary>
    private static void PlaceMesas(Scenery scenery)
    {
        PlaceMesaTwice(186, 236, 19, 27, 1);
        PlaceMesaTwice(170, 214, 12, 15, 2, 3);
        PlaceMesaTwice(180, 216, 5, 8, 61, 2); // closes the gap between the previous two rocks
        PlaceMesaTwice(352, 214, 14, 22, 4, 4);
        PlaceMesaTwice(110, 140, 26, 26, 10);
        PlaceMesaTwice(404, 150, 26, 30, 11, 5);
        PlaceMesaTwice(214, 106, 20, 17, 12, 3);
        PlaceMesaTwice(300, 102, 17, 36, 5, 5);
        PlaceMesaTwice(134, 246, 20, 17, 14, 3);

        PlaceMesa(256, 256, 13, 46, 16, 6); // this needle in the middle is visible from everywhere, and hides the teams from each other
        PlaceMesaTwice(275.4f, 244, 10, 15, 17, 2); // this rock and the next touch the needle, because tanks got stuck in the gaps
        PlaceMesaTwice(240, 246.5f, 9, 12, 18, 2);

        // rocks along the rim of the valley
        Scenery.PlaceAllAround(10, 252,
            (x, z, i) => PlaceMesa(x, z, 26 + 6 * Noise.GetValue(i, 11), 18 + 22 * Noise.GetValue(i, 12), 20 + i, 2 + i % 3));
        PlaceMesaTwice(81, 21, 13, 16, 123, 2); // this rock and the next close gaps in the rim that are too narrow to turn in
        PlaceMesa(493, 433, 10, 13, 60, 2);

        void PlaceMesa(float x, float z, float radius, float height, int seed, int layerCount) =>
            scenery.PlaceProp($"mesa{seed}", GetMesaBuilder(radius, height, seed, layerCount, sideCount: 11), x, z,
                sinkDepth: GetBorderRise(x, z), shadeRange: 9);

        void PlaceMesaTwice(float x, float z, float radius, float height, int seed, int layerCount = 4) =>
            scenery.PlaceInBothHalves($"mesa{seed}", GetMesaBuilder(radius, height, seed, layerCount, sideCount: 9), x, z, shadeRange: 9);

        static Action<MeshBuilder> GetMesaBuilder(float radius, float height, int seed, int layerCount, int sideCount) =>
            m => Rocks.AddLayeredRock(m, seed, radius, height, layerCount, 0.34f, 0.42f, _rockColors, _rockTop, sideCount);
    }

    /// <summary>Places one outpost on either side of the middle.</summary>
    private static void PlaceOutposts(Scenery scenery)
    {
        scenery.PlaceInBothHalves("tower", AddTower, 226, 226, 0.3f);
        scenery.PlaceInBothHalves("tank", AddTank, 216, 206);
        scenery.PlaceInBothHalves("tank", AddTank, 211.4f, 208.6f, 1, 0.9f);
        scenery.PlaceInBothHalves("box1", AddBlueContainer, 229, 204, 1.2f);
        scenery.PlaceInBothHalves("box2", AddRedContainer, 292, 196, 0.35f);
        scenery.PlaceInBothHalves("box1", AddBlueContainer, 296.5f, 193.5f, 0.55f);
        for (var i = 0; i < 4; i++) // far enough from the rock for the widest vehicle to pass
            scenery.PlaceInBothHalves("wall", AddWall, 290 + i * 9, 222 - i * 3.5f, 0.35f + 0.06f * i);
        for (var i = 0; i < 2; i++) scenery.PlaceInBothHalves("wall", AddWall, 236 - i * 9, 190 - i * 2, -0.2f);
    }

    /// <summary>Places props on the routes along the border: the ribs of a giant skeleton, and a convoy that never arrived.</summary>
    private static void PlaceBorderProps(Scenery scenery)
    {
        for (var i = 0; i < 4; i++) // the ribs are far enough apart for vehicles to leave between them
            foreach (var side in new[] { -1, 1 })
            {
                var size = 1.02f - 0.06f * MathF.Abs(i - 1.6f);
                scenery.PlaceInBothHalves("rib" + side, m => Relics.AddRib(m, side), 62 + 0.6f * i, 126 + i * 8, 0.12f, size,
                    tilt: 0.1f, shadeRange: 1, buildCollider: m => Relics.AddRibCollider(m, side));
            }
        scenery.PlaceInBothHalves("wreck", AddWreck, 76, 318, 0.4f);
        scenery.PlaceInBothHalves("box1", AddBlueContainer, 54, 326, 0.2f);
        scenery.PlaceInBothHalves("box2", AddRedContainer, 74, 342, 1.1f);
        scenery.PlaceInBothHalves("wreck", AddWreck, 56, 358, 2.9f);
        scenery.PlaceInBothHalves("wall", AddWall, 112, 210, -0.9f); // a wall on the hill beside the western route
        scenery.PlaceInBothHalves("wall", AddWall, 114, 188, 1.3f);
    }

    /// <summary>Places the camps at the starting points.</summary>
    private void PlaceCamps(Scenery scenery)
    {
        scenery.PlaceAtStarts(BattlePositions, "tower", AddTower, -27, 22);
        scenery.PlaceAtStarts(BattlePositions, "tent", static m => Relics.AddTent(m, 0xD8C39A, 0xD9603B), -24, 9, 0.5f);
        // this container touches a rock beside one of the camps
        scenery.PlaceAtStarts(BattlePositions, "box1", AddBlueContainer, -35, 14, 1.1f);
        scenery.PlaceAtStarts(BattlePositions, "tank", AddTank, 30, 17);
        scenery.PlaceAtStarts(BattlePositions, "wall", AddWall, 24, 29, 0.2f);
        scenery.PlaceAtStarts(BattlePositions, "wreck", AddWreck, 15, 52, 2.2f);
        scenery.PlaceAtStarts(BattlePositions, "dead", AddDeadTree, -22, 33, scale: 1.4f);
    }

    /// <summary>Adds ruts from the camps to the outposts.</summary>
    private static void AddRuts(Scenery scenery)
    {
        AddRutsAlong(new(84, 46), new(106, 62), new(138, 98), new(156, 115), new(182, 140), new(204, 152), new(236, 150));
        AddRutsAlong(new(460, 50), new(438, 64), new(404, 98), new(376, 120), new(344, 120));

        void AddRutsAlong(params Vector2[] path) => scenery.AddRuts(spacing: 2.4f, width: 0.5f, path);
    }

    private static void PlaceCover(Scenery scenery)
    {
        (float X, float Z, float Size)[] rocks =
        [
            (236, 178, 3.2f), (239, 180.5f, 2), (277, 183, 2.8f), (274.5f, 185, 1.7f), (251, 206, 2.6f), (286, 158, 3.4f),
            (229, 160, 2.4f), (330, 128, 3), (318, 140, 2.2f), (82, 176, 2.8f), (46, 202, 3), (452, 172, 3),
            (150, 120, 3.2f), (170, 292, 2.6f), (250, 82, 3.2f), (258, 62, 2.6f),
        ];
        foreach (var (x, z, size) in rocks)
            scenery.PlaceInBothHalves("cover" + (int)x % 4, m => Rocks.AddCoverRock(m, (int)x % 4, _rockColors, _lowRockTop),
                x, z, x, size);
        scenery.PlaceInBothHalves("dead", AddDeadTree, 238, 172, 1, 1.3f, buildCollider: Plants.AddTrunkCollider);
        scenery.PlaceInBothHalves("dead", AddDeadTree, 289, 176, 3, 1.1f, buildCollider: Plants.AddTrunkCollider);
    }

    private void PlacePlants(Scenery scenery)
    {
        scenery.Scatter(1, 190, (x, z) => GetProbability(x, z) * (0.35f + Noise.GradientNoise(x / 30, z / 30, 4)), (x, z, i) =>
            scenery.PlaceProp("cactus" + i % 3, m => Plants.AddCactus(m, i % 3), x, z, i, 0.8f + 0.6f * Noise.GetValue(i, 9),
                drawDistance: Scenery.MediumDistance));
        scenery.Scatter(2, 420, (x, z) => GetProbability(x, z) * (0.3f + Noise.GradientNoise(x / 24, z / 24, 5)), (x, z, i) =>
        {
            var size = 0.4f + 0.5f * MathF.Pow(Noise.GetValue(i, 9), 3); // small, because shells and vehicles pass through these boulders
            scenery.PlaceProp("boulder" + i % 4, m => Rocks.AddBoulder(m, i % 4, _rockColors[i % 2], 0xDE9C68), x, z, i, size, 0.2f,
                drawDistance: Scenery.MediumDistance);
        });
        scenery.Scatter(3, 1500, (x, z) => GetProbability(x, z) * (0.3f + Noise.GradientNoise(x / 18, z / 18, 6)), (x, z, i) =>
            PlaceTuft(x, z, i, 0.8f + 0.8f * Noise.GetValue(i, 9)));
        scenery.ScatterAtStarts(BattlePositions, 5, 240,
            (x, z) => _tracks.IsOnRoad(x, z, margin: -2) ? 0 : 0.15f + Noise.GradientNoise(x / 9, z / 9, 9),
            (x, z, i) => PlaceTuft(x, z, i, 0.9f + 0.9f * Noise.GetValue(i, 9)));
        scenery.Scatter(4, 1900, (x, z) => 0.5f + Noise.GradientNoise(x / 12, z / 12, 7), (x, z, i) =>
        {
            var size = 0.16f + 0.3f * Noise.GetValue(i, 9) * Noise.GetValue(i, 8);
            scenery.PlaceProp("pebble" + i % 3, m => AddPebble(m, i % 3), x, z, i, size, shadeRange: 0.4f,
                drawDistance: Scenery.NearDistance);
        });

        float GetProbability(float x, float z) =>
            GetDistanceToTrack(x, z) < 9 || _tracks.IsOnRoad(x, z) || BattlePositions.MustStayFree(x, z) ? 0 : 1;

        void PlaceTuft(float x, float z, int i, float size)
        {
            var kind = i % 3;
            Color color = kind == 0 ? 0xB9A45A : 0x93954F;
            scenery.PlaceProp("tuft" + kind, m => Plants.AddTuft(m, kind, color, 5, 0.55f, 0.42f), x, z, i, size, shadeRange: 0.4f,
                drawDistance: Scenery.NearDistance);
        }
    }

    private static void AddTower(MeshBuilder mesh) => Outpost.AddTower(mesh, 0x6D6259, 0xD9C7A4, 0xD9603B);
    private static void AddTank(MeshBuilder mesh) => Outpost.AddTank(mesh, 0xE8DCC4, 0xD9603B);
    private static void AddBlueContainer(MeshBuilder mesh) => Outpost.AddContainer(mesh, 0x3F8F93);
    private static void AddRedContainer(MeshBuilder mesh) => Outpost.AddContainer(mesh, 0xD9603B);
    private static void AddWreck(MeshBuilder mesh) => Relics.AddWreck(mesh, 0x9A6A4C);
    private static void AddDeadTree(MeshBuilder mesh) => Plants.AddBareTree(mesh, 3, 0x8B7466);
    private static void AddWall(MeshBuilder mesh) => Outpost.AddWall(mesh, 4, 7.6f, 0xD8A670);

    /// <summary>Adds supplies and young trees around both outposts.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> placeProp)
    {
        placeProp(static () => MovingProps.BuildBunker(0xD8A670, 0xB9744C), 52, 226, 70);
        placeProp(Breakables.BuildBox, 233, 208, 10);
        placeProp(Breakables.BuildBox, 234.4f, 207.4f, 35);
        placeProp(Breakables.BuildBox, 288, 199, 60);
        placeProp(Breakables.BuildBarrel, 220, 209, 0);
        placeProp(Breakables.BuildBarrel, 221.1f, 208.4f, 0);
        placeProp(Breakables.BuildBarrel, 290, 191, 0);
        placeProp(Breakables.BuildBarrel, 262, 172, 0);
        placeProp(Breakables.BuildSandbags, 254, 186, 8);
        placeProp(Breakables.BuildSandbags, 257.4f, 186.2f, -6);
        placeProp(Breakables.BuildSandbags, 271, 214, 30);
        foreach (var (x, z) in new[] { (248f, 172f), (300f, 214f), (214f, 180f), (318f, 156f), (190f, 130f), (92f, 104f) })
            placeProp(FallingProps.BuildDeadTree, x, z, x * 7);
        for (var i = 0; i < 5; i++) placeProp(FallingProps.BuildFence, 243 + i * 3.1f, 148 + i * 0.4f, -7);
    }

    private static void AddPebble(MeshBuilder mesh, int seed)
    {
        mesh.UsePaint(seed == 0 ? 0xB9744C : 0xD09A66);
        mesh.AddLathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.6f, 0.6f));
    }

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        AddClouds(mesh, 16, 250, 0xFFF6EA, 5);
        AddPlain(mesh, 7, _darkSand.Mix(_sand, 0.5f));
        AddToHorizon(mesh, 26, 420, 420, 6, i =>
        {
            float radius = 40 + 60 * Noise.GetValue(i, 5), height = 40 + 90 * Noise.GetValue(i, 3) * Noise.GetValue(i, 4);
            Rocks.AddLayeredRock(mesh, i, radius, height, 3, 0.3f, 0.5f, _rockColors, _rockTop, 8);
        });
    }
}
