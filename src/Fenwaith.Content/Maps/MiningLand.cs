namespace Fenwaith.Content;

/// <summary>The ground of the mining map: an open pit, with a shelf all around it and two high walls at the border.</summary>
internal static class MiningLand
{
    private const float FloorHeight = 5, ShelfHeight = 14; // metres

    public static readonly Vector2 PitCentre = new(240, Ground.Size / 2);

    /// <summary>The flat-topped hill that was left standing in each half of the pit.</summary>
    private static readonly Hill _hill = new(new(194, 188), Height: 7, TopRadius: 14, FootRadius: 38);

    /// <summary>The roads in the southern half. The numbers of each point are its X coordinate, height and Z coordinate.</summary>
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

    /// <summary>Banks of spoil in front of the camps, which hide the starting vehicles from the other side of the pit.</summary>
    private static readonly ImmutableArray<Road> _spoilBanks =
        [new(halfWidth: 1, new Vector2(157, 118), new(197, 113)), new(halfWidth: 1, new Vector2(317, 116), new(357, 116))];

    /// <summary>Returns 0 on the floor of the pit, and 1 on the shelf around it.</summary>
    public static float GetOutsidePitMask(float x, float z)
    {
        const float floorRadius = 133, shelfRadius = 143, unevenness = 8;
        var distance = Vector2.Distance(new(x, MapBorder.ToFirstHalf(z)), PitCentre);
        return Noise.SmoothStep(floorRadius, shelfRadius,
            distance + unevenness * Noise.GradientNoise(x / 40, MapBorder.ToFirstHalf(z) / 40, seed: 91));
    }

    /// <summary>Returns the height of the rock at the border: two walls with a ledge, around a square with round corners.</summary>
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

    /// <summary>Returns the height of the last ridge between the pit and the trench, where the digger works.</summary>
    private static float GetRidgeHeight(float x, float mirroredZ)
    {
        const float height = 9, crestX = 396;
        var crestDistance = MathF.Abs(x - crestX - MapNoise.GetBend(mirroredZ, width: 3, length: 9));
        return height * Noise.FadeOut(crestDistance, from: 12, to: 24) * Noise.FadeOut(MapDesign.Centre.Z - mirroredZ, from: 32, to: 44);
    }

    /// <summary>Returns 1 on the crests of the banks of spoil, and 0 beside them.</summary>
    private static float GetSpoilMask(float x, float z)
    {
        const float outerDistance = 14, innerDistance = 2, minZ = 99, maxZ = 132;
        var position = new Vector2(x, MapBorder.ToFirstHalf(z));
        // skips the search below for most of the map, which is far away from the banks
        if (position.Z is < minZ or > maxZ) return 0;
        var crestDistance = _spoilBanks.Min(bank => bank.FindNearestPoint(position).Distance);
        return Noise.FadeOut(crestDistance, from: innerDistance, to: outerDistance);
    }

    public static float GetHeight(float x, float z)
    {
        const float spoilBankHeight = 5, maxSpoilHeight = 18;
        var mirroredZ = MapBorder.ToFirstHalf(z);
        var floorHeight = FloorHeight + _hill.GetRise(new(x, mirroredZ));
        var height = float.Lerp(floorHeight, ShelfHeight + GetRidgeHeight(x, mirroredZ), GetOutsidePitMask(x, z));
        height += 0.7f * MapNoise.GetRoughPatches(x, z, width: 30, seed: 93);
        var spoilHeight = MathF.Min(height + spoilBankHeight * GetSpoilMask(x, z), maxSpoilHeight);
        height = MathF.Max(height, spoilHeight);
        return Roads.GetLevelledHeight(height, x, z) + GetBorderHeight(x, z);
    }

    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        const float maxFlatNormalY = 0.93f;
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 28, seed: 94, octaves: 2);
        var wear = Roads.GetWear(x, z);
        var spiltOre = 0.45f * wear * Noise.SmoothStep(0.1f, 0.45f, MapNoise.GetRoughPatches(x, z, width: 11, seed: 99)); // from the trucks
        var color = MiningColors.Sand
            .Mix(MiningColors.Floor, Noise.FadeOut(position.Y, from: FloorHeight + 1, to: ShelfHeight - 2))
            .Mix(MiningColors.Gravel, Noise.SmoothStep(0, 0.6f, patchNoise))
            .Mix(MiningColors.Ore, 0.6f * Noise.FadeOut(patchNoise, from: -0.65f, to: -0.25f))
            .Mix(MiningColors.Ore, 0.55f * GetSpoilMask(x, z))
            .Mix(MiningColors.Road, 0.85f * wear)
            .Mix(MiningColors.Ore, spiltOre);
        if (normal.Y < maxFlatNormalY) color = color.Mix(GetRockColor(x, z), Noise.SmoothStep(maxFlatNormalY, 0.86f, normal.Y));
        return color.Shade(0.96f + 0.08f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour of the layered rock. Both triangles of a grid cell belong to the same layer.</summary>
    private static Color GetRockColor(float x, float z)
    {
        const float layerHeight = 5.4f;
        var height = GetHeight(GetCellCentre(x), GetCellCentre(z)) + 2.4f * MapNoise.GetPatches(x, z, width: 36, seed: 97);
        return MiningColors.Wall[(int)(height / layerHeight) % MiningColors.Wall.Length];

        static float GetCellCentre(float coordinate) => (MathF.Floor(coordinate / Ground.CellSize) + 0.5f) * Ground.CellSize;
    }
}
