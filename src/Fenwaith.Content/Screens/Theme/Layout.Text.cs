namespace Fenwaith.Content;

// Creates text nodes, each as large as its text. Phrases are translated; strings are only used for names and values.
public static partial class Layout
{
    public static Node Text(
        Phrase text, int size = Theme.BodyFontSize, Color? color = null, FontWeight weight = FontWeight.Medium, int alignment = -1) =>
        Text(Frames.CreateLabel(text, size, color, alignment, weight)).Named(text.Name);

    /// <summary>Text that wraps at the width of its node.</summary>
    public static Node BuildWrappedText(Phrase text, int size = Theme.BodyFontSize, Color? color = null, int alignment = -1) =>
        Text(Frames.CreateLabel(text, size, color, alignment).WithWrapping()).Named(text.Name);

    /// <summary>
    /// The name of a player or a clan, cut off with an ellipsis if it is too long. It needs a fixed width, or <see cref="Grow"/>.
    /// </summary>
    public static Node BuildName(
        string name, int size = Theme.BodyFontSize, Color? color = null, FontWeight weight = FontWeight.SemiBold, int alignment = -1) =>
        Text(Frames.CreateLabel(PlayerName.EscapeMarkup(name), size, color, alignment, weight).WithEllipsis());

    /// <summary>A name or value that isn't translated and doesn't change.</summary>
    public static Node BuildValue(
        string value, int size = Theme.BodyFontSize, Color? color = null, FontWeight weight = FontWeight.SemiBold, int alignment = -1) =>
        Text(Frames.CreateLabel(value, size, color, alignment, weight));

    // ---- text that a component sets later, through the label in the out parameter ----

    public static Node Text(
        out Label text, int size = Theme.BodyFontSize, Color? color = null,
        int alignment = 0, FontWeight weight = FontWeight.Medium, bool hasOutline = false) =>
        Text(text = Frames.CreateLabel("", size, color, alignment, weight, hasOutline));

    /// <inheritdoc cref="BuildWrappedText(Phrase, int, Color?, int)"/>
    public static Node BuildWrappedText(out Label text, int size = Theme.BodyFontSize, Color? color = null, int alignment = 0) =>
        Text(text = Frames.CreateLabel("", size, color, alignment).WithWrapping());

    /// <inheritdoc cref="Frames.CreateNumberLabel"/>
    public static Node BuildNumber(out Label numberLabel, int size, Color? color = null, int alignment = 0) =>
        Text(numberLabel = Frames.CreateNumberLabel("", size, color, alignment));

    /// <summary>A node for an existing label.</summary>
    public static Node Text(Label label) => new("Text") { label };
}
