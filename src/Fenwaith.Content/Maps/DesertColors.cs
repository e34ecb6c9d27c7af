namespace Fenwaith.Content;

/// <summary>The colours of the desert map.</summary>
internal static class DesertColors
{
    public static readonly Color Sand = 0xE6BD83, PaleSand = 0xF0CF9C, DarkSand = 0xCB9558, Track = 0xC88F58;
    public static readonly Color[] Rock = [0xC9754A, 0xB5603D, 0xD88C5A];
    public static readonly Color RockTop = 0xE6AE74;

    /// <summary>Colour of the tops of low rocks, dark enough to stand out against the sand.</summary>
    public static readonly Color LowRockTop = RockTop.Mix(Rock[0], 0.5f);

    public static readonly Color Wall = 0xD8A670, Red = 0xD9603B;

    public static Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        var (x, z) = (position.X, position.Z);
        var mainTrackWear = Noise.FadeOut(DesertLand.GetDistanceToMainTrack(x, z), from: 2.5f, to: 6);
        var trackWear = MathF.Max(mainTrackWear, DesertLand.Tracks.GetWear(x, z));
        var riverbedMask = Noise.FadeOut(DesertLand.GetDistanceToRiverbed(x, z), from: 4, to: 9);
        var steepness = Noise.FadeOut(normal.Y, from: 0.8f, to: 0.92f);
        return GetSandColor(x, z)
            .Mix(Track, 0.6f * trackWear)
            .Mix(PaleSand, 0.55f * riverbedMask)
            .Mix(Rock[0], steepness)
            .Shade(0.97f + 0.06f * Noise.GetValue((int)x, (int)z, 2));
    }

    private static Color GetSandColor(float x, float z)
    {
        const float minPaleNoise = 0.25f;
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 38, seed: 21, octaves: 2);
        return patchNoise > minPaleNoise
            ? Sand.Mix(PaleSand, Noise.SmoothStep(minPaleNoise, 0.6f, patchNoise))
            : Sand.Mix(DarkSand, 0.55f * Noise.FadeOut(patchNoise, from: -0.6f, to: 0.1f));
    }
}
