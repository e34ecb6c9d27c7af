namespace Fenwaith.Content;

/// <summary>The colours of the ground on the mining map: sand, gravel and roads, and layers of rock on its walls.</summary>
internal static class MiningGroundColors
{
    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        const float wallNormalY = 0.86f, flatNormalY = 0.93f; // the rock fades into the sand between the two
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 28, seed: 94, octaves: 2);
        var wear = MiningLand.Roads.GetWear(x, z);
        var spiltOre = 0.45f * wear * Noise.SmoothStep(0.1f, 0.45f, MapNoise.GetRoughPatches(x, z, width: 11, seed: 99)); // from the trucks
        var color = MiningColors.Sand
            .Mix(MiningColors.Floor, Noise.FadeOut(position.Y, from: MiningLand.FloorHeight + 1, to: MiningLand.ShelfHeight - 2))
            .Mix(MiningColors.Gravel, Noise.SmoothStep(0, 0.6f, patchNoise))
            .Mix(MiningColors.Ore, 0.6f * Noise.FadeOut(patchNoise, from: -0.65f, to: -0.25f))
            .Mix(MiningColors.Ore, 0.55f * MiningLand.GetSpoilMask(x, z))
            .Mix(MiningColors.Road, 0.85f * wear)
            .Mix(MiningColors.Ore, spiltOre);
        if (normal.Y < flatNormalY) color = color.Mix(GetRockColor(x, z), Noise.FadeOut(normal.Y, from: wallNormalY, to: flatNormalY));
        return color.Shade(0.96f + 0.08f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour of the layered rock. Both triangles of a grid cell belong to the same layer.</summary>
    private static Color GetRockColor(float x, float z)
    {
        const float layerHeight = 5.4f;
        var height = MiningLand.GetHeight(GetCellCentre(x), GetCellCentre(z)) + 2.4f * MapNoise.GetPatches(x, z, width: 36, seed: 97);
        return MiningColors.Wall[(int)(height / layerHeight) % MiningColors.Wall.Length];

        static float GetCellCentre(float coordinate) => (MathF.Floor(coordinate / Ground.CellSize) + 0.5f) * Ground.CellSize;
    }
}
