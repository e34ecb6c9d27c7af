namespace Fenwaith.Content;

/// <summary>
/// Colours, sizes and other values that all screens share. No screen defines its own. Lengths are screen units; a screen is at least 900 of
/// them high.
/// </summary>
public static class Theme
{
    public static readonly Color Panel = ((Color)0x121824).Fade(0.85f), Raised = ((Color)0x242E40).Fade(0.9f);
    public static readonly Color Well = ((Color)0x080C14).Fade(0.72f), Scrim = ((Color)0x080B12).Fade(0.7f);
    public static readonly Color Rim = Color.White.Fade(0.19f), RimBottom = Color.White.Fade(0.05f);
    public static readonly Color Text = 0xF4F7FB, Soft = 0xB4C0D0, Faint = 0x929EB3;

    /// <summary>Colours of a screen's one highlighted button, and of text on it and on tier plates.</summary>
    public static readonly Color Action = 0xFFB938, ActionBottom = 0xF0932B, OnAction = 0x2A1A02, OnTier = 0x10161F;
    public static readonly Color Friend = GameConfig.myteamColor, Enemy = GameConfig.enemyColor;
    public static readonly Color Good = 0x5FD9A4, Bad = 0xFF5F52;
    public static readonly Color Coin = 0xD5DFEB, Gold = 0xFFCB4D, Premium = 0xB69CFF;

    /// <summary>Font sizes, from the smallest that is readable to a screen's headline.</summary>
    public const int Tiny = 15, Small = 18, Body = 20, Lead = 23, Title = 28, Head = 35, Big = 50, Huge = 70;

    public const float Radius = 14, SmallRadius = 7, Gap = 10, ScreenMargin = 30;

    /// <summary>Width of the outline around selected items.</summary>
    public const float SelectionLineWidth = 2.5f;

    /// <summary>Colours of the tier plates, from the first league to the last.</summary>
    public static readonly ImmutableArray<Color> Leagues = [0x9FB0C6, 0x5FD9A4, 0x6FA8FF, 0xFFB938];
}
