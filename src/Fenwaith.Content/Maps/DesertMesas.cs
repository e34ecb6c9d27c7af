namespace Fenwaith.Content;

/// <summary>A large rock with a flat top. Each has its own seed, from which its shape follows.</summary>
internal sealed record Mesa(float X, float Z, float Radius, float Height, int Seed, int LayerCount = 4)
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

    /// <summary>Places the large rocks around the valley and between its routes.</summary>
    public void PlaceProps()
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
}
