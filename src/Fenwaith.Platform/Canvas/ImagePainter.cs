namespace Fenwaith.Platform;

/// <summary>Draws images: as a whole, in part, or with a border of fixed width.</summary>
internal sealed class ImagePainter(WidgetSurface surface, GpuCache gpuCache)
{
    /// <summary>A position along an axis of an image, and of its texture. Both range from 0 to 1.</summary>
    private readonly record struct Stop(float Position, float TextureCoordinate);

    public void Draw(Image image)
    {
        if (image.FillFraction <= 0 || image.Color.A <= 0) return;
        var color = WidgetSurface.PackColor(image.Color);
        var corners = surface.GetCorners(image.Node);
        var picture = image.Picture;
        if (picture != null && image.FillsRadially && image.FillFraction < 1)
            DrawRadially(picture, corners, image.FillFraction, color);
        else if (picture != null && image.BorderPixels > 0)
            DrawNineSlice(
                picture, corners, borderWidth: image.BorderPixels * surface.GetScale(image.Node),
                image.BorderPixels, color);
        else
            DrawLeftPart(picture, corners, image.FillFraction, color);
    }

    public void Draw(ViewportImage image)
    {
        if (image.Color.A <= 0) return;
        var bottomLeft = surface.GetMarkerPosition(image.Node, image.PixelOffset);
        var right = new Vector2(image.Size.X, 0) * surface.Viewport.Zoom;
        var up = new Vector2(0, -image.Size.Y) * surface.Viewport.Zoom; // y points down in the window
        Corners corners = new(bottomLeft + up, bottomLeft, bottomLeft + right, bottomLeft + right + up);
        DrawLeftPart(image.Picture, corners, visibleFraction: 1, WidgetSurface.PackColor(image.Color));
    }

    /// <summary>Draws an image up to a fraction of its width, or a plain area if there is no picture.</summary>
    private void DrawLeftPart(Picture? picture, in Corners corners, float visibleFraction, uint color)
    {
        var bottomRight = Vector2.Lerp(corners.BottomLeft, corners.BottomRight, visibleFraction);
        var topRight = Vector2.Lerp(corners.TopLeft, corners.TopRight, visibleFraction);
        if (picture == null)
        {
            surface.AddPlainQuad(new Corners(corners.TopLeft, corners.BottomLeft, bottomRight, topRight), color);
            return;
        }
        surface.Quads.UseTexture(gpuCache.Get(picture));
        surface.Quads.Add(
            new(corners.TopLeft, default, color), new(corners.BottomLeft, new(0, 1), color),
            new(bottomRight, new(visibleFraction, 1), color), new(topRight, new(visibleFraction, 0), color));
    }

    /// <summary>Stretches the centre of an image, but not its borders (nine-slice scaling).</summary>
    private void DrawNineSlice(Picture picture, Corners corners, float borderWidth, int borderPixels, uint color)
    {
        surface.Quads.UseTexture(gpuCache.Get(picture));
        var borderX = MathF.Min(borderWidth / corners.WidthVector.Length(), 0.5f);
        var borderY = MathF.Min(borderWidth / corners.HeightVector.Length(), 0.5f);
        var textureBorderX = (float)borderPixels / picture.Width;
        var textureBorderY = (float)borderPixels / picture.Height;
        ReadOnlySpan<Stop> columns =
            [new(0, 0), new(borderX, textureBorderX), new(1 - borderX, 1 - textureBorderX), new(1, 1)];
        ReadOnlySpan<Stop> rows =
            [new(0, 0), new(borderY, textureBorderY), new(1 - borderY, 1 - textureBorderY), new(1, 1)];

        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                surface.Quads.Add(
                    GetVertex(columns[x], rows[y]), GetVertex(columns[x], rows[y + 1]),
                    GetVertex(columns[x + 1], rows[y + 1]), GetVertex(columns[x + 1], rows[y]));

        QuadVertex GetVertex(Stop x, Stop y) =>
            new(corners.GetPoint(x.Position, y.Position), new(x.TextureCoordinate, y.TextureCoordinate), color);
    }

    /// <summary>Draws the part of an image that a clock's hand would sweep, beginning at the top.</summary>
    private void DrawRadially(Picture picture, Corners corners, float fraction, uint color)
    {
        const int steps = 32; // in a full turn; a multiple of 8, so that the corners are hit
        surface.Quads.UseTexture(gpuCache.Get(picture));
        var centre = GetVertex(new(0.5f));
        for (var i = 0; i < fraction * steps; i++)
        {
            var start = GetVertex(GetRimPoint((float)i / steps));
            var end = GetVertex(GetRimPoint(MathF.Min((i + 1f) / steps, fraction)));
            surface.Quads.Add(centre, start, end, centre); // a triangle
        }

        QuadVertex GetVertex(Vector2 point) => new(corners.GetPoint(point.X, point.Y), point, color);
    }

    /// <summary>Returns the point where a line from the centre of a unit square crosses its rim.</summary>
    /// <param name="turnFraction">Direction of the line, clockwise from the top; 1 is a full turn.</param>
    private static Vector2 GetRimPoint(float turnFraction)
    {
        var (sin, cos) = MathF.SinCos(turnFraction * MathF.Tau);
        var maxComponent = MathF.Max(MathF.Abs(sin), MathF.Abs(cos)); // 1/2 on the rim, where the point belongs
        return new Vector2(0.5f) + new Vector2(sin, -cos) / (2 * maxComponent);
    }
}
