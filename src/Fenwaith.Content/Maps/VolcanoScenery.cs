namespace Fenwaith.Content;

/// <summary>The static props of the volcano map.</summary>
internal sealed class VolcanoScenery(Scenery scenery)
{
    private const float PlinthHeight = 9; // high enough to hide the camps from each other

    private static readonly Prop _tallColumns = new("organ", AddTallColumns) { ShadeRange = 9 };
    private static readonly Prop _lavaFall = new("fall", AddLavaFall) { ShadeRange = 9 };
    private static readonly Prop _plinth = new("plinth", AddPlinth) { ShadeRange = 6 };
    private static readonly Prop _vent =
        new("vent", static mesh => VolcanicRocks.AddVent(mesh, seed: 3, VolcanoColors.Rock, VolcanoColors.HotLava)) { ShadeRange = 1 };

    private static readonly Prop _derrick =
        new("derrick", static mesh => new Derrick(mesh, VolcanoColors.Iron, VolcanoColors.Accent, height: 30).AddParts())
        { ShadeRange = 4 };
    private static readonly Prop _coolingTower = new("cooler", static mesh =>
        new CoolingTower(mesh, VolcanoColors.Building, VolcanoColors.Accent, steamColor: 0xA8848A).AddParts())
    { ShadeRange = 4, BuildCollider = CoolingTower.AddCollider };
    private static readonly Prop _tank =
        new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, VolcanoColors.Building, VolcanoColors.Accent));
    private static readonly Prop _pipe =
        new("pipe", static mesh => new Pipe(mesh, VolcanoColors.Building, VolcanoColors.Accent).AddParts());
    private static readonly Prop _redContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, 0xB4543A));
    private static readonly Prop _blueContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, 0x3D7F86));
    private static readonly Prop _dome =
        new("dome", static mesh => OutpostBuildings.AddDome(mesh, VolcanoColors.Building, VolcanoColors.Accent)) { ShadeRange = 3 };
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, VolcanoColors.Iron, VolcanoColors.Building, VolcanoColors.Accent).AddParts());
    private static readonly Prop _pad =
        new("pad", static mesh => RoadMarks.AddPad(mesh, 0x6E646C, VolcanoColors.Accent)) { DrawDistance = Scenery.MediumDistance };
    private static readonly Prop _wreck = new("wreck", static mesh => new Wreck(mesh, rustColor: 0x7A4A3A).AddParts());
    private static readonly Prop _tent = new("tent",
        static mesh => OutpostBuildings.AddTent(mesh, VolcanoColors.Building, VolcanoColors.Accent));
    private static readonly Prop _beacon = new("beacon", static mesh => RoadMarks.AddLampPost(mesh, VolcanoColors.Accent));
    private static readonly ImmutableArray<Prop> _walls =
        Prop.CreateVariants(3, static i => new($"wall{i}", mesh => OutpostBuildings.AddWall(mesh, i, length: 7.6f, 0x8B7F86)));

    private static readonly ImmutableArray<Prop> _columns = Prop.CreateVariants(3, static i =>
        new($"columns{i}", mesh => VolcanicRocks.AddColumns(mesh, i, VolcanoColors.Rock[1], VolcanoColors.Ash, ringCount: 1, height: 3.4f))
        { ShadeRange = 3 });
    private static readonly ImmutableArray<Prop> _coverRocks = Prop.CreateVariants(4, static i =>
        new($"cover{i}", mesh => Rocks.AddCoverRock(mesh, i, VolcanoColors.Cliff, VolcanoColors.Ash)));

    private static readonly ImmutableArray<Prop> _cracks = Prop.CreateVariants(3, static i =>
        new($"crack{i}", mesh => VolcanicRocks.AddCrack(mesh, i, VolcanoColors.Lava)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _deadTrees = Prop.CreateVariants(3, static i =>
        new($"dead{i}", mesh => BareTree.AddTo(mesh, i, barkColor: 0x2E2930)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _rocks = Prop.CreateVariants(4, static i =>
        new($"rock{i}", mesh => Rocks.AddCoverRock(mesh, i, VolcanoColors.Rock, VolcanoColors.Ash))
        { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _cinders =
        Prop.CreatePebbles("cinder", [0x3A343F, 0x8A7E85], height: 0.6f, topRadius: 0.5f);
    private static readonly ImmutableArray<Prop> _dryTufts = Prop.CreateVariants(3, static i =>
    {
        var color = i == 0 ? VolcanoColors.DryGrass : VolcanoColors.DarkGrass;
        return Prop.CreateSmall($"dry{i}", mesh => SmallPlants.AddTuft(mesh, i, color, leafCount: 5, height: 0.6f, spread: 0.4f));
    });

    private static void AddTallColumns(MeshBuilder mesh) =>
        VolcanicRocks.AddColumns(mesh, seed: 1, VolcanoColors.Rock[1], VolcanoColors.Ash, heightDrop: 0.55f);

    private static void AddLavaFall(MeshBuilder mesh) =>
        new LavaFall(VolcanoColors.Cliff, VolcanoColors.Ash, VolcanoColors.Lava, VolcanoColors.HotLava).AddTo(mesh);

    /// <summary>Adds the rock on which the drill tower stands.</summary>
    private static void AddPlinth(MeshBuilder mesh)
    {
        var rock = new LayeredRock(Seed: 71, Radius: 14, PlinthHeight, LayerCount: 2)
        {
            Colors = VolcanoColors.Cliff, TopColor = VolcanoColors.Ash, Taper = 0.2f, Roughness = 0.2f, SideCount = 10,
        };
        rock.AddTo(mesh);
    }

    public void PlaceProps()
    {
        PlaceRocksBetweenRoutes();
        PlaceBorderCliffs();
        PlaceIsland();
        PlaceIndustry();
        PlaceCamps();
        PlaceBase();
        PlaceCover();
        scenery.PlaceBeside(_walls, Prop.CreateSmall("pickaxe", SmallProps.AddPickaxe), offset: new(-1.4f, 0.31f));
        scenery.PlaceBeside([_tent], Prop.CreateSmall("fireplace", SmallProps.AddFireplace), offset: new(-4.4f, 0.4f), fraction: 1);
        ScatterStonesAndPlants();
        AddRuts();
    }

    private void PlaceRocksBetweenRoutes()
    {
        var centreZ = MapDesign.Centre.Z;
        scenery.PlaceInBothHalves(
        [
            new(CreateCrag(radius: 26, height: 31, seed: 9), 147, 161, Heading: 9),
            new(CreateCrag(radius: 18, height: 20, seed: 12), 382, 198, Heading: 12),
            new(CreateCrag(radius: 26, height: 30, seed: 8), 38, 196, Heading: 8),
            new(_tallColumns, 256, 152, Heading: 0.3f, Scale: 6) { SinkDepth = 4 },
            // these rocks hide each camp from players who come from the other camp
            new(_tallColumns, 287, 223, Heading: 0, Scale: 3.1f) { SinkDepth = 1.5f },
        ]);
        scenery.Place(
        [
            // these two rocks hide the bridges from each other
            PropPlacement.AtAnyHeading(_tallColumns, new(218, centreZ, 4.6f)) with { SinkDepth = 2 },
            PropPlacement.AtAnyHeading(_tallColumns, new(294, centreZ, 4.6f)) with { SinkDepth = 2 },
            new(_lavaFall, 51, centreZ, Heading: MathF.PI / 2),
            new(_lavaFall, Ground.Size - 51, centreZ, Heading: -MathF.PI / 2),
        ]);

        static Prop CreateCrag(float radius, float height, int seed)
        {
            var mountain = new Mountain(seed, radius, height)
            {
                RockColors = VolcanoColors.Rock, CoverColor = VolcanoColors.Ash, CoverThreshold = 0.78f,
            };
            return new($"crag{seed}", mountain.AddTo) { ShadeRange = 9 };
        }
    }

    private void PlaceBorderCliffs()
    {
        foreach (var (x, z, i) in Scenery.GetPointsAround(countPerSide: 10, distance: 266)) PlaceCliff(x, z, i, size: 1);
        // these cliffs fill corners in which cars and flying vehicles got stuck
        PlaceCliff(26, 184, variant: 4, size: 0.3f);
        PlaceCliff(25, 327, variant: 4, size: 0.2f);
        PlaceCliff(41, 480, variant: 4, size: 0.34f);
        PlaceCliff(24.5f, 437, variant: 4, size: 0.34f);
    }

    private void PlaceCliff(float x, float z, int variant, float size)
    {
        float radius = 39 + 9 * Noise.GetValue(variant, 11), height = 16 + 28 * Noise.GetValue(variant, 12);
        var cliff = new LayeredRock(Seed: 40 + variant, radius, height, LayerCount: 2 + variant % 3)
        {
            Colors = VolcanoColors.Cliff, TopColor = VolcanoColors.Ash, Taper = 0.36f, Roughness = 0.4f, SideCount = 10,
        };
        var prop = new Prop($"cliff{variant}", cliff.AddTo) { ShadeRange = 9 };
        scenery.Place([new(prop, x, z, Heading: variant * 2.4f, size) { SinkDepth = MapBorder.GetRise(x, z) }]);
    }

    /// <summary>Places the drill tower on the island, on a plinth of rock, and supplies around it.</summary>
    private void PlaceIsland()
    {
        var centre = MapDesign.Centre;
        scenery.Place([new(_plinth, centre.X, centre.Z), new(_derrick, centre.X, centre.Z, Heading: 0.4f) { SinkDepth = -PlinthHeight }]);
        scenery.PlaceInBothHalves(
        [
            PropPlacement.AtAnyHeading(_tank, new(244, 238)),
            PropPlacement.AtAnyHeading(_tank, new(239, 241)),
            new(_pipe, 272, 236, Heading: 1.2f),
            new(_redContainer, 238, 226, Heading: 0.5f),
        ]);
    }

    /// <summary>Places a lookout's hut beside the road to the dam, and the cooling towers beside the low road.</summary>
    private void PlaceIndustry() => scenery.PlaceInBothHalves(
    [
        new(_dome, 64, 150, Heading: 1.9f),
        new(_redContainer, 74, 138, Heading: 0.8f),
        PropPlacement.AtAnyHeading(_coolingTower, new(454, 176)),
        PropPlacement.AtAnyHeading(_coolingTower, new(456, 204, 0.85f)),
        new(_pipe, 440, 142, Heading: 1.4f),
        new(_pipe, 400, 176, Heading: 0.2f),
        new(_pipe, 438, 226),
        new(_blueContainer, 404, 208, Heading: 0.3f),
        new(_redContainer, 397, 222, Heading: 1.4f),
    ]);

    private void PlaceCamps() => scenery.PlaceAtStarts(
    [
        new(_wreck, -26, 15, Heading: 0.9f),
        new(_tent, 22, 48, Heading: -0.4f),
        new(_beacon, -21, 20),
        new(_beacon, -21, 40),
    ]);

    /// <summary>Places the base of each team, with entrances in the west and east.</summary>
    private void PlaceBase() => scenery.PlaceInBothHalves(
    [
        new(_pad, VolcanoLand.SouthernBase.X, VolcanoLand.SouthernBase.Z),
        new(_walls[1], 247, 118, Heading: 0.1f),
        new(_walls[1], 256, 120),
        new(_walls[1], 265, 118, Heading: -0.1f),
        new(_walls[1], 250, 82),
        new(_walls[1], 262, 82),
        new(_tower, 238, 84, Heading: 0.2f),
        new(_blueContainer, 276, 86, Heading: 0.9f),
        new(_redContainer, 232, 116.6f, Heading: 1.9f), // this container leaves room for the largest tank beside it
    ]);

    private void PlaceCover()
    {
        scenery.PlaceVariants(_columns,
        [
            // x, z, size
            new(122, 122, 1.6f), new(88, 132, 1.9f), new(76, 172, 1.6f), new(139, 186, 2), new(190, 128, 1.5f), new(318, 196, 1.6f),
            new(196, 236, 1.8f), new(316, 238, 2), new(436, 118, 1.8f), new(386, 130, 1.5f), new(60, 230, 1.7f),
        ], sinkDepth: 0.4f);
        scenery.PlaceVariants(_coverRocks,
        [
            // x, z, size
            new(138, 104, 2.8f), new(110, 160, 2.4f), new(200, 112, 3), new(222, 140, 2.4f), new(290, 138, 2.8f),
            new(318, 118, 2.6f), new(352, 132, 3), new(364, 154, 2.2f), new(420, 170, 2.6f), new(101, 238, 2.2f),
            new(89, 218, 2.2f), new(264, 206, 2.8f), new(420, 240, 2.4f), new(64, 124, 3), new(458, 132, 3),
        ]);
        scenery.PlaceVariants([_vent], [new(176, 214, 5), new(338, 222, 4.4f)]);
    }

    private void ScatterStonesAndPlants()
    {
        scenery.Scatter(seed: 24, attempts: 420,
            (x, z) => Noise.FadeOut(VolcanoLand.GetRiverDistance(x, z), from: 14, to: 30) * GetDryMask(x, z),
            (x, z, number) => CreateCrack(x, z, number, size: 0.7f + 0.6f * Noise.GetValue(number, 9)));
        scenery.Scatter(seed: 21, attempts: 160, (x, z) => GetDryMask(x, z) * (0.2f + MapNoise.GetPatches(x, z, width: 30, seed: 24)),
            PropPlacement.ChooseRandomly(_deadTrees, minSize: 0.8f, sizeRange: 0.8f));
        scenery.Scatter(seed: 22, attempts: 270, (x, z) => GetDryMask(x, z) * (0.35f + MapNoise.GetPatches(x, z, width: 22, seed: 25)),
            PropPlacement.ChooseRandomly(_rocks, minSize: 0.4f, sizeRange: 0.6f));
        scenery.Scatter(seed: 23, attempts: 1500, (x, z) => GetDryMask(x, z) * (0.3f + MapNoise.GetPatches(x, z, width: 14, seed: 26)),
            PropPlacement.ChooseRandomly(_cinders, minSize: 0.2f, sizeRange: 0.4f));

        // glowing cracks and patches of dry grass in front of the camps
        scenery.ScatterAtStarts(seed: 25, attempts: 60, static (x, z) => MapNoise.GetPatches(x, z, width: 16, seed: 27),
            (x, z, number) => CreateCrack(x, z, number, size: 0.5f + 0.5f * Noise.GetValue(number, 9)));
        scenery.ScatterAtStarts(seed: 26, attempts: 240, static (x, z) => 0.15f + MapNoise.GetPatches(x, z, width: 9, seed: 28),
            PropPlacement.ChooseRandomly(_dryTufts, minSize: 0.8f, sizeRange: 0.8f));
    }

    /// <summary>Creates a crack that lies across the slope. Along the slope, one end of it would hang in the air.</summary>
    private PropPlacement CreateCrack(float x, float z, int number, float size)
    {
        var normal = scenery.Ground.GetNormal(x, z);
        return new(_cracks[number % _cracks.Length], x, z, Heading: MathF.Atan2(normal.X, normal.Z), Scale: size) { FollowsSlope = true };
    }

    /// <summary>Returns 1 on level land beside the roads and the lava, and 0 elsewhere.</summary>
    private float GetDryMask(float x, float z)
    {
        var ground = scenery.Ground;
        var isDry = ground.GetHeight(x, z) > VolcanoLand.LavaHeight + 1 && !VolcanoLand.Roads.IsOnRoad(x, z)
            && ground.GetNormal(x, z).Y > 0.88f;
        return isDry ? 1 : 0;
    }

    /// <summary>Adds ruts from the camps to the island.</summary>
    private void AddRuts()
    {
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(132, 48), new(160, 70), new(184, 100), new(198, 134), new(214, 166), new(208, 206)]);
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(380, 48), new(352, 70), new(322, 92), new(308, 116), new(306, 138), new(298, 166), new(304, 206)]);
    }
}
