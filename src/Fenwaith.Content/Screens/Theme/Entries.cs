namespace Fenwaith.Content;

/// <summary>Creates text fields.</summary>
public static class Entries
{
    public const float Height = 54;

    /// <summary>A text field with a hint that is visible while the field is empty.</summary>
    public static Node Field(TextEntry entry, Phrase? hint = null) => Field(entry, out _, hint);

    /// <summary>
    /// A text field with a label above it. If something is wrong with the text, an error message appears below the field.
    /// </summary>
    public static Node Named(Phrase name, TextEntry entry, out EntryLook look)
    {
        var problem = Frames.Text("", Theme.Small, Theme.Bad, side: -1).Wrapped();
        var field = Kit.Column().Gap(7).Named(name.Name).And(
            Kit.Text(name, Theme.Small, Theme.Soft),
            Field(entry, out look),
            new Node("Problem", on: false) { problem });
        look.Problem = problem;
        return field;
    }

    /// <summary>
    /// A text field with a button inside, for example to send a message or to search. Enter does the same as the button, and the text field
    /// keeps the focus.
    /// </summary>
    public static Node Writing(TextEntry entry, Phrase hint, VectorIcon sign, Action done)
    {
        entry.Submitted = done;
        var button = Kit.Middle(Height, Parts.Icon(sign, 25, Theme.Soft))
            .Clickable(done, Frames.HoverBackground()).Pin(1, 0.5f).Named("Done");
        return Field(entry, out _, hint, room: Height - 18).And(button);
    }

    /// <param name="room">Width kept free for a button at the right end.</param>
    private static Node Field(TextEntry entry, out EntryLook look, Phrase? hint = null, float room = 0)
    {
        entry.Hint = hint ?? "";
        entry.FontSize = Theme.Body;
        entry.Weight = FontWeight.Medium;
        entry.Margin = 18;
        entry.Color = Theme.Text;
        entry.HintColor = Theme.Faint;
        entry.CaretColor = Theme.Action;
        var text = Frames.Stretched("Text", entry);
        text.Area.OffsetHigh = new(-room, 0);
        var plate = Frames.Well(10);
        look = new() { Entry = entry, Plate = plate };
        return new Node("Entry") { plate, look, text }.Height(Height);
    }
}
