using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws icons, parts of rings and parts of discs.</summary>
internal sealed class ShapePainter(WidgetSurface surface)
{
    private readonly Outline _outline = new();

    public void Draw(Icon icon)
    {
        if (icon.Shape is not { } vectorIcon) return;
        var (size, color) = (GetSquareSize(icon.Node), icon.Color);
        foreach (var part in vectorIcon.Parts)
        {
            var partColor = color.Mix((part.Brightness > 0 ? Color.White : Color.Black) with { A = color.A }, MathF.Abs(part.Brightness));
            Draw(
                new VectorShape(part, part.Width * size / VectorIcon.GridSize, ArcStart: 0, ArcEnd: 0, size, SubpixelOffset: default),
                icon.Node, partColor);
        }
    }

    public void Draw(Arc arc)
    {
        if (arc.EndFraction <= arc.StartFraction) return;
        var (width, end) = (arc.Width * surface.GetScale(arc.Node), MathF.Min(arc.EndFraction, arc.StartFraction + 1));
        Draw(
            new VectorShape(Part: null, width, arc.StartFraction, end, GetSquareSize(arc.Node), SubpixelOffset: default),
            arc.Node, arc.Color);
    }

    public void Draw(CircleSector sector)
    {
        const int steps = 16;
        var size = GetSquareSize(sector.Node);
        var transform = GetTransform(sector.Node, size);
        var openingAngle = float.DegreesToRadians(sector.AngleDegrees);
        Span<Vector2> points = stackalloc Vector2[steps + 2];
        points[0] = Vector2.Transform(new(size / 2), transform);
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(((float)i / steps - 0.5f) * openingAngle);
            points[i + 1] = Vector2.Transform(new Vector2(1 + sin, 1 - cos) * (size / 2), transform);
        }
        var window = new ShapeTarget(surface);
        _outline.SetPoints(points, isClosed: true);
        if (sector.Color.A > 0) _outline.Fill(window, sector.Color);
        if (sector.BorderColor.A <= 0) return;
        var width = MathF.Max(1, sector.BorderWidth * surface.GetScale(sector.Node));
        // A dark outline keeps the border visible on snow.
        var outlineColor = TextPainter.OutlineColor.Fade(sector.BorderColor.A * 0.5f);
        _outline.Stroke(window, width + 2 * MathF.Max(1, surface.Viewport.Zoom), outlineColor);
        _outline.Stroke(window, width, sector.BorderColor);
    }

    /// <summary>Returns the side of the largest square that fits into a widget, in window pixels.</summary>
    private float GetSquareSize(Node node) => MathF.Min(node.Area.Size.X, node.Area.Size.Y) * surface.GetScale(node);

    /// <summary>Returns the transformation from a widget's largest square to window pixels.</summary>
    private Matrix3x2 GetTransform(Node node, float size)
    {
        var (upperLeft, lowerLeft, lowerRight) =
            (surface.ToWindow(node.Area.TopLeft), surface.ToWindow(node.Area.BottomLeft), surface.ToWindow(node.Area.BottomRight));
        var down = upperLeft == lowerLeft ? Vector2.UnitY : Vector2.Normalize(lowerLeft - upperLeft);
        var corner = (upperLeft + lowerRight) / 2 - (down + new Vector2(down.Y, -down.X)) * size / 2;
        return new(down.Y, -down.X, down.X, down.Y, corner.X, corner.Y);
    }

    /// <summary>
    /// Draws a shape. If it doesn't move, it is rendered only once and then drawn as an image, because it has hundreds of vertices.
    /// </summary>
    private void Draw(VectorShape shape, Node node, Color color)
    {
        if (color.A <= 0) return;
        var transform = GetTransform(node, shape.Side);
        if (WidgetSurface.IsUpright(node))
        {
            var corner = new Vector2(MathF.Floor(transform.M31), MathF.Floor(transform.M32));
            shape = shape with { SubpixelOffset = transform.Translation - corner };
            var cachedSprite = surface.Atlas.FindShape(shape) ?? (surface.Atlas.RecordShape(shape) ? CacheShape(shape) : null);
            if (cachedSprite is { } sprite)
            {
                surface.AddSprite(sprite, corner + sprite.Offset, WidgetSurface.PackColor(color));
                return;
            }
        }
        DrawTo(new(surface), shape, transform, color);
    }

    private Sprite CacheShape(in VectorShape shape)
    {
        var mask = new Mask(shape);
        DrawTo(new(surface, mask), shape, Matrix3x2.CreateTranslation(shape.SubpixelOffset), Color.White);
        return surface.Atlas.Add(shape, mask);
    }

    private void DrawTo(in ShapeTarget target, in VectorShape shape, in Matrix3x2 transform, Color color)
    {
        if (shape.Part is not { } part)
        {
            _outline.SetRing(shape, transform);
            _outline.Stroke(target, shape.Width, color);
            return;
        }
        Span<Vector2> points = stackalloc Vector2[part.Points.Length];
        var scale = shape.Side / VectorIcon.GridSize;
        for (var i = 0; i < points.Length; i++) points[i] = Vector2.Transform(part.Points[i] * scale, transform);
        var isFilled = part.Width == 0;
        _outline.SetPoints(points, isClosed: part.IsClosed || isFilled);
        if (isFilled) _outline.Fill(target, color);
        else _outline.Stroke(target, shape.Width, color);
    }
}
