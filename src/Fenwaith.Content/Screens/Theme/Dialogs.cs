namespace Fenwaith.Content;

/// <summary>Creates windows, and the headers and side panels of pages.</summary>
public static class Dialogs
{
    /// <summary>The layer of windows. It lies above pages and above the battle HUD.</summary>
    public const int Order = 50;

    public const float SidePanelWidth = 540, HeaderHeight = 52, Width = 660;

    /// <summary>Distance from the top of the screen to the content below a page's header.</summary>
    public const float BelowHeader = 108;

    /// <summary>A window with a question or a message, shown over everything else.</summary>
    /// <param name="name">Name of the window's node.</param>
    public static Node Message(
        string name, Component? controller, VectorIcon sign, Color color, Phrase title, params ReadOnlySpan<Node> parts) =>
        Modal(name, controller, Frame(sign, color, title, parts));

    /// <summary>
    /// The frame of a window: an icon in a ring, a title, and below it usually one or two sentences and the answer buttons. The most likely
    /// answer is on the right.
    /// </summary>
    public static Node Frame(VectorIcon sign, Color color, Phrase title, params ReadOnlySpan<Node> parts) =>
        Frame(sign, color, Frames.Text(title, Theme.Head, weight: FontWeight.Bold), parts);

    /// <summary>The frame of a window whose title changes.</summary>
    public static Node Frame(VectorIcon sign, Color color, Label title, params ReadOnlySpan<Node> parts) =>
        FrameWithRing(Ring(sign, color), [Kit.Text(title.Wrapped()), .. parts]);

    /// <summary>The frame of a window whose icon changes.</summary>
    public static Node FrameWithRing(Node ring, params ReadOnlySpan<Node> parts) =>
        Plain(Width, Kit.Space(26)).Gap(16).Pad(34, 30).And(parts).And(ring);

    /// <summary>The frame of a window without an icon.</summary>
    public static Node Plain(float width, params ReadOnlySpan<Node> parts) =>
        Kit.Column(parts).Gap(14).Pad(34, 28).Width(width).With(Frames.Window()).Named("Frame");

    /// <summary>
    /// Shows the frame of a window in front of everything else, and fades it in and out. While it is open, only this window receives key
    /// presses and clicks.
    /// </summary>
    public static Node Modal(string name, Component? controller, Node frame)
    {
        var window = new Node(name)
        {
            new ScreenLayer { Order = Order, IsModal = true },
            new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f, StartZoom = 0.96f },
            Frames.Scrim(),
            frame,
        }.WithKeyboard();
        return controller == null ? window : window.With(controller);
    }

    /// <summary>Lets Escape close a window that has no close button.</summary>
    public static Node CloseOnEscape(Action close) =>
        new Node("Escape", size: new(0.01f)) { new Button { Clicked = close } }.OnKey(Key.Escape);

    private static Node Ring(VectorIcon sketch, Color color)
    {
        var ring = Ring(out var sign, out var plate);
        sign.Shape = sketch;
        sign.Color = plate.BorderColor = plate.LineBottom = color;
        return ring;
    }

    public static Node Ring(out Icon sign, out RoundBox ring)
    {
        sign = new();
        ring = new() { Radius = 42, Color = 0x182031, LineWidth = 3 };
        return Kit.Middle(84, new Node("Sign") { sign }.Size(42, 42)).With(ring).Pin(0.5f, 1, 0, -42).Named("Ring");
    }

    /// <summary>The text of a message in a window. It is centred, and wraps if it is too long for one line.</summary>
    public static Node MessageText(Phrase words) => Kit.Lines(words, Theme.Body, Theme.Soft, side: 0);

    /// <summary>A row of equally wide buttons at the bottom of a window.</summary>
    public static Node Answers(params ReadOnlySpan<Node> buttons)
    {
        var row = Kit.Row().Gap(16).Named("Answers");
        foreach (var button in buttons) row.Add(button.Width(1).Grow());
        return row;
    }

    /// <summary>The close button in the upper right corner of a window. Escape does the same.</summary>
    public static Node CloseButton(Action clicked) =>
        Kit.Middle(44, Parts.Icon(IconSet.Close, 20, Theme.Soft))
            .Clickable(clicked, Frames.HoverBackground(22)).OnKey(Key.Escape).Pin(1, 1, 14, 14).Named("Cross");

    /// <summary>The header of a page, in the upper left corner: a back button and the page's title.</summary>
    public static Node Header(Phrase title, Action back) =>
        Header(Frames.Text(title, Theme.Title, weight: FontWeight.SemiBold, hasShade: true), back);

    /// <summary>The header of a page whose title changes.</summary>
    public static Node Header(Label title, Action back) =>
        Kit.Row().Gap(18).PinCorner(0, 1).Named("Head").And(
            Buttons.Small("Back", IconSet.Left, back, HeaderHeight).OnKey(Key.Escape),
            Kit.Text(title));

    /// <summary>A panel along the right side of the screen, with details about the vehicle or item that is shown beside it.</summary>
    /// <param name="hasWallet">Whether the player's coins and gold are shown above the panel.</param>
    public static Node SidePanel(bool hasWallet, params ReadOnlySpan<Node> parts)
    {
        var panel = Kit.Column(parts).Gap(20).Pad(30, 28).With(Frames.Panel()).Named("SidePanel");
        return panel.PinSide(isRight: true, SidePanelWidth, above: hasWallet ? BelowHeader : Theme.ScreenMargin);
    }
}
