namespace Fenwaith.Engine;

/// <summary>Part of an icon: a line or a filled convex shape. Coordinates run from 0 to 24, with y pointing down.</summary>
/// <param name="Width">Line width; 0 fills the shape.</param>
/// <param name="Brightness">Lightens (above 0) or darkens (below 0) the colour, for the few icons with shading.</param>
public sealed record IconPart(ImmutableArray<Vector2> Points, float Width, bool IsClosed = true, float Brightness = 0);

/// <summary>An icon made of lines and simple shapes in one colour.</summary>
public sealed class VectorIcon(params ImmutableArray<IconPart> parts)
{
    public const float GridSize = 24;

    public ImmutableArray<IconPart> Parts { get; } = parts;
}

/// <summary>Draws an icon in its area.</summary>
public sealed class Icon : Widget
{
    public VectorIcon? Shape { get; set; }
}
