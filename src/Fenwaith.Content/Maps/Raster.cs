namespace Fenwaith.Content;

internal static class Raster
{
    /// <summary>Calls a function with the index of each pixel inside a triangle. The image is square.</summary>
    public static void Fill(Vector2 a, Vector2 b, Vector2 c, int size, Action<int> hit)
    {
        var area = Geometry2D.Cross(b - a, c - a);
        if (MathF.Abs(area) < 0.02f) return;
        var (low, high) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (var y = (int)MathF.Max(low.Y, 0); y <= (int)MathF.Min(high.Y + 1, size - 1); y++)
            for (var x = (int)MathF.Max(low.X, 0); x <= (int)MathF.Min(high.X + 1, size - 1); x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f);
                if (IsInside(a, b, at) && IsInside(b, c, at) && IsInside(c, a, at)) hit(y * size + x);
            }

        bool IsInside(Vector2 from, Vector2 to, Vector2 at) => Geometry2D.Cross(to - from, at - from) * area >= 0;
    }
}
