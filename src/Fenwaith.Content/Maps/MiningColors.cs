namespace Fenwaith.Content;

internal static class MiningColors
{
    public static readonly Color Sand = 0xD9BD98, Floor = 0xC4AC9E, Gravel = 0xAD9282, Road = 0xEAD8BC;

    /// <summary>Colour of the ore, and of the spoil that is left of it.</summary>
    public static readonly Color Ore = 0x857A9C;

    /// <summary>Colours of the layers of rock, which are visible in every wall.</summary>
    public static readonly Color[] Wall = [0xB8734A, 0x8E5A50, 0x7D6A8C, 0xC08A55];

    /// <summary>Colours of the tops of low rocks. Players see them against the sand, so they contain only a little of its colour.</summary>
    public static readonly Color[] Top = [.. Wall.Select(static wallColor => wallColor.Mix(Sand, 0.35f))];

    public static readonly Color Machine = 0xF2B134, Building = 0xE9E4DA, Accent = 0xD9603B;
}
