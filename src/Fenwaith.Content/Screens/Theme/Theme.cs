namespace Fenwaith.Content;

/// <summary>Colours, font sizes and measurements that all screens share, in pixels. A screen is at least 900 pixels high.</summary>
public static class Theme
{
    public static readonly Color PanelColor = ((Color)0x121824).Fade(0.85f);
    /// <summary>Colour of buttons and other elements that stand out from their panel.</summary>
    public static readonly Color RaisedSurface = ((Color)0x242E40).Fade(0.9f);
    /// <summary>Background colour of elements that are sunk into their panel, such as text fields and progress bars.</summary>
    public static readonly Color SunkenSurface = ((Color)0x080C14).Fade(0.72f);
    /// <summary>Darkens the screen behind a window.</summary>
    public static readonly Color Scrim = ((Color)0x080B12).Fade(0.7f);
    public static readonly Color BorderColor = Color.White.Fade(0.19f), BorderBottom = Color.White.Fade(0.05f);
    public static readonly Color TextColor = 0xF4F7FB, MutedText = 0xB4C0D0, FaintText = 0x929EB3;

    /// <summary>Colour of a screen's primary button, and of anything else that should catch the player's eye.</summary>
    public static readonly Color PrimaryColor = 0xFFB938;
    /// <summary>Colour of a primary button at its lower edge.</summary>
    public static readonly Color PrimaryBottomColor = 0xF0932B;
    /// <summary>Colour of the text on a primary button.</summary>
    public static readonly Color PrimaryTextColor = 0x2A1A02;
    /// <summary>Colour of the text on a tier plate.</summary>
    public static readonly Color TierText = 0x10161F;
    public static readonly Color Friend = GameConfig.myteamColor, Enemy = GameConfig.enemyColor;
    public static readonly Color SuccessColor = 0x5FD9A4, DangerColor = 0xFF5F52;
    public static readonly Color Coin = 0xD5DFEB, Gold = 0xFFCB4D, Premium = 0xB69CFF;

    /// <summary>The smallest font size that is readable.</summary>
    public const int TinyFontSize = 15;
    /// <summary>Font size of labels and less important text.</summary>
    public const int SmallFontSize = 18;
    /// <summary>Font size of ordinary text.</summary>
    public const int BodyFontSize = 20;
    /// <summary>Font size of large buttons and important lines of text.</summary>
    public const int LeadFontSize = 23;
    /// <summary>Font size of page titles.</summary>
    public const int TitleFontSize = 28;
    /// <summary>Font size of window titles.</summary>
    public const int HeadFontSize = 35;
    /// <summary>Font size of text that dominates its part of the screen, such as the Play button.</summary>
    public const int BigFontSize = 50;
    /// <summary>Font size of a screen's headline, such as "Victory".</summary>
    public const int HugeFontSize = 70;

    public const float Radius = 14, SmallRadius = 7, Gap = 10, ScreenMargin = 30;

    /// <summary>Width of the border around selected items.</summary>
    public const float SelectionBorderWidth = 2.5f;

    /// <summary>Colours of the tier plates, from the first league to the last.</summary>
    public static readonly ImmutableArray<Color> LeagueColors = [0x9FB0C6, 0x5FD9A4, 0x6FA8FF, 0xFFB938];
}
