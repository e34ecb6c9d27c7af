namespace Fenwaith.Content;

/// <summary>Colours, font sizes and measurements that all screens share, in pixels of the <see cref="Screen"/>.</summary>
public static class Theme
{
    public static readonly Color PanelColor = ((Color)0x121824).Fade(0.85f);
    public static readonly Color RaisedSurface = ((Color)0x242E40).Fade(0.9f); // of buttons and other raised elements
    public static readonly Color SunkenSurface = ((Color)0x080C14).Fade(0.72f); // of text fields and other sunken elements
    public static readonly Color Scrim = ((Color)0x080B12).Fade(0.7f); // darkens the screen behind a window
    public static readonly Color BorderColor = Color.White.Fade(0.19f), BorderBottom = Color.White.Fade(0.05f);
    public static readonly Color TextColor = 0xF4F7FB, MutedText = 0xB4C0D0, FaintText = 0x929EB3;

    public static readonly Color PrimaryColor = 0xFFB938; // of whatever should catch the player's eye, such as the primary button
    public static readonly Color PrimaryBottomColor = 0xF0932B; // of the lower edge of a primary button
    public static readonly Color PrimaryTextColor = 0x2A1A02; // on a primary button
    public static readonly Color TierText = 0x10161F; // on a tier plate
    public static readonly Color Friend = GameConfig.myteamColor, Enemy = GameConfig.enemyColor;
    public static readonly Color SuccessColor = 0x5FD9A4, DangerColor = 0xFF5F52;
    public static readonly Color Coin = 0xD5DFEB, Gold = 0xFFCB4D, Premium = 0xB69CFF;

    public const int TinyFontSize = 15; // the smallest that is readable
    public const int SmallFontSize = 18; // for labels and less important text
    public const int BodyFontSize = 20; // for ordinary text
    public const int LeadFontSize = 23; // for large buttons and important lines of text
    public const int TitleFontSize = 28; // for page titles
    public const int HeadFontSize = 35; // for window titles
    public const int BigFontSize = 50; // for text that dominates its part of the screen, such as the Play button
    public const int HugeFontSize = 70; // for a screen's headline, such as "Victory"

    public const float Radius = 14, SmallRadius = 7, Gap = 10, ScreenMargin = 30;
    public const float SelectionBorderWidth = 2.5f; // around selected items

    /// <summary>Colours of the tier plates, from the first league to the last.</summary>
    public static readonly ImmutableArray<Color> LeagueColors = [0x9FB0C6, 0x5FD9A4, 0x6FA8FF, 0xFFB938];
}
