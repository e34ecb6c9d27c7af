namespace Fenwaith.Content;

internal static class TriangleRasterizer
{
    /// <summary>Calls a function with the index of each pixel inside a triangle. The image is square.</summary>
    public static void FillTriangle(Vector2 a, Vector2 b, Vector2 c, int size, Action<int> onPixel)
    {
        var area = Geometry2D.Cross(b - a, c - a);
        if (MathF.Abs(area) < 0.02f) return;
        var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (var y = (int)MathF.Max(min.Y, 0); y <= (int)MathF.Min(max.Y + 1, size - 1); y++)
            for (var x = (int)MathF.Max(min.X, 0); x <= (int)MathF.Min(max.X + 1, size - 1); x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                if (IsInside(a, b, point) && IsInside(b, c, point) && IsInside(c, a, point)) onPixel(y * size + x);
            }

        bool IsInside(Vector2 start, Vector2 end, Vector2 point) => Geometry2D.Cross(end - start, point - start) * area >= 0;
    }
}
