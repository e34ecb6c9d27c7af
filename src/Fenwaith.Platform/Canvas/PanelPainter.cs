using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws panels with round corners, and the soft discs of particles among the widgets.</summary>
internal sealed class PanelPainter(WidgetSurface surface)
{
    private readonly record struct VerticalGradient(float TopY, float BottomY, Color TopColor, Color BottomColor)
    {
        public uint GetColor(float y) =>
            WidgetSurface.PackColor(TopColor.Mix(BottomColor, Math.Clamp((y - TopY) / (BottomY - TopY), 0, 1)));
    }

    /// <summary>A column or row of a box: its borders in window pixels, and the part of the corner's mask that covers it.</summary>
    private readonly record struct Strip(float Start, float End, float MaskStart, float MaskEnd);

    /// <summary>Whether a panel covers the whole screen, so that nothing behind it is visible.</summary>
    public static bool CoversScreen(RoundedPanel panel)
    {
        var isOpaque = panel is { Radius: 0, FillFraction: >= 1, Color.A: >= 1, BottomColor: null or { A: >= 1 } };
        if (!isOpaque || !WidgetSurface.IsUpright(panel.Node) || panel.Node.Area.Corner(0) is not { X: <= 0, Y: <= 0 }) return false;
        var upperRight = panel.Node.Area.Corner(2);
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
            DrawRoundedBox(topLeft, bottomRight, radius, lineWidth: 0, blur: 0, panel.Color, panel.BottomColor ?? panel.Color);
        if (panel.BorderColor.A > 0)
        {
            var bottomBorderColor = panel.BorderBottomColor.A > 0 ? panel.BorderBottomColor : panel.BorderColor;
            DrawRoundedBox(
                topLeft, bottomRight, radius, MathF.Max(1, panel.BorderWidth * scale), blur: 0, panel.BorderColor, bottomBorderColor);
        }
    }

    private void DrawShadow(RoundedPanel panel, Vector2 topLeft, Vector2 bottomRight, float radius, float scale)
    {
        var offset = new Vector2(0, panel.ShadowOffset * scale);
        var color = Color.Black.Fade(panel.ShadowOpacity * panel.Color.A);
        var blur = panel.ShadowBlur * scale;
        DrawRoundedBox(topLeft + offset, bottomRight + offset, MathF.Max(radius, blur), lineWidth: 0, blur, color, color);
    }

    /// <summary>Draws the particles of an emitter that belongs to a screen layer.</summary>
    public void Draw(Emitter emitter)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var position = surface.ToWindow(new(particle.Position.X, particle.Position.Y));
            var radius = particle.Size * (emitter.SizeCurve?.Evaluate(age) ?? 1) * surface.Viewport.Zoom;
            var color = emitter.GetColor(age);
            if (radius < 1) continue;
            DrawRoundedBox(
                position - new Vector2(radius), position + new Vector2(radius), radius, lineWidth: 0, blur: radius / 2, color, color);
        }
    }

    /// <summary>
    /// Draws a rounded rectangle with a vertical gradient, made of four corners from the atlas and plain parts in between. Everything is
    /// aligned to whole pixels to avoid gaps.
    /// </summary>
    /// <param name="lineWidth">Width of the line to draw around the rectangle, or 0 to fill it.</param>
    private void DrawRoundedBox(
        Vector2 topLeft, Vector2 bottomRight, float radius, float lineWidth, float blur, Color topColor, Color bottomColor)
    {
        var (x0, y0, x1, y1) = (MathF.Round(topLeft.X), MathF.Round(topLeft.Y), MathF.Round(bottomRight.X), MathF.Round(bottomRight.Y));
        if (x1 <= x0 || y1 <= y0) return;
        var wholeRadius = (int)MathF.Min(MathF.Round(radius), MathF.Floor(MathF.Min(x1 - x0, y1 - y0) / 2));
        var mask = surface.Atlas.GetCorner(wholeRadius, (int)MathF.Round(lineWidth * 10), (int)MathF.Round(blur));
        var gradient = new VerticalGradient(y0, y1, topColor, bottomColor);
        Span<Strip> columns = stackalloc Strip[3], rows = stackalloc Strip[3];
        SetStrips(columns, x0 + wholeRadius, x1 - wholeRadius, mask.X, mask.Width);
        SetStrips(rows, y0 + wholeRadius, y1 - wholeRadius, mask.Y, mask.Height);
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                if (x != 1 || y != 1) AddPart(columns[x], rows[y], gradient);
        if (lineWidth > 0) return;
        var (left, right, upper, lower) = (columns[1].Start, columns[1].End, rows[1].Start, rows[1].End);
        var (upperColor, lowerColor) = (gradient.GetColor(upper), gradient.GetColor(lower));
        surface.AddPlainQuad(
            new(left, upper), upperColor, new(left, lower), lowerColor,
            new(right, lower), lowerColor, new(right, upper), upperColor);
    }

    /// <summary>
    /// Divides one side of a box into two corners and the straight part between them. The mask of a corner is a quarter of a disc, from its
    /// centre outwards.
    /// </summary>
    private static void SetStrips(Span<Strip> strips, float innerStart, float innerEnd, float maskStart, float cornerSize)
    {
        var maskEnd = maskStart + cornerSize;
        var straightMask = maskStart + 0.5f; // straight sides stretch the edge of the corner's mask
        strips[0] = new(innerStart - cornerSize, innerStart, maskEnd, maskStart);
        strips[1] = new(innerStart, innerEnd, straightMask, straightMask);
        strips[2] = new(innerEnd, innerEnd + cornerSize, maskStart, maskEnd);
    }

    private void AddPart(in Strip column, in Strip row, in VerticalGradient gradient)
    {
        if (column.End <= column.Start || row.End <= row.Start) return;
        var texture = surface.Atlas.Texture;
        var (topColor, bottomColor) = (gradient.GetColor(row.Start), gradient.GetColor(row.End));
        surface.Quads.Use(texture.Id);
        surface.Quads.Add(
            new(new(column.Start, row.Start), texture.ToTextureCoordinates(column.MaskStart, row.MaskStart), topColor),
            new(new(column.Start, row.End), texture.ToTextureCoordinates(column.MaskStart, row.MaskEnd), bottomColor),
            new(new(column.End, row.End), texture.ToTextureCoordinates(column.MaskEnd, row.MaskEnd), bottomColor),
            new(new(column.End, row.Start), texture.ToTextureCoordinates(column.MaskEnd, row.MaskStart), topColor));
    }
}
