using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws images. Those without a picture are plain rectangles.</summary>
internal sealed class ImagePainter(WidgetSurface surface, GpuCache gpuCache)
{
    /// <summary>A position along an axis of an image, and of its texture. Both range from 0 to 1.</summary>
    private readonly record struct Stop(float Position, float TextureCoordinate);

    public void Draw(Image image)
    {
        if (image.FillFraction <= 0 || image.Color.A <= 0) return;
        var color = WidgetSurface.PackColor(image.Color);
        var (a, b, c, d) = surface.GetCorners(image.Node);
        if (image.Picture is { } picture && image.FillsRadially && image.FillFraction < 1)
            DrawRadially(picture, a, b, d, image.FillFraction, color);
        else if (image is { Picture: { } framedPicture, BorderPixels: > 0 })
            DrawNineSlice(framedPicture, a, b, d, image.BorderPixels, surface.GetScale(image.Node), color);
        else
        {
            var (lowerRight, upperRight) = (Vector2.Lerp(b, c, image.FillFraction), Vector2.Lerp(a, d, image.FillFraction));
            Draw(image.Picture, a, b, lowerRight, upperRight, image.FillFraction, color);
        }
    }

    public void Draw(ViewportImage image)
    {
        if (image.Color.A <= 0) return;
        var lowerLeft = surface.ViewportToWindow(image.Node, image.PixelOffset);
        var right = new Vector2(image.Size.X, 0) * surface.Viewport.Zoom;
        var up = new Vector2(0, -image.Size.Y) * surface.Viewport.Zoom;
        var color = WidgetSurface.PackColor(image.Color);
        Draw(image.Picture, lowerLeft + up, lowerLeft, lowerLeft + right, lowerLeft + right + up, textureWidth: 1, color);
    }

    /// <param name="textureWidth">The fraction of the picture's width that is visible.</param>
    private void Draw(Picture? picture, Vector2 a, Vector2 b, Vector2 c, Vector2 d, float textureWidth, uint color)
    {
        if (picture == null)
        {
            surface.AddPlainQuad(a, color, b, color, c, color, d, color);
            return;
        }
        surface.Quads.Use(gpuCache.Get(picture));
        surface.Quads.Add(
            new(a, default, color), new(b, new(0, 1), color), new(c, new(textureWidth, 1), color), new(d, new(textureWidth, 0), color));
    }

    /// <summary>Draws an image whose borders keep their width while its centre is stretched (nine-slice scaling).</summary>
    private void DrawNineSlice(
        Picture picture, Vector2 upperLeft, Vector2 lowerLeft, Vector2 upperRight, int borderPixels, float scale, uint color)
    {
        surface.Quads.Use(gpuCache.Get(picture));
        var (widthVector, heightVector) = (upperRight - upperLeft, lowerLeft - upperLeft);
        var borderX = MathF.Min(borderPixels * scale / widthVector.Length(), 0.5f);
        var borderY = MathF.Min(borderPixels * scale / heightVector.Length(), 0.5f);
        var (textureBorderX, textureBorderY) = ((float)borderPixels / picture.Width, (float)borderPixels / picture.Height);
        ReadOnlySpan<Stop> columns = [new(0, 0), new(borderX, textureBorderX), new(1 - borderX, 1 - textureBorderX), new(1, 1)];
        ReadOnlySpan<Stop> rows = [new(0, 0), new(borderY, textureBorderY), new(1 - borderY, 1 - textureBorderY), new(1, 1)];
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                surface.Quads.Add(
                    GetVertex(columns[x], rows[y]), GetVertex(columns[x], rows[y + 1]),
                    GetVertex(columns[x + 1], rows[y + 1]), GetVertex(columns[x + 1], rows[y]));

        QuadVertex GetVertex(Stop x, Stop y) => new(
            upperLeft + widthVector * x.Position + heightVector * y.Position, new(x.TextureCoordinate, y.TextureCoordinate), color);
    }

    /// <summary>Draws part of an image, clockwise from the top, like a cooldown indicator.</summary>
    private void DrawRadially(Picture picture, Vector2 upperLeft, Vector2 lowerLeft, Vector2 upperRight, float fraction, uint color)
    {
        const int steps = 32;
        surface.Quads.Use(gpuCache.Get(picture));
        var (widthVector, heightVector) = (upperRight - upperLeft, lowerLeft - upperLeft);
        var centre = GetVertex(new(0.5f));
        for (var i = 0; i < fraction * steps; i++)
        {
            var start = GetVertex(GetRimPoint((float)i / steps));
            var end = GetVertex(GetRimPoint(MathF.Min((i + 1f) / steps, fraction)));
            surface.Quads.Add(centre, start, end, centre);
        }

        QuadVertex GetVertex(Vector2 relativePoint) =>
            new(upperLeft + widthVector * relativePoint.X + heightVector * relativePoint.Y, relativePoint, color);

        static Vector2 GetRimPoint(float turnFraction)
        {
            var (sin, cos) = MathF.SinCos(turnFraction * MathF.Tau);
            var maxComponent = MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
            return new Vector2(0.5f) + new Vector2(sin, -cos) / (2 * maxComponent);
        }
    }
}
