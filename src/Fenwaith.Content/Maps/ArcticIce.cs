namespace Fenwaith.Content;

/// <summary>The ice of the arctic map: the cliff in the north, and blocks and walls for cover.</summary>
internal sealed class ArcticIce(Scenery scenery)
{
    public const float CliffHeight = 52;

    private static readonly Prop _skis = Prop.CreateSmall("skis", SmallProps.AddSkis);

    private static readonly ImmutableArray<Prop> _spires = Prop.CreateVariants(4, static i =>
        new($"ice{i}", mesh => IceProps.AddSpire(mesh, i, ArcticColors.Ice, ArcticColors.IceRim)) { ShadeRange = 0.5f });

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

    private static readonly ImmutableArray<Spot> _cliffSpires =
    [
        // x, z, size
        new(228, 404, 7), new(286, 406, 8), new(180, 420, 7), new(330, 420, 7.6f), new(320, 416, 4.6f),
        new(229.5f, 411, 10), new(237, 402, 6), new(293, 414, 6.4f), // these fill corners in which tanks and flying vehicles got stuck
    ];

    private static readonly ImmutableArray<Spot> _coverSpires =
    [
        // x, z, size
        new(150, 122, 3.4f), new(153, 124, 2.2f), new(112, 140, 3), new(186, 140, 3.6f), new(206, 96, 3), new(209, 98, 2),
        new(226, 148, 2.6f), new(88, 116, 2.6f), new(238, 327, 5.6f), new(239, 319, 4.8f), new(239, 311, 4.4f), new(239, 303.2f, 4.8f),
        new(239, 294.8f, 5), new(208, 352, 3.4f), new(188, 372, 3.6f), new(191, 374, 2.4f), new(150, 372, 2.6f), new(178, 310, 3),
    ];

    private static readonly ImmutableArray<PropPlacement> _snowWalls =
    [
        // x, z, heading, length, variant
        CreateSnowWall(244, 229, 0.2f, 7, 0), CreateSnowWall(178, 262, 1.4f, 10, 0),
        CreateSnowWall(152, 240, 1.57f, 7, 0), CreateSnowWall(232, 300, -0.3f, 7, 0),
        CreateSnowWall(106, 288, 0.5f, 10, 0), CreateSnowWall(103, 217, -0.25f, 10, 1),
        CreateSnowWall(166, 350, 1.3f, 7, 0), CreateSnowWall(130, 352, 0.9f, 7, 0),
    ];

    public void PlaceCliff()
    {
        foreach (var block in _cliff) scenery.Place([block.CreateProp()]);
        foreach (var block in _shelfEnd) PlaceInBothHalves(block);
        foreach (var spire in _cliffSpires) scenery.Place([CreateSpire(spire)]);
    }

    public void PlaceBlocksBetweenCamps()
    {
        foreach (var block in _blocksBetweenCamps) PlaceInBothHalves(block);
    }

    /// <summary>Places a block of ice in each half. Unlike other props, the two have different shapes.</summary>
    private void PlaceInBothHalves(IceBlock block)
    {
        var counterpart = block with { X = Ground.Size - block.X, Seed = block.Seed + 1 };
        scenery.Place([block.CreateProp(), counterpart.CreateProp()]);
    }

    public void PlaceCover()
    {
        scenery.PlaceInBothHalves(_snowWalls.AsSpan());
        foreach (var spire in _coverSpires) scenery.PlaceInBothHalves([CreateSpire(spire)]);
    }

    public void PlaceSkis() =>
        scenery.PlaceBeside([.. _snowWalls.Select(static wall => wall.Prop)], _skis, offset: new(1.2f, 0.9f));

    private PropPlacement CreateSpire(Spot spot) =>
        PropPlacement.ChooseVariant(_spires, spot) with { Elevation = ArcticLand.GetIceThickness(scenery.Ground, spot.X, spot.Z) };

    private static PropPlacement CreateSnowWall(float x, float z, float heading, float length, int variant) =>
        new(new($"snow{variant} {length}", mesh => IceProps.AddSnowWall(mesh, variant, length)), x, z, heading);
}
