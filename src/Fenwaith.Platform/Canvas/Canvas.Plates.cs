using Fenwaith.Engine;

namespace Fenwaith.Platform;

internal sealed partial class Canvas
{
    /// <summary>Whether a panel covers the whole screen, so that nothing behind it is visible.</summary>
    public static bool CoversScreen(RoundBox plate)
    {
        var isSolid = plate is { Radius: 0, Fill: >= 1, Color.A: >= 1, Bottom: null or { A: >= 1 } };
        if (!isSolid || !IsUpright(plate.Node) || plate.Node.Area.Corner(0) is not { X: <= 0, Y: <= 0 }) return false;
        var high = plate.Node.Area.Corner(2);
        return high.X >= Screen.Width && high.Y >= Screen.Height;
    }

    private void Draw(RoundBox plate)
    {
        if (plate.Fill <= 0) return;
        var scale = ScaleOf(plate.Node);
        var (from, to) = BoxOf(plate.Node);
        if (!IsUpright(plate.Node))
        {
            var color = Pack(plate.Color);
            var (a, b, c, d) = CornersOf(plate.Node);
            AddPlainQuad(a, color, b, color, c, color, d, color);
            return;
        }
        var radius = plate.Radius * scale;
        if (plate.Fill < 1) // a partly filled panel is never narrower than its two round ends
            to.X =
                from.X + MathF.Max((to.X - from.X) * plate.Fill, MathF.Min(2 * radius, to.X - from.X));
        if (plate.ShadowBlur > 0 && !IsLowQuality)
        {
            var drop = new Vector2(0, plate.ShadowOffset * scale);
            var shadow = Color.Black.Fade(plate.ShadowOpacity * plate.Color.A);
            var blur = plate.ShadowBlur * scale;
            DrawRoundBox(
                from + drop, to + drop, MathF.Max(radius, blur), ring: 0, blur, shadow, shadow);
        }
        if (plate.Color.A > 0 || plate.Bottom is { A: > 0 })
            DrawRoundBox(from, to, radius, ring: 0, blur: 0, plate.Color, plate.Bottom ?? plate.Color);
        if (plate.BorderColor.A > 0)
        {
            var lineBottom = plate.LineBottom.A > 0 ? plate.LineBottom : plate.BorderColor;
            DrawRoundBox(
                from, to, radius, MathF.Max(1, plate.LineWidth * scale), blur: 0, plate.BorderColor, lineBottom);
        }
    }

    /// <summary>
    /// Draws a rounded rectangle with a vertical gradient, made of four corners from the atlas and plain parts in between. Everything is
    /// aligned to whole pixels to avoid gaps.
    /// </summary>
    private void DrawRoundBox(
        Vector2 from, Vector2 to, float radius, float ring, float blur, Color top, Color bottom)
    {
        var (x0, y0, x1, y1) = (MathF.Round(from.X), MathF.Round(from.Y), MathF.Round(to.X), MathF.Round(to.Y));
        if (x1 <= x0 || y1 <= y0) return;
        var whole = (int)MathF.Min(MathF.Round(radius), MathF.Floor(MathF.Min(x1 - x0, y1 - y0) / 2));
        var mask = _atlas.Corner(whole, (int)MathF.Round(ring * 10), (int)MathF.Round(blur));
        _quads.Use(_atlas.Texture);
        // A corner's mask starts at the centre of its circle and reaches outwards.
        var (left, right, upper, lower, reach) =
            (x0 + whole, x1 - whole, y0 + whole, y1 - whole, mask.Width);
        VerticalGradient shades = new(y0, y1, top, bottom);
        var (inner, outer) =
            (new Vector2(mask.X, mask.Y), new Vector2(mask.X + mask.Width, mask.Y + mask.Height));
        var line = inner + new Vector2(0.5f); // the straight sides repeat the first row of the corner's mask

        AddPiece(left - reach, upper - reach, left, upper, outer.X, outer.Y, inner.X, inner.Y, shades);
        AddPiece(right, upper - reach, right + reach, upper, inner.X, outer.Y, outer.X, inner.Y, shades);
        AddPiece(left - reach, lower, left, lower + reach, outer.X, inner.Y, inner.X, outer.Y, shades);
        AddPiece(right, lower, right + reach, lower + reach, inner.X, inner.Y, outer.X, outer.Y, shades);
        AddPiece(left, upper - reach, right, upper, line.X, outer.Y, line.X, inner.Y, shades);
        AddPiece(left, lower, right, lower + reach, line.X, inner.Y, line.X, outer.Y, shades);
        AddPiece(left - reach, upper, left, lower, outer.X, line.Y, inner.X, line.Y, shades);
        AddPiece(right, upper, right + reach, lower, inner.X, line.Y, outer.X, line.Y, shades);
        if (ring > 0) return;
        var (shadeAbove, shadeBelow) = (shades.GetColor(upper), shades.GetColor(lower));
        AddPlainQuad(
            new(left, upper), shadeAbove, new(left, lower), shadeBelow,
            new(right, lower), shadeBelow, new(right, upper), shadeAbove);
    }

    private readonly record struct VerticalGradient(float TopY, float BottomY, Color TopColor, Color BottomColor)
    {
        public uint GetColor(float y) => Pack(TopColor.Mix(BottomColor, Math.Clamp((y - TopY) / (BottomY - TopY), 0, 1)));
    }

    private void AddPiece(
        float x0, float y0, float x1, float y1,
        float left, float upper, float right, float lower, in VerticalGradient shades)
    {
        if (x1 <= x0 || y1 <= y0) return;
        var (top, bottom) = (shades.GetColor(y0), shades.GetColor(y1));
        _quads.Add(
            new(x0, y0), _atlas.ToTextureCoordinates(left, upper), top,
            new(x0, y1), _atlas.ToTextureCoordinates(left, lower), bottom,
            new(x1, y1), _atlas.ToTextureCoordinates(right, lower), bottom,
            new(x1, y0), _atlas.ToTextureCoordinates(right, upper), top);
    }
}
