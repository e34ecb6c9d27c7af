namespace Fenwaith.Content;

/// <summary>The colours of the ground on the desert map: sand, worn tracks, and rock on steep slopes.</summary>
internal static class DesertGroundColors
{
    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        var (x, z) = (position.X, position.Z);
        var mainTrackWear = Noise.FadeOut(DesertLand.GetDistanceToMainTrack(x, z), from: 2.5f, to: 6);
        var trackWear = MathF.Max(mainTrackWear, DesertLand.Tracks.GetWear(x, z));
        var riverbedMask = Noise.FadeOut(DesertLand.GetDistanceToRiverbed(x, z), from: 4, to: 9);
        var steepness = Noise.FadeOut(normal.Y, from: 0.8f, to: 0.92f);
        return GetSandColor(x, z)
            .Mix(DesertColors.Track, 0.6f * trackWear)
            .Mix(DesertColors.PaleSand, 0.55f * riverbedMask)
            .Mix(DesertColors.Rock[0], steepness)
            .Shade(0.97f + 0.06f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour of the sand, which has pale and dark patches.</summary>
    private static Color GetSandColor(float x, float z)
    {
        const float minPaleNoise = 0.25f;
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 38, seed: 21, octaves: 2);
        return patchNoise > minPaleNoise
            ? DesertColors.Sand.Mix(DesertColors.PaleSand, Noise.SmoothStep(minPaleNoise, 0.6f, patchNoise))
            : DesertColors.Sand.Mix(DesertColors.DarkSand, 0.55f * Noise.FadeOut(patchNoise, from: -0.6f, to: 0.1f));
    }
}
