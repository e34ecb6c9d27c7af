namespace Fenwaith.Content;

/// <summary>
/// The shape of the ground on the mining map: an open pit, with a shelf all around it and two high walls at the border. Masks are 1 inside
/// an area, 0 outside it, and in between at its edge.
/// </summary>
internal static class MiningLand
{
    public const float FloorHeight = 5, ShelfHeight = 14; // metres

    public static readonly Vector2 PitCentre = new(240, MapDesign.Centre.Z);

    private static readonly Hill _hill = new(new(194, 188), Height: 7, TopRadius: 14, FootRadius: 38);

    /// <summary>The roads in the southern half. Points consist of X coordinate, height and Z coordinate.</summary>
    public static readonly RoadNetwork Roads = new(MapSymmetry.NorthAndSouth,
        // the road through the camps, from west to east
        new(halfWidth: 9, new Vector3(70, ShelfHeight, 110), new(130, ShelfHeight, 84), new(256, ShelfHeight, 96), new(380, ShelfHeight, 84),
            new(432, ShelfHeight, 100)),
        // the high haul road
        new(halfWidth: 9, new Vector3(92, ShelfHeight, 98), new(64, ShelfHeight, 150), new(68, ShelfHeight, 206), new(64, ShelfHeight, 256)),
        // the ramp from the haul road down to the pit
        new(halfWidth: 9, new Vector3(68, ShelfHeight, 206), new(104, 11, 214), new(148, FloorHeight, 226), new(190, FloorHeight, 240)),
        // the road from the camps down to the floor of the pit
        new(halfWidth: 10,
            new Vector3(256, ShelfHeight, 96), new(262, ShelfHeight, 116), new(250, FloorHeight, 172),
            new(224, FloorHeight, 214), new(212, FloorHeight, 256))
        { BankWidth = 14 },
        // the narrow trench in the east
        new(halfWidth: 11,
            new Vector3(432, ShelfHeight, 96), new(436, FloorHeight, 152),
            new(428, FloorHeight, 206), new(432, FloorHeight, 256))
        { BankWidth = 8 },
        // the passage between the trench and the floor of the pit
        new(halfWidth: 9, new Vector3(330, FloorHeight, 196), new(428, FloorHeight, 206)) { BankWidth = 8 });

    /// <summary>Banks of spoil, which hide the starting vehicles from the other side of the pit.</summary>
    private static readonly ImmutableArray<Road> _spoilBanks =
        [new(halfWidth: 1, new Vector2(157, 118), new(197, 113)), new(halfWidth: 1, new Vector2(317, 116), new(357, 116))];

    public static float GetHeight(float x, float z)
    {
        const float spoilBankHeight = 5, maxSpoilHeight = 18;
        var floorHeight = FloorHeight + _hill.GetRise(MapSymmetry.NorthAndSouth.ToFirstHalf(x, z));
        var height = float.Lerp(floorHeight, ShelfHeight + GetRidgeHeight(x, z), GetShelfMask(x, z));
        height += 0.7f * MapNoise.GetRoughPatches(x, z, width: 30, seed: 93);
        // the banks have a maximum height, but never lower the ground
        var spoilTop = MathF.Min(height + spoilBankHeight * GetSpoilMask(x, z), maxSpoilHeight);
        height = MathF.Max(height, spoilTop);
        return Roads.GetLevelledHeight(height, x, z) + GetBorderHeight(x, z);
    }

    /// <summary>Returns 0 on the floor of the pit, and 1 on the shelf around it.</summary>
    public static float GetShelfMask(float x, float z)
    {
        const float floorRadius = 133, shelfRadius = 143, unevenness = 8;
        var position = MapSymmetry.NorthAndSouth.ToFirstHalf(x, z);
        var distance = Vector2.Distance(position, PitCentre);
        return Noise.SmoothStep(floorRadius, shelfRadius,
            distance + unevenness * Noise.GradientNoise(position.X / 40, position.Z / 40, seed: 91));
    }

    /// <summary>Returns the height of the ridge between the pit and the eastern trench, where the digger works.</summary>
    private static float GetRidgeHeight(float x, float z)
    {
        const float height = 9, crestX = 396; // the ridge runs from south to north
        var southernZ = MapBorder.ToFirstHalf(z);
        var crestDistance = MathF.Abs(x - crestX - MapNoise.GetBend(southernZ, width: 3, length: 9));
        return height * Noise.FadeOut(crestDistance, from: 12, to: 24) * Noise.FadeOut(MapDesign.Centre.Z - southernZ, from: 32, to: 44);
    }

    public static float GetSpoilMask(float x, float z)
    {
        const float outerDistance = 14, innerDistance = 2; // from the crest
        const float minBankZ = 113, maxBankZ = 118; // of the points in _spoilBanks
        var position = MapSymmetry.NorthAndSouth.ToFirstHalf(x, z);
        // skips the search below for most of the map, which is far away from the banks
        if (position.Z is < minBankZ - outerDistance or > maxBankZ + outerDistance) return 0;
        var crestDistance = _spoilBanks.Min(bank => bank.FindNearestPoint(position).Distance);
        return Noise.FadeOut(crestDistance, from: innerDistance, to: outerDistance);
    }

    /// <summary>Returns the height of the rock at the border: two walls with a ledge between them.</summary>
    private static float GetBorderHeight(float x, float z)
    {
        const int cornerExponent = 7; // 2 would give a circle, and infinity a square
        // aligned with the ground's lowest level of detail, so that the walls don't change shape as players approach
        const float startDistance = 208, wallWidth = 16;
        const float lowerWallHeight = 18, upperWallHeight = 20;
        var (distanceX, distanceZ) = (MathF.Abs(x - MapDesign.Centre.X), MathF.Abs(z - MapDesign.Centre.Z));
        var distance = MathF.Pow(MathF.Pow(distanceX, cornerExponent) + MathF.Pow(distanceZ, cornerExponent), 1f / cornerExponent);
        var unevenness = 1 + 0.25f * MapNoise.GetPatches(x, z, width: 45, seed: 92);
        return unevenness * (lowerWallHeight * GetRise(startDistance) + upperWallHeight * GetRise(startDistance + 2 * wallWidth));

        float GetRise(float start) => Math.Clamp((distance - start) / wallWidth, 0, 1);
    }
}
