namespace Fenwaith.Content;

/// <summary>
/// Creates windows that are shown over everything else. <see cref="BuildMessage"/> is for ordinary questions and messages. Other windows
/// consist of a frame, with or without an icon, that <see cref="BuildModalWindow"/> puts in front of the screen.
/// </summary>
public static class Dialogs
{
    public const int LayerOrder = 50; // above pages and above the battle HUD

    public const float Width = 660;

    private const float RingRadius = 42, RingWidth = 3;
    private const float RingSpace = 26; // keeps the part of the ring free that is inside the window

    /// <summary>A window with an icon, a title and the given contents.</summary>
    public static Node BuildMessage(
        string name, Component? controller, VectorIcon icon, Color color, Phrase title, params ReadOnlySpan<Node> children) =>
        BuildModalWindow(name, controller, BuildFrame(icon, color, title, children));

    public static Node BuildFrame(VectorIcon icon, Color color, Phrase title, params ReadOnlySpan<Node> children) =>
        BuildFrame(icon, color, Labels.CreateLabel(title, Theme.HeadFontSize, weight: FontWeight.Bold), children);

    public static Node BuildFrame(VectorIcon icon, Color color, Label title, params ReadOnlySpan<Node> children)
    {
        var ring = BuildRing(new Icon { Shape = icon, Color = color }, CreateRingBackground().WithBorder(color, RingWidth));
        return BuildFrameWithRing(ring, [Layout.Text(title.WithWrapping()), .. children]);
    }

    /// <summary>A frame with an icon that can change, and that the caller creates with <see cref="BuildRing"/>.</summary>
    public static Node BuildFrameWithRing(Node ring, params ReadOnlySpan<Node> children) =>
        BuildPlainFrame(Width, Layout.Space(RingSpace)).Gap(16).Pad(34, 30).WithChildren(children).WithChildren(ring);

    public static Node BuildPlainFrame(float width, params ReadOnlySpan<Node> children) =>
        Layout.Column(children).Gap(14).Pad(34, 28).Width(width).With(Frames.CreateWindowBackground()).Named("Frame");

    /// <summary>Shows a frame in front of everything else, which receives all key presses and clicks.</summary>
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

    /// <summary>An invisible button that Escape presses, for windows without a close button.</summary>
    public static Node BuildEscapeButton(Action close) =>
        new Node("Escape", size: new(0.01f)) { new Button { Clicked = close } }.WithShortcut(Key.Escape);

    /// <summary>An icon in a ring, on the upper edge of a window.</summary>
    /// <param name="background">The ring itself, see <see cref="CreateRingBackground"/>.</param>
    public static Node BuildRing(Icon icon, RoundedPanel background) =>
        Layout.CentreInSquare(2 * RingRadius, new Node("Sign") { icon }.Size(42, 42)).With(background)
            .Pin(PinPoint.Top, insetY: -RingRadius).Named("Ring");

    public static RoundedPanel CreateRingBackground() => new() { Radius = RingRadius, Color = 0x182031, BorderWidth = RingWidth };

    /// <summary>The text of a message in a window. It is centred, and wraps if it is too long for one line.</summary>
    public static Node BuildMessageText(Phrase text) =>
        Layout.BuildWrappedText(text, Theme.BodyFontSize, Theme.MutedText, alignment: Alignment.Centre);

    /// <summary>A row of equally wide buttons at the bottom of a window. The most likely answer is the last one.</summary>
    public static Node BuildAnswerButtons(params ReadOnlySpan<Node> buttons)
    {
        var row = Layout.Row().Gap(16).Named("Answers");
        // without a width, buttons with longer texts would be wider
        foreach (var button in buttons) row.Add(button.Width(1).Grow());
        return row;
    }

    /// <summary>The close button in the upper right corner of a window. Escape does the same.</summary>
    public static Node BuildCloseButton(Action? onClicked = null) =>
        Layout.CentreInSquare(44, Icons.BuildIcon(IconSet.Close, 20, Theme.MutedText))
            .MakeClickable(onClicked, Frames.CreateHoverBackground(radius: 22)).WithShortcut(Key.Escape).Named("Cross")
            .Pin(PinPoint.TopRight, 14, 14);
}
