namespace Fenwaith.Game;

/// <summary>Converts colours to hexadecimal text and back.</summary>
public static class ColorUtils
{
    public static void SetGuiTextureColorAlpha(ViewportPicture component, float a) => component.Color = component.Color with { A = a };
    public static void SetMaterialColorAlpha(Material component, float a) => component.Color = component.Color with { A = a };

    /// <summary>Formats a colour as eight hexadecimal digits: red, green, blue, alpha.</summary>
    public static string ColorToHex(Color color) => ColorToMarkup(color) + ToByte(color.A).ToString("X2", CultureInfo.InvariantCulture);

    /// <summary>Formats a colour for text markup, as six hexadecimal digits without alpha.</summary>
    public static string ColorToMarkup(Color color) =>
        string.Create(CultureInfo.InvariantCulture, $"{ToByte(color.R):X2}{ToByte(color.G):X2}{ToByte(color.B):X2}");

    /// <param name="hex">Eight hexadecimal digits: red, green, blue, alpha.</param>
    public static Color HexToColor(string hex)
    {
        return new(Part(0), Part(2), Part(4), Part(6));

        float Part(int start) =>
            byte.Parse(hex.AsSpan(start, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    private static int ToByte(float part) => (int)MathF.Round(Math.Clamp(part, 0, 1) * 255);
}
