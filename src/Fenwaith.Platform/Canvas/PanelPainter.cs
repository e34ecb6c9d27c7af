using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws panels with round corners, and the soft discs of particles among the widgets.</summary>
internal sealed class PanelPainter(WidgetSurface surface)
{
    private readonly RoundedBoxPainter _boxes = new(surface);

    /// <summary>Whether a panel covers the whole screen, so that nothing behind it is visible.</summary>
    public static bool CoversScreen(RoundedPanel panel)
    {
        var isOpaque = panel is { Radius: 0, FillFraction: >= 1, Color.A: >= 1, BottomColor: null or { A: >= 1 } };
        if (!isOpaque || !WidgetSurface.IsUpright(panel.Node) || panel.Node.Area.BottomLeft is not { X: <= 0, Y: <= 0 }) return false;
        var upperRight = panel.Node.Area.TopRight;
        return upperRight.X >= Screen.Width && upperRight.Y >= Screen.Height;
    }

    public void Draw(RoundedPanel panel, bool hasShadow)
    {
        if (panel.FillFraction <= 0) return;
        if (!WidgetSurface.IsUpright(panel.Node))
        {
            var color = WidgetSurface.PackColor(panel.Color);
            var (a, b, c, d) = surface.GetCorners(panel.Node);
            surface.AddPlainQuad(a, color, b, color, c, color, d, color);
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
            _boxes.Draw(new(topLeft, bottomRight, radius, panel.Color, panel.BottomColor ?? panel.Color));
        if (panel.BorderColor.A > 0)
        {
            var bottomBorderColor = panel.BorderBottomColor.A > 0 ? panel.BorderBottomColor : panel.BorderColor;
            _boxes.Draw(new(topLeft, bottomRight, radius, panel.BorderColor, bottomBorderColor)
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
        _boxes.Draw(new(topLeft + offset, bottomRight + offset, MathF.Max(radius, blur), color, color) { Blur = blur });
    }

    /// <summary>Draws the particles of an emitter that belongs to a screen layer.</summary>
    public void Draw(Emitter emitter)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var position = surface.ToWindow(new(particle.Position.X, particle.Position.Y));
            var radius = emitter.GetRadius(particle) * surface.Viewport.Zoom;
            var color = emitter.GetColor(particle);
            if (radius < 1) continue;
            var corner = new Vector2(radius);
            _boxes.Draw(new(position - corner, position + corner, radius, color, color) { Blur = radius / 2 });
        }
    }
}
