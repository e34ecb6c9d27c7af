namespace Fenwaith.Content;

/// <summary>Buttons in the game's style, as wide as their words unless a size is given.</summary>
public static class Buttons
{
    /// <summary>Heights of a page's main button, of answers in windows, of other buttons, and of buttons in the rows of a list.</summary>
    public const float MainHeight = 75, AnswerHeight = 65, SecondaryHeight = 55, RowHeight = 46;

    /// <summary>The one highlighted button of a page or window, for what most players want next. Enter presses it.</summary>
    /// <param name="label">Pass a label if a component has to change the words.</param>
    public static Node Main(Phrase words, Action clicked, VectorIcon? sign = null, float height = MainHeight, Label? label = null) =>
        Make(words, clicked, sign, height, isMain: true, label);

    /// <summary>Any other button.</summary>
    public static Node Secondary(Phrase words, Action clicked, VectorIcon? sign = null, float height = SecondaryHeight, Label? label = null) =>
        Make(words, clicked, sign, height, isMain: false, label);

    /// <summary>The most likely answer to a window's question.</summary>
    public static Node MainAnswer(Phrase words, Action clicked) => Main(words, clicked, height: AnswerHeight);

    /// <summary>Any other answer to a window's question.</summary>
    public static Node Answer(Phrase words, Action clicked) => Secondary(words, clicked, height: AnswerHeight);

    /// <summary>A square button with an icon and no words.</summary>
    /// <param name="name">Name of the button's node.</param>
    public static Node Small(string name, VectorIcon sign, Action clicked, float size = SecondaryHeight) =>
        Make(words: null, clicked, sign, size, isMain: false).Width(size).Named(name);

    /// <summary>Lets a key press the button, unless something above it on the screen uses the same key.</summary>
    public static Node OnKey(this Node button, Key key)
    {
        button.Get<Button>()!.Key = key;
        return button;
    }

    /// <summary>
    /// Disables and dims buttons that spend money or change something immediately, until the page has been open long enough for the player
    /// to see them.
    /// </summary>
    /// <param name="part">A button, or a node that contains several.</param>
    /// <param name="face">The node to fade, if it isn't the whole part.</param>
    public static Node EnabledOnceSeen(this Node part, Node? face = null)
    {
        var buttons = new List<Button>();
        part.GetBelow(buttons);
        foreach (var button in buttons) button.IsIdle = static () => !HangarPage.AcceptsClicks;
        var fade = new Fade();
        (face ?? part).With(fade, new DimUntilSeen { Fade = fade });
        return part;
    }

    private static Node Make(Phrase? words, Action clicked, VectorIcon? sketch, float height, bool isMain, Label? label = null)
    {
        label ??= new();
        label.Text = words ?? "";
        label.FontSize = height < 70 ? Theme.Body : Theme.Lead;
        label.Weight = FontWeight.SemiBold;
        var face = new RoundBox { Radius = 10, ShadowBlur = 11, ShadowOffset = 4 };
        var sign = new Icon { Shape = sketch };
        var button = new Button { Clicked = clicked, Key = isMain ? Key.Enter : Key.None };
        var look = new ButtonLook { Button = button, Plate = face, Label = label, Icon = sign, IsMain = isMain };
        var node = Kit.Row().Align(0).Pad(words == null ? 0 : 22, 0).Height(height).With(button, look);
        node.Add(Frames.Stretched("Face", face));
        if (sketch != null) node.Add(new Node("Sign").Size(height * 0.44f, height * 0.44f).With(sign));
        return words == null ? node : node.And(Kit.Text(label)).Named(words.Name);
    }
}
