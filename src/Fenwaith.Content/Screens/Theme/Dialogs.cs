namespace Fenwaith.Content;

/// <summary>Creates windows that are shown over everything else.</summary>
public static class Dialogs
{
    /// <summary>The layer of windows. It lies above pages and above the battle HUD.</summary>
    public const int LayerOrder = 50;

    public const float Width = 660;

    private const float RingRadius = 42, RingWidth = 3;

    /// <summary>A window with a question or a message, shown over everything else.</summary>
    /// <param name="name">Name of the window's node.</param>
    public static Node BuildMessage(
        string name, Component? controller, VectorIcon icon, Color color, Phrase title, params ReadOnlySpan<Node> children) =>
        BuildModalWindow(name, controller, BuildFrame(icon, color, title, children));

    /// <summary>The frame of a window: an icon in a ring, a title, and the contents. The most likely answer is on the right.</summary>
    public static Node BuildFrame(VectorIcon icon, Color color, Phrase title, params ReadOnlySpan<Node> children) =>
        BuildFrame(icon, color, Labels.CreateLabel(title, Theme.HeadFontSize, weight: FontWeight.Bold), children);

    /// <summary>The frame of a window whose title changes.</summary>
    public static Node BuildFrame(VectorIcon icon, Color color, Label title, params ReadOnlySpan<Node> children) =>
        BuildFrameWithRing(BuildRing(icon, color), [Layout.Text(title.WithWrapping()), .. children]);

    /// <summary>The frame of a window whose icon changes.</summary>
    public static Node BuildFrameWithRing(Node ring, params ReadOnlySpan<Node> children) =>
        BuildPlainFrame(Width, Layout.Space(26)).Gap(16).Pad(34, 30).WithChildren(children).WithChildren(ring);

    /// <summary>The frame of a window without an icon.</summary>
    public static Node BuildPlainFrame(float width, params ReadOnlySpan<Node> children) =>
        Layout.Column(children).Gap(14).Pad(34, 28).Width(width).With(Frames.CreateWindowBackground()).Named("Frame");

    /// <summary>Shows a frame in front of everything else. While it is open, only this window receives key presses and clicks.</summary>
    public static Node BuildModalWindow(string name, Component? controller, Node frame)
    {
        var window = new Node(name)
        {
            new ScreenLayer { DrawingOrder = LayerOrder, IsModal = true },
            new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f, StartZoom = 0.96f },
            Backdrops.BuildScrim(),
            frame,
        }.WithKeyboardNavigation();
        return controller == null ? window : window.With(controller);
    }

    /// <summary>Lets Escape close a window that has no close button.</summary>
    public static Node CloseOnEscape(Action close) =>
        new Node("Escape", size: new(0.01f)) { new Button { Clicked = close } }.WithShortcut(Key.Escape);

    private static Node BuildRing(VectorIcon icon, Color color) =>
        BuildRing(new Icon { Shape = icon, Color = color }, CreateRingBackground().WithBorder(color, RingWidth));

    /// <summary>An icon in a ring, on the upper edge of a window.</summary>
    public static Node BuildRing(Icon icon, RoundedPanel background) =>
        Layout.CentreInSquare(2 * RingRadius, new Node("Sign") { icon }.Size(42, 42)).With(background)
            .Pin(PinPoint.Top, insetY: -RingRadius).Named("Ring");

    public static RoundedPanel CreateRingBackground() => new() { Radius = RingRadius, Color = 0x182031, BorderWidth = RingWidth };

    /// <summary>The text of a message in a window. It is centred, and wraps if it is too long for one line.</summary>
    public static Node BuildMessageText(Phrase text) =>
        Layout.BuildWrappedText(text, Theme.BodyFontSize, Theme.MutedText, alignment: Alignment.Centre);

    /// <summary>A row of equally wide buttons at the bottom of a window.</summary>
    public static Node BuildAnswerButtons(params ReadOnlySpan<Node> buttons)
    {
        var row = Layout.Row().Gap(16).Named("Answers");
        foreach (var button in buttons) row.Add(button.Width(1).Grow());
        return row;
    }

    /// <summary>The close button in the upper right corner of a window. Escape does the same.</summary>
    public static Node BuildCloseButton(Action? onClicked = null) =>
        Layout.CentreInSquare(44, Icons.BuildIcon(IconSet.Close, 20, Theme.MutedText))
            .MakeClickable(onClicked, Frames.CreateHoverBackground(radius: 22)).WithShortcut(Key.Escape).Named("Cross")
            .Pin(PinPoint.TopRight, 14, 14);
}
