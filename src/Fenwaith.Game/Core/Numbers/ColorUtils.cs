namespace Fenwaith.Game;

/// <summary>Converts colours to hexadecimal text and back.</summary>
public static class ColorUtils
{
    public static void SetGuiTextureColorAlpha(ViewportImage image, float alpha) => image.Color = image.Color with { A = alpha };
    public static void SetMaterialColorAlpha(Material material, float alpha) => material.Color = material.Color with { A = alpha };

    /// <summary>Formats a colour as eight hexadecimal digits: red, green, blue, alpha.</summary>
    public static string ColorToHex(Color color) => ColorToMarkup(color) + ToByte(color.A).ToString("X2", CultureInfo.InvariantCulture);

    /// <summary>Formats a colour for text markup, as six hexadecimal digits without alpha.</summary>
    public static string ColorToMarkup(Color color) =>
        string.Create(CultureInfo.InvariantCulture, $"{ToByte(color.R):X2}{ToByte(color.G):X2}{ToByte(color.B):X2}");

    /// <param name="hex">Eight hexadecimal digits: red, green, blue, alpha.</param>
    public static Color HexToColor(string hex)
    {
        return new(ParseComponent(0), ParseComponent(2), ParseComponent(4), ParseComponent(6));

        float ParseComponent(int startIndex) =>
            byte.Parse(hex.AsSpan(startIndex, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    private static int ToByte(float component) => (int)MathF.Round(Math.Clamp(component, 0, 1) * 255);
}
