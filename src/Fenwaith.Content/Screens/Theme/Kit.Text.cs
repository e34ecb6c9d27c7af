namespace Fenwaith.Content;

// Creates text nodes, each as large as its text. Phrases are translated; strings are only used for names and values.
public static partial class Kit
{
    public static Node Text(
        Phrase words, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.Medium, int side = -1) =>
        Text(Frames.Text(words, size, color, side, weight)).Named(words.Name);

    /// <summary>Text that wraps at the width of its node.</summary>
    public static Node Lines(Phrase words, int size = Theme.Body, Color? color = null, int side = -1) =>
        Text(Frames.Text(words, size, color, side).Wrapped()).Named(words.Name);

    /// <summary>
    /// The name of a player or a clan, cut off with an ellipsis if it is too long. It needs a fixed width, or <see cref="Grow"/>.
    /// </summary>
    public static Node Name(
        string name, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.SemiBold, int side = -1) =>
        Text(Frames.Text(PlayerName.EscapeMarkup(name), size, color, side, weight).WithEllipsis());

    /// <summary>A name or value that isn't translated and doesn't change.</summary>
    public static Node Value(
        string value, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.SemiBold, int side = -1) =>
        Text(Frames.Text(value, size, color, side, weight));

    // ---- text that a component sets later, through the label in the out parameter ----

    public static Node Text(
        out Label text, int size = Theme.Body, Color? color = null,
        int side = 0, FontWeight weight = FontWeight.Medium, bool hasShade = false) =>
        Text(text = Frames.Text("", size, color, side, weight, hasShade));

    /// <inheritdoc cref="Lines(Phrase, int, Color?, int)"/>
    public static Node Lines(out Label text, int size = Theme.Body, Color? color = null, int side = 0) =>
        Text(text = Frames.Text("", size, color, side).Wrapped());

    /// <inheritdoc cref="Frames.Number"/>
    public static Node Number(out Label number, int size, Color? color = null, int side = 0) =>
        Text(number = Frames.Number("", size, color, side));

    /// <summary>A node for an existing label.</summary>
    public static Node Text(Label label) => new("Text") { label };
}
