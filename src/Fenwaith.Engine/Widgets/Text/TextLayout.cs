namespace Fenwaith.Engine;

/// <summary>How to handle text that is wider than its area.</summary>
public enum TextFit { Overflow, Wrap, Cut }

internal readonly record struct TextStyle(
    float Size, FontWeight Weight, float Spacing, bool HasFixedWidthDigits, TextFit Fit, float ParagraphGap = 0);

/// <summary>Positions of all letters of a text, in the same units as the font size. Y points down.</summary>
internal sealed class TextLayout
{
    /// <param name="X">Distance from the start of the line.</param>
    public readonly record struct Letter(char Character, float X, int Line, FontWeight Weight, Color? Color);

    /// <summary>Width for a text that is neither wrapped nor cut.</summary>
    public const float UnlimitedWidth = float.PositiveInfinity;

    private readonly LineBreaker _lines = new();

    public ReadOnlySpan<Letter> Letters => _lines.Letters;
    public ReadOnlySpan<float> LineWidths => _lines.Widths;

    /// <summary>Distance of each line from the top of the text.</summary>
    public ReadOnlySpan<float> LineTops => _lines.Tops;
    public float LineHeight { get; private set; }
    public Vector2 Size { get; private set; }

    /// <param name="width">The width that is available for each line.</param>
    public void Update(string text, in TextStyle style, float width)
    {
        LineHeight = style.Size * Fonts.GetFace(style.Weight).LineHeight;
        _lines.Begin(style, width, LineHeight);
        RichText.Read(text, _lines.Write);
        _lines.EndLine();
        var maxWidth = LineWidths[0];
        foreach (var lineWidth in LineWidths) maxWidth = MathF.Max(maxWidth, lineWidth);
        Size = new(maxWidth, LineTops[^1] + LineHeight);
    }
}
