namespace Fenwaith.Platform;

/// <summary>Draws icons, parts of rings and sectors of circles.</summary>
/// <remarks>Icons and rings have many vertices, so those that are drawn again unchanged are stored as images.</remarks>
internal sealed class ShapePainter(WidgetSurface surface)
{
    private readonly Outline _sectorOutline = new();
    private readonly VectorShapePainter _vectorShapePainter = new();

    /// <summary>The shapes that have been drawn lately. Only those that are drawn again get an image.</summary>
    private readonly HashSet<VectorShape> _drawnShapes = [];

    public void Draw(Icon icon)
    {
        if (icon.Shape is not { } vectorIcon) return;
        var side = GetSquareSide(icon.Node);
        foreach (var part in vectorIcon.Parts)
        {
            // A part with negative brightness is darker than the icon.
            var shading = part.Brightness > 0 ? Color.White : Color.Black;
            var color = icon.Color.Mix(shading with { A = icon.Color.A }, MathF.Abs(part.Brightness));
            DrawShape(VectorShape.FromIcon(part, side), icon.Node, color);
        }
    }

    public void Draw(Arc arc)
    {
        if (arc.EndFraction <= arc.StartFraction) return;
        var endFraction = MathF.Min(arc.EndFraction, arc.StartFraction + 1);
        var lineWidth = arc.Width * surface.GetScale(arc.Node);
        var ring = VectorShape.Ring(arc.StartFraction, endFraction, lineWidth, GetSquareSide(arc.Node));
        DrawShape(ring, arc.Node, arc.Color);
    }

    public void Draw(CircleSector sector)
    {
        SetSectorOutline(sector);
        var window = new ShapeTarget(surface);
        if (sector.Color.A > 0) _sectorOutline.Fill(window, sector.Color);
        if (sector.BorderColor.A <= 0) return;
        var width = MathF.Max(1, sector.BorderWidth * surface.GetScale(sector.Node));
        // A dark outline keeps the border visible on snow.
        var darkEdgeWidth = MathF.Max(1, surface.Viewport.Zoom);
        var darkColor = TextPainter.OutlineColor.Fade(sector.BorderColor.A * 0.5f);
        _sectorOutline.Stroke(window, width + 2 * darkEdgeWidth, darkColor);
        _sectorOutline.Stroke(window, width, sector.BorderColor);
    }

    private void SetSectorOutline(CircleSector sector)
    {
        const int steps = 16;
        var side = GetSquareSide(sector.Node);
        var transform = GetTransform(sector.Node, side);
        var openingAngle = float.DegreesToRadians(sector.AngleDegrees);
        Span<Vector2> points = stackalloc Vector2[steps + 2];
        points[0] = Vector2.Transform(new(side / 2), transform); // the centre of the circle
        for (var i = 0; i <= steps; i++)
        {
            // The arc is centred on the top of the circle.
            var (sin, cos) = MathF.SinCos(((float)i / steps - 0.5f) * openingAngle);
            points[i + 1] = Vector2.Transform(new Vector2(1 + sin, 1 - cos) * (side / 2), transform);
        }
        _sectorOutline.SetPoints(points, isClosed: true);
    }

    private float GetSquareSide(Node node) => MathF.Min(node.Area.Size.X, node.Area.Size.Y) * surface.GetScale(node);

    /// <summary>Returns the transformation from the largest square in a widget to window pixels.</summary>
    private Matrix3x2 GetTransform(Node node, float side)
    {
        var corners = surface.GetCorners(node);
        var hasHeight = corners.HeightVector != default;
        var down = hasHeight ? Vector2.Normalize(corners.HeightVector) : Vector2.UnitY;
        var right = new Vector2(down.Y, -down.X);
        var centre = (corners.TopLeft + corners.BottomRight) / 2;
        var topLeft = centre - (down + right) * side / 2;
        return new(right.X, right.Y, down.X, down.Y, topLeft.X, topLeft.Y);
    }

    private void DrawShape(VectorShape shape, Node node, Color color)
    {
        if (color.A <= 0) return;
        var transform = GetTransform(node, shape.Side);
        if (WidgetSurface.IsUpright(node))
        {
            // Images are drawn at whole pixels, so the rest of the position becomes part of the shape.
            var corner = new Vector2(MathF.Floor(transform.Translation.X), MathF.Floor(transform.Translation.Y));
            shape = shape with { SubpixelOffset = transform.Translation - corner };
            if (FindOrCreateSprite(shape) is { } sprite)
            {
                surface.AddSprite(sprite, corner + sprite.Offset, WidgetSurface.PackColor(color));
                return;
            }
        }
        _vectorShapePainter.Draw(shape, new ShapeTarget(surface), transform, color);
    }

    /// <summary>Returns the image of a shape, or null when the shape is drawn for the first time.</summary>
    /// <remarks>Shapes that move or grow look different each time, so storing their images would be useless.</remarks>
    private Sprite? FindOrCreateSprite(in VectorShape shape)
    {
        const int maxShapes = 1000;
        if (surface.Atlas.FindShape(shape) is { } sprite) return sprite;
        if (_drawnShapes.Count > maxShapes) _drawnShapes.Clear();
        var isNew = _drawnShapes.Add(shape);
        if (isNew) return null;

        var mask = new Mask(shape);
        var transform = Matrix3x2.CreateTranslation(shape.SubpixelOffset);
        _vectorShapePainter.Draw(shape, new ShapeTarget(surface, mask), transform, Color.White);
        return surface.Atlas.AddShape(shape, mask);
    }
}
