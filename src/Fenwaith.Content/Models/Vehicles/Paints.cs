namespace Fenwaith.Content;

/// <summary>The few colours that one vehicle is made of.</summary>
public sealed record Paints(Color Main, Color Second, Color Light, Color Accent, Color? Trim = null)
{
    public static readonly Color Rubber = 0x2B2C31, Gunmetal = 0x474C55, Gap = 0x1D1F24, Glass = 0x2F4254, Headlight = 0xFFF0C8, Ember = 0xFF8A2A, Gold = 0xF0BE57;

    /// <summary>Lamps and laser beams of the two sides.</summary>
    public static readonly Color Friend = 0x5FA8FF, Enemy = 0xFF5A4A;

    //                                             main      second    light     accent
    private static readonly Paints _moss = new(0x788A58, 0x526040, 0xAEBB86, 0xF07A3C); // cast and round
    private static readonly Paints _steel = new(0x7D92AD, 0x4E6079, 0xB9C8DA, 0xFFC93F); // sloped plates
    private static readonly Paints _sand = new(0xC9A266, 0x8F6C42, 0xE8CF9D, 0x23B5A6); // welded boxes

    /// <summary>Elite machines leave their nation's paint for dark steel with gold edges; the accent stays.</summary>
    public static Paints Of(Design design)
    {
        var nation = design.Nation switch { 1 => _moss, 2 => _steel, _ => _sand };
        return design.IsElite ? new(0x3B4254, 0x272C39, 0x59627A, nation.Accent, Trim: Gold) : nation;
    }
}
