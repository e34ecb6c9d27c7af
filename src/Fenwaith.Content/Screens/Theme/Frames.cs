namespace Fenwaith.Content;

/// <summary>Backgrounds, outlines and dividers of panels and windows.</summary>
public static class Frames
{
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

    public static Node WithPillShape(this Node row, float height, Color color) =>
        row.Height(height).With(new RoundedPanel { Radius = height / 2, Color = color });

    /// <summary>The background of a row in a panel. It is visible only while the pointer is over the row.</summary>
    public static RoundedPanel CreateHoverBackground(float radius = 10) => new() { Color = Color.White.Fade(0), Radius = radius };

    public static RoundedPanel WithBorder(this RoundedPanel background, Color color, float width)
    {
        background.BorderColor = background.BorderBottomColor = color;
        background.BorderWidth = width;
        return background;
    }

    public static RoundedPanel WithSelectionOutline(this RoundedPanel background) =>
        background.WithBorder(Theme.PrimaryColor, Theme.SelectionBorderWidth);

    public static Node BuildSelectionOutline(float radius = Theme.Radius) =>
        Layout.CreateStretchedNode("Chosen", new RoundedPanel { Radius = radius, Color = Color.Clear }.WithSelectionOutline(), isOn: false);

    public static Node BuildDivider() =>
        new Node("Rule") { new RoundedPanel { Radius = 0, Color = Color.White.Fade(0.12f) } }.Height(1.25f);
}
