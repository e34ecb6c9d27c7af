namespace Fenwaith.Content;

internal static class RowBackground
{
    public const float Radius = 9;

    public static RoundedPanel Create() => new() { Radius = Radius };

    /// <summary>Shows whether a row is selected, with the outline that marks selected items on all screens.</summary>
    public static void ShowSelected(this RoundedPanel background, bool isSelected)
    {
        background.Color = isSelected ? Theme.RaisedSurface.Mix(Theme.PrimaryColor, 0.13f) : Theme.RaisedSurface.Fade(0.62f);
        background.BorderColor = isSelected ? Theme.PrimaryColor : Color.White.Fade(0.07f);
        background.BorderBottomColor = isSelected ? Theme.PrimaryColor : Color.White.Fade(0.03f);
        background.BorderWidth = isSelected ? Theme.SelectionBorderWidth : 1.25f;
    }
}
