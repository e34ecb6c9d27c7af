namespace Fenwaith.Platform;

/// <summary>Offset, scale and opacity of everything that is drawn.</summary>
internal readonly record struct DrawState(Vector2 Offset, float Zoom, float Opacity)
{
    public static DrawState Initial => new(default, Zoom: 1, Opacity: 1);

    public Vector2 Transform(Vector2 position) => position * Zoom + Offset;

    /// <summary>Returns this state with an additional opacity, and a scale that doesn't move the centre.</summary>
    public DrawState Fade(Vector2 centre, float zoom, float opacity)
    {
        var offsetThatKeepsCentre = Transform(centre * (1 - zoom));
        return new(offsetThatKeepsCentre, Zoom * zoom, Opacity * opacity);
    }
}
