namespace Fenwaith.Content;

/// <summary>The ice, the rocks and the buildings of the arctic map.</summary>
internal sealed class ArcticScenery(Scenery scenery)
{
    private static readonly Prop _lostStation = new("lost station", static mesh => new LostStation(mesh).AddParts()) { ShadeRange = 5 };
    private static readonly Prop _fallenModule = new("fallen", StationModule.AddFallen) { ShadeRange = 3 };
    private static readonly Prop _skis = Prop.CreateSmall("skis", SmallProps.AddSkis);
    private static readonly Prop _landingPad = new("pad", StationProps.AddLandingPad) { DrawDistance = 400 };
    private static readonly Prop _crawler = new("crawler", static mesh => new SnowCrawler(mesh).AddParts()) { ShadeRange = 3 };
    private static readonly Prop _hall = new("hall", static mesh => new SnowHall(mesh).AddParts()) { ShadeRange = 4 };
    private static readonly Prop _dish = new("dish", StationProps.AddDish) { ShadeRange = 3 };
    private static readonly Prop _dishPost = new("dish post", StationProps.AddDishPost) { ShadeRange = 3 };

    private static readonly Prop _dome =
        new("dome", static mesh => OutpostBuildings.AddDome(mesh, ArcticColors.Building, ArcticColors.Accent)) { ShadeRange = 3 };
    private static readonly Prop _tank =
        new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, ArcticColors.Building, ArcticColors.Accent));
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, PropColors.Steel, ArcticColors.Building, ArcticColors.Accent).AddParts());
    private static readonly Prop _blueContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, 0x2F6F9F));
    private static readonly Prop _orangeContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, ArcticColors.Accent));
    private static readonly Prop _tent = new("tent",
        static mesh => OutpostBuildings.AddTent(mesh, clothColor: 0xE9E4DA, ArcticColors.Accent));

    private static readonly Prop _ship = new("ship", SupplyShip.AddHull) { ShadeRange = 5 };
    private static readonly Prop _shipHouse = new("ship house", SupplyShip.AddSuperstructure) { ShadeRange = 4 };
    private static readonly Prop _floes =
        new("floes", static mesh => IceProps.AddFloes(mesh, seed: 1, ArcticColors.Ice[1], ArcticColors.IceRim));

    private static readonly ImmutableArray<Prop> _spires = Prop.CreateVariants(4, static i =>
        new($"ice{i}", mesh => IceProps.AddSpire(mesh, i, ArcticColors.Ice, ArcticColors.IceRim)) { ShadeRange = 0.5f });
    private static readonly ImmutableArray<Prop> _coverRocks = Prop.CreateVariants(4, static i =>
        new($"cover{i}", mesh => Rocks.AddCoverRock(mesh, i, ArcticColors.Rock, ArcticColors.Snow, ArcticColors.Snow)));
    private static readonly ImmutableArray<Prop> _peaks =
        Prop.CreateVariants(7, static i => new($"peak{i}", CreateMountain(i).AddTo) { ShadeRange = 9 });

    private static Mountain CreateMountain(int kind) => new(kind + 1, Radius: 32, Height: 20 + 5 * kind)
    {
        RockColors = ArcticColors.Rock, CoverColor = ArcticColors.Snow, SideCount = 9,
    };

    /// <summary>A block of ice that broke off a glacier.</summary>
    private sealed record IceBlock(float X, float Z, float Radius, float Height, int Seed, int LayerCount)
    {
        public float Roughness { get; init; } = 0.55f;
        public float SinkDepth { get; init; }

        public PropPlacement CreateProp()
        {
            var rock = new LayeredRock(Seed + 30, Radius, Height + SinkDepth, LayerCount)
            {
                Colors = ArcticColors.Ice, TopColor = ArcticColors.Snow, LedgeColor = 0xDDF1F8,
                Taper = 0.26f, Roughness = Roughness, SideCount = 10,
            };
            return new(new($"ice cliff{Seed}", rock.AddTo) { ShadeRange = 9 }, X, Z) { SinkDepth = SinkDepth };
        }
    }

    private const float CliffHeight = 52;

    /// <summary>The blocks that form the cliff in the north.</summary>
    private static readonly ImmutableArray<IceBlock> _cliff =
    [
        //  x    z    radius height  seed layers
        new(256, 436, 40, CliffHeight, 1, 3) { Roughness = 0.28f },
        new(208, 442, 30, 36,          2, 2),
        new(306, 444, 32, 41,          3, 2),
        new(168, 458, 26, 22,          4, 1),
        new(346, 460, 26, 26,          5, 1),
        new(284, 461.5f, 8, 18,       16, 1) { Roughness = 0.2f }, // fills a corner in which flying vehicles got stuck
    ];

    /// <summary>These blocks fill the gap at the end of the ice shelf.</summary>
    private static readonly ImmutableArray<IceBlock> _shelfEnd =
    [
        //  x    z    radius height seed layers
        new(138, 326, 12, 13,        6, 1) { Roughness = 0.25f },
        // sunk a little, because vehicles that fell off the cliff got stuck on the peak of this block
        new(153, 328, 9, 11,        14, 1) { Roughness = 0.25f, SinkDepth = 1.1f },
    ];

    /// <summary>These blocks broke off the cliff and hide the teams' camps from each other.</summary>
    private static readonly ImmutableArray<IceBlock> _blocksBetweenCamps =
    [
        //  x    z    radius height seed layers
        new(206, 258, 10, 12,        8, 2) { Roughness = 0.3f },
        new(240.5f, 213, 7, 9,      10, 1) { Roughness = 0.3f }, // far enough from the hall for vehicles to turn between them
        new(188, 229, 8, 10,        12, 1) { Roughness = 0.3f },
    ];

    /// <summary>Upright blocks at the foot of the cliff.</summary>
    private static readonly ImmutableArray<Spot> _cliffSpires =
    [
        // x, z, size
        new(228, 404, 7), new(286, 406, 8), new(180, 420, 7), new(330, 420, 7.6f), new(320, 416, 4.6f),
        new(229.5f, 411, 10), new(237, 402, 6), new(293, 414, 6.4f), // these fill corners in which tanks and flying vehicles got stuck
    ];

    /// <summary>Upright blocks for cover.</summary>
    private static readonly ImmutableArray<Spot> _coverSpires =
    [
        // x, z, size
        new(150, 122, 3.4f), new(153, 124, 2.2f), new(112, 140, 3), new(186, 140, 3.6f), new(206, 96, 3), new(209, 98, 2),
        new(226, 148, 2.6f), new(88, 116, 2.6f), new(238, 327, 5.6f), new(239, 319, 4.8f), new(239, 311, 4.4f), new(239, 303.2f, 4.8f),
        new(239, 294.8f, 5), new(208, 352, 3.4f), new(188, 372, 3.6f), new(191, 374, 2.4f), new(150, 372, 2.6f), new(178, 310, 3),
    ];

    private static readonly ImmutableArray<PropPlacement> _snowWalls =
    [
        CreateSnowWall(244, 229, heading: 0.2f, length: 7), CreateSnowWall(178, 262, heading: 1.4f, length: 10),
        CreateSnowWall(152, 240, heading: 1.57f, length: 7), CreateSnowWall(232, 300, heading: -0.3f, length: 7),
        CreateSnowWall(106, 288, heading: 0.5f, length: 10), CreateSnowWall(103, 217, heading: -0.25f, length: 10),
        CreateSnowWall(166, 350, heading: 1.3f, length: 7), CreateSnowWall(130, 352, heading: 0.9f, length: 7),
    ];

    private static PropPlacement CreateSnowWall(float x, float z, float heading, float length)
    {
        var variant = (int)x % 2;
        return new(new($"snow{variant} {length}", mesh => IceProps.AddSnowWall(mesh, variant, length)), x, z, heading);
    }

    public void PlaceProps()
    {
        PlaceCliff();
        PlaceShip();
        PlaceStation();
        PlaceCover();
        PlaceMountains();
        scenery.PlaceAtStarts([new(_crawler, 25, 46, Heading: -0.7f), new(_tent, 26, 23.5f, Heading: 0.4f)]);
        scenery.PlaceBeside([.. _snowWalls.Select(static wall => wall.Prop)], _skis, offset: new(1.2f, 0.9f));
        PlaceBorderMountains();
        AddRuts();
    }

    /// <summary>Places the cliff in the north, with the remains of the old station on top.</summary>
    private void PlaceCliff()
    {
        foreach (var block in _cliff) scenery.Place([block.CreateProp()]);
        foreach (var block in _shelfEnd) PlaceInBothHalves(block);
        foreach (var spire in _cliffSpires) scenery.Place([CreateSpire(spire)]);
        scenery.Place(
        [
            new(_lostStation, 256, 419, Heading: 0.05f, Scale: 1.4f) { SinkDepth = -CliffHeight + 0.6f },
            new(_fallenModule, 284, 372, Heading: 0.7f),
            new(_fallenModule, 224, 380, Heading: 2.3f, Scale: 0.9f),
        ]);
        foreach (var block in _blocksBetweenCamps) PlaceInBothHalves(block);

        // unlike other props, blocks of ice have a different shape in each half
        void PlaceInBothHalves(IceBlock block)
        {
            var counterpart = block with { X = Ground.Size - block.X, Seed = block.Seed + 1 };
            scenery.Place([block.CreateProp(), counterpart.CreateProp()]);
        }
    }

    private PropPlacement CreateSpire(Spot spot) =>
        PropPlacement.ChooseVariant(_spires, spot) with { SinkDepth = GetIceSinkDepth(spot.X, spot.Z) };

    /// <summary>Returns the depth, zero or negative, at which a prop stands on the river's ice instead of the riverbed.</summary>
    private float GetIceSinkDepth(float x, float z) => MathF.Min(0, scenery.Ground.GetHeight(x, z) - ArcticLand.IceHeight);

    /// <summary>Places a ship that is frozen into the river, and the ice that it has broken.</summary>
    private void PlaceShip()
    {
        const float x = 250, z = 122, heading = 1.2f;
        scenery.Place(
        [
            new(_ship, x, z, heading),
            new(_shipHouse, x, z, heading),
            new(_floes, 234, 124, Heading: -1.4f, Scale: 1.2f) { SinkDepth = GetIceSinkDepth(234, 124) },
            new(_floes, 262, 136, Heading: 0.3f, Scale: 1.2f) { SinkDepth = GetIceSinkDepth(262, 136) },
        ]);
    }

    /// <summary>Places the new station in the middle of the map.</summary>
    private void PlaceStation()
    {
        scenery.Place([new(_landingPad, MapDesign.Centre.X, MapDesign.Centre.Z, Heading: 0.3f)]);
        scenery.PlaceInBothHalves(
        [
            new(_crawler, 232, 275.2f, Heading: 2.2f),
            new(_crawler, 168, 240, Heading: 0.5f, Scale: 0.95f),
            new(_dome, 214, 282, Heading: 2.6f, Scale: 1.2f),
            new(_dome, 201.8f, 269.4f, Heading: 2.2f, Scale: 0.9f),
            new(_hall, 214, 212, Heading: 0.35f),
            new(_dishPost, 176, 192, Heading: 0.5f, Scale: 1.5f),
            new(_dish, 176, 192, Heading: 0.5f, Scale: 1.5f),
            // the containers touch, so that no car gets stuck between them
            new(_blueContainer, 222, 236, Heading: 0.5f),
            new(_orangeContainer, 224.4f, 233.6f, Heading: 0.5f),
            // these storage tanks fill the gap between the ice and the hall, so that no vehicle gets stuck there
            new(_tank, 198.5f, 226, Scale: 1.3f),
            new(_tank, 203, 221.5f, Heading: 1, Scale: 1.3f),
        ]);
        // the tower touches the ice, so that no vehicle gets stuck between them
        scenery.Place([new(_tower, 240, 291, Heading: 0.5f, Scale: 1.3f)]);
        scenery.PlaceInBothHalves([new(_orangeContainer, 96, 236, Heading: 1.4f), new(_blueContainer, 142, 296, Heading: 1.2f)]);
    }

    private void PlaceCover()
    {
        scenery.PlaceInBothHalves(_snowWalls.AsSpan());
        foreach (var spire in _coverSpires) scenery.PlaceInBothHalves([CreateSpire(spire)]);
        scenery.PlaceVariants(_coverRocks,
        [
            // x, z, size
            new(162, 214, 3.4f), new(232, 184, 3), new(140, 166, 3.4f), new(112, 316, 3), new(86, 344, 3.4f), new(250, 196, 2.6f),
            new(96, 180, 3),
        ]);
    }

    /// <summary>Places mountains between the routes, with a listening post on the first one that players in the south see.</summary>
    private void PlaceMountains()
    {
        const int postKind = 1;
        var postSpot = new Spot(134, 168, Size: 0.62f);
        var post = new Prop("listening post", mesh => AddListeningPost(mesh, CreateMountain(postKind), scale: 1 / postSpot.Size))
        { ShadeRange = 5 };
        scenery.PlaceInBothHalves(
        [
            PropPlacement.AtAnyHeading(_peaks[postKind], postSpot),
            PropPlacement.AtAnyHeading(_peaks[3], new(196, 168, 0.45f)),
            PropPlacement.AtAnyHeading(_peaks[5], new(152, 312, 0.55f)),
            PropPlacement.AtAnyHeading(_peaks[2], new(40, 256, 0.5f)),
            PropPlacement.AtAnyHeading(_peaks[4], new(46, 152, 0.55f)),
            PropPlacement.AtAnyHeading(post, postSpot),
        ]);
    }

    /// <summary>Adds a listening post on the peak of a mountain. It is sunk into the rock, so that no gap shows on the slopes.</summary>
    private static void AddListeningPost(MeshBuilder mesh, Mountain mountain, float scale)
    {
        const float sinkDepth = 3.2f;
        var mountainMesh = new MeshBuilder();
        mountain.AddTo(mountainMesh);
        var peak = mountainMesh.Vertices.MaxBy(static vertex => vertex.Position.Y).Position;
        mesh.WithTransform(
            Matrix4x4.CreateTranslation(0, -sinkDepth, 0) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(peak),
            () => ListeningPost.AddTo(mesh, ArcticColors.Building, ArcticColors.Accent));
    }

    /// <summary>Places mountains all around the map.</summary>
    private void PlaceBorderMountains()
    {
        foreach (var (x, z, i) in Scenery.GetPointsAround(countPerSide: 10, distance: 254))
        {
            var size = 0.9f + 0.3f * Noise.GetValue(i, 11);
            scenery.Place([new(_peaks[i % _peaks.Length], x, z, Heading: i * 2.4f, size) { SinkDepth = MapBorder.GetRise(x, z) }]);
        }
    }

    /// <summary>Adds ruts that tracked trucks have left between the camps and the station.</summary>
    private void AddRuts()
    {
        scenery.Ruts.Add(spacing: 2.6f, width: 0.7f,
            [new(34, 216), new(62, 205), new(94, 216), new(120, 239), new(158, 250), new(196, 246)]);
        scenery.Ruts.Add(spacing: 2.6f, width: 0.7f,
            [new(34, 330), new(62, 322), new(92, 307), new(119, 303), new(140, 276), new(150, 256), new(196, 250)]);
    }
}
