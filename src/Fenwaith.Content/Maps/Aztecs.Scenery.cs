namespace Fenwaith.Content;

// This part places the scenery of the jungle map.
public sealed partial class Aztecs
{
    protected override void PlaceScenery(Scenery scenery)
    {
        PlaceTemple(scenery);
        PlaceBridge(scenery);
        PlaceShrines(scenery);
        PlaceRuinsAlongRoads(scenery);
        PlaceGates(scenery);
        PlaceCourt(scenery);
        PlaceAqueduct(scenery);
        PlaceCover(scenery);
        scenery.PlaceBeside("wall", "offering", SmallProps.AddOffering, new(-0.8f, 0.75f));
        PlaceBorderCliffs(scenery);
        PlaceTrees(scenery);
        PlaceUndergrowth(scenery);
    }

    /// <summary>Places the temple on its terrace, with the gate from which the river flows.</summary>
    private static void PlaceTemple(Scenery scenery)
    {
        const float gateX = 207.2f;
        BuildTemple("temple", new(StepCount: 7, Width: 58, StepHeight: 4.4f, StepInset: 2.9f),
            (name, build, heading) => scenery.PlaceProp(name, build, _templePosition.X, _templePosition.Y, heading, shadeRange: 8));
        var sinkDepth = scenery.Ground.GetHeight(gateX, Centre.Y) - ShoreHeight + 0.6f;
        scenery.PlaceProp("water gate", Ruins.AddWaterGate, gateX, Centre.Y, MathF.PI / 2, sinkDepth: sinkDepth, shadeRange: 4);
    }

    private static void PlaceBridge(Scenery scenery)
    {
        foreach (var heading in new[] { 0, MathF.PI })
        {
            PlaceSide("bridge", Ruins.AddHalfBridge, Ruins.AddHalfBridgeCollider, heading);
            PlaceSide("parapet", Ruins.AddParapet, Ruins.AddParapet, heading);
        }

        void PlaceSide(
            string name, Action<MeshBuilder, float, float> build, Action<MeshBuilder, float, float> buildCollider, float heading) =>
            scenery.PlaceProp(name, GetSideBuilder(build), Centre.X, Centre.Y, heading, sinkDepth: Ruins.BridgeHeight, shadeRange: 4,
                buildCollider: GetSideBuilder(buildCollider));

        static Action<MeshBuilder> GetSideBuilder(Action<MeshBuilder, float, float> buildPart) =>
            m => m.WithTransform(Matrix4x4.CreateTranslation(6.4f, 0.1f, 0), () => buildPart(m, 46, 5.8f));
    }

    private static void PlaceShrines(Scenery scenery)
    {
        // a small temple and two towers on the terrace, which block the view along it
        BuildSanctum((name, build, heading) => scenery.PlaceProp(name, build, 197, Centre.Y, heading, shadeRange: 4));
        // these towers keep a distance from the temple, because flying vehicles got stuck in between
        scenery.PlaceInBothHalves("pylon", Ruins.AddPylon, 188, 218);

        // a shrine in the middle of the road, and a rock in the middle of the river
        BuildTemple("road shrine", new(StepCount: 2, Width: 10, StepHeight: 2.2f, StepInset: 1.5f),
            (name, build, heading) => scenery.PlaceInBothHalves(name, build, 256, 148, heading, shadeRange: 3));
        scenery.PlaceProp("river rock", AddRiverRock, 348, Centre.Y, shadeRange: 6);

        // balustrades of the terrace's ramps
        foreach (var x in new[] { 93, 207 })
            scenery.PlaceInBothHalves("balustrade", static m => Ruins.AddWall(m, 2, 7), x, 194, MathF.PI / 2);

        static void AddRiverRock(MeshBuilder m) =>
            Rocks.AddLayeredRock(m, 61, 11, 12, 2, 0.3f, 0.4f, _stoneColors, _youngLeaf.Shade(0.85f), 8);
    }

    private static void PlaceRuinsAlongRoads(Scenery scenery)
    {
        // columns along the road to the bridge
        (float X, float Z, int Kind)[] columns =
        [
            (241, 216, 1), (241, 202, 0), (241, 188, 0), (240, 174, 2),
            (271, 216, 0), (271, 202, 3), (271, 188, 0), (271, 174, 1),
        ];
        foreach (var (x, z, kind) in columns) scenery.PlaceInBothHalves($"pillar{kind}", GetPillarBuilder(kind), x, z, 0.1f * kind, 1.15f);
        // These heads touch the columns. Through a gap, players could see the enemy's starting point.
        foreach (var x in new[] { 229.6f, 236.4f }) scenery.PlaceInBothHalves("head", Ruins.AddStoneHead, x, 216, 3.4f, 1.2f);
        scenery.PlaceInBothHalves("head", Ruins.AddStoneHead, 291.6f, 190, -2.7f, 1, tilt: 0.16f);
        scenery.PlaceInBothHalves("drums", Ruins.AddFallenColumn, 269, 160, 0.4f);
        scenery.PlaceInBothHalves("drums", Ruins.AddFallenColumn, 278, 235, 1.2f);

        // stone heads and pillars along the way up to the temple
        foreach (var side in new[] { -1, 1 })
        {
            scenery.PlaceInBothHalves("head", Ruins.AddStoneHead, 150 + side * 14, 204, MathF.PI, 1.3f);
            scenery.PlaceInBothHalves("pillar0", GetPillarBuilder(0), 150 + side * 13, 186, scale: 1.2f);
            scenery.PlaceInBothHalves("pillar2", GetPillarBuilder(2), 150 + side * 12, 170, scale: 1.2f);
        }
    }

    /// <summary>Places the old town's gates in front of the starting points.</summary>
    private static void PlaceGates(Scenery scenery)
    {
        foreach (var x in new[] { 190f, 322f })
        {
            // The gate is wide enough for a whole team of vehicles.
            foreach (var side in new[] { -1, 1 }) scenery.PlaceInBothHalves("pylon", Ruins.AddPylon, x + side * 22.5f, TownWallZ);
            scenery.PlaceInBothHalves("lintel", static m => Ruins.AddLintel(m, 47.6f), x, TownWallZ, 0.02f);
            foreach (var side in new[] { -1, 1 })
                scenery.PlaceInBothHalves("town wall", static m => Ruins.AddWall(m, 1, 15), x + side * 34, TownWallZ, scale: 1.25f);
            // There is no pillar at the inner end of the wall, because tanks would get stuck between it and the columns around the flag.
            scenery.PlaceInBothHalves("pillar1", GetPillarBuilder(1), x + MathF.Sign(x - _flagPosition.X) * 45, TownWallZ, scale: 1.2f);
        }
    }

    /// <summary>Places columns around the flag, with gaps towards the gates and the bridge.</summary>
    private static void PlaceCourt(Scenery scenery)
    {
        const float distance = 18;
        foreach (var (degrees, kind) in new[] { (40, 0), (68, 1), (140, 2), (180, 0), (220, 1), (292, 2), (320, 0) })
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
            scenery.PlaceInBothHalves($"pillar{kind}", GetPillarBuilder(kind), _flagPosition.X + sin * distance,
                _flagPosition.Y + cos * distance, degrees);
        }
    }

    /// <summary>Places the aqueduct above the western route.</summary>
    private static void PlaceAqueduct(Scenery scenery)
    {
        const int pierCount = 13;
        const float span = 14;
        for (var i = 0; i < pierCount; i++)
        {
            var isWhole = i is not (3 or 4 or 9);
            var height = isWhole ? 10.5f : 5;
            scenery.PlaceProp(isWhole ? "pier" : "pier stump", m => Ruins.AddPier(m, height, span, isWhole),
                AqueductX, Centre.Y + (i - pierCount / 2) * span, shadeRange: 4, buildCollider: m => Ruins.AddPierCollider(m, height));
        }
    }

    private static void PlaceCover(Scenery scenery)
    {
        // walls for cover, on every route
        (float X, float Z, float Heading, float Length)[] walls =
        [
            (44, 226, 0.2f, 9), (62, 176, -0.3f, 11), (48, 140, 0.5f, 9), (196, 204, 1.5f, 9), (180, 186, 0.1f, 7),
            (322, 158, 0.2f, 9), (352, 192, -0.4f, 9), (396, 218, 0.3f, 9), (428, 196, -0.2f, 11), (404, 160, 0.6f, 9),
            (206, 134, 0.7f, 9), (320, 108, -0.5f, 9), (440, 236, 1.1f, 7),
        ];
        (float X, float Z, float Size)[] fordStones =
            [(394, 246, 4.4f), (397, 249, 2.8f), (430, 243, 4.8f), (419, 252, 3.2f), (372, 247, 4)];

        foreach (var (x, z, heading, length) in walls)
            scenery.PlaceInBothHalves($"wall{(int)x % 3} {length}", m => Ruins.AddWall(m, (int)x % 3, length), x, z, heading);
        foreach (var (x, z, size) in fordStones)
        {
            var kind = (int)x % 3;
            scenery.PlaceInBothHalves("ford stone" + kind, m => Rocks.AddCoverRock(m, kind, _stoneColors, _youngLeaf.Shade(0.85f)),
                x, z, x, size, shadeRange: 0.4f);
        }

        // Buildings on both sides of the road to the bridge hide the enemy's starting point from players who drive up to it. The first one
        // touches the terrace, so that no vehicle falls into a gap.
        BuildSanctum((name, build, heading) => scenery.PlaceInBothHalves(name, build, 211, 216, heading, shadeRange: 4));
        scenery.PlaceInBothHalves("store", Ruins.AddStorehouse, 295, 222, 0, 0.9f, shadeRange: 4);

        scenery.PlaceInBothHalves("store", Ruins.AddStorehouse, 310, 204, 0.25f, shadeRange: 4);
        scenery.PlaceInBothHalves("store", Ruins.AddStorehouse, 378, 166, 1.2f, 0.9f, shadeRange: 4);
        BuildTemple("shrine", new(StepCount: 2, Width: 11, StepHeight: 2, StepInset: 1.7f),
            (name, build, heading) => scenery.PlaceInBothHalves(name, build, 336, 174, 0.2f + heading, shadeRange: 3));
    }

    private static void BuildSanctum(Action<string, Action<MeshBuilder>, float> placePart) =>
        BuildTemple("sanctum", new(StepCount: 2, Width: 13, StepHeight: 2.4f, StepInset: 1.8f), placePart);

    /// <param name="placePart">Places a part of the temple. It takes the part's name, the function that builds it, and its heading.</param>
    private static void BuildTemple(string name, TempleShape shape, Action<string, Action<MeshBuilder>, float> placePart)
    {
        placePart(name, m => Ruins.AddTemple(m, shape), 0);
        foreach (var heading in new[] { 0, MathF.PI / 2 })
            placePart($"{name} stairs", m => Ruins.AddStairs(m, shape), heading);
    }

    private static Action<MeshBuilder> GetPillarBuilder(int kind) => m => Ruins.AddPillar(m, kind);

    /// <summary>Places overgrown cliffs all around the map.</summary>
    private static void PlaceBorderCliffs(Scenery scenery)
    {
        Scenery.PlaceAllAround(11, 250, (x, z, i) => PlaceCliff(x, z, i, 0.85f + 0.35f * Noise.GetValue(i, 11)));
        foreach (var (x, z) in new[] { (506, 29), (506, 483), (80, 18), (77, 486), (116, 12) })
            PlaceCliff(x, z, 4, 0.5f); // these close gaps in which tanks and flying vehicles got stuck

        void PlaceCliff(float x, float z, int i, float size)
        {
            var kind = i % 6;
            scenery.PlaceProp($"cliff{kind}", m => AddCliff(m, kind), x, z, i * 2.4f, size, GetBorderRise(x, z), shadeRange: 9,
                buildCollider: m => AddRock(m, kind));
        }

        static void AddCliff(MeshBuilder m, int kind)
        {
            AddRock(m, kind);
            for (var i = 0; i < 2; i++)
            {
                float angle = i * 2.8f + kind, radius = 11 + 3 * Noise.GetValue(i, kind);
                var crownPosition = new Vector3(MathF.Sin(angle) * 10, 12 + 3.4f * kind, MathF.Cos(angle) * 10);
                Plants.AddCrown(m, crownPosition, radius, 5.5f, i + kind, _leaf.Mix(_youngLeaf, 0.25f * (i % 2)), _youngLeaf.Shade(0.92f));
            }
        }

        static void AddRock(MeshBuilder m, int kind)
        {
            Color[] colors = [0x8E937A, 0x7F866E, 0x99A083];
            Rocks.AddLayeredRock(m, kind + 60, 25, 13 + 3.4f * kind, 2 + kind % 2, 0.3f, 0.4f, colors, 0x6E9A4C, 8, 0x7DA556);
        }
    }

    private void PlaceTrees(Scenery scenery)
    {
        const float borderDistance = 206; // metres from the centre of the map; the trees farther out belong to the border
        const float minSpacing = 11; // metres; wide enough for a tank to turn between two trunks
        scenery.Scatter(40, 1500, GetBorderProbability, (x, z, i) =>
        {
            var size = 0.9f + 0.7f * Noise.GetValue(i, 9);
            scenery.PlaceProp("slim" + i % 3, m => Plants.AddSlimTree(m, i % 3, _leaf, _youngLeaf), x, z, i, size, shadeRange: 4,
                buildCollider: Plants.AddSlimTreeCollider);
        }, minSpacing);
        scenery.Scatter(41, 2500, GetWoodProbability, (x, z, i) =>
        {
            if (i % 4 == 0) PlacePalm(x, z, i, 1.1f);
            else PlaceGiantTree(x, z, i, 0.85f + 0.65f * Noise.GetValue(i, 9));
        }, minSpacing);
        scenery.Scatter(44, 150, GetOpenLandProbability, (x, z, i) => PlacePalm(x, z, i, 0.9f), minSpacing);

        float GetBorderProbability(float x, float z) =>
            GetDistanceFromCentre(x, z) is > borderDistance and < 226 ? GetProbability(x, z) : 0;

        float GetWoodProbability(float x, float z) =>
            GetDistanceFromCentre(x, z) > borderDistance ? 0 : GetProbability(x, z) * GetWoodMask(x, z);

        float GetOpenLandProbability(float x, float z) => GetWoodMask(x, z) > 0 ? 0 : 0.5f * GetProbability(x, z);

        float GetProbability(float x, float z)
        {
            if (_paths.IsOnRoad(x, z, margin: 1.5f) || BattlePositions.MustStayFree(x, z)) return 0;
            return GetTerraceMask(x, z) > 0.02f || GetRiverMask(x, z) > 0.05f ? 0 : 1;
        }

        void PlacePalm(float x, float z, int i, float minSize)
        {
            var kind = i % 2;
            var size = minSize + 0.6f * Noise.GetValue(i, 9);
            scenery.PlaceProp("palm" + kind, m => Plants.AddPalm(m, kind + 1, _leaf, _youngLeaf), x, z, i, size,
                shadeRange: 2, buildCollider: m => Plants.AddPalmCollider(m, kind + 1));
        }

        void PlaceGiantTree(float x, float z, int i, float size) =>
            scenery.PlaceProp("giant" + i % 4, m => Plants.AddGiantTree(m, i % 4, _leaf, _youngLeaf), x, z, i, size,
                shadeRange: 4, buildCollider: Plants.AddGiantTreeCollider);
    }

    /// <summary>Places the undergrowth: thick at the edges of the woods and beside old stones, thin elsewhere.</summary>
    private void PlaceUndergrowth(Scenery scenery)
    {
        scenery.Scatter(42, 2000, (x, z) => GetDistanceFromCentre(x, z) > 222 ? 0 : GetProbability(x, z) * GetThickness(x, z), (x, z, i) =>
        {
            var (name, tipColor) = i % 5 == 0 ? ("flower", _blossomColor) : ("fern", _youngLeaf);
            scenery.PlaceProp(name + i % 2, m => Plants.AddFern(m, i % 2, _leaf, tipColor), x, z, i, 1 + 1.4f * Noise.GetValue(i, 9),
                drawDistance: Scenery.MediumDistance);
        });
        for (var i = 0; i < 90; i++) // water lilies, placed only where no vehicles drive
        {
            float x = 270 + 190 * Noise.GetValue(i, 1, 45), z = Centre.Y + 40 * (Noise.GetValue(i, 2, 45) - 0.5f);
            var isDeep = GetRiverMask(x, z) > 0.75f && MathF.Abs(x - 412) > 16;
            if (isDeep && Noise.GradientNoise(x / 15, z / 15, 87) > -0.1f) PlaceLily(x, z, i);
        }
        scenery.Scatter(43, 3600, (x, z) => GetProbability(x, z) * (0.25f + Noise.GradientNoise(x / 15, z / 15, 86)), (x, z, i) =>
            PlaceGrass(x, z, i, 0.8f + 0.8f * Noise.GetValue(i, 9)));
        scenery.ScatterAtStarts(BattlePositions, 46, 300, (x, z) => GetProbability(x, z) * (0.2f + Noise.GradientNoise(x / 9, z / 9, 88)),
            (x, z, i) => PlaceGrass(x, z, i, 0.9f + 0.9f * Noise.GetValue(i, 9), hasFlowers: i % 9 == 0));

        float GetProbability(float x, float z) =>
            _paths.IsOnRoad(x, z, margin: -1) || GetTerraceMask(x, z) > 0.3f || GetRiverMask(x, z) > 0.5f ? 0 : 1;

        static float GetThickness(float x, float z) =>
            0.6f * GetWoodMask(x, z) + 0.6f * Noise.SmoothStep(0.2f, 0.6f, Noise.GradientNoise(x / 22, z / 22, 85));

        void PlaceLily(float x, float z, int i)
        {
            var kind = i % 2;
            float size = 1 + 0.7f * Noise.GetValue(i, 9), sinkDepth = scenery.Ground.GetHeight(x, z) - WaterHeight;
            scenery.PlaceProp("lily" + kind, m => Plants.AddWaterLily(m, kind, 0x6FA84C, 0xF6DCE2), x, z, i, size, sinkDepth,
                shadeRange: 0.4f, drawDistance: Scenery.MediumDistance);
        }

        void PlaceGrass(float x, float z, int i, float size, bool hasFlowers = false)
        {
            var kind = i % 3;
            Color grassColor = kind == 0 ? _youngLeaf : 0x6E9A44;
            scenery.PlaceProp((hasFlowers ? "bloom" : "grass") + kind,
                m => Plants.AddTuft(m, kind, hasFlowers ? _blossomColor : grassColor, 6, 0.6f, 0.4f), x, z, i, size,
                shadeRange: 0.4f, drawDistance: Scenery.NearDistance);
        }
    }

    /// <summary>Adds young trees beside the routes, and equipment that treasure hunters left at the columns.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> placeProp)
    {
        (float X, float Z)[] palms =
        [
            (236, 160), (283, 178), (214, 150), (300, 160), (384, 184), (426, 226),
            (398, 236), (436, 172), (52, 200), (74, 164), (40, 160), (322, 190),
        ];
        (float X, float Z)[] steles = [(246, 166), (266, 166), (182, 176), (202, 176), (318, 182), (408, 180), (54, 216)];
        (float X, float Z)[] haystacks = [(407, 209), (410.4f, 206.4f), (409, 213)]; // fodder for the treasure hunters' pack animals

        foreach (var (x, z) in palms) placeProp(FallingProps.BuildYoungPalm, x, z, x * 7);
        foreach (var (x, z) in steles) placeProp(FallingProps.BuildStele, x, z, x * 7);
        placeProp(MovingProps.BuildTotem, 220, 232, 160);
        placeProp(MovingProps.BuildTotem, 328, 232, 200);
        placeProp(Breakables.BuildBox, 229, 200, 10);
        placeProp(Breakables.BuildBox, 230.4f, 199.2f, 35);
        placeProp(Breakables.BuildBox, 404, 204, 60);
        placeProp(Breakables.BuildBarrel, 230, 201.6f, 0);
        placeProp(Breakables.BuildBarrel, 58, 216, 0);
        placeProp(Breakables.BuildSandbags, 250, 222, 0);
        placeProp(Breakables.BuildSandbags, 262, 222, 0);
        placeProp(Breakables.BuildSandbags, 198, 226, 90);
        for (var i = 0; i < 4; i++) placeProp(FallingProps.BuildFence, 400 - i * 0.5f, 200 + i * 3.1f, -98);
        foreach (var (x, z) in haystacks) placeProp(Breakables.BuildHaystack, x, z, x * 7);
        placeProp(Breakables.BuildPlanks, 234, 204, 65);
    }
}
