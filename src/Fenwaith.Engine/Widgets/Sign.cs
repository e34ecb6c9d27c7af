namespace Fenwaith.Engine;

/// <summary>One stroke or filled convex shape of a sketch, on a grid of 24 with y down.</summary>
/// <param name="Width">Of the line; 0 fills the shape.</param>
/// <param name="Light">Part of the way to white (above 0) or black (below), for the few sketches with shading.</param>
public sealed record SketchPart(ImmutableArray<Vector2> Points, float Width, bool IsClosed = true, float Light = 0);

/// <summary>A small drawing of lines and plain shapes in one colour.</summary>
public sealed class Sketch(params ImmutableArray<SketchPart> parts)
{
    public const float Grid = 24;

    public ImmutableArray<SketchPart> Parts { get; } = parts;
}

/// <summary>Shows a sketch in its area.</summary>
public sealed class Sign : Widget
{
    public Sketch? Sketch { get; set; }
}
