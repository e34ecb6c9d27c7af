namespace Fenwaith.Platform;

/// <summary>A rectangle with round corners and a vertical gradient. All lengths are in window pixels.</summary>
internal readonly record struct RoundedBox(
    Vector2 TopLeft, Vector2 BottomRight, float Radius, Color TopColor, Color BottomColor)
{
    public float LineWidth { get; init; } // width of the line to draw around the rectangle, or 0 to fill it
    public float Blur { get; init; } // distance over which the edges fade out
}

/// <summary>Draws rounded rectangles as nine parts. All corners use the same mask, mirrored.</summary>
internal sealed class RoundedBoxPainter(WidgetSurface surface)
{
    private readonly record struct VerticalGradient(float TopY, float BottomY, Color TopColor, Color BottomColor)
    {
        public uint GetColor(float y) =>
            WidgetSurface.PackColor(TopColor.Mix(BottomColor, Math.Clamp((y - TopY) / (BottomY - TopY), 0, 1)));
    }

    /// <summary>A column or row of a box in window pixels, and the part of the corner's mask for it.</summary>
    private readonly record struct Strip(float Start, float End, float MaskStart, float MaskEnd);

    public void Draw(in RoundedBox box)
    {
        var (left, top) = (MathF.Round(box.TopLeft.X), MathF.Round(box.TopLeft.Y));
        var (right, bottom) = (MathF.Round(box.BottomRight.X), MathF.Round(box.BottomRight.Y));
        if (right <= left || bottom <= top) return;
        var maxRadius = MathF.Floor(MathF.Min(right - left, bottom - top) / 2);
        var radius = (int)MathF.Min(MathF.Round(box.Radius), maxRadius);
        var maskArea = surface.Atlas.GetCorner(radius, box.LineWidth, (int)MathF.Round(box.Blur));

        var gradient = new VerticalGradient(top, bottom, box.TopColor, box.BottomColor);
        Span<Strip> columns = stackalloc Strip[3], rows = stackalloc Strip[3];
        SetStrips(columns, left + radius, right - radius, maskArea.X, maskArea.Width);
        SetStrips(rows, top + radius, bottom - radius, maskArea.Y, maskArea.Height);
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                var isCentre = row == 1 && column == 1;
                if (!isCentre) AddMaskedPart(columns[column], rows[row], gradient);
            }
        if (box.LineWidth <= 0) FillCentre(columns[1], rows[1], gradient);
    }

    /// <summary>Divides one axis of a box into two corners and the straight part between them.</summary>
    private static void SetStrips(Span<Strip> strips, float innerStart, float innerEnd, float maskStart, float maskSize)
    {
        var maskEnd = maskStart + maskSize;
        var firstPixelCentre = maskStart + 0.5f; // straight sides stretch the first row or column of the mask
        strips[0] = new(innerStart - maskSize, innerStart, MaskStart: maskEnd, MaskEnd: maskStart); // mirrored
        strips[1] = new(innerStart, innerEnd, MaskStart: firstPixelCentre, MaskEnd: firstPixelCentre);
        strips[2] = new(innerEnd, innerEnd + maskSize, MaskStart: maskStart, MaskEnd: maskEnd);
    }

    private void FillCentre(in Strip column, in Strip row, in VerticalGradient gradient)
    {
        var (topColor, bottomColor) = (gradient.GetColor(row.Start), gradient.GetColor(row.End));
        surface.AddPlainQuad(
            new(new(column.Start, row.Start), topColor), new(new(column.Start, row.End), bottomColor),
            new(new(column.End, row.End), bottomColor), new(new(column.End, row.Start), topColor));
    }

    private void AddMaskedPart(in Strip column, in Strip row, in VerticalGradient gradient)
    {
        if (column.End <= column.Start || row.End <= row.Start) return;
        var texture = surface.Atlas.Texture;
        var (topColor, bottomColor) = (gradient.GetColor(row.Start), gradient.GetColor(row.End));
        surface.Quads.UseTexture(texture.Id);
        surface.Quads.Add(
            new(new(column.Start, row.Start), texture.ToTextureCoordinates(column.MaskStart, row.MaskStart), topColor),
            new(new(column.Start, row.End), texture.ToTextureCoordinates(column.MaskStart, row.MaskEnd), bottomColor),
            new(new(column.End, row.End), texture.ToTextureCoordinates(column.MaskEnd, row.MaskEnd), bottomColor),
            new(new(column.End, row.Start), texture.ToTextureCoordinates(column.MaskEnd, row.MaskStart), topColor));
    }
}
