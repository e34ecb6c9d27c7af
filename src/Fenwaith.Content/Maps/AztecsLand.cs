namespace Fenwaith.Content;

/// <summary>
/// The shape of the ground on the jungle map. A river begins under the temple's terrace, flows below a bridge, and widens to a ford. Masks
/// are 1 inside an area, 0 outside it, and in between at its edge.
/// </summary>
internal static class AztecsLand
{
    // heights in metres
    public const float WaterHeight = 2.4f;
    public const float ShoreHeight = 5; // average of the land beside the river
    private const float EdgeHeight = 9; // at the edge of the map
    private const float TerraceHeight = 6.5f; // above the land around the temple
    private const float BridgeHeight = ShoreHeight + 2.4f; // of the road

    public const float BridgeHalfWidth = 8; // metres; the ramps are as wide as the bridge
    public const float FordX = 412;
    public const float TownWallZ = 94;
    public const float AqueductX = 80;
    public static readonly Vector2 TemplePosition = new(150, MapDesign.Centre.Z);
    public static readonly Vector2 SouthernFlag = new(256, 112);

    /// <summary>The small hill in the southern half. The northern half has the same one.</summary>
    private static readonly Hill _mound = new(new(336, 172), Height: 5, TopRadius: 12, FootRadius: 36);

    /// <summary>Worn paths in the southern half: to the bridge, the aqueduct, the temple, and the woods.</summary>
    public static readonly RoadNetwork Paths = new(MapSymmetry.NorthAndSouth,
        new(halfWidth: 6.5f, new Vector2(190, 50), new(190, 98), SouthernFlag, new(256, 190), new(256, 256)),
        new(halfWidth: 6.5f, new Vector2(322, 50), new(322, 98), SouthernFlag),
        new(halfWidth: 6.5f, new Vector2(190, 64), new(110, 88), new(64, 150), new(62, 256)),
        new(halfWidth: 6.5f, new Vector2(322, 64), new(400, 92), new(424, 160), new(FordX, 256)),
        new(halfWidth: 6.5f, new Vector2(190, 98), new(190, 160), new(188, 230)),
        new(halfWidth: 6.5f, new Vector2(190, 140), new(150, 160), new(150, 222)),
        new(halfWidth: 6.5f, new Vector2(262, 160), new(336, 172), new(416, 180)));

    private static readonly ImmutableArray<Wood> _woods =
    [
        // centre and radius
        new(new(112, 138), 24), new(new(144, 122), 15), new(new(34, 100), 22), new(new(98, 46), 20), new(new(256, 50), 18),
        new(new(288, 208), 7), new(new(226, 196), 7), new(new(230, 146), 6), new(new(224, 176), 9), new(new(292, 136), 12),
        new(new(330, 212), 10), new(new(372, 132), 20), new(new(376, 212), 16), new(new(458, 214), 24), new(new(466, 128), 26),
        new(new(410, 44), 22), new(new(30, 196), 16),
    ];

    public static float GetHeight(float x, float z)
    {
        const float riverDepth = 3.9f;
        const float minHeight = WaterHeight - 0.9f; // even the smallest vehicles aren't completely under water
        var hills = 2.4f * MapNoise.GetRoughPatches(x, z, width: 60, seed: 81);
        var ripples = 0.3f * MapNoise.GetPatches(x, z, width: 12, seed: 82);
        var height = ShoreHeight + (hills + ripples) * GetHilliness(x, z) + TerraceHeight * GetTerraceMask(x, z)
            + _mound.GetRise(ToSouthernHalf(x, z));
        // the river is cut into the land, and the bridge's ramps are built over both
        height = MathF.Max(height - riverDepth * GetRiverMask(x, z), minHeight);
        var isOnBridge = MathF.Abs(x - MapDesign.Centre.X) <= BridgeHalfWidth;
        if (isOnBridge) height = float.Lerp(height, BridgeHeight, GetBridgeRampMask(z));
        return MapBorder.AddBorder(height, EdgeHeight, x, z);
    }

    /// <summary>Mirrors points of the northern half: hills and woods are only defined for the southern one.</summary>
    private static Vector2 ToSouthernHalf(float x, float z) => new(x, MapBorder.ToFirstHalf(z));

    /// <summary>Returns 0.12 around buildings, where the land is nearly flat, and 1 elsewhere.</summary>
    private static float GetHilliness(float x, float z)
    {
        const float minHilliness = 0.12f;
        const float aqueductHalfLength = 90;
        var position = ToSouthernHalf(x, z);
        var townWallDistance = MathF.Abs(position.Z - TownWallZ);
        var flagDistance = Vector2.Distance(SouthernFlag, position);
        var aqueductDistance = MathF.Abs(x - AqueductX) + MathF.Max(0, MathF.Abs(z - MapDesign.Centre.Z) - aqueductHalfLength);
        var buildingDistance = MathF.Min(townWallDistance, MathF.Min(flagDistance, aqueductDistance));
        return minHilliness + (1 - minHilliness) * Noise.SmoothStep(16, 40, buildingDistance);
    }

    /// <summary>Returns 1 on the temple's terrace, and 0 beside it. Its ramps lie in the south and north.</summary>
    public static float GetTerraceMask(float x, float z)
    {
        const float halfLength = 58, rampLength = 30;
        // each wall takes one cell of the ground's grid, so that it is as steep as possible
        var westMask = Noise.SmoothStep(91.9f, 96.1f, x);
        var eastMask = Noise.FadeOut(x, from: 203.9f, to: 208.1f);
        return westMask * eastMask * Noise.FadeOut(MathF.Abs(z - MapDesign.Centre.Z), from: halfLength, to: halfLength + rampLength);
    }

    /// <summary>Returns 1 in the middle of the riverbed, a little less in the shallow ford, and 0 beside the river.</summary>
    public static float GetRiverMask(float x, float z)
    {
        const float sourceX = 204, sourceLength = 4;
        const float firstBendX = 270, firstBendLength = 50; // the river is straight below the bridge
        const float endStartX = 462, endX = 482;
        var fordMask = Noise.FadeOut(MathF.Abs(x - FordX), from: 20, to: 74);
        var bendMask = Noise.SmoothStep(firstBendX, firstBendX + firstBendLength, x);
        var centreZ = MapDesign.Centre.Z + MapNoise.GetBend(x - MapDesign.Centre.X, width: 5, length: 30) * bendMask;
        var bedHalfWidth = 5 + 12 * fordMask;
        var bankHalfWidth = 16 + 14 * fordMask;
        var widthMask = Noise.FadeOut(MathF.Abs(z - centreZ), from: bedHalfWidth, to: bankHalfWidth);
        var sourceMask = Noise.SmoothStep(sourceX, sourceX + sourceLength, x);
        var endMask = Noise.FadeOut(x, from: endStartX, to: endX);
        return widthMask * sourceMask * endMask * (1 - 0.13f * fordMask);
    }

    private static float GetBridgeRampMask(float z) => Noise.FadeOut(MathF.Abs(z - MapDesign.Centre.Z), from: 12, to: 42);

    public static float GetWoodMask(float x, float z)
    {
        const float borderWoodStart = 206, borderWoodFullDensity = 214; // metres from the centre of the map
        var mask = Noise.SmoothStep(borderWoodStart, borderWoodFullDensity, MapBorder.GetDistanceFromCentre(x, z));
        var position = ToSouthernHalf(x, z);
        foreach (var wood in _woods) mask = MathF.Max(mask, wood.GetMask(position));
        return mask;
    }
}
