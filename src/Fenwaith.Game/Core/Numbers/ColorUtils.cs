namespace Fenwaith.Game;

public static partial class ColorUtils
{
    /// <summary>Formats a colour for text markup, as six hexadecimal digits without alpha.</summary>
    public static string ColorToMarkup(Color color) =>
        string.Create(CultureInfo.InvariantCulture, $"{ToByte(color.R):X2}{ToByte(color.G):X2}{ToByte(color.B):X2}");

    private static int ToByte(float component) => (int)MathF.Round(Math.Clamp(component, 0, 1) * 255);
}
