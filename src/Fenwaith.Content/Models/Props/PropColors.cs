namespace Fenwaith.Content;

/// <summary>Colours that props of all maps have in common.</summary>
internal static class PropColors
{
    public static readonly Color Iron = 0x474C55, Steel = 0x5B6472, Rubber = 0x2B2C31, Cable = 0x3A3E47;

    /// <summary>Colour of the driver's cabin on large machines, and of the walls of their buildings.</summary>
    public static readonly Color Cabin = 0xE9E4DA;

    /// <summary>Colour of openings that are too dark to see anything inside.</summary>
    public static readonly Color Opening = 0x1D1F24;

    public static readonly Color Glass = 0x2F4254, WhiteMarking = 0xF2EDE2, WarningLight = 0xFF6A4D, Headlight = 0xFFF0C8;
}
