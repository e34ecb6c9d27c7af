namespace Fenwaith.Content;

/// <summary>The colours of the mining map.</summary>
internal static class MiningColors
{
    public static readonly Color Sand = 0xD9BD98, Floor = 0xC4AC9E, Gravel = 0xAD9282, Road = 0xEAD8BC;
    public static readonly Color Ore = 0x857A9C; // also for the spoil that is left of it
    public static readonly Color[] Wall = [0xB8734A, 0x8E5A50, 0x7D6A8C, 0xC08A55];

    /// <summary>Colours of the tops of low rocks, which have to stand out against the sand.</summary>
    public static readonly Color[] Top = [.. Wall.Select(static wallColor => wallColor.Mix(Sand, 0.35f))];

    public static readonly Color Machine = 0xF2B134, Building = 0xE9E4DA, Accent = 0xD9603B;

    public static Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        const float wallNormalY = 0.86f, flatNormalY = 0.93f; // the rock fades into the sand between the two
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 28, seed: 94, octaves: 2);
        var wear = MiningLand.Roads.GetWear(x, z);
        var spiltOre = 0.45f * wear * Noise.SmoothStep(0.1f, 0.45f, MapNoise.GetRoughPatches(x, z, width: 11, seed: 99)); // from the trucks
        var color = Sand
            .Mix(Floor, Noise.FadeOut(position.Y, from: MiningLand.FloorHeight + 1, to: MiningLand.ShelfHeight - 2))
            .Mix(Gravel, Noise.SmoothStep(0, 0.6f, patchNoise))
            .Mix(Ore, 0.6f * Noise.FadeOut(patchNoise, from: -0.65f, to: -0.25f))
            .Mix(Ore, 0.55f * MiningLand.GetSpoilMask(x, z))
            .Mix(Road, 0.85f * wear)
            .Mix(Ore, spiltOre);
        if (normal.Y < flatNormalY) color = color.Mix(GetRockColor(x, z), Noise.FadeOut(normal.Y, from: wallNormalY, to: flatNormalY));
        return color.Shade(0.96f + 0.08f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour of the layered rock. Both triangles of a grid cell belong to the same layer.</summary>
    private static Color GetRockColor(float x, float z)
    {
        const float layerHeight = 5.4f;
        var height = MiningLand.GetHeight(GetCellCentre(x), GetCellCentre(z)) + 2.4f * MapNoise.GetPatches(x, z, width: 36, seed: 97);
        return Wall[(int)(height / layerHeight) % Wall.Length];

        static float GetCellCentre(float coordinate) => (MathF.Floor(coordinate / Ground.CellSize) + 0.5f) * Ground.CellSize;
    }
}
