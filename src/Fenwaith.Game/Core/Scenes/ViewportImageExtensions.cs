namespace Fenwaith.Game;

/// <summary>Moves, resizes and fades images over the battle. Positions and sizes are in pixels.</summary>
public static class ViewportImageExtensions
{
    private const float InitialFadeOpacity = 0.5f;

    /// <summary>Centre of an image on the screen.</summary>
    public static Vector2 GetCentre(this ViewportImage image)
    {
        var position = image.Node.Position;
        var corner = new Vector2(position.X * Screen.Width, position.Y * Screen.Height) + image.PixelOffset;
        return corner + image.Size * 0.5f;
    }

    /// <summary>Resizes an image and moves its centre to a position relative to its node.</summary>
    public static void Place(this ViewportImage image, Vector2 centre, Vector2 size)
    {
        image.Size = size;
        image.PixelOffset = centre - size * 0.5f;
    }

    /// <summary>Shows an image that <see cref="FadeOut"/> then hides.</summary>
    public static void ShowForFading(this ViewportImage image)
    {
        image.IsEnabled = true;
        image.Color = image.Color with { A = InitialFadeOpacity };
    }

    /// <summary>Reduces an image's opacity, and hides the image once it is transparent. Call this in every frame.</summary>
    public static void FadeOut(this ViewportImage image, float opacityStep)
    {
        var opacity = image.Color.A - opacityStep;
        if (opacity <= 0) image.IsEnabled = false;
        else image.Color = image.Color with { A = opacity };
    }
}
