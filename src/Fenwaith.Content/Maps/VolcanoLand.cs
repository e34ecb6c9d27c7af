namespace Fenwaith.Content;

/// <summary>
/// The shape of the ground on the volcano map. A river of lava flows from west to east, and splits around an island in the middle. Masks
/// are 1 inside an area, 0 outside it, and in between at its edge.
/// </summary>
internal static class VolcanoLand
{
    // heights in metres
    public const float LavaHeight = 2;
    private const float RiverbedHeight = 1.2f, LandHeight = 5.6f, EdgeHeight = 9;
    private const float IslandHeight = 7, DamHeight = 12;
    private const float LowRoadHeight = 4.6f; // where it crosses the lava

    public static readonly Vector2 SouthernBase = new(256, 102);

    private static readonly Hill _lookout = new(new(350, 146), Height: 6.5f, TopRadius: 17, FootRadius: 44);

    /// <summary>The roads in the southern half. Points consist of X coordinate, height and Z coordinate.</summary>
    public static readonly RoadNetwork Roads = new(MapSymmetry.NorthAndSouth,
        // the road through the camps, from west to east
        new(halfWidth: 9,
            new Vector3(60, LandHeight, 104), new(112, LandHeight, 80), new(176, LandHeight, 84), new(256, LandHeight, 102),
            new(336, LandHeight, 84), new(400, LandHeight, 80), new(452, LandHeight, 104)),
        // The road up to the dam. Its sides are flat enough for vehicles that slide off to drive up again.
        new(halfWidth: 12,
            new Vector3(142, LandHeight, 82), new(118, 6, 126), new(92, 11, 186), new(98, DamHeight, 222), new(94, DamHeight, 256))
        { BankWidth = 18 },
        // the two roads to the island
        new(halfWidth: 13,
            new Vector3(184, LandHeight, 86), new(196, LandHeight, 130), new(214, LandHeight, 166), new(208, 6.4f, 214),
            new(214, IslandHeight, 256))
        { BankWidth = 12 },
        new(halfWidth: 13,
            new Vector3(326, LandHeight, 86), new(318, LandHeight, 124), new(298, LandHeight, 166), new(304, 6.4f, 214),
            new(298, IslandHeight, 256))
        { BankWidth = 12 },
        // the low road past the cooling towers
        new(halfWidth: 12,
            new Vector3(376, LandHeight, 82), new(414, LandHeight, 132), new(412, 5, 176), new(426, LowRoadHeight, 218),
            new(422, LowRoadHeight, 256))
        { BankWidth = 15 },
        // not a road, but level ground for the base
        new(halfWidth: 13, new Vector3(SouthernBase.X - 3, LandHeight, SouthernBase.Z), new(SouthernBase.X + 3, LandHeight, SouthernBase.Z)));

    public static float GetHeight(float x, float z)
    {
        var hills = 1.1f * MapNoise.GetRoughPatches(x, z, width: 58, seed: 51);
        var ripples = 0.4f * MapNoise.GetPatches(x, z, width: 13, seed: 52);
        var height = LandHeight + hills + ripples + _lookout.GetRise(new(x, MapBorder.ToFirstHalf(z)));
        height = float.Lerp(height, RiverbedHeight, GetRiverMask(x, z));
        height = Roads.GetLevelledHeight(height, x, z);
        return MapBorder.AddBorder(height, EdgeHeight, x, z);
    }

    /// <summary>Returns 1 in the bed of the lava river, and 0 beside it and at the fords.</summary>
    private static float GetRiverMask(float x, float z)
    {
        const float bankEndDistance = 31;
        var bedHalfWidth = 10 + 3 * MapNoise.GetPatches(x, z, width: 16, seed: 53);
        var mask = Noise.FadeOut(GetRiverDistance(x, z), from: bedHalfWidth, to: bankEndDistance);
        return mask * (1 - GetFordMask(x, z));
    }

    /// <summary>Returns 1 where the lava has cooled, so that vehicles can cross it, otherwise 0.</summary>
    private static float GetFordMask(float x, float z)
    {
        const float distanceFromCentre = 76, fordZ = 196; // one ford is west of the centre, the other one east of it
        var position = new Vector2(MathF.Abs(x - MapDesign.Centre.X), MapBorder.ToFirstHalf(z));
        return Noise.FadeOut(Vector2.Distance(position, new(distanceFromCentre, fordZ)), from: 18, to: 32);
    }

    /// <summary>Returns the distance in metres from the middle of the lava, or of its nearer branch at the island.</summary>
    public static float GetRiverDistance(float x, float z)
    {
        const float maxBranchOffset = 62; // beside the island
        const float islandHalfLength = 58, splitDistance = 124; // metres from the centre of the map, along the river
        var southernZ = MapBorder.ToFirstHalf(z);
        var distanceAlongRiver = MathF.Abs(x - MapDesign.Centre.X) + MapNoise.GetBend(southernZ, width: 9, length: 9);
        var distanceFromCentreLine = MathF.Abs(z - MapDesign.Centre.Z - MapNoise.GetBend(x, width: 6, length: 19));
        // Both branches are this far from the centre line, one on each side. It is 0 where the river is undivided.
        var branchOffset = maxBranchOffset * Noise.FadeOut(distanceAlongRiver, from: islandHalfLength, to: splitDistance);
        var unevenness = 5 * MapNoise.GetPatches(x, southernZ, width: 22, seed: 54);
        return MathF.Abs(distanceFromCentreLine - branchOffset) + unevenness;
    }
}
