namespace Fenwaith.Content;

internal static class ArcticColors
{
    public static readonly Color Snow = 0xF1F5FA, SnowDrift = 0xD6E4F2, PackedSnow = 0xBFD3E8, Track = 0xA4B9D0;
    public static readonly Color[] Ice = [0x8CC9DC, 0xA9DBE8, 0x74B4CE], Rock = [0x66768C, 0x768799, 0x5B6A80];
    public static readonly Color IceRim = 0xE6F6FA, IcyBank = 0xB4D2E4;
    public static readonly Color Building = 0xF3F1EC, Accent = 0xF0763A;
    public static readonly Color DryGrass = 0xB9B48F, GreyGrass = 0x8FA394;
}
