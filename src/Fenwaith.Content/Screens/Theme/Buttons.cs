namespace Fenwaith.Content;

/// <summary>Creates buttons in the game's style. They are as wide as their text unless a width is set.</summary>
public static class Buttons
{
    public const float PrimaryButtonHeight = 75;
    public const float AnswerButtonHeight = 65; // in windows
    public const float SecondaryButtonHeight = 55;
    public const float RowButtonHeight = 46; // in the rows of a list

    /// <summary>The highlighted button of a page or window, for what most players want to do next. Enter presses it.</summary>
    /// <param name="onClicked">Can be set later with <see cref="WhenClicked"/>, if the button is created before its page.</param>
    /// <param name="label">The label for the text, if a component has to change the text later.</param>
    public static Node BuildPrimaryButton(Phrase text, Action? onClicked = null, VectorIcon? icon = null,
        float height = PrimaryButtonHeight, Label? label = null) =>
        BuildButton(text, onClicked, icon, height, isPrimary: true, label);

    /// <summary>A button that isn't the primary one of its page or window.</summary>
    /// <inheritdoc cref="BuildPrimaryButton" path="/param"/>
    public static Node BuildSecondaryButton(
        Phrase text, Action? onClicked = null, VectorIcon? icon = null, float height = SecondaryButtonHeight, Label? label = null) =>
        BuildButton(text, onClicked, icon, height, isPrimary: false, label);

    /// <summary>The most likely answer to a window's question.</summary>
    public static Node BuildPrimaryAnswerButton(Phrase text, Action? onClicked = null) =>
        BuildPrimaryButton(text, onClicked, height: AnswerButtonHeight);

    /// <summary>An answer to a window's question that isn't the most likely one.</summary>
    public static Node BuildAnswerButton(Phrase text, Action? onClicked = null) =>
        BuildSecondaryButton(text, onClicked, height: AnswerButtonHeight);

    /// <summary>A square button with an icon and no text.</summary>
    public static Node BuildIconButton(string name, VectorIcon icon, Action? onClicked = null, float size = SecondaryButtonHeight) =>
        BuildButton(text: null, onClicked, icon, size, isPrimary: false).Width(size).Named(name);

    public static Node WhenClicked(this Node button, Action onClicked)
    {
        button.Get<Button>()!.Clicked = onClicked;
        return button;
    }

    /// <summary>Lets a key press the button, unless something in front of the button uses the same key.</summary>
    public static Node WithShortcut(this Node button, Key key)
    {
        button.Get<Button>()!.Key = key;
        return button;
    }

    /// <summary>Disables buttons for a moment after their page has opened, against accidental purchases.</summary>
    /// <param name="node">A button, or a node that contains several buttons.</param>
    /// <param name="dimmedNode">The node to dim. By default, everything in the given node is dimmed.</param>
    public static Node BlockEarlyClicks(this Node node, Node? dimmedNode = null)
    {
        var buttons = new List<Button>();
        node.GetBelow(buttons);
        foreach (var button in buttons) button.IgnoresPresses = static () => !ClickDelay.IsOver;
        var fade = new Fade();
        (dimmedNode ?? node).With(fade, new DimUntilPressable { Fade = fade });
        return node;
    }

    private static Node BuildButton(Phrase? text, Action? onClicked, VectorIcon? icon, float height, bool isPrimary, Label? label = null)
    {
        label ??= new();
        label.Text = text ?? "";
        label.FontSize = height < PrimaryButtonHeight ? Theme.BodyFontSize : Theme.LeadFontSize;
        label.Weight = FontWeight.SemiBold;
        var background = new RoundedPanel { Radius = 10, ShadowBlur = 11, ShadowOffset = 4 };
        var iconWidget = new Icon { Shape = icon };
        var button = new Button { Clicked = onClicked, Key = isPrimary ? Key.Enter : Key.None };
        var appearance = new ButtonAppearance
        {
            Button = button,
            Background = background,
            Label = label,
            Icon = iconWidget,
            Emphasis = isPrimary ? ButtonEmphasis.Primary : ButtonEmphasis.Normal,
        };
        var node = Layout.Row().Align(Alignment.Centre).Pad(text == null ? 0 : 22, 0).Height(height).With(button, appearance);
        node.Add(Layout.CreateStretchedNode("Face", background));
        if (icon != null) node.Add(new Node("Sign").Size(height * 0.44f, height * 0.44f).With(iconWidget));
        return text == null ? node : node.WithChildren(Layout.Text(label)).Named(text.Name);
    }
}
