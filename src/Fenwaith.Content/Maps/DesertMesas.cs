namespace Fenwaith.Content;

/// <summary>A large rock with a flat top.</summary>
/// <param name="Seed">Determines the shape. Each mesa on the map needs its own, because it is also part of the prop's name.</param>
internal sealed record Mesa(float X, float Z, float Radius, float Height, int Seed, int LayerCount)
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

/// <summary>The large rocks around the valley of the desert map, and between its routes.</summary>
internal sealed class DesertMesas(Scenery scenery)
{
    private static readonly ImmutableArray<Mesa> _mesas =
    [
        //  x    z    radius height seed layers
        new(186, 236, 19,    27,    1,   4),
        new(170, 214, 12,    15,    2,   3),
        new(180, 216, 5,     8,     61,  2), // closes the gap between the previous two rocks
        new(352, 214, 14,    22,    4,   4),
        new(110, 140, 26,    26,    10,  4),
        new(404, 150, 26,    30,    11,  5),
        new(214, 106, 20,    17,    12,  3),
        new(300, 102, 17,    36,    5,   5),
        new(134, 246, 20,    17,    14,  3),
    ];

    /// <summary>This needle in the middle is visible from everywhere, and hides the teams from each other.</summary>
    private static readonly Mesa _needle = new(256, 256, Radius: 13, Height: 46, Seed: 16, LayerCount: 6);

    /// <summary>These rocks touch the needle, because tanks got stuck in gaps between them and the needle.</summary>
    private static readonly ImmutableArray<Mesa> _rocksAtNeedle =
    [
        new(275.4f, 244, Radius: 10, Height: 15, Seed: 17, LayerCount: 2),
        new(240, 246.5f, Radius: 9, Height: 12, Seed: 18, LayerCount: 2),
    ];

    public void PlaceProps()
    {
        const int firstRimSeed = 20; // up to 59 for the 40 mesas of the rim
        foreach (var mesa in _mesas) PlaceInBothHalves(mesa);
        PlaceOnce(_needle);
        foreach (var mesa in _rocksAtNeedle) PlaceInBothHalves(mesa);
        foreach (var (x, z, i) in MapBorder.GetPointsAround(countPerSide: 10, distance: 252)) // the rim of the valley
        {
            var radius = 26 + 6 * Noise.GetValue(i, 11);
            var height = 18 + 22 * Noise.GetValue(i, 12);
            PlaceOnce(new(x, z, radius, height, Seed: firstRimSeed + i, LayerCount: 2 + i % 3));
        }
        // these rocks close gaps in the rim that are too narrow to turn in
        PlaceInBothHalves(new(81, 21, Radius: 13, Height: 16, Seed: 123, LayerCount: 2));
        PlaceOnce(new(493, 433, Radius: 10, Height: 13, Seed: 60, LayerCount: 2));

        void PlaceInBothHalves(Mesa mesa) => scenery.PlaceInBothHalves([mesa.CreateProp(sideCount: 9)]);

        // At the border, the mesas are sunk into the rising land.
        void PlaceOnce(Mesa mesa) =>
            scenery.Place([mesa.CreateProp(sideCount: 11) with { SinkDepth = MapBorder.GetRise(mesa.X, mesa.Z) }]);
    }
}
