namespace Fenwaith.Content;

// Text, as large as its letters. What the game says comes from the table of words; what it tells of the world are names and values.
public static partial class Kit
{
    public static Node Text(Phrase words, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.Medium, int side = -1) =>
        Text(Frames.Text(words, size, color, side, weight)).Named(words.Name);

    /// <summary>As many lines as it needs in the width that it is given.</summary>
    public static Node Lines(Phrase words, int size = Theme.Body, Color? color = null, int side = -1) =>
        Text(Frames.Text(words, size, color, side).Wrapped()).Named(words.Name);

    /// <summary>The name of a player or a clan: what is too long ends with dots. Needs a width or grows.</summary>
    public static Node Name(string name, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.SemiBold, int side = -1)
    {
        var label = Frames.Text(PlayerName.Shown(name), size, color, side, weight);
        label.Fit = TextFit.Cut;
        return Text(label);
    }

    /// <summary>A value that stands still.</summary>
    public static Node Value(string value, int size = Theme.Body, Color? color = null, FontWeight weight = FontWeight.SemiBold, int side = -1) =>
        Text(Frames.Text(value, size, color, side, weight));

    /// <summary>A label that a component writes.</summary>
    public static Node Text(Label label) => new("Text") { label };
}
