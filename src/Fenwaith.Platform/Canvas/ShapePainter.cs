namespace Fenwaith.Platform;

/// <summary>Draws icons, parts of rings and parts of discs.</summary>
internal sealed class ShapePainter(WidgetSurface surface)
{
    private readonly Outline _outline = new();

    /// <summary>The shapes that have been drawn lately. Only those that are drawn again get an image.</summary>
    private readonly HashSet<VectorShape> _drawnShapes = [];

    public void Draw(Icon icon)
    {
        if (icon.Shape is not { } vectorIcon) return;
        var size = GetSquareSize(icon.Node);
        foreach (var part in vectorIcon.Parts)
        {
            var shading = part.Brightness > 0 ? Color.White : Color.Black;
            var color = icon.Color.Mix(shading with { A = icon.Color.A }, MathF.Abs(part.Brightness));
            DrawShape(VectorShape.FromIcon(part, size), icon.Node, color);
        }
    }

    public void Draw(Arc arc)
    {
        if (arc.EndFraction <= arc.StartFraction) return;
        var endFraction = MathF.Min(arc.EndFraction, arc.StartFraction + 1);
        var lineWidth = arc.Width * surface.GetScale(arc.Node);
        DrawShape(VectorShape.Ring(arc.StartFraction, endFraction, lineWidth, GetSquareSize(arc.Node)), arc.Node, arc.Color);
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
            // The arc is centred on the top of the circle.
            var (sin, cos) = MathF.SinCos(((float)i / steps - 0.5f) * openingAngle);
            points[i + 1] = Vector2.Transform(new Vector2(1 + sin, 1 - cos) * (size / 2), transform);
        }
        var target = new ShapeTarget(surface);
        _outline.SetPoints(points, isClosed: true);
        if (sector.Color.A > 0) _outline.Fill(target, sector.Color);
        if (sector.BorderColor.A <= 0) return;
        var width = MathF.Max(1, sector.BorderWidth * surface.GetScale(sector.Node));
        // A dark outline keeps the border visible on snow.
        var outlineColor = TextPainter.OutlineColor.Fade(sector.BorderColor.A * 0.5f);
        _outline.Stroke(target, width + 2 * MathF.Max(1, surface.Viewport.Zoom), outlineColor);
        _outline.Stroke(target, width, sector.BorderColor);
    }

    /// <summary>Returns the side of the largest square that fits into a widget, in target pixels.</summary>
    private float GetSquareSize(Node node) => MathF.Min(node.Area.Size.X, node.Area.Size.Y) * surface.GetScale(node);

    /// <summary>Returns the transformation from a widget's largest square to target pixels.</summary>
    private Matrix3x2 GetTransform(Node node, float size)
    {
        var corners = surface.GetCorners(node);
        var down = corners.HeightVector == default ? Vector2.UnitY : Vector2.Normalize(corners.HeightVector);
        var right = new Vector2(down.Y, -down.X);
        var corner = (corners.TopLeft + corners.BottomRight) / 2 - (down + right) * size / 2;
        return new(right.X, right.Y, down.X, down.Y, corner.X, corner.Y);
    }

    /// <summary>Draws a shape as an image if there is one, because it has hundreds of vertices.</summary>
    private void DrawShape(VectorShape shape, Node node, Color color)
    {
        if (color.A <= 0) return;
        var transform = GetTransform(node, shape.Side);
        if (WidgetSurface.IsUpright(node))
        {
            var corner = new Vector2(MathF.Floor(transform.M31), MathF.Floor(transform.M32));
            shape = shape with { SubpixelOffset = transform.Translation - corner };
            if (FindOrCreateSprite(shape) is { } sprite)
            {
                surface.AddSprite(sprite, corner + sprite.Offset, WidgetSurface.PackColor(color));
                return;
            }
        }
        DrawOutline(shape, new(surface), transform, color);
    }

    /// <summary>Returns a shape's image from the second time on. Shapes that move or grow never need the same image twice.</summary>
    private Sprite? FindOrCreateSprite(in VectorShape shape)
    {
        const int maxShapes = 1000;
        if (surface.Atlas.FindShape(shape) is { } sprite) return sprite;
        if (_drawnShapes.Count > maxShapes) _drawnShapes.Clear();
        var isNew = _drawnShapes.Add(shape);
        if (isNew) return null;
        var mask = new Mask(shape);
        DrawOutline(shape, new(surface, mask), Matrix3x2.CreateTranslation(shape.SubpixelOffset), Color.White);
        return surface.Atlas.AddShape(shape, mask);
    }

    private void DrawOutline(in VectorShape shape, in ShapeTarget target, in Matrix3x2 transform, Color color)
    {
        if (shape.IconPart is not { } part)
        {
            _outline.SetRing(shape, transform);
            _outline.Stroke(target, shape.LineWidth, color);
            return;
        }
        Span<Vector2> points = stackalloc Vector2[part.Points.Length];
        var scale = shape.Side / VectorIcon.GridSize;
        for (var i = 0; i < points.Length; i++) points[i] = Vector2.Transform(part.Points[i] * scale, transform);
        var isFilled = part.Width == 0;
        _outline.SetPoints(points, isClosed: part.IsClosed || isFilled);
        if (isFilled) _outline.Fill(target, color);
        else _outline.Stroke(target, shape.LineWidth, color);
    }
}
