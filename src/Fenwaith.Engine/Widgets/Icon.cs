namespace Fenwaith.Engine;

/// <summary>A line or a filled convex shape of a sketch, on a grid of 24 by 24 with y down.</summary>
/// <param name="Width">Line width; 0 fills the shape.</param>
/// <param name="Light">Makes the colour lighter (above 0) or darker (below 0), for the few sketches with shading.</param>
public sealed record IconPart(ImmutableArray<Vector2> Points, float Width, bool IsClosed = true, float Light = 0);

/// <summary>An icon made of lines and simple shapes in one colour.</summary>
public sealed class VectorIcon(params ImmutableArray<IconPart> parts)
{
    public const float Grid = 24;

    public ImmutableArray<IconPart> Parts { get; } = parts;
}

/// <summary>Shows a sketch in its area.</summary>
public sealed class Icon : Widget
{
    public VectorIcon? Shape { get; set; }
}
