namespace Fenwaith.Content;

/// <summary>Creates labels in the style that all screens use.</summary>
public static class Labels
{
    public static Label CreateLabel(
        string text, int size = Theme.BodyFontSize, Color? color = null,
        Alignment alignment = Alignment.Centre, FontWeight weight = FontWeight.Medium, bool hasOutline = false) => new()
        {
            Text = text,
            FontSize = size,
            Color = color ?? Theme.TextColor,
            Alignment = alignment,
            Weight = weight,
            HasOutline = hasOutline,
        };

    public static Label WithWrapping(this Label label)
    {
        label.Fit = TextFit.Wrap;
        return label;
    }

    /// <summary>Cuts off text that is too long for its node, and ends it with an ellipsis.</summary>
    public static Label WithEllipsis(this Label label)
    {
        label.Fit = TextFit.Cut;
        return label;
    }

    /// <summary>A label for a number that changes. All digits have the same width, so that the number doesn't jitter.</summary>
    public static Label CreateNumberLabel(
        string text, int size, Color? color = null,
        Alignment alignment = Alignment.Centre, FontWeight weight = FontWeight.SemiBold, bool hasOutline = false)
    {
        var number = CreateLabel(text, size, color, alignment, weight, hasOutline);
        number.HasFixedWidthDigits = true;
        return number;
    }
}
