namespace Fenwaith.Content;

// Creates text nodes, each as large as its text. Phrases are translated; strings are only used for names and values.
public static partial class Layout
{
    public static Node Text(
        Phrase text, int size = Theme.BodyFontSize, Color? color = null, FontWeight weight = FontWeight.Medium,
        Alignment alignment = Alignment.Start) =>
        Text(Labels.CreateLabel(text, size, color, alignment, weight)).Named(text.Name);

    /// <summary>Text that wraps at the width of its node.</summary>
    public static Node BuildWrappedText(
        Phrase text, int size = Theme.BodyFontSize, Color? color = null,
        Alignment alignment = Alignment.Start) =>
        Text(Labels.CreateLabel(text, size, color, alignment).WithWrapping()).Named(text.Name);

    /// <summary>The name of a player or clan. It ends with an ellipsis if it doesn't fit its node's width.</summary>
    public static Node BuildName(
        string name, int size = Theme.BodyFontSize, Color? color = null, FontWeight weight = FontWeight.SemiBold,
        Alignment alignment = Alignment.Start) =>
        Text(Labels.CreateLabel(PlayerName.EscapeMarkup(name), size, color, alignment, weight).WithEllipsis());

    /// <summary>A name or value that isn't translated and doesn't change.</summary>
    public static Node BuildValue(
        string value, int size = Theme.BodyFontSize, Color? color = null, FontWeight weight = FontWeight.SemiBold,
        Alignment alignment = Alignment.Start) =>
        Text(Labels.CreateLabel(value, size, color, alignment, weight));

    /// <summary>A node for an existing label, for example one whose text a component sets later.</summary>
    public static Node Text(Label label) => new("Text") { label };
}
