namespace Fenwaith.Content;

internal static class DesertColors
{
    public static readonly Color Sand = 0xE6BD83, PaleSand = 0xF0CF9C, DarkSand = 0xCB9558, Track = 0xC88F58;
    public static readonly Color[] Rock = [0xC9754A, 0xB5603D, 0xD88C5A];
    public static readonly Color RockTop = 0xE6AE74;

    /// <summary>Colour of the tops of low rocks, dark enough to stand out against the sand.</summary>
    public static readonly Color LowRockTop = RockTop.Mix(Rock[0], 0.5f);

    public static readonly Color Wall = 0xD8A670, Red = 0xD9603B;
}
