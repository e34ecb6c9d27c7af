namespace Fenwaith.Content;

internal static class RuinColors
{
    public static readonly Color[] Stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    public static readonly Color Vine = 0x5F8F45, Red = 0xD9603B, Gold = 0xF0BE57, Dark = 0x2E3A30;
    public static readonly Color DeepStone = Stone[1].Shade(0.74f), FadedRed = Red.Mix(Stone[1], 0.45f);
}
