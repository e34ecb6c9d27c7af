namespace Fenwaith.Content;

/// <summary>Colours that props of all maps have in common.</summary>
internal static class PropColors
{
    public static readonly Color Iron = 0x474C55, Steel = 0x5B6472, Rubber = 0x2B2C31, Cable = 0x3A3E47;

    /// <summary>Colour of the driver's cabin on large machines, and of the walls of their buildings.</summary>
    public static readonly Color Cabin = 0xE9E4DA;

    public static readonly Color Opening = 0x1D1F24; // too dark to see anything inside
    public static readonly Color Glass = 0x2F4254, WhiteMarking = 0xF2EDE2, WarningLight = 0xFF6A4D, Headlight = 0xFFF0C8;
}

/// <summary>Colours of the buildings, vehicles and ships of the station in the ice.</summary>
internal static class StationColors
{
    public static readonly Color White = 0xF3F1EC, Orange = 0xF0763A, Dark = 0x28303C, Snow = 0xF1F5FA;
}

/// <summary>Colours of the ruins of a lost civilisation.</summary>
internal static class RuinColors
{
    public static readonly Color Stone = 0xC2B491, DarkStone = 0xAFA07F, PaleStone = 0xCDBF9B, DeepStone = DarkStone.Shade(0.74f);
    public static readonly Color Vine = 0x5F8F45, Red = 0xD9603B, FadedRed = Red.Mix(DarkStone, 0.45f), Gold = 0xF0BE57, Dark = 0x2E3A30;

    public static Color ChooseStone(int index) => (index % 3) switch { 0 => Stone, 1 => DarkStone, _ => PaleStone };
}
