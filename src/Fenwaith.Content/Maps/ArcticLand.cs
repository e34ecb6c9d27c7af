namespace Fenwaith.Content;

/// <summary>
/// The shape of the ground on the arctic map: a frozen river in the south with a lake in the middle, and a shelf of ice in the north. Masks
/// are 1 inside an area, 0 outside it, and in between at its edge.
/// </summary>
internal static class ArcticLand
{
    // heights in metres
    public const float IceHeight = 2.2f;
    private const float ShoreHeight = 5.5f; // average of the land beside the river
    private const float ShelfHeight = 7; // above the land around the shelf
    private const float EdgeHeight = 9; // at the edge of the map

    public static readonly Vector2 WesternFlag = new(122, 262);

    /// <summary>The small hill in the western half. The eastern half has the same one.</summary>
    private static readonly Hill _mound = new(new(176, 192), Height: 4.5f, TopRadius: 12, FootRadius: 34);

    /// <summary>Worn tracks in the western half: through the middle, up to the shelf, and to the river.</summary>
    public static readonly RoadNetwork Tracks = new(MapSymmetry.WestAndEast,
        new(halfWidth: 6, new Vector2(56, 206), WesternFlag, new(188, 242), new(214, 238), new(256, 256)),
        new(halfWidth: 6, new Vector2(56, 318), WesternFlag),
        new(halfWidth: 6, new Vector2(60, 324), new(112, 362), new(170, 366), new(256, 362)),
        new(halfWidth: 6, new Vector2(60, 204), new(98, 152), new(146, 132), new(206, 106), new(256, 94)),
        new(halfWidth: 6, new Vector2(256, 256), new(256, 364)));

    private static readonly ImmutableArray<Wood> _woods =
    [
        // centre and radius
        new(new(132, 196), 17), new(new(150, 316), 17), new(new(56, 262), 12), new(new(206, 204), 9), new(new(44, 120), 20),
        new(new(150, 64), 24), new(new(206, 52), 20), new(new(92, 46), 22), new(new(256, 50), 14), new(new(58, 394), 24),
        new(new(116, 410), 24), new(new(204, 302), 8),
    ];

    public static float GetHeight(float x, float z)
    {
        const float riverbedHeight = IceHeight - 1;
        var hills = 3 * MapNoise.GetRoughPatches(x, z, width: 66, seed: 31);
        var ripples = 0.35f * MapNoise.GetPatches(x, z, width: 14, seed: 32);
        var landHeight = ShoreHeight + (hills + ripples) * GetHilliness(x, z) + ShelfHeight * GetShelfMask(x, z)
            + _mound.GetRise(ToWesternHalf(x, z));
        var height = float.Lerp(landHeight, riverbedHeight, GetRiverMask(x, z));
        return MapBorder.AddBorder(height, EdgeHeight, x, z);
    }

    /// <summary>Returns the metres from the riverbed up to the surface of the ice. 0 beside the river.</summary>
    public static float GetIceThickness(Ground ground, float x, float z) => MathF.Max(0, IceHeight - ground.GetHeight(x, z));

    /// <summary>Returns 0.1 at the flags and in the middle, where the land is nearly flat, and otherwise 1.</summary>
    private static float GetHilliness(float x, float z)
    {
        const float minHilliness = 0.1f;
        var flagDistance = Vector2.Distance(WesternFlag, ToWesternHalf(x, z));
        var distance = MathF.Min(flagDistance, Vector2.Distance(MapDesign.Centre, new(x, z)));
        return minHilliness + (1 - minHilliness) * Noise.SmoothStep(18, 60, distance);
    }

    /// <summary>Mirrors points of the eastern half: hills and woods are only defined for the western one.</summary>
    private static Vector2 ToWesternHalf(float x, float z) => new(MapBorder.ToFirstHalf(x), z);

    /// <summary>Returns 1 on the northern ice shelf, and 0 beside it. Three ramps lead up to it.</summary>
    public static float GetShelfMask(float x, float z)
    {
        const float endRampStartX = 104, endRampEndX = 152;
        const float middleRampHalfWidth = 16, middleRampStartZ = 284;
        // One cell of the ground's grid lies between them, so that the wall is as steep as possible.
        const float wallStartZ = 323.9f, shelfStartZ = 328.1f;
        var isOnMiddleRamp = MathF.Abs(x - MapDesign.Centre.X) <= middleRampHalfWidth;
        var slopeStartZ = isOnMiddleRamp ? middleRampStartZ : wallStartZ;
        return Noise.SmoothStep(endRampStartX, endRampEndX, MapBorder.ToFirstHalf(x))
            * Noise.SmoothStep(slopeStartZ, shelfStartZ, z);
    }

    /// <summary>Returns 1 on the frozen river and its lake, and 0 on the land beyond their banks.</summary>
    public static float GetRiverMask(float x, float z)
    {
        const float riverZ = 132, lakeOffset = 12; // the lake lies a little farther south than the river
        var lakeMask = Noise.FadeOut(MathF.Abs(x - MapDesign.Centre.X), from: 20, to: 90);
        var centreZ = riverZ - lakeOffset * lakeMask + MapNoise.GetBend(MapBorder.ToFirstHalf(x), width: 7, length: 24);
        var iceHalfWidth = 15 + 18 * lakeMask;
        var bankHalfWidth = 30 + 20 * lakeMask;
        return Noise.FadeOut(MathF.Abs(z - centreZ), from: iceHalfWidth, to: bankHalfWidth);
    }

    public static float GetWoodMask(float x, float z)
    {
        var position = ToWesternHalf(x, z);
        return _woods.Max(wood => wood.GetMask(position));
    }
}
