namespace Fenwaith.Platform;

/// <summary>Draws text, such as that of labels.</summary>
internal sealed class TextPainter(WidgetSurface surface)
{
    /// <summary>Where a text is drawn, in window pixels.</summary>
    /// <param name="Scale">Window pixels per unit of the text's layout.</param>
    public readonly record struct Placement(float Left, float Right, float Top, Alignment Alignment, float Scale);

    /// <summary>Fraction of the line height by which text is moved down, only to decide how half pixels are rounded.</summary>
    public const float RoundingOffset = 0.003f;

    /// <summary>A dark outline keeps white text and lines visible on snow.</summary>
    public static readonly Color OutlineColor = ((Color)0x060910).Fade(0.95f);

    public void Draw(Label label)
    {
        if (label.Color.A <= 0 || label.Text.Length == 0) return;
        var layout = label.Layout;
        var scale = surface.GetScale(label.Node);
        var (topLeft, bottomRight) = surface.GetBox(label.Node);
        var height = layout.Size.Y * scale;
        var top = label.IsTopAligned ? topLeft.Y : (topLeft.Y + bottomRight.Y - height) / 2 + RoundingOffset * layout.LineHeight * scale;
        DrawText(layout, new(topLeft.X, bottomRight.X, top, label.Alignment, scale), label.Color, label.HasOutline);
    }

    public void Draw(ViewportText text)
    {
        var (position, scale) = (surface.GetMarkerPosition(text.Node, text.PixelOffset), surface.Viewport.Zoom);
        var top = position.Y - text.Layout.Size.Y * scale / 2;
        DrawText(text.Layout, new(position.X, position.X, top, Alignment.Centre, scale), text.Color, hasOutline: true);
    }

    public void DrawText(TextLayout layout, in Placement placement, Color color, bool hasOutline)
    {
        const int minLetterSize = 6;
        var letterSize = Math.Max(minLetterSize, (int)MathF.Round(layout.LineHeight * placement.Scale)); // the height of a line in pixels
        var letters = GetVisibleLetters(layout, placement.Top, placement.Scale);
        if (hasOutline)
        {
            var outlineWidth = Math.Max(1, (int)MathF.Round(surface.Viewport.Zoom));
            var outlineColor = OutlineColor.Fade(color.A);
            foreach (ref readonly var letter in letters)
            {
                var outline = surface.Atlas.GetOutline(letter.Weight, letterSize, letter.Character, outlineWidth);
                DrawLetter(outline, layout, letter, placement, outlineColor);
            }
        }
        foreach (ref readonly var letter in letters)
        {
            var sprite = surface.Atlas.GetLetter(letter.Weight, letterSize, letter.Character);
            DrawLetter(sprite, layout, letter, placement, GetColor(letter, color));
        }
    }

    private static Color GetColor(in TextLayout.Letter letter, Color textColor) =>
        letter.Color is { } ownColor ? ownColor.Fade(textColor.A) : textColor;

    private void DrawLetter(in Sprite sprite, TextLayout layout, in TextLayout.Letter letter, in Placement placement, Color color)
    {
        if (sprite.Area.Width == 0) return;
        var scale = placement.Scale;
        var freeWidth = placement.Right - placement.Left - layout.LineWidths[letter.Line] * scale;
        var lineStart = placement.Left + freeWidth * placement.Alignment.GetSpaceFraction();
        var lineTop = placement.Top + layout.LineTops[letter.Line] * scale;
        var pen = new Vector2(MathF.Round(lineStart + letter.X * scale), MathF.Round(lineTop));
        surface.AddSprite(sprite, pen + sprite.Offset, WidgetSurface.PackColor(color));
    }

    /// <summary>Returns the letters of the visible lines. Of a long text in a list, only a few lines may be visible.</summary>
    private ReadOnlySpan<TextLayout.Letter> GetVisibleLetters(TextLayout layout, float top, float scale)
    {
        var (firstLine, endLine) = (0, layout.LineTops.Length);
        while (firstLine < endLine && !IsLineVisible(firstLine)) firstLine++;
        while (endLine > firstLine && !IsLineVisible(endLine - 1)) endLine--;
        return firstLine == 0 && endLine == layout.LineTops.Length
            ? layout.Letters
            : layout.Letters[FindFirstLetter(layout, firstLine)..FindFirstLetter(layout, endLine)];

        bool IsLineVisible(int line)
        {
            var lineTop = top + layout.LineTops[line] * scale;
            return surface.Quads.IsInClipRange(lineTop, lineTop + layout.LineHeight * scale * 1.2f); // some letters extend beyond their line
        }
    }

    /// <summary>Returns the index of a line's first letter. Letters are sorted by line.</summary>
    private static int FindFirstLetter(TextLayout layout, int line)
    {
        var (start, end) = (0, layout.Letters.Length);
        while (start < end)
        {
            var midpoint = (start + end) / 2;
            if (layout.Letters[midpoint].Line < line) start = midpoint + 1;
            else end = midpoint;
        }
        return start;
    }

    /// <summary>Draws text that is part of the world. The corners of each letter are projected by the camera.</summary>
    public void DrawInWorld(Label label, Camera camera)
    {
        const int minLetterSize = 16, letterSizeAtZoom1 = 48;
        if (label.Color.A <= 0) return;
        var layout = label.Layout;
        var letterSize = (int)MathF.Max(minLetterSize, MathF.Round(letterSizeAtZoom1 * surface.Viewport.Zoom));
        var unitsPerPixel = layout.LineHeight / letterSize;
        var leftFraction = label.Alignment.GetSpaceFraction(); // fraction of each line that is left of the node
        foreach (ref readonly var letter in layout.Letters)
        {
            var sprite = surface.Atlas.GetLetter(letter.Weight, letterSize, letter.Character);
            if (sprite.Area.Width == 0) continue;
            var left = letter.X - layout.LineWidths[letter.Line] * leftFraction + sprite.Offset.X * unitsPerPixel;
            var top = layout.Size.Y / 2 - letter.Line * layout.LineHeight - sprite.Offset.Y * unitsPerPixel;
            var (right, bottom) = (left + sprite.Area.Width * unitsPerPixel, top - sprite.Area.Height * unitsPerPixel);
            // Not &&, because all four points have to be set.
            var isVisible = TryProject(left, top, out var upperLeft) & TryProject(left, bottom, out var lowerLeft)
                & TryProject(right, bottom, out var lowerRight) & TryProject(right, top, out var upperRight);
            if (!isVisible) return; // the text reaches behind the camera, so it is about to leave the screen
            surface.AddSprite(
                sprite, new Corners(upperLeft, lowerLeft, lowerRight, upperRight), WidgetSurface.PackColor(GetColor(letter, label.Color)));
        }

        bool TryProject(float x, float y, out Vector2 windowPoint)
        {
            var pixel = camera.ToScreen(label.Node.ToWorld(new(x, y, 0)));
            windowPoint = surface.ToWindow(new(pixel.X, pixel.Y));
            return pixel.Z > 0.1f;
        }
    }
}
