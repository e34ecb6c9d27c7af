namespace Fenwaith.Content;

/// <summary>Creates buttons in the game's style. They are as wide as their text unless a width is set.</summary>
public static class Buttons
{
    /// <summary>Height of a page's primary button.</summary>
    public const float MainHeight = 75;
    /// <summary>Height of the answer buttons in a window.</summary>
    public const float AnswerHeight = 65;
    /// <summary>Height of most other buttons.</summary>
    public const float SecondaryHeight = 55;
    /// <summary>Height of the buttons in the rows of a list.</summary>
    public const float RowHeight = 46;

    /// <summary>The highlighted button of a page or window, for what most players want to do next. Enter presses it.</summary>
    /// <param name="label">The label for the text, if a component has to change the text later.</param>
    public static Node Main(Phrase words, Action clicked, VectorIcon? sign = null, float height = MainHeight, Label? label = null) =>
        BuildButton(words, clicked, sign, height, isMain: true, label);

    /// <summary>A button that isn't the primary one of its page or window.</summary>
    public static Node Secondary(
        Phrase words, Action clicked, VectorIcon? sign = null, float height = SecondaryHeight, Label? label = null) =>
        BuildButton(words, clicked, sign, height, isMain: false, label);

    /// <summary>The most likely answer to a window's question.</summary>
    public static Node MainAnswer(Phrase words, Action clicked) => Main(words, clicked, height: AnswerHeight);

    /// <summary>An answer to a window's question that isn't the most likely one.</summary>
    public static Node Answer(Phrase words, Action clicked) => Secondary(words, clicked, height: AnswerHeight);

    /// <summary>A square button with an icon and no text.</summary>
    /// <param name="name">Name of the button's node.</param>
    public static Node Small(string name, VectorIcon sign, Action clicked, float size = SecondaryHeight) =>
        BuildButton(words: null, clicked, sign, size, isMain: false).Width(size).Named(name);

    /// <summary>Lets a key press the button, unless something in front of the button uses the same key.</summary>
    public static Node OnKey(this Node button, Key key)
    {
        button.Get<Button>()!.Key = key;
        return button;
    }

    /// <summary>
    /// Disables and dims buttons that immediately spend money or change something, until their page has been open long enough for the
    /// player to notice them.
    /// </summary>
    /// <param name="part">A button, or a node that contains several buttons.</param>
    /// <param name="face">The node to dim. By default, everything in the given node is dimmed.</param>
    public static Node EnabledOnceSeen(this Node part, Node? face = null)
    {
        var buttons = new List<Button>();
        part.GetBelow(buttons);
        foreach (var button in buttons) button.IsIdle = static () => !HangarPage.AcceptsClicks;
        var fade = new Fade();
        (face ?? part).With(fade, new DimUntilSeen { Fade = fade });
        return part;
    }

    private static Node BuildButton(Phrase? words, Action clicked, VectorIcon? sketch, float height, bool isMain, Label? label = null)
    {
        label ??= new();
        label.Text = words ?? "";
        label.FontSize = height < 70 ? Theme.Body : Theme.Lead;
        label.Weight = FontWeight.SemiBold;
        var face = new RoundBox { Radius = 10, ShadowBlur = 11, ShadowOffset = 4 };
        var sign = new Icon { Shape = sketch };
        var button = new Button { Clicked = clicked, Key = isMain ? Key.Enter : Key.None };
        var look = new ButtonLook
        {
            Button = button,
            Plate = face,
            Label = label,
            Icon = sign,
            IsPrimary = isMain,
        };
        var node = Kit.Row().Align(0).Pad(words == null ? 0 : 22, 0).Height(height).With(button, look);
        node.Add(Frames.Stretched("Face", face));
        if (sketch != null) node.Add(new Node("Sign").Size(height * 0.44f, height * 0.44f).With(sign));
        return words == null ? node : node.And(Kit.Text(label)).Named(words.Name);
    }
}
