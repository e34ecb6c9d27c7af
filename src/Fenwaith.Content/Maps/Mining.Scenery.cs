namespace Fenwaith.Content;

// This part places the scenery of the mining map.
public sealed partial class Mining
{
    protected override void PlaceScenery(Scenery scenery)
    {
        PlaceDigger(scenery);
        PlaceBridgesAndTrucks(scenery);
        PlaceCamps(scenery);
        PlaceCover(scenery);
        PlaceEdgePoles(scenery);
        ScatterStones(scenery);
        AddRuts(scenery);
    }

    /// <summary>Adds the ruts of the large trucks, which drive from the camps down into the pit.</summary>
    private static void AddRuts(Scenery scenery)
    {
        AddRutsAlong(new(112, 62), new(158, 84), new(208, 93), new(248, 90), new(257, 112), new(260, 136), new(246, 172));
        AddRutsAlong(new(404, 62), new(354, 83), new(308, 93), new(266, 90), new(257, 112), new(257, 138), new(242, 176));

        void AddRutsAlong(params Vector2[] path) => scenery.AddRuts(spacing: 3.8f, width: 0.66f, path);
    }

    /// <summary>Places the giant digger at the ridge, and the conveyor that carries its rock to the crusher above the pit.</summary>
    private static void PlaceDigger(Scenery scenery)
    {
        const float x = 318, eastHeading = MathF.PI / 2;
        var z = Centre.Y;
        scenery.PlaceProp("undercarriage", static m => GiantDigger.AddUndercarriage(m, _machineColor), x, z, eastHeading, shadeRange: 6);
        scenery.PlaceProp("superstructure", static m => GiantDigger.AddSuperstructure(m, _machineColor), x, z, eastHeading,
            shadeRange: 6, buildCollider: GiantDigger.AddSuperstructureCollider);
        scenery.PlaceProp("wheel", static m => GiantDigger.AddBucketWheel(m, _machineColor), x, z, eastHeading, shadeRange: 4);
        for (var i = 0; i < 6; i++)
            scenery.PlaceProp("belt", static m => Conveyor.AddPiece(m, _machineColor),
                LastBeltX + i * Conveyor.PieceLength, z, eastHeading, shadeRange: 4,
                buildCollider: Conveyor.AddPieceCollider);
        var sinkDepth = scenery.Ground.GetPoint(BeltEndX, z).Y - scenery.Ground.GetPoint(LastBeltX, z).Y;
        scenery.PlaceProp("hopper", static m => Conveyor.AddHopper(m, _machineColor), BeltEndX, z, eastHeading, sinkDepth: sinkDepth,
            shadeRange: 4);
        scenery.PlaceProp("crusher", static m => Conveyor.AddCrusher(m, _machineColor), 95, z, eastHeading, shadeRange: 6);
    }

    /// <summary>Places trucks, and the closed bridges over the trench.</summary>
    private static void PlaceBridgesAndTrucks(Scenery scenery)
    {
        const float trenchX = 432, bridgeZ = 184, bridgeLength = 40, eastHeading = MathF.PI / 2;
        // Only this length of the bridge is solid. Otherwise, vehicles that slide down the walls would get stuck under its ends.
        const float solidLength = 24;
        scenery.PlaceInBothHalves("gangway", static m => Industry.AddGangway(m, _steelColor, _machineColor, bridgeLength),
            trenchX, bridgeZ, eastHeading, shadeRange: 4, buildCollider: static m => Industry.AddGangwayCollider(m, solidLength));
        foreach (var end in new[] { -1, 1 })
            scenery.PlaceInBothHalves("barrier", static m => Industry.AddBarrier(m, _machineColor),
                trenchX + end * (bridgeLength / 2 + 1), bridgeZ, eastHeading);

        foreach (var (x, z, heading) in new[] { (160f, 207f, 0.9f), (293.6f, 111.3f, 1.3f), (78f, 176f, 0.1f), (434.5f, 190f, 3.3f) })
            scenery.PlaceInBothHalves("truck", static m => Pithead.AddTruck(m, _machineColor), x, z, heading, 1.1f, shadeRange: 4);
    }

    /// <summary>
    /// Metres from a starting point to the spreader beside it, measured to the right. The value is negative, because the spreader stands on
    /// the left.
    /// </summary>
    private const float SpreaderRightOffset = -24;

    /// <summary>Metres from a starting point to the spreader beside it, measured towards the enemy.</summary>
    private const float SpreaderForwardOffset = 30;

    /// <summary>
    /// Heading of the spreaders in radians, relative to the direction of the enemy. It makes them parallel to the banks of spoil.
    /// </summary>
    private const float SpreaderHeading = 1.22f;

    private void PlaceCamps(Scenery scenery)
    {
        scenery.PlaceInBothHalves("tower", static m => Outpost.AddTower(m, _steelColor, _buildingColor, _machineColor), 233, 110, 0.3f);
        PlaceTank(136, 112);
        PlaceTank(131, 114.5f);
        PlaceBlueContainer(219.4f, 104.8f, 1.4f); // this container leaves room for the largest tank beside it
        PlaceRedContainer(284.6f, 108.5f, 1.2f);
        PlaceBlueContainer(396, 118, 0.4f);
        PlaceRedContainer(392, 124, 0.7f);
        PlaceBlueContainer(112, 124, 2);
        PlaceRedContainer(290, 214, 0.5f);
        PlaceBlueContainer(290, 232, 1.1f);
        scenery.PlaceAtStarts(BattlePositions, "spreader", static m => Pithead.AddSpreader(m, _machineColor),
            SpreaderRightOffset, SpreaderForwardOffset, SpreaderHeading, shadeRange: 4, buildCollider: Pithead.AddSpreaderCollider);
        scenery.PlaceAtStarts(BattlePositions, "fresh spoil", static m => Pithead.AddFreshSpoil(m, _ore),
            SpreaderRightOffset, SpreaderForwardOffset, SpreaderHeading, drawDistance: Scenery.MediumDistance);
        scenery.PlaceAtStarts(BattlePositions, "wreck", static m => Relics.AddWreck(m, 0x8E5A50), 25, 36, -0.8f);

        void PlaceTank(float x, float z) =>
            scenery.PlaceInBothHalves("tank", static m => Outpost.AddTank(m, _buildingColor, _machineColor), x, z, x);
        void PlaceRedContainer(float x, float z, float heading) =>
            scenery.PlaceInBothHalves("box1", static m => Outpost.AddContainer(m, 0xD9603B), x, z, heading);
        void PlaceBlueContainer(float x, float z, float heading) =>
            scenery.PlaceInBothHalves("box2", static m => Outpost.AddContainer(m, 0x3D7F9A), x, z, heading);
    }

    private static void PlaceCover(Scenery scenery)
    {
        (float X, float Z, float Size)[] heaps =
            [(146, 190, 9), (282, 166, 10), (340, 226, 8), (300, 190, 6), (162, 160, 8), (376, 142, 7), (160, 134, 7)];
        (float X, float Z, float Size)[] blocks =
        [
            (190, 180, 3), (202, 194, 2.6f), (252, 206, 3.2f), (184, 229, 3), (178, 242, 2.8f),
            (326, 172, 3), (352, 190, 2.6f), (442.4f, 168, 2.6f), (443, 244, 2.4f),
            (418.9f, 226, 3), // blocks near a wall touch it, so that no car gets stuck in between
            (52.4f, 132, 3), (78, 146, 2.6f), (51, 192, 2.8f), (78, 232, 3), (51.4f, 240, 2.6f),
            (124, 206, 2.6f), (148, 102, 2.8f), (318, 117, 2.8f), (364, 104, 3), (269, 134, 2.4f),
        ];

        // Heaps of rock from the conveyor. The first one hides the ramps from each other. The second one keeps tanks from getting stuck
        // below the digger's wheel.
        scenery.PlaceProp("great heap", static m => AddRockHeap(m, 1), 252, Centre.Y, 0.4f, 27, shadeRange: 0.8f);
        scenery.PlaceProp("heap0", static m => AddRockHeap(m, 0), 366, Centre.Y, 0.8f, 9, shadeRange: 0.8f);
        foreach (var (x, z, size) in heaps)
            scenery.PlaceInBothHalves($"heap{(int)x % 3}", m => AddRockHeap(m, (int)x % 3), x, z, x, size, shadeRange: 0.8f);
        foreach (var (x, z, size) in blocks) scenery.PlaceInBothHalves($"block{(int)x % 4}", m => AddBlock(m, (int)x % 4), x, z, x, size);

        static void AddBlock(MeshBuilder m, int kind) => Rocks.AddCoverRock(m, kind + 4, [_wallColors[kind]], _topColors[kind]);
    }

    private static void AddRockHeap(MeshBuilder mesh, int seed)
    {
        var color = seed == 1 ? _ore : _gravel;
        Rocks.AddMountain(mesh, seed + 3, 1, 0.62f, [color, color.Shade(1.09f)], _sand, 9, 9);
    }

    /// <summary>Places poles along the edge of the pit, except where a road crosses it.</summary>
    private static void PlaceEdgePoles(Scenery scenery)
    {
        const int poleCount = 64;
        for (var i = 0; i < poleCount; i++)
        {
            var angle = i * MathF.Tau / poleCount;
            var (direction, distance) = (new Vector2(MathF.Sin(angle), MathF.Cos(angle)), 120f);
            var position = _pitCentre + direction * distance;
            while (GetOutsidePitMask(position.X, GetDistanceToBorder(position.Y)) < 1) position = _pitCentre + direction * ++distance;
            if (!_roads.IsOnRoad(position.X, position.Y))
                scenery.PlaceProp("marker", static m => Industry.AddMarker(m, 0xD9603B), position.X, position.Y,
                    drawDistance: Scenery.MediumDistance);
        }
    }

    private void ScatterStones(Scenery scenery)
    {
        scenery.Scatter(51, 420, (x, z) => GetProbability(x, z) * (0.3f + Noise.GradientNoise(x / 22, z / 22, 95)), (x, z, i) =>
        {
            var size = 0.4f + 0.6f * Noise.GetValue(i, 9);
            scenery.PlaceProp("rock" + i % 4, BuildStone, x, z, i, size, drawDistance: Scenery.MediumDistance);

            void BuildStone(MeshBuilder m) =>
                Rocks.AddLayeredRock(m, i % 4, 1, 0.62f, 2, 0.42f, 0.75f, _wallColors, _topColors[1], 6, hasBays: false);
        });
        scenery.Scatter(52, 2200, (x, z) => GetProbability(x, z) * (0.4f + Noise.GradientNoise(x / 14, z / 14, 96)), (x, z, i) =>
            PlaceStone(x, z, i, 0.16f + 0.3f * Noise.GetValue(i, 9)));
        // ore and gravel that trucks have lost
        scenery.ScatterAtStarts(BattlePositions, 53, 260, static (x, z) => 0.1f + Noise.GradientNoise(x / 8, z / 8, 98), (x, z, i) =>
            PlaceStone(x, z, i, 0.14f + 0.34f * Noise.GetValue(i, 9)));

        // no ore or gravel lies on roads and steep walls
        float GetProbability(float x, float z) => _roads.IsOnRoad(x, z) || scenery.Ground.GetNormal(x, z).Y < 0.9f ? 0 : 1;

        void PlaceStone(float x, float z, int i, float size)
        {
            var color = i % 2 == 0 ? _ore : _gravel.Shade(0.85f);
            scenery.PlaceProp("stone" + i % 2, BuildStone, x, z, i, size, shadeRange: 0.4f, drawDistance: Scenery.NearDistance);

            void BuildStone(MeshBuilder m) =>
                m.UsePaint(color).AddLathe(Vector3.Zero, new(0.1f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new(0.6f, 0.55f));
        }
    }

    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> placeProp)
    {
        (float X, float Z)[] mines = [(222, 206), (166, 240), (272, 198), (312, 212), (432, 232)];
        (float X, float Z, float Degrees)[] boxes =
            [(226, 97, 10), (227.4f, 98, 40), (286, 208, 70), (258, 228, 20), (434, 212, 0), (72, 222, 30)];
        (float X, float Z)[] barrels = [(138, 117), (139.2f, 117.5f), (240, 103), (294, 208), (426, 186), (86, 246)];
        (float X, float Z)[] lamps = [(243, 100), (270, 100), (78, 160), (78, 196), (424, 160), (424, 200), (232, 206)];
        (float X, float Z, float Degrees)[] planks =
            [(330, 103, 5), (334, 103.6f, -8), (142, 121, 50), (285.6f, 211.4f, 80), (439.2f, 183.5f, 20)];
        (float X, float Z, float Degrees)[] sandbags = [(200, 204, 10), (236, 236, 0), (432, 180, 0), (66, 236, 0), (256, 150, 10)];

        placeProp(MovingProps.BuildBell, 214, 84, 160); // this bell rings for the miners' shifts
        foreach (var (x, z) in mines) placeProp(Hazards.BuildMine, x, z, 0);
        foreach (var (x, z, degrees) in boxes) placeProp(Breakables.BuildBox, x, z, degrees);
        foreach (var (x, z) in barrels) placeProp(Breakables.BuildBarrel, x, z, 0);
        foreach (var (x, z) in lamps) placeProp(FallingProps.BuildLamp, x, z, 0);
        for (var i = 0; i < 4; i++) placeProp(FallingProps.BuildFence, 326 + i * 3.1f, 100, 0);
        foreach (var (x, z, degrees) in planks) placeProp(Breakables.BuildPlanks, x, z, degrees);
        foreach (var (x, z, degrees) in sandbags) placeProp(Breakables.BuildSandbags, x, z, degrees);
    }
}
