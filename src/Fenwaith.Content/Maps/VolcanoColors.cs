namespace Fenwaith.Content;

internal static class VolcanoColors
{
    public static readonly Color Basalt = 0x57505C, Ash = 0x82767B, Cinder = 0x3D3843, WarmRock = 0x9A5440, Road = 0x988987;
    public static readonly Color[] Rock = [0x4B4552, 0x5A5260, 0x403A47], Cliff = [0x5A4C56, 0x4B424E, 0x66565C];
    public static readonly Color Lava = 0xFF8A2B, HotLava = 0xFFD05A, LavaCrust = 0x7E2F22;
    public static readonly Color Building = 0xB9AEB2, Accent = 0xFFB938, Iron = 0x3A3640;
    public static readonly Color DryGrass = 0xA88C6C, DarkGrass = 0x7C6660;
}
