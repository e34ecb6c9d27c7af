namespace Fenwaith.Content;

/// <summary>The colours of the ground on the jungle map: grass, worn paths, and stone on walls and pavement.</summary>
internal static class AztecsGroundColors
{
    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        if (position.Y < AztecsLand.WaterHeight - 0.6f) return AztecsColors.Water;
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 26, seed: 83, octaves: 2);
        var random = Noise.GetValue((int)x, (int)z, 2);
        var bankMask = Noise.FadeOut(position.Y, from: AztecsLand.WaterHeight + 0.3f, to: AztecsLand.WaterHeight + 1.5f);
        var color = AztecsColors.Grass
            .Mix(AztecsColors.Moss, Noise.SmoothStep(-0.3f, 0.5f, patchNoise))
            .Mix(AztecsColors.Shade, 0.75f * AztecsLand.GetWoodMask(x, z))
            .Mix(AztecsColors.Path, 0.85f * AztecsLand.Paths.GetWear(x, z))
            .Mix(AztecsColors.Soil.Mix(AztecsColors.Path, 0.6f), bankMask);
        if (IsPaved(x, z))
        {
            var stoneFraction = 0.45f + 0.4f * Noise.FadeOut(patchNoise, from: -0.2f, to: 0.4f);
            color = color.Mix(MapNoise.ChooseColor(AztecsColors.Stone, random), stoneFraction);
        }
        var steepness = Noise.FadeOut(normal.Y, from: 0.72f, to: 0.86f);
        return color.Mix(AztecsColors.Stone[1], steepness).Shade(0.96f + 0.08f * random);
    }

    /// <summary>Whether a position is in the temple's court or on the bridge.</summary>
    private static bool IsPaved(float x, float z)
    {
        const float courtRadius = 62, bridgeHalfLength = 24;
        if (AztecsLand.GetTerraceMask(x, z) > 0.98f && Vector2.Distance(AztecsLand.TemplePosition, new(x, z)) < courtRadius) return true;
        var (distanceX, distanceZ) = (MathF.Abs(x - MapDesign.Centre.X), MathF.Abs(z - MapDesign.Centre.Z));
        return distanceX < AztecsLand.BridgeHalfWidth && distanceZ < bridgeHalfLength;
    }
}
