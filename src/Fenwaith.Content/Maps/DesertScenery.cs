namespace Fenwaith.Content;

/// <summary>The static props of the desert map.</summary>
internal sealed class DesertScenery(Scenery scenery, BattlePositions battlePositions)
{
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, frameColor: 0x6D6259, cabinColor: 0xD9C7A4, DesertColors.Red).AddParts());
    private static readonly Prop _tank = new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, 0xE8DCC4, DesertColors.Red));
    private static readonly Prop _blueContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, 0x3F8F93));
    private static readonly Prop _redContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, DesertColors.Red));
    private static readonly Prop _wall = new("wall",
        static mesh => OutpostBuildings.AddWall(mesh, seed: 4, length: 7.6f, DesertColors.Wall));
    private static readonly Prop _tent = new("tent", static mesh => OutpostBuildings.AddTent(mesh, clothColor: 0xD8C39A, DesertColors.Red));
    private static readonly Prop _wreck = new("wreck", static mesh => new Wreck(mesh, rustColor: 0x9A6A4C).AddParts());
    private static readonly Prop _deadTree = new("dead", static mesh => BareTree.AddTo(mesh, seed: 3, barkColor: 0x8B7466));

    private static readonly ImmutableArray<Prop> _coverRocks = Prop.CreateVariants(4, static i =>
        new($"cover{i}", mesh => Rocks.AddCoverRock(mesh, i, DesertColors.Rock, DesertColors.LowRockTop)));

    private static readonly ImmutableArray<Prop> _cacti = Prop.CreateVariants(3, static i =>
        new($"cactus{i}", mesh => Cactus.AddTo(mesh, i)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _boulders = Prop.CreateVariants(4, static i =>
        new($"boulder{i}", mesh => Rocks.AddBoulder(mesh, i, DesertColors.Rock[i % 2], topColor: 0xDE9C68))
        { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _tufts = Prop.CreateVariants(3, static i => Prop.CreateSmall($"tuft{i}",
        mesh => SmallPlants.AddTuft(mesh, i, i == 0 ? 0xB9A45A : 0x93954F, leafCount: 5, height: 0.55f, spread: 0.42f)));
    private static readonly ImmutableArray<Prop> _pebbles =
        Prop.CreatePebbles("pebble", [0xB9744C, 0xD09A66, 0xD09A66], height: 0.6f, topRadius: 0.6f);

    /// <summary>A large rock with a flat top. Each has its own seed, from which its shape follows.</summary>
    private sealed record Mesa(float X, float Z, float Radius, float Height, int Seed, int LayerCount = 4)
    {
        public PropPlacement CreateProp(int sideCount)
        {
            var rock = new LayeredRock(Seed, Radius, Height, LayerCount)
            {
                Colors = DesertColors.Rock, TopColor = DesertColors.RockTop, SideCount = sideCount,
            };
            return new(new($"mesa{Seed}", rock.AddTo) { ShadeRange = 9 }, X, Z);
        }
    }

    /// <summary>The mesas between the routes, which stand in both halves of the map.</summary>
    private static readonly ImmutableArray<Mesa> _mesas =
    [
        //  x    z    radius height seed layers
        new(186, 236, 19,    27,    1),
        new(170, 214, 12,    15,    2,   3),
        new(180, 216, 5,     8,     61,  2), // closes the gap between the previous two rocks
        new(352, 214, 14,    22,    4,   4),
        new(110, 140, 26,    26,    10),
        new(404, 150, 26,    30,    11,  5),
        new(214, 106, 20,    17,    12,  3),
        new(300, 102, 17,    36,    5,   5),
        new(134, 246, 20,    17,    14,  3),
    ];

    /// <summary>This needle in the middle is visible from everywhere, and hides the teams from each other.</summary>
    private static readonly Mesa _needle = new(256, 256, Radius: 13, Height: 46, Seed: 16, LayerCount: 6);

    /// <summary>These rocks touch the needle, because tanks got stuck in the gaps.</summary>
    private static readonly ImmutableArray<Mesa> _rocksAtNeedle =
    [
        new(275.4f, 244, Radius: 10, Height: 15, Seed: 17, LayerCount: 2),
        new(240, 246.5f, Radius: 9, Height: 12, Seed: 18, LayerCount: 2),
    ];

    public void PlaceProps()
    {
        PlaceMesas();
        PlaceOutposts();
        PlaceSkeleton();
        PlaceConvoy();
        PlaceCamps();
        PlaceCover();
        scenery.PlaceBeside([_wall], Prop.CreateSmall("spare wheel", SmallProps.AddSpareWheel), offset: new(1.6f, 0.31f));
        scenery.PlaceBeside([_tent], Prop.CreateSmall("fireplace", SmallProps.AddFireplace), offset: new(-4.4f, 0.4f), fraction: 1);
        ScatterPlantsAndStones();
        AddRuts();
    }

    /// <summary>Places the large rocks around the valley and between its routes.</summary>
    private void PlaceMesas()
    {
        foreach (var mesa in _mesas) PlaceTwice(mesa);
        PlaceOnce(_needle);
        foreach (var mesa in _rocksAtNeedle) PlaceTwice(mesa);
        foreach (var (x, z, i) in Scenery.GetPointsAround(countPerSide: 10, distance: 252)) // the rim of the valley
        {
            float radius = 26 + 6 * Noise.GetValue(i, 11), height = 18 + 22 * Noise.GetValue(i, 12);
            PlaceOnce(new(x, z, radius, height, Seed: 20 + i, LayerCount: 2 + i % 3));
        }
        // these rocks close gaps in the rim that are too narrow to turn in
        PlaceTwice(new(81, 21, Radius: 13, Height: 16, Seed: 123, LayerCount: 2));
        PlaceOnce(new(493, 433, Radius: 10, Height: 13, Seed: 60, LayerCount: 2));

        void PlaceTwice(Mesa mesa) => scenery.PlaceInBothHalves([mesa.CreateProp(sideCount: 9)]);

        // At the border, the mesas are sunk into the rising land.
        void PlaceOnce(Mesa mesa) =>
            scenery.Place([mesa.CreateProp(sideCount: 11) with { SinkDepth = MapBorder.GetRise(mesa.X, mesa.Z) }]);
    }

    /// <summary>Places one outpost on either side of the middle.</summary>
    private void PlaceOutposts()
    {
        scenery.PlaceInBothHalves(
        [
            new(_tower, 226, 226, Heading: 0.3f),
            new(_tank, 216, 206),
            new(_tank, 211.4f, 208.6f, Heading: 1, Scale: 0.9f),
            new(_blueContainer, 229, 204, Heading: 1.2f),
            new(_redContainer, 292, 196, Heading: 0.35f),
            new(_blueContainer, 296.5f, 193.5f, Heading: 0.55f),
        ]);
        for (var i = 0; i < 4; i++) // far enough from the rock for the widest vehicle to pass
            scenery.PlaceInBothHalves([new(_wall, 290 + i * 9, 222 - i * 3.5f, Heading: 0.35f + 0.06f * i)]);
        for (var i = 0; i < 2; i++) scenery.PlaceInBothHalves([new(_wall, 236 - i * 9, 190 - i * 2, Heading: -0.2f)]);
    }

    /// <summary>Places the ribs of a giant skeleton, which are far enough apart for vehicles to leave between them.</summary>
    private void PlaceSkeleton()
    {
        Prop[] ribs = [CreateRib(-1), CreateRib(1)];
        for (var i = 0; i < 4; i++)
            foreach (var rib in ribs)
            {
                var size = 1.02f - 0.06f * MathF.Abs(i - 1.6f);
                scenery.PlaceInBothHalves([new(rib, 62 + 0.6f * i, 126 + i * 8, Heading: 0.12f, Scale: size) { Tilt = 0.1f }]);
            }

        static Prop CreateRib(int side)
        {
            var rib = new GiantRib(side);
            return new($"rib{side}", rib.AddTo) { ShadeRange = 1, BuildCollider = rib.AddCollider };
        }
    }

    /// <summary>Places a convoy that never arrived, and walls on the hill beside the western route.</summary>
    private void PlaceConvoy() => scenery.PlaceInBothHalves(
    [
        new(_wreck, 76, 318, Heading: 0.4f),
        new(_blueContainer, 54, 326, Heading: 0.2f),
        new(_redContainer, 74, 342, Heading: 1.1f),
        new(_wreck, 56, 358, Heading: 2.9f),
        new(_wall, 112, 210, Heading: -0.9f),
        new(_wall, 114, 188, Heading: 1.3f),
    ]);

    /// <summary>Places the camps at the starting points.</summary>
    private void PlaceCamps() => scenery.PlaceAtStarts(
    [
        new(_tower, -27, 22),
        new(_tent, -24, 9, Heading: 0.5f),
        new(_blueContainer, -35, 14, Heading: 1.1f), // this container touches a rock beside one of the camps
        new(_tank, 30, 17),
        new(_wall, 24, 29, Heading: 0.2f),
        new(_wreck, 15, 52, Heading: 2.2f),
        new(_deadTree, -22, 33, Scale: 1.4f),
    ]);

    private void PlaceCover()
    {
        scenery.PlaceVariants(_coverRocks,
        [
            // x, z, size
            new(236, 178, 3.2f), new(239, 180.5f, 2), new(277, 183, 2.8f), new(274.5f, 185, 1.7f), new(251, 206, 2.6f), new(286, 158, 3.4f),
            new(229, 160, 2.4f), new(330, 128, 3), new(318, 140, 2.2f), new(82, 176, 2.8f), new(46, 202, 3), new(452, 172, 3),
            new(150, 120, 3.2f), new(170, 292, 2.6f), new(250, 82, 3.2f), new(258, 62, 2.6f),
        ]);
        scenery.PlaceInBothHalves([new(_deadTree, 238, 172, Heading: 1, Scale: 1.3f), new(_deadTree, 289, 176, Heading: 3, Scale: 1.1f)]);
    }

    private void ScatterPlantsAndStones()
    {
        scenery.Scatter(seed: 1, attempts: 190, (x, z) => GetOpenMask(x, z) * (0.35f + MapNoise.GetPatches(x, z, width: 30, seed: 4)),
            PropPlacement.ChooseRandomly(_cacti, minSize: 0.8f, sizeRange: 0.6f));
        // small, because shells and vehicles pass through these boulders
        scenery.Scatter(seed: 2, attempts: 420, (x, z) => GetOpenMask(x, z) * (0.3f + MapNoise.GetPatches(x, z, width: 24, seed: 5)),
            static (x, z, number) =>
            {
                var size = 0.4f + 0.5f * MathF.Pow(Noise.GetValue(number, 9), 3);
                return new(_boulders[number % _boulders.Length], x, z, Heading: number, size) { SinkDepth = 0.2f };
            });
        scenery.Scatter(seed: 3, attempts: 1500, (x, z) => GetOpenMask(x, z) * (0.3f + MapNoise.GetPatches(x, z, width: 18, seed: 6)),
            PropPlacement.ChooseRandomly(_tufts, minSize: 0.8f, sizeRange: 0.8f));
        scenery.ScatterAtStarts(seed: 5, attempts: 240,
            static (x, z) => DesertLand.Tracks.IsOnRoad(x, z, margin: -2) ? 0 : 0.15f + MapNoise.GetPatches(x, z, width: 9, seed: 9),
            PropPlacement.ChooseRandomly(_tufts, minSize: 0.9f, sizeRange: 0.9f));
        scenery.Scatter(seed: 4, attempts: 1900, static (x, z) => 0.5f + MapNoise.GetPatches(x, z, width: 12, seed: 7),
            static (x, z, number) =>
            {
                var size = 0.16f + 0.3f * Noise.GetValue(number, 9) * Noise.GetValue(number, 8);
                return new(_pebbles[number % _pebbles.Length], x, z, Heading: number, size);
            });

        // returns 1 where boulders and plants may be, and 0 on tracks and at places that must stay free
        float GetOpenMask(float x, float z) => DesertLand.IsOnTrack(x, z) || battlePositions.MustStayFree(x, z) ? 0 : 1;
    }

    /// <summary>Adds ruts from the camps to the outposts.</summary>
    private void AddRuts()
    {
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(84, 46), new(106, 62), new(138, 98), new(156, 115), new(182, 140), new(204, 152), new(236, 150)]);
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(460, 50), new(438, 64), new(404, 98), new(376, 120), new(344, 120)]);
    }
}
