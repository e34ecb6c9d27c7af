namespace Fenwaith.Content;

/// <summary>Backgrounds that cover the whole screen.</summary>
public static class Backdrops
{
    // Larger than the screen, so that the edges stay invisible while a page zooms in.
    private const float Margin = -60;

    /// <summary>The background of a screen that has no 3D scene behind it.</summary>
    public static Node BuildBackground() =>
        Layout.CreateStretchedNode("Ground", new RoundedPanel { Radius = 0, Color = 0x24344F, BottomColor = 0x0B101B });

    /// <summary>Darkens the screen behind a window, and blocks clicks on it.</summary>
    public static Node BuildScrim()
    {
        var scrim = Layout.CreateStretchedNode("Scrim", new RoundedPanel { Radius = 0, Color = Theme.Scrim, BlocksPointer = true });
        scrim.Area.Stretch(Margin);
        return scrim;
    }

    /// <summary>Darkens the top and the bottom of the screen, so that text there is readable in front of any scene.</summary>
    public static Node BuildEdgeGradients(float topHeight = 150, float bottomHeight = 300)
    {
        Color shade = 0x080C14;
        return Layout.CreateStretchedNode("Veils", new RoundedPanel { Color = Color.Clear }).WithChildren(
            BuildBand(topHeight, shade.Fade(0.66f), shade.Fade(0)).PinToEdge(isTop: true),
            BuildBand(bottomHeight, shade.Fade(0), shade.Fade(0.82f)).PinToEdge(isTop: false));

        static Node BuildBand(float height, Color top, Color bottom) =>
            new("Band", size: new(0, height)) { new RoundedPanel { Radius = 0, Color = top, BottomColor = bottom } };
    }

    /// <summary>Darkens the scene behind a page.</summary>
    /// <param name="blocksClicks">Whether the overlay blocks clicks on anything behind it.</param>
    public static Node BuildDarkOverlay(float opacity, bool blocksClicks = false)
    {
        var background = new RoundedPanel { Radius = 0, Color = ((Color)0x0A101C).Fade(opacity), BlocksPointer = blocksClicks };
        var overlay = Layout.CreateStretchedNode("Veil", background);
        overlay.Area.Stretch(Margin);
        return overlay;
    }
}
