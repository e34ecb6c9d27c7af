namespace Fenwaith.Platform;

internal sealed class PanelPainter(WidgetSurface surface, RoundedBoxPainter boxes)
{
    /// <summary>Whether a panel covers the whole screen, so that nothing behind it is visible.</summary>
    public static bool CoversScreen(RoundedPanel panel)
    {
        var isOpaque = panel.Color.A >= 1 && (panel.BottomColor ?? panel.Color).A >= 1;
        var isFullRectangle = panel.Radius == 0 && panel.FillFraction >= 1;
        if (!isOpaque || !isFullRectangle || !WidgetSurface.IsUpright(panel.Node)) return false;
        var (min, max) = (panel.Node.Area.BottomLeft, panel.Node.Area.TopRight);
        return min.X <= 0 && min.Y <= 0 && max.X >= Screen.Width && max.Y >= Screen.Height;
    }

    public void Draw(RoundedPanel panel, bool hasShadow)
    {
        if (panel.FillFraction <= 0) return;
        if (!WidgetSurface.IsUpright(panel.Node)) // a turned panel has neither round corners nor a border
        {
            surface.AddPlainQuad(surface.GetCorners(panel.Node), WidgetSurface.PackColor(panel.Color));
            return;
        }
        var scale = surface.GetScale(panel.Node);
        var (topLeft, bottomRight) = surface.GetBox(panel.Node);
        var radius = panel.Radius * scale;
        if (panel.FillFraction < 1) // a partly filled panel is never narrower than its two round ends
        {
            var width = bottomRight.X - topLeft.X;
            bottomRight.X = topLeft.X + MathF.Max(width * panel.FillFraction, MathF.Min(2 * radius, width));
        }
        if (hasShadow && panel.ShadowBlur > 0) DrawShadow(panel, topLeft, bottomRight, radius, scale);
        if (panel.Color.A > 0 || panel.BottomColor is { A: > 0 })
            boxes.Draw(new(topLeft, bottomRight, radius, panel.Color, panel.BottomColor ?? panel.Color));
        if (panel.BorderColor.A > 0)
        {
            var bottomBorderColor = panel.BorderBottomColor.A > 0 ? panel.BorderBottomColor : panel.BorderColor;
            boxes.Draw(new(topLeft, bottomRight, radius, panel.BorderColor, bottomBorderColor)
            {
                LineWidth = MathF.Max(1, panel.BorderWidth * scale),
            });
        }
    }

    private void DrawShadow(RoundedPanel panel, Vector2 topLeft, Vector2 bottomRight, float radius, float scale)
    {
        var offset = new Vector2(0, panel.ShadowOffset * scale);
        var color = Color.Black.Fade(panel.ShadowOpacity * panel.Color.A);
        var blur = panel.ShadowBlur * scale;
        boxes.Draw(new(topLeft + offset, bottomRight + offset, MathF.Max(radius, blur), color, color) { Blur = blur });
    }
}
