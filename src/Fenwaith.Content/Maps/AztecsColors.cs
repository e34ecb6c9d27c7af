namespace Fenwaith.Content;

internal static class AztecsColors
{
    public static readonly Color Moss = 0x8AA257, Grass = 0x6F9150, Soil = 0xB08A55, Path = 0xD2B98A, Shade = 0x52763F, Water = 0x4FA59A;
    public static readonly Color[] Stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    public static readonly Color Leaf = 0x4F8A4A, YoungLeaf = 0x8DB552, DarkGrass = 0x6E9A44, Blossom = 0xE58A4E;
}
