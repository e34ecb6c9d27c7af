namespace Fenwaith.Content;

/// <summary>Colours of the ruins of a lost civilisation.</summary>
internal static class RuinColors
{
    public static readonly Color Stone = 0xC2B491, DarkStone = 0xAFA07F, PaleStone = 0xCDBF9B, DeepStone = DarkStone.Shade(0.74f);
    public static readonly Color Vine = 0x5F8F45, Red = 0xD9603B, FadedRed = Red.Mix(DarkStone, 0.45f), Gold = 0xF0BE57, Dark = 0x2E3A30;

    /// <summary>Returns the colour of one of several stones, so that neighbours differ.</summary>
    public static Color ChooseStone(int index) => (index % 3) switch { 0 => Stone, 1 => DarkStone, _ => PaleStone };
}
