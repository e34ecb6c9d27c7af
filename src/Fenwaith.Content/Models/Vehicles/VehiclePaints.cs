namespace Fenwaith.Content;

/// <summary>The colours of a vehicle.</summary>
public sealed record VehiclePaints(Color Main, Color Secondary, Color Light, Color Accent, Color? Trim = null)
{
    public static readonly Color Rubber = 0x2B2C31, Gunmetal = 0x474C55, GapColor = 0x1D1F24, Glass = 0x2F4254, Canvas = 0xDCC79C;
    public static readonly Color Headlight = 0xFFF0C8, Ember = 0xFF8A2A, Gold = 0xF0BE57;

    /// <summary>Colours of lamps and laser beams, which show whether a vehicle is in the player's team.</summary>
    public static readonly Color FriendColor = 0x5FA8FF, EnemyColor = 0xFF5A4A;

    // the colours are in this order: main, secondary, light, accent
    public static readonly VehiclePaints Moss = new(0x788A58, 0x526040, 0xAEBB86, 0xF07A3C); // nation 1, with cast, round hulls
    public static readonly VehiclePaints Steel = new(0x7D92AD, 0x4E6079, 0xB9C8DA, 0xFFC93F); // nation 2, with hulls of sloped plates
    public static readonly VehiclePaints Sand = new(0xC9A266, 0x8F6C42, 0xE8CF9D, 0x23B5A6); // nation 3, with welded, box-shaped hulls
    public static readonly VehiclePaints Elite = new(0x3B4254, 0x272C39, 0x59627A, Gold, Trim: Gold);

    public static VehiclePaints GetPaints(TankNation nation) => nation switch
    {
        TankNation.Russia => Moss,
        TankNation.Germany => Steel,
        _ => Sand,
    };

    /// <summary>Returns the colours of a vehicle. Elite vehicles only have the accent colour of their nation.</summary>
    public static VehiclePaints GetPaints(VehicleDesign design)
    {
        var nation = GetPaints((TankNation)design.Nation);
        return design.IsElite ? Elite with { Accent = nation.Accent } : nation;
    }
}
