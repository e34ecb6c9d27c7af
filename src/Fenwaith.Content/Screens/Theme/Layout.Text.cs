namespace Fenwaith.Content;

// Creates text nodes, each as large as its text. Phrases are translated; strings are only used for names and values.
public static partial class Layout
{
    public static Node Text(
        Phrase text, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.Medium, int alignment = -1) =>
        Text(Frames.Text(text, size, color, alignment, weight)).Named(text.Name);

    /// <summary>Text that wraps at the width of its node.</summary>
    public static Node WrappedText(Phrase text, int size = Theme.Body, Color? color = null, int alignment = -1) =>
        Text(Frames.Text(text, size, color, alignment).Wrapped()).Named(text.Name);

    /// <summary>
    /// The name of a player or a clan, cut off with an ellipsis if it is too long. It needs a fixed width, or <see cref="Grow"/>.
    /// </summary>
    public static Node Name(
        string name, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.SemiBold, int alignment = -1) =>
        Text(Frames.Text(PlayerName.EscapeMarkup(name), size, color, alignment, weight).WithEllipsis());

    /// <summary>A name or value that isn't translated and doesn't change.</summary>
    public static Node Value(
        string value, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.SemiBold, int alignment = -1) =>
        Text(Frames.Text(value, size, color, alignment, weight));

    // ---- text that a component sets later, through the label in the out parameter ----

    public static Node Text(
        out Label text, int size = Theme.Body, Color? color = null,
        int alignment = 0, FontWeight weight = FontWeight.Medium, bool hasOutline = false) =>
        Text(text = Frames.Text("", size, color, alignment, weight, hasOutline));

    /// <inheritdoc cref="WrappedText(Phrase, int, Color?, int)"/>
    public static Node WrappedText(out Label text, int size = Theme.Body, Color? color = null, int alignment = 0) =>
        Text(text = Frames.Text("", size, color, alignment).Wrapped());

    /// <inheritdoc cref="Frames.Number"/>
    public static Node Number(out Label number, int size, Color? color = null, int alignment = 0) =>
        Text(number = Frames.Number("", size, color, alignment));

    /// <summary>A node for an existing label.</summary>
    public static Node Text(Label label) => new("Text") { label };
}
