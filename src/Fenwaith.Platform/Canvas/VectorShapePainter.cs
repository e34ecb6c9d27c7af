/*
 * Turns a shape into an outline in the target's pixels, then fills or strokes it. Rings set the
 * outline directly, while icon parts first have their points scaled from the icon grid and
 * transformed.
 */
namespace Fenwaith.Platform;

/// <summary>Draws parts of icons and rings, each time with all of their vertices.</summary>
internal sealed class VectorShapePainter
{
    /// <summary>
    /// Shared by all calls, so each one must set its points before it fills or strokes.
    /// </summary>
    private readonly Outline _outline = new();

    public void Draw(in VectorShape shape, in ShapeTarget target, in Matrix3x2 transform, Color color)
    {
        if (shape.IconPart is { } iconPart)
        {
            DrawIconPart(iconPart, shape, target, transform, color);
            return;
        }
        _outline.SetRing(shape, transform);
        _outline.Stroke(target, shape.LineWidth, color);
    }

    private void DrawIconPart(
        IconPart part, in VectorShape shape, in ShapeTarget target, in Matrix3x2 transform, Color color)
    {
        Span<Vector2> points = stackalloc Vector2[part.Points.Length];
        var scale = shape.Side / VectorIcon.GridSize;
        for (var i = 0; i < points.Length; i++) points[i] = Vector2.Transform(part.Points[i] * scale, transform);
        // A width of 0 marks a filled part, whose outline is closed even if the part is not.
        var isFilled = part.Width == 0;
        _outline.SetPoints(points, isClosed: part.IsClosed || isFilled);
        if (isFilled) _outline.Fill(target, color);
        else _outline.Stroke(target, shape.LineWidth, color);
    }
}
