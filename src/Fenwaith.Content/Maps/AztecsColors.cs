namespace Fenwaith.Content;

/// <summary>The colours of the jungle map.</summary>
internal static class AztecsColors
{
    public static readonly Color Moss = 0x8AA257, Grass = 0x6F9150, Soil = 0xB08A55, Path = 0xD2B98A, Shade = 0x52763F, Water = 0x4FA59A;
    public static readonly Color[] Stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    public static readonly Color Leaf = 0x4F8A4A, YoungLeaf = 0x8DB552, DarkGrass = 0x6E9A44, Blossom = 0xE58A4E;

    public static Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        if (position.Y < AztecsLand.WaterHeight - 0.6f) return Water;
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 26, seed: 83, octaves: 2);
        var random = Noise.GetValue((int)x, (int)z, 2);
        var bankMask = Noise.FadeOut(position.Y, from: AztecsLand.WaterHeight + 0.3f, to: AztecsLand.WaterHeight + 1.5f);
        var color = Grass
            .Mix(Moss, Noise.SmoothStep(-0.3f, 0.5f, patchNoise))
            .Mix(Shade, 0.75f * AztecsLand.GetWoodMask(x, z))
            .Mix(Path, 0.85f * AztecsLand.Paths.GetWear(x, z))
            .Mix(Soil.Mix(Path, 0.6f), bankMask);
        if (IsPaved(x, z))
        {
            var stoneFraction = 0.45f + 0.4f * Noise.FadeOut(patchNoise, from: -0.2f, to: 0.4f);
            color = color.Mix(MapNoise.ChooseColor(Stone, random), stoneFraction);
        }
        var steepness = Noise.FadeOut(normal.Y, from: 0.72f, to: 0.86f);
        return color.Mix(Stone[1], steepness).Shade(0.96f + 0.08f * random);
    }

    private static bool IsPaved(float x, float z)
    {
        const float courtRadius = 62, bridgeHalfLength = 24;
        if (AztecsLand.GetTerraceMask(x, z) > 0.98f && Vector2.Distance(AztecsLand.TemplePosition, new(x, z)) < courtRadius) return true;
        var (distanceX, distanceZ) = (MathF.Abs(x - MapDesign.Centre.X), MathF.Abs(z - MapDesign.Centre.Z));
        return distanceX < AztecsLand.BridgeHalfWidth && distanceZ < bridgeHalfLength;
    }
}
