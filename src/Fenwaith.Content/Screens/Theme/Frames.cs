namespace Fenwaith.Content;

/// <summary>Backgrounds, text styles and other basic elements that all screens share.</summary>
public static class Frames
{
    /// <summary>The background of a panel.</summary>
    public static RoundBox Panel(float radius = Theme.Radius) => new()
    {
        Color = Theme.Panel.Mix(((Color)0x2C384E).Fade(0.85f), 0.35f),
        Bottom = Theme.Panel,
        Radius = radius,
        BorderColor = Theme.Rim,
        LineBottom = Theme.RimBottom,
        ShadowBlur = 20,
        ShadowOpacity = 0.27f,
        Blocks = true,
    };

    /// <summary>The background of a window that covers other panels. It is opaque.</summary>
    public static RoundBox Window()
    {
        var plate = Panel(radius: 22);
        plate.Color = 0x1E2839;
        plate.Bottom = 0x151C2A;
        return plate;
    }

    /// <summary>A sunken background, for example for a progress bar or a text field.</summary>
    public static RoundBox Well(float radius = Theme.SmallRadius) => new() { Color = Theme.Well, Radius = radius };

    public static Node Card(this Node stack) => stack.With(Panel());
    public static Node Sunken(this Node stack, float radius = 10) => stack.With(Well(radius));

    /// <summary>Gives a row a pill-shaped background.</summary>
    public static Node Pill(this Node row, float height, Color color) =>
        row.Height(height).With(new RoundBox { Radius = height / 2, Color = color });

    /// <summary>The background of a row in a panel. It is visible only while the pointer is over the row.</summary>
    public static RoundBox HoverBackground(float radius = 10) => new() { Color = Color.White.Fade(0), Radius = radius };

    /// <summary>Makes a node clickable, and gives it the background of a panel.</summary>
    public static Node Clickable(this Node card, Action clicked, bool isChosen = false)
    {
        var plate = Panel();
        return card.Clickable(clicked, isChosen ? plate.Outlined() : plate);
    }

    /// <summary>Makes a node clickable, and gives it a background that reacts to the pointer.</summary>
    public static Node Clickable(this Node card, Action clicked, RoundBox ground)
    {
        var button = new Button { Clicked = clicked };
        return card.With(ground, button, new CardLook { Button = button, Plate = ground });
    }

    /// <summary>Adds the outline that marks selected items.</summary>
    public static RoundBox Outlined(this RoundBox plate)
    {
        plate.BorderColor = plate.LineBottom = Theme.Action;
        plate.LineWidth = Theme.SelectionLineWidth;
        return plate;
    }

    /// <summary>
    /// Lets players reach the buttons of a layer by keyboard alone. Call it last, so that the focus ring is drawn on top.
    /// </summary>
    public static Node WithKeyboard(this Node layer)
    {
        var ring = new Node("KeyRing", on: false) { new RoundBox { Color = Color.Clear, Radius = 14 }.Outlined() };
        return layer.With(new KeyboardNavigation { Ring = ring }).And(ring);
    }

    public static Node Rule() => new Node("Rule") { new RoundBox { Radius = 0, Color = Color.White.Fade(0.12f) } }.Height(1.25f);

    /// <summary>A node that is as large as its parent and contains a single widget.</summary>
    public static Node Stretched(string name, Widget seen, bool on = true)
    {
        var node = new Node(name, on: on) { seen };
        node.Area.Stretch();
        return node;
    }

    /// <summary>The background of a screen that has no 3D scene behind it.</summary>
    public static Node Background() => Stretched("Ground", new RoundBox { Radius = 0, Color = 0x24344F, Bottom = 0x0B101B });

    /// <summary>Darkens the screen behind a window, and blocks clicks on it.</summary>
    public static Node Scrim()
    {
        var scrim = Stretched("Scrim", new RoundBox { Radius = 0, Color = Theme.Scrim, Blocks = true });
        scrim.Area.Stretch(margin: -60); // its edges must not show while the window zooms in
        return scrim;
    }

    /// <summary>Darkens the top and the bottom of the screen, so that text there is readable in front of any scene.</summary>
    public static Node EdgeShades(float above = 150, float below = 300)
    {
        Color dark = 0x080C14;
        return Stretched("Veils", new RoundBox { Color = Color.Clear }).And(
            Band(above, dark.Fade(0.66f), dark.Fade(0)).PinEdge(isTop: true),
            Band(below, dark.Fade(0), dark.Fade(0.82f)).PinEdge(isTop: false));

        static Node Band(float height, Color top, Color bottom) =>
            new("Band", size: new(0, height)) { new RoundBox { Radius = 0, Color = top, Bottom = bottom } };
    }

    public static Label Text(
        string text, int size = Theme.Body, Color? color = null,
        int side = 0, FontWeight weight = FontWeight.Medium, bool hasShade = false) => new()
        {
            Text = text,
            FontSize = size,
            Color = color ?? Theme.Text,
            Alignment = side,
            Weight = weight,
            HasOutline = hasShade,
        };

    /// <summary>Wraps text that is too long for one line.</summary>
    public static Label Wrapped(this Label label)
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
    public static Label Number(string text, int size, Color? color = null, int side = 0)
    {
        var number = Text(text, size, color, side, FontWeight.SemiBold);
        number.HasFixedWidthDigits = true;
        return number;
    }

    /// <summary>A round button of the battle HUD.</summary>
    /// <param name="ready">A ring that fills during the cooldown.</param>
    public static Node RingButton(string name, float radius, VectorIcon sign, Color ring, string key, out Arc ready)
    {
        ready = new Arc { Width = 5, Color = ring };
        var button = new Button();
        var plate = new RoundBox { Color = ((Color)0x1C2536).Fade(0.78f), Radius = radius, ShadowBlur = 10, ShadowOpacity = 0.4f };
        return new Node(name, size: new(radius * 2))
        {
            plate,
            button,
            new PressLight { Button = button, Plate = plate },
            Track(),
            new Node("Ring") { ready }.Fill(1.5f),
            new Node("Sign") { new Icon { Shape = sign, Color = Theme.Text } }.Fill(radius * 0.51f),
        }.WithKey(key);
    }

    /// <summary>The faint ring along the edge of a round button. The coloured ring is drawn over it.</summary>
    public static Node Track() => new Node("Track") { new Arc { Width = 5, Color = Color.White.Fade(0.12f) } }.Fill(1.5f);
}
