namespace Fenwaith.Content;

/// <summary>Creates text fields.</summary>
public static class TextFields
{
    public const float Height = 54;

    /// <summary>A text field with a hint that is visible while the field is empty.</summary>
    public static Node Field(TextEntry entry, Phrase? hint = null) => Field(entry, out _, hint);

    /// <summary>
    /// A text field with a label above it. If something is wrong with the text, an error message appears below the field.
    /// </summary>
    public static Node LabelledField(Phrase label, TextEntry entry, out TextFieldOutline outline)
    {
        var errorLabel = Frames.Text("", Theme.Small, Theme.Bad, alignment: -1).Wrapped();
        var field = Layout.Column().Gap(7).Named(label.Name).WithChildren(
            Layout.Text(label, Theme.Small, Theme.MutedText),
            Field(entry, out outline),
            new Node("Problem", isOn: false) { errorLabel });
        outline.ErrorLabel = errorLabel;
        return field;
    }

    /// <summary>
    /// A text field with a button inside, for example to send a message or to search. Enter does the same as the button, and the text field
    /// keeps the focus.
    /// </summary>
    public static Node FieldWithButton(TextEntry entry, Phrase hint, VectorIcon icon, Action submitted)
    {
        entry.Submitted = submitted;
        var button = Layout.CentreInSquare(Height, UiElements.Icon(icon, 25, Theme.MutedText))
            .Clickable(submitted, Frames.HoverBackground()).Pin(1, 0.5f).Named("Done");
        return Field(entry, out _, hint, buttonWidth: Height - 18).WithChildren(button);
    }

    /// <param name="buttonWidth">Width kept free for a button at the right end.</param>
    private static Node Field(TextEntry entry, out TextFieldOutline outline, Phrase? hint = null, float buttonWidth = 0)
    {
        entry.Hint = hint ?? "";
        entry.FontSize = Theme.Body;
        entry.Weight = FontWeight.Medium;
        entry.Margin = 18;
        entry.Color = Theme.Text;
        entry.HintColor = Theme.FaintText;
        entry.CaretColor = Theme.Action;
        var textNode = Frames.StretchedNode("Text", entry);
        textNode.Area.OffsetHigh = new(-buttonWidth, 0);
        var background = Frames.SunkenBackground(10);
        outline = new() { Entry = entry, Background = background };
        return new Node("Entry") { background, outline, textNode }.Height(Height);
    }
}
