namespace Fenwaith.Content;

public static class TextFields
{
    public const float Height = 54;

    /// <summary>A text field with a hint that is visible while the field is empty.</summary>
    public static Node BuildField(TextEntry entry, Phrase? hint = null) => BuildField(CreateOutline(entry), hint);

    /// <summary>The outline of a text field, which shows the focus and whether its text was rejected.</summary>
    public static TextFieldOutline CreateOutline(TextEntry entry) =>
        new() { Entry = entry, Background = Frames.CreateSunkenBackground(radius: 10) };

    /// <summary>A text field with a label above it, and an error message below it if something is wrong.</summary>
    public static Node BuildLabelledField(Phrase label, TextFieldOutline outline)
    {
        outline.ErrorLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.DangerColor, Alignment.Start).WithWrapping();
        return Layout.Column().Gap(7).Named(label.Name).WithChildren(
            Layout.Text(label, Theme.SmallFontSize, Theme.MutedText),
            BuildField(outline),
            new Node("Problem", isOn: false) { outline.ErrorLabel });
    }

    /// <summary>A text field with a button inside, for example to search. Enter does the same.</summary>
    public static Node BuildFieldWithButton(TextEntry entry, Phrase hint, VectorIcon icon, Action onSubmitted)
    {
        entry.Submitted = onSubmitted;
        var button = Layout.CentreInSquare(Height, Icons.BuildIcon(icon, 25, Theme.MutedText))
            .MakeClickable(onSubmitted, Frames.CreateHoverBackground()).Pin(PinPoint.Right).Named("Done");
        return BuildField(CreateOutline(entry), hint, buttonWidth: Height - 18).WithChildren(button);
    }

    /// <param name="buttonWidth">Width kept free for a button at the right end.</param>
    private static Node BuildField(TextFieldOutline outline, Phrase? hint = null, float buttonWidth = 0)
    {
        var entry = outline.Entry;
        entry.Hint = hint ?? "";
        entry.FontSize = Theme.BodyFontSize;
        entry.Weight = FontWeight.Medium;
        entry.Margin = 18;
        entry.Color = Theme.TextColor;
        entry.HintColor = Theme.FaintText;
        entry.CaretColor = Theme.PrimaryColor;
        var textNode = Layout.CreateStretchedNode("Text", entry);
        textNode.Area.OffsetHigh = new(-buttonWidth, 0);
        return new Node("Entry") { outline.Background, outline, textNode }.Height(Height);
    }
}
