namespace Fenwaith.Content;

// This part places the scenery of the volcano map.
public sealed partial class Volcano
{
    protected override void PlaceScenery(Scenery scenery)
    {
        PlaceCliffs(scenery);
        PlaceIndustry(scenery);
        PlaceCover(scenery);
        scenery.PlaceBeside("wall", "pickaxe", SmallProps.AddPickaxe, new(-1.4f, 0.31f));
        scenery.PlaceBeside("tent", "fireplace", SmallProps.AddFireplace, new(-4.4f, 0.4f), fraction: 1);
        ScatterRocks(scenery);
        AddRuts(scenery);
    }

    /// <summary>Places the rim of the valley, and the rocks between the three routes.</summary>
    private static void PlaceCliffs(Scenery scenery)
    {
        PlaceCrag(147, 161, 26, 31, 9);
        PlaceCrag(382, 198, 18, 20, 12);
        PlaceCrag(38, 196, 26, 30, 8);
        scenery.PlaceInBothHalves("organ", AddRockColumns, 256, 152, 0.3f, 6, sinkDepth: 4, shadeRange: 9);
        // these rocks hide each camp from players who come from the other camp
        scenery.PlaceInBothHalves("organ", AddRockColumns, 287, 223, 0, 3.1f, sinkDepth: 1.5f, shadeRange: 9);
        foreach (var x in new[] { 218, 294 }) // these two rocks hide the bridges from each other
            scenery.PlaceProp("organ", AddRockColumns, x, Centre.Y, x, 4.6f, sinkDepth: 2, shadeRange: 9);
        scenery.PlaceProp("fall", AddLavaFall, 51, 256, MathF.PI / 2, shadeRange: 9);
        scenery.PlaceProp("fall", AddLavaFall, Ground.Size - 51, 256, -MathF.PI / 2, shadeRange: 9);

        Scenery.PlaceAllAround(10, 266, (x, z, i) => PlaceCliff(x, z, i, size: 1));
        foreach (var (x, z, size) in new[] { (26, 184, 0.3f), (25, 327, 0.2f), (41, 480, 0.34f), (24.5f, 437, 0.34f) })
            PlaceCliff(x, z, 4, size); // these cliffs fill corners in which cars and flying vehicles got stuck

        void PlaceCliff(float x, float z, int i, float size)
        {
            var (radius, height, layerCount) = (39 + 9 * Noise.GetValue(i, 11), 16 + 28 * Noise.GetValue(i, 12), 2 + i % 3);
            scenery.PlaceProp($"cliff{i}",
                m => Rocks.AddLayeredRock(m, 40 + i, radius, height, layerCount, 0.36f, 0.4f, _cliffColors, _ash, 10),
                x, z, i * 2.4f, size, GetBorderRise(x, z), shadeRange: 9);
        }

        void PlaceCrag(float x, float z, float radius, float height, int seed) =>
            scenery.PlaceInBothHalves($"crag{seed}", m => Rocks.AddMountain(m, seed, radius, height, _rockColors, _ash, 0.78f), x, z, seed,
                shadeRange: 9);

        static void AddRockColumns(MeshBuilder m) => Rocks.AddColumns(m, 1, _rockColors[1], _ash, heightDrop: 0.55f);
        static void AddLavaFall(MeshBuilder m) => Rocks.AddLavaFall(m, _cliffColors, _ash, _lavaColor, _hotLava);
    }

    /// <summary>Places the drill tower on the island, the cooling towers beside the low road, and the camps.</summary>
    private void PlaceIndustry(Scenery scenery)
    {
        const float plinthHeight = 9; // high enough to hide the camps from each other
        scenery.PlaceProp("plinth", static m => Rocks.AddLayeredRock(m, 71, 14, plinthHeight, 2, 0.2f, 0.2f, _cliffColors, _ash, 10),
            Centre.X, Centre.Y, shadeRange: 6);
        scenery.PlaceProp("derrick", static m => Industry.AddDerrick(m, _ironColor, _accentColor, 30), Centre.X, Centre.Y, 0.4f,
            sinkDepth: -plinthHeight, shadeRange: 4);
        PlaceTank(244, 238);
        PlaceTank(239, 241);
        PlacePipe(272, 236, 1.2f);
        PlaceRedContainer(238, 226, 0.5f);

        // a lookout's hut beside the road to the dam
        scenery.PlaceInBothHalves("dome", static m => Outpost.AddDome(m, _buildingColor, _accentColor), 64, 150, 1.9f, shadeRange: 3);
        PlaceRedContainer(74, 138, 0.8f);

        PlaceCoolingTower(454, 176, 1);
        PlaceCoolingTower(456, 204, 0.85f);
        PlacePipe(440, 142, 1.4f);
        PlacePipe(400, 176, 0.2f);
        PlacePipe(438, 226, 0);
        PlaceBlueContainer(404, 208, 0.3f);
        PlaceRedContainer(397, 222, 1.4f);

        scenery.PlaceAtStarts(BattlePositions, "wreck", static m => Relics.AddWreck(m, 0x7A4A3A), -26, 15, 0.9f);
        scenery.PlaceAtStarts(BattlePositions, "tent", static m => Relics.AddTent(m, _buildingColor, _accentColor), 22, 48, -0.4f);
        foreach (var forwardOffset in new[] { 20, 40 })
            scenery.PlaceAtStarts(BattlePositions, "beacon", static m => Industry.AddBeacon(m, _accentColor), -21, forwardOffset);

        // the base of each team, with entrances in the west and east
        scenery.PlaceInBothHalves("pad", static m => Industry.AddPad(m, 0x6E646C, _accentColor), _basePosition.X, _basePosition.Y,
            drawDistance: Scenery.MediumDistance);
        PlaceWall(247, 118, 0.1f);
        PlaceWall(256, 120, 0);
        PlaceWall(265, 118, -0.1f);
        PlaceWall(250, 82, 0);
        PlaceWall(262, 82, 0);
        scenery.PlaceInBothHalves("tower", static m => Outpost.AddTower(m, _ironColor, _buildingColor, _accentColor), 238, 84, 0.2f);
        PlaceBlueContainer(276, 86, 0.9f);
        PlaceRedContainer(232, 116.6f, 1.9f); // this container leaves room for the largest tank beside it

        void PlaceTank(float x, float z) =>
            scenery.PlaceInBothHalves("tank", static m => Outpost.AddTank(m, _buildingColor, _accentColor), x, z, x);
        void PlacePipe(float x, float z, float heading) =>
            scenery.PlaceInBothHalves("pipe", static m => Industry.AddPipe(m, _buildingColor, _accentColor), x, z, heading);
        void PlaceRedContainer(float x, float z, float heading) =>
            scenery.PlaceInBothHalves("box1", static m => Outpost.AddContainer(m, 0xB4543A), x, z, heading);
        void PlaceBlueContainer(float x, float z, float heading) =>
            scenery.PlaceInBothHalves("box2", static m => Outpost.AddContainer(m, 0x3D7F86), x, z, heading);

        void PlaceWall(float x, float z, float heading)
        {
            var seed = (int)x % 3;
            scenery.PlaceInBothHalves("wall" + seed, m => Outpost.AddWall(m, seed, 7.6f, 0x8B7F86), x, z, heading);
        }

        void PlaceCoolingTower(float x, float z, float scale) => scenery.PlaceInBothHalves(
            "cooler", static m => Industry.AddCoolingTower(m, _buildingColor, _accentColor, 0xA8848A), x, z, x, scale,
            shadeRange: 4, buildCollider: Industry.AddCoolingTowerCollider);
    }

    private static void PlaceCover(Scenery scenery)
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
            scenery.PlaceInBothHalves($"columns{seed}", m => Rocks.AddColumns(m, seed, _rockColors[1], _ash, 1, 3.4f), x, z, x, size, 0.4f,
                shadeRange: 3);
        }
        foreach (var (x, z, size) in rocks)
            scenery.PlaceInBothHalves($"cover{(int)x % 4}", m => Rocks.AddCoverRock(m, (int)x % 4, _cliffColors, _ash), x, z, x, size);
        foreach (var (x, z, size) in new[] { (176f, 214f, 5f), (338f, 222f, 4.4f) })
            scenery.PlaceInBothHalves("vent", static m => Rocks.AddVent(m, 3, _rockColors, _hotLava), x, z, x, size, shadeRange: 1);
    }

    /// <summary>Adds ruts from the camps to the island.</summary>
    private static void AddRuts(Scenery scenery)
    {
        AddRutsAlong(new(132, 48), new(160, 70), new(184, 100), new(198, 134), new(214, 166), new(208, 206));
        AddRutsAlong(new(380, 48), new(352, 70), new(322, 92), new(308, 116), new(306, 138), new(298, 166), new(304, 206));

        void AddRutsAlong(params Vector2[] path) => scenery.AddRuts(spacing: 2.4f, width: 0.5f, path);
    }

    private void ScatterRocks(Scenery scenery)
    {
        scenery.Scatter(24, 420, (x, z) => Noise.SmoothStep(30, 14, GetRiverDistance(x, z)) * GetProbability(x, z), (x, z, i) =>
            PlaceCrack(x, z, i, 0.7f + 0.6f * Noise.GetValue(i, 9)));
        scenery.Scatter(21, 160, (x, z) => GetProbability(x, z) * (0.2f + Noise.GradientNoise(x / 30, z / 30, 24)), (x, z, i) =>
            scenery.PlaceProp("dead" + i % 3, m => Plants.AddBareTree(m, i % 3, 0x2E2930), x, z, i, 0.8f + 0.8f * Noise.GetValue(i, 9),
                drawDistance: Scenery.MediumDistance));
        scenery.Scatter(22, 270, (x, z) => GetProbability(x, z) * (0.35f + Noise.GradientNoise(x / 22, z / 22, 25)), (x, z, i) =>
        {
            var size = 0.4f + 0.6f * Noise.GetValue(i, 9);
            scenery.PlaceProp("rock" + i % 4, m => Rocks.AddCoverRock(m, i % 4, _rockColors, _ash), x, z, i, size,
                drawDistance: Scenery.MediumDistance);
        });
        scenery.Scatter(23, 1500, (x, z) => GetProbability(x, z) * (0.3f + Noise.GradientNoise(x / 14, z / 14, 26)), (x, z, i) =>
        {
            var size = 0.2f + 0.4f * Noise.GetValue(i, 9);
            scenery.PlaceProp("cinder" + i % 2, m => AddCinder(m, i % 2), x, z, i, size, shadeRange: 0.4f,
                drawDistance: Scenery.NearDistance);
        });

        // glowing cracks and patches of dry grass in front of the camps
        scenery.ScatterAtStarts(BattlePositions, 25, 60, static (x, z) => Noise.GradientNoise(x / 16, z / 16, 27), (x, z, i) =>
            PlaceCrack(x, z, i, 0.5f + 0.5f * Noise.GetValue(i, 9)));
        scenery.ScatterAtStarts(BattlePositions, 26, 240, static (x, z) => 0.15f + Noise.GradientNoise(x / 9, z / 9, 28), (x, z, i) =>
        {
            var size = 0.8f + 0.8f * Noise.GetValue(i, 9);
            Color color = i % 3 == 0 ? 0xA88C6C : 0x7C6660;
            scenery.PlaceProp("dry" + i % 3, m => Plants.AddTuft(m, i % 3, color, 5, 0.6f, 0.4f), x, z, i, size, shadeRange: 0.4f,
                drawDistance: Scenery.NearDistance);
        });

        void PlaceCrack(float x, float z, int i, float size)
        {
            // Cracks lie across the slope. Along it, the ground is curved, and one end of a straight crack would hang in the air.
            var normal = scenery.Ground.GetNormal(x, z);
            scenery.PlaceProp("crack" + i % 3, m => Rocks.AddCrack(m, i % 3, _lavaColor), x, z, MathF.Atan2(normal.X, normal.Z), size,
                drawDistance: Scenery.MediumDistance, followsSlope: true);
        }

        float GetProbability(float x, float z)
        {
            var isDry = scenery.Ground.GetHeight(x, z) > LavaHeight + 1 && !_roads.IsOnRoad(x, z)
                && scenery.Ground.GetNormal(x, z).Y > 0.88f;
            return isDry ? 1 : 0;
        }
    }

    private static void AddCinder(MeshBuilder mesh, int seed)
    {
        mesh.UsePaint(seed == 0 ? 0x3A343F : 0x8A7E85);
        mesh.AddLathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new(0.6f, 0.5f));
    }

    /// <summary>Adds lamps along the ramps, dead trees, and supplies.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> placeProp)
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

        foreach (var (x, z) in lamps) placeProp(FallingProps.BuildLamp, x, z, 0);
        foreach (var (x, z) in trees) placeProp(FallingProps.BuildCharredTree, x, z, x * 7);
        foreach (var (x, z, degrees) in boxes) placeProp(Breakables.BuildBox, x, z, degrees);
        foreach (var (x, z) in barrels) placeProp(Breakables.BuildBarrel, x, z, 0);
        foreach (var (x, z, degrees) in sandbags) placeProp(Breakables.BuildSandbags, x, z, degrees);
    }
}
