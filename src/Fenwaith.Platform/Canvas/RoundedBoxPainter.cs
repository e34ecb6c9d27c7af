namespace Fenwaith.Platform;

/// <summary>A rectangle with round corners and a vertical gradient. All lengths are in window pixels.</summary>
internal readonly record struct RoundedBox(Vector2 TopLeft, Vector2 BottomRight, float Radius, Color TopColor, Color BottomColor)
{
    /// <summary>Width of the line to draw around the rectangle, or 0 to fill it.</summary>
    public float LineWidth { get; init; }

    /// <summary>Distance over which the edges fade out.</summary>
    public float Blur { get; init; }
}

internal sealed class RoundedBoxPainter(WidgetSurface surface)
{
    private readonly record struct VerticalGradient(float TopY, float BottomY, Color TopColor, Color BottomColor)
    {
        public uint GetColor(float y) =>
            WidgetSurface.PackColor(TopColor.Mix(BottomColor, Math.Clamp((y - TopY) / (BottomY - TopY), 0, 1)));
    }

    /// <summary>A column or row of a box: its borders in window pixels, and the part of the corner's mask that covers it.</summary>
    private readonly record struct Strip(float Start, float End, float MaskStart, float MaskEnd);

    /// <summary>
    /// Draws a rounded rectangle with a vertical gradient, made of four corners from the atlas and plain parts in between. Everything is
    /// aligned to whole pixels to avoid gaps.
    /// </summary>
    public void Draw(in RoundedBox box)
    {
        var (x0, y0) = (MathF.Round(box.TopLeft.X), MathF.Round(box.TopLeft.Y));
        var (x1, y1) = (MathF.Round(box.BottomRight.X), MathF.Round(box.BottomRight.Y));
        if (x1 <= x0 || y1 <= y0) return;
        var wholeRadius = (int)MathF.Min(MathF.Round(box.Radius), MathF.Floor(MathF.Min(x1 - x0, y1 - y0) / 2));
        var mask = surface.Atlas.GetCorner(wholeRadius, (int)MathF.Round(box.LineWidth * 10), (int)MathF.Round(box.Blur));
        var gradient = new VerticalGradient(y0, y1, box.TopColor, box.BottomColor);
        Span<Strip> columns = stackalloc Strip[3], rows = stackalloc Strip[3];
        SetStrips(columns, x0 + wholeRadius, x1 - wholeRadius, mask.X, mask.Width);
        SetStrips(rows, y0 + wholeRadius, y1 - wholeRadius, mask.Y, mask.Height);
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                if (x != 1 || y != 1) AddPart(columns[x], rows[y], gradient);
        if (box.LineWidth > 0) return;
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
