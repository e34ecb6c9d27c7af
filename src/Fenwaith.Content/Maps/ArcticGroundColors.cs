namespace Fenwaith.Content;

/// <summary>The colours of the snow and the ice on the arctic map.</summary>
internal static class ArcticGroundColors
{
    /// <summary>Returns the colour of the ground: snow, tracks, and ice on banks and walls.</summary>
    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        if (position.Y < ArcticLand.IceHeight) return ArcticColors.Ice[1];
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 34, seed: 41, octaves: 2);
        var random = Noise.GetValue((int)x, (int)z, 2);
        var bankMask = Noise.FadeOut(position.Y, from: ArcticLand.IceHeight, to: ArcticLand.IceHeight + 1.4f);
        var steepness = Noise.FadeOut(normal.Y, from: 0.78f, to: 0.9f);
        return ArcticColors.Snow
            .Mix(ArcticColors.SnowDrift, Noise.SmoothStep(-0.2f, 0.5f, patchNoise))
            .Mix(ArcticColors.PackedSnow, Noise.SmoothStep(0.35f, 0.8f, patchNoise))
            .Mix(ArcticColors.Track, 0.7f * ArcticLand.Tracks.GetWear(x, z))
            .Mix(ArcticColors.IcyBank, bankMask)
            .Mix(MapNoise.ChooseColor(ArcticColors.Ice, random), steepness)
            .Shade(0.985f + 0.03f * random);
    }

    /// <summary>Returns the colour of the river's ice, which has snow in its cracks.</summary>
    public static Color GetIceColor(float x, float z)
    {
        Color darkIce = 0x9FD2E2, paleIce = 0xCBE8F0;
        var crackDistance = MathF.Abs(Noise.GradientNoise(x / 19, z / 11, seed: 35));
        return darkIce.Mix(paleIce, Noise.GetValue((int)(x / 4), (int)(z / 4), 6) * 0.6f)
            .Mix(ArcticColors.Snow, 0.8f * Noise.FadeOut(crackDistance, from: 0.03f, to: 0.09f));
    }
}
