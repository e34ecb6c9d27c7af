namespace Fenwaith.Content;

/// <summary>Backgrounds, text styles and other basic elements that all screens share.</summary>
public static class Frames
{
    /// <summary>The background of a panel.</summary>
    public static RoundedPanel CreatePanel(float radius = Theme.Radius) => new()
    {
        Color = Theme.PanelColor.Mix(((Color)0x2C384E).Fade(0.85f), 0.35f),
        BottomColor = Theme.PanelColor,
        Radius = radius,
        BorderColor = Theme.BorderColor,
        BorderBottomColor = Theme.BorderBottom,
        ShadowBlur = 20,
        ShadowOpacity = 0.27f,
        BlocksPointer = true,
    };

    /// <summary>The background of a window that covers other panels. It is opaque.</summary>
    public static RoundedPanel CreateWindowBackground()
    {
        var background = CreatePanel(radius: 22);
        background.Color = 0x1E2839;
        background.BottomColor = 0x151C2A;
        return background;
    }

    /// <summary>A sunken background, for example for a progress bar or a text field.</summary>
    public static RoundedPanel CreateSunkenBackground(float radius = Theme.SmallRadius) =>
        new() { Color = Theme.SunkenSurface, Radius = radius };

    public static Node WithPanel(this Node node) => node.With(CreatePanel());
    public static Node WithSunkenBackground(this Node node, float radius = 10) => node.With(CreateSunkenBackground(radius));

    /// <summary>Gives a row a pill-shaped background.</summary>
    public static Node WithPillShape(this Node row, float height, Color color) =>
        row.Height(height).With(new RoundedPanel { Radius = height / 2, Color = color });

    /// <summary>The background of a row in a panel. It is visible only while the pointer is over the row.</summary>
    public static RoundedPanel CreateHoverBackground(float radius = 10) => new() { Color = Color.White.Fade(0), Radius = radius };

    /// <summary>Makes a node clickable, and gives it the background of a panel.</summary>
    public static Node MakeClickable(this Node node, Action? onClicked = null, bool isSelected = false)
    {
        var background = CreatePanel();
        return node.MakeClickable(onClicked, isSelected ? background.WithSelectionOutline() : background);
    }

    /// <summary>Makes a node clickable, and gives it a background that reacts to the pointer.</summary>
    public static Node MakeClickable(this Node node, Action? onClicked, RoundedPanel background) =>
        node.MakeClickable(new Button { Clicked = onClicked }, background);

    public static Node MakeClickable(this Node node, Button button, RoundedPanel background) =>
        node.With(background, button, new CardHighlight { Button = button, Background = background });

    /// <summary>Adds the outline that marks selected items.</summary>
    public static RoundedPanel WithSelectionOutline(this RoundedPanel background)
    {
        background.BorderColor = background.BorderBottomColor = Theme.PrimaryColor;
        background.BorderWidth = Theme.SelectionBorderWidth;
        return background;
    }

    /// <summary>Adds keyboard navigation to the buttons of a layer. Call it last, so that the focus ring is drawn on top.</summary>
    public static Node WithKeyboardNavigation(this Node layer)
    {
        var focusRing = new Node("KeyRing", isOn: false) { new RoundedPanel { Color = Color.Clear, Radius = 14 }.WithSelectionOutline() };
        return layer.With(new KeyboardNavigation { FocusRing = focusRing }).WithChildren(focusRing);
    }

    public static Node BuildDivider() =>
        new Node("Rule") { new RoundedPanel { Radius = 0, Color = Color.White.Fade(0.12f) } }.Height(1.25f);

    /// <summary>A node that is as large as its parent and contains a single widget.</summary>
    public static Node CreateStretchedNode(string name, Widget widget, bool isOn = true)
    {
        var node = new Node(name, isOn: isOn) { widget };
        node.Area.Stretch();
        return node;
    }

    /// <summary>The background of a screen that has no 3D scene behind it.</summary>
    public static Node BuildBackground() =>
        CreateStretchedNode("Ground", new RoundedPanel { Radius = 0, Color = 0x24344F, BottomColor = 0x0B101B });

    /// <summary>Darkens the screen behind a window, and blocks clicks on it.</summary>
    public static Node BuildScrim()
    {
        var scrim = CreateStretchedNode("Scrim", new RoundedPanel { Radius = 0, Color = Theme.Scrim, BlocksPointer = true });
        scrim.Area.Stretch(margin: -60); // wider than the screen, so that its edges stay invisible while the window zooms in
        return scrim;
    }

    /// <summary>Darkens the top and the bottom of the screen, so that text there is readable in front of any scene.</summary>
    public static Node BuildEdgeGradients(float topHeight = 150, float bottomHeight = 300)
    {
        Color shade = 0x080C14;
        return CreateStretchedNode("Veils", new RoundedPanel { Color = Color.Clear }).WithChildren(
            BuildBand(topHeight, shade.Fade(0.66f), shade.Fade(0)).PinToEdge(isTop: true),
            BuildBand(bottomHeight, shade.Fade(0), shade.Fade(0.82f)).PinToEdge(isTop: false));

        static Node BuildBand(float height, Color top, Color bottom) =>
            new("Band", size: new(0, height)) { new RoundedPanel { Radius = 0, Color = top, BottomColor = bottom } };
    }

    public static Label CreateLabel(
        string text, int size = Theme.BodyFontSize, Color? color = null,
        int alignment = 0, FontWeight weight = FontWeight.Medium, bool hasOutline = false) => new()
        {
            Text = text,
            FontSize = size,
            Color = color ?? Theme.TextColor,
            Alignment = alignment,
            Weight = weight,
            HasOutline = hasOutline,
        };

    /// <summary>Wraps text that is too long for one line.</summary>
    public static Label WithWrapping(this Label label)
    {
        label.Fit = TextFit.Wrap;
        return label;
    }

    /// <summary>Cuts off text that is too long for its node, and ends it with an ellipsis.</summary>
    public static Label WithEllipsis(this Label label)
    {
        label.Fit = TextFit.Cut;
        return label;
    }

    /// <summary>
    /// A label for a number that changes while it is visible. All digits have the same width, so that the number doesn't jitter.
    /// </summary>
    public static Label CreateNumberLabel(string text, int size, Color? color = null, int alignment = 0)
    {
        var number = CreateLabel(text, size, color, alignment, FontWeight.SemiBold);
        number.HasFixedWidthDigits = true;
        return number;
    }
}
