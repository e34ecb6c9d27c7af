namespace Fenwaith.Content;

/// <summary>Fields to write in.</summary>
public static class Entries
{
    public const float Height = 54;

    /// <summary>A field alone, with a hint while it is empty.</summary>
    public static Node Field(TextEntry entry, Phrase? hint = null) => Field(entry, out _, hint);

    /// <summary>With its name above, and room below for what is wrong with the text.</summary>
    public static Node Named(Phrase name, TextEntry entry, out EntryLook look)
    {
        var problem = Frames.Text("", Theme.Small, Theme.Bad, side: -1).Wrapped();
        var field = Kit.Column(Kit.Text(name, Theme.Small, Theme.Soft), Field(entry, out look), new Node("Problem", on: false) { problem }).Gap(7).Named(name.Name);
        look.Problem = problem;
        return field;
    }

    /// <summary>With a sign for what happens then. Enter does the same and leaves the writer where he is.</summary>
    public static Node Writing(TextEntry entry, Phrase hint, Sketch sign, Action done)
    {
        entry.Entered = done;
        return Field(entry, out _, hint, room: Height - 18).And(Kit.Middle(Height, Parts.Sign(sign, 25, Theme.Soft)).Press(done, Frames.Bare()).Pin(1, 0.5f).Named("Done"));
    }

    /// <param name="room">Kept free at the right end.</param>
    private static Node Field(TextEntry entry, out EntryLook look, Phrase? hint = null, float room = 0)
    {
        (entry.Hint, entry.FontSize, entry.Weight, entry.Margin) = (hint ?? "", Theme.Body, FontWeight.Medium, 18);
        (entry.Color, entry.HintColor, entry.CaretColor) = (Theme.Text, Theme.Faint, Theme.Action);
        var (plate, text) = (Frames.Well(10), Frames.Stretched("Text", entry));
        text.Area.OffsetHigh = new(-room, 0);
        return new Node("Entry") { plate, (look = new() { Entry = entry, Plate = plate }), text }.High(Height);
    }
}
