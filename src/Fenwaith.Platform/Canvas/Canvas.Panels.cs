using Fenwaith.Engine;

namespace Fenwaith.Platform;

internal sealed partial class Canvas
{
    /// <summary>Whether a panel covers the whole screen, so that nothing behind it is visible.</summary>
    public static bool CoversScreen(RoundedPanel panel)
    {
        var isOpaque = panel is { Radius: 0, FillFraction: >= 1, Color.A: >= 1, BottomColor: null or { A: >= 1 } };
        if (!isOpaque || !IsUpright(panel.Node) || panel.Node.Area.Corner(0) is not { X: <= 0, Y: <= 0 }) return false;
        var upperRight = panel.Node.Area.Corner(2);
        return upperRight.X >= Screen.Width && upperRight.Y >= Screen.Height;
    }

    private void Draw(RoundedPanel panel)
    {
        if (panel.FillFraction <= 0) return;
        var scale = GetScale(panel.Node);
        var (topLeft, bottomRight) = GetBox(panel.Node);
        if (!IsUpright(panel.Node))
        {
            var color = PackColor(panel.Color);
            var (a, b, c, d) = GetCorners(panel.Node);
            AddPlainQuad(a, color, b, color, c, color, d, color);
            return;
        }
        var radius = panel.Radius * scale;
        if (panel.FillFraction < 1) // a partly filled panel is never narrower than its two round ends
            bottomRight.X =
                topLeft.X + MathF.Max((bottomRight.X - topLeft.X) * panel.FillFraction, MathF.Min(2 * radius, bottomRight.X - topLeft.X));
        if (panel.ShadowBlur > 0 && !IsLowQuality)
        {
            var shadowOffset = new Vector2(0, panel.ShadowOffset * scale);
            var shadowColor = Color.Black.Fade(panel.ShadowOpacity * panel.Color.A);
            var blur = panel.ShadowBlur * scale;
            DrawRoundedBox(
                topLeft + shadowOffset, bottomRight + shadowOffset, MathF.Max(radius, blur), lineWidth: 0, blur, shadowColor, shadowColor);
        }
        if (panel.Color.A > 0 || panel.BottomColor is { A: > 0 })
            DrawRoundedBox(topLeft, bottomRight, radius, lineWidth: 0, blur: 0, panel.Color, panel.BottomColor ?? panel.Color);
        if (panel.BorderColor.A > 0)
        {
            var bottomBorderColor = panel.BorderBottomColor.A > 0 ? panel.BorderBottomColor : panel.BorderColor;
            DrawRoundedBox(
                topLeft, bottomRight, radius, MathF.Max(1, panel.BorderWidth * scale), blur: 0, panel.BorderColor, bottomBorderColor);
        }
    }

    /// <summary>
    /// Draws a rounded rectangle with a vertical gradient, made of four corners from the atlas and plain parts in between. Everything is
    /// aligned to whole pixels to avoid gaps.
    /// </summary>
    private void DrawRoundedBox(
        Vector2 topLeft, Vector2 bottomRight, float radius, float lineWidth, float blur, Color topColor, Color bottomColor)
    {
        var (x0, y0, x1, y1) = (MathF.Round(topLeft.X), MathF.Round(topLeft.Y), MathF.Round(bottomRight.X), MathF.Round(bottomRight.Y));
        if (x1 <= x0 || y1 <= y0) return;
        var wholeRadius = (int)MathF.Min(MathF.Round(radius), MathF.Floor(MathF.Min(x1 - x0, y1 - y0) / 2));
        var maskArea = _atlas.GetCorner(wholeRadius, (int)MathF.Round(lineWidth * 10), (int)MathF.Round(blur));
        _quads.Use(_atlas.Texture);
        // The mask of a round corner is a quarter of a circle, from its centre outwards.
        var (left, right, upper, lower, cornerSize) =
            (x0 + wholeRadius, x1 - wholeRadius, y0 + wholeRadius, y1 - wholeRadius, maskArea.Width);
        VerticalGradient gradient = new(y0, y1, topColor, bottomColor);
        var (maskInner, maskOuter) =
            (new Vector2(maskArea.X, maskArea.Y), new Vector2(maskArea.X + maskArea.Width, maskArea.Y + maskArea.Height));
        var sidePoint = maskInner + new Vector2(0.5f); // straight sides stretch the edge of the corner's mask

        AddGradientPart(left - cornerSize, upper - cornerSize, left, upper, maskOuter.X, maskOuter.Y, maskInner.X, maskInner.Y, gradient);
        AddGradientPart(right, upper - cornerSize, right + cornerSize, upper, maskInner.X, maskOuter.Y, maskOuter.X, maskInner.Y, gradient);
        AddGradientPart(left - cornerSize, lower, left, lower + cornerSize, maskOuter.X, maskInner.Y, maskInner.X, maskOuter.Y, gradient);
        AddGradientPart(right, lower, right + cornerSize, lower + cornerSize, maskInner.X, maskInner.Y, maskOuter.X, maskOuter.Y, gradient);
        AddGradientPart(left, upper - cornerSize, right, upper, sidePoint.X, maskOuter.Y, sidePoint.X, maskInner.Y, gradient);
        AddGradientPart(left, lower, right, lower + cornerSize, sidePoint.X, maskInner.Y, sidePoint.X, maskOuter.Y, gradient);
        AddGradientPart(left - cornerSize, upper, left, lower, maskOuter.X, sidePoint.Y, maskInner.X, sidePoint.Y, gradient);
        AddGradientPart(right, upper, right + cornerSize, lower, maskInner.X, sidePoint.Y, maskOuter.X, sidePoint.Y, gradient);
        if (lineWidth > 0) return;
        var (upperColor, lowerColor) = (gradient.GetColor(upper), gradient.GetColor(lower));
        AddPlainQuad(
            new(left, upper), upperColor, new(left, lower), lowerColor,
            new(right, lower), lowerColor, new(right, upper), upperColor);
    }

    private readonly record struct VerticalGradient(float TopY, float BottomY, Color TopColor, Color BottomColor)
    {
        public uint GetColor(float y) => PackColor(TopColor.Mix(BottomColor, Math.Clamp((y - TopY) / (BottomY - TopY), 0, 1)));
    }

    private void AddGradientPart(
        float x0, float y0, float x1, float y1,
        float maskLeft, float maskTop, float maskRight, float maskBottom, in VerticalGradient gradient)
    {
        if (x1 <= x0 || y1 <= y0) return;
        var (topColor, bottomColor) = (gradient.GetColor(y0), gradient.GetColor(y1));
        _quads.Add(
            new(x0, y0), _atlas.ToTextureCoordinates(maskLeft, maskTop), topColor,
            new(x0, y1), _atlas.ToTextureCoordinates(maskLeft, maskBottom), bottomColor,
            new(x1, y1), _atlas.ToTextureCoordinates(maskRight, maskBottom), bottomColor,
            new(x1, y0), _atlas.ToTextureCoordinates(maskRight, maskTop), topColor);
    }
}
