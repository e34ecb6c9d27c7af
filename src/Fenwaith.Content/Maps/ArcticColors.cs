namespace Fenwaith.Content;

/// <summary>The colours of the arctic map.</summary>
internal static class ArcticColors
{
    public static readonly Color Snow = 0xF1F5FA, SnowDrift = 0xD6E4F2, PackedSnow = 0xBFD3E8, Track = 0xA4B9D0;
    public static readonly Color[] Ice = [0x8CC9DC, 0xA9DBE8, 0x74B4CE], Rock = [0x66768C, 0x768799, 0x5B6A80];
    public static readonly Color IceRim = 0xE6F6FA, IcyBank = 0xB4D2E4;
    public static readonly Color Building = 0xF3F1EC, Accent = 0xF0763A;
    public static readonly Color DryGrass = 0xB9B48F, GreyGrass = 0x8FA394;

    public static Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        if (position.Y < ArcticLand.IceHeight) return Ice[1];
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 34, seed: 41, octaves: 2);
        var random = Noise.GetValue((int)x, (int)z, 2);
        var bankMask = Noise.FadeOut(position.Y, from: ArcticLand.IceHeight, to: ArcticLand.IceHeight + 1.4f);
        var steepness = Noise.FadeOut(normal.Y, from: 0.78f, to: 0.9f);
        return Snow
            .Mix(SnowDrift, Noise.SmoothStep(-0.2f, 0.5f, patchNoise))
            .Mix(PackedSnow, Noise.SmoothStep(0.35f, 0.8f, patchNoise))
            .Mix(Track, 0.7f * ArcticLand.Tracks.GetWear(x, z))
            .Mix(IcyBank, bankMask)
            .Mix(MapNoise.ChooseColor(Ice, random), steepness)
            .Shade(0.985f + 0.03f * random);
    }

    /// <summary>Returns the colour of the river's ice, which has snow in its cracks.</summary>
    public static Color GetIceColor(float x, float z)
    {
        Color darkIce = 0x9FD2E2, paleIce = 0xCBE8F0;
        var crackDistance = MathF.Abs(Noise.GradientNoise(x / 19, z / 11, seed: 35));
        return darkIce.Mix(paleIce, Noise.GetValue((int)(x / 4), (int)(z / 4), 6) * 0.6f)
            .Mix(Snow, 0.8f * Noise.FadeOut(crackDistance, from: 0.03f, to: 0.09f));
    }
}
