namespace Fenwaith.Platform;

/// <summary>Where a text is drawn, in window pixels.</summary>
/// <param name="Left">Left end of the space for its lines. Equal to the right end for text around a point.</param>
/// <param name="Scale">Window pixels per unit of the text's layout.</param>
internal readonly record struct TextPlacement(float Left, float Right, float Top, Alignment Alignment, float Scale);

/// <summary>Draws the text of labels, text entries and markers, with letters at whole pixels.</summary>
internal sealed class TextPainter(WidgetSurface surface)
{
    /// <summary>Fraction of the line height by which centred text is moved, to decide how half pixels round.</summary>
    public const float RoundingOffset = 0.003f;
    // Some letters extend beyond their line, by up to this factor of its height.
    private const float MaxLetterHeight = 1.2f;
    private const int MinLineHeight = 6;

    /// <summary>A dark outline keeps white text and lines visible on snow.</summary>
    public static readonly Color OutlineColor = ((Color)0x060910).Fade(0.95f);

    public void Draw(Label label)
    {
        if (label.Color.A <= 0 || label.Text.Length == 0) return;
        var layout = label.Layout;
        var scale = surface.GetScale(label.Node);
        var (topLeft, bottomRight) = surface.GetBox(label.Node);
        var height = layout.Size.Y * scale;
        var centredTop = (topLeft.Y + bottomRight.Y - height) / 2 + RoundingOffset * layout.LineHeight * scale;
        var top = label.IsTopAligned ? topLeft.Y : centredTop;
        var placement = new TextPlacement(Left: topLeft.X, Right: bottomRight.X, top, label.Alignment, scale);
        DrawText(layout, placement, label.Color, label.HasOutline);
    }

    public void Draw(ViewportText text)
    {
        var position = surface.GetMarkerPosition(text.Node, text.PixelOffset);
        var scale = surface.Viewport.Zoom;
        var top = position.Y - text.Layout.Size.Y * scale / 2;
        var placement = new TextPlacement(Left: position.X, Right: position.X, top, Alignment.Centre, scale);
        DrawText(text.Layout, placement, text.Color, hasOutline: true);
    }

    public void DrawText(TextLayout layout, in TextPlacement placement, Color color, bool hasOutline)
    {
        var lineHeight = Math.Max(MinLineHeight, (int)MathF.Round(layout.LineHeight * placement.Scale));
        var letters = GetVisibleLetters(layout, placement.Top, placement.Scale);
        if (hasOutline)
        {
            var outlineWidth = Math.Max(1, (int)MathF.Round(surface.Viewport.Zoom));
            var outlineColor = OutlineColor.Fade(color.A);
            foreach (ref readonly var letter in letters)
            {
                var outline = surface.Atlas.GetOutline(letter.Weight, lineHeight, letter.Character, outlineWidth);
                DrawLetter(outline, layout, letter, placement, outlineColor);
            }
        }
        foreach (ref readonly var letter in letters)
        {
            var sprite = surface.Atlas.GetLetter(letter.Weight, lineHeight, letter.Character);
            DrawLetter(sprite, layout, letter, placement, GetColor(letter, color));
        }
    }

    /// <summary>Returns the colour of a letter. Some have one of their own, but fade together with the text.</summary>
    public static Color GetColor(in TextLayout.Letter letter, Color textColor) =>
        letter.Color is { } ownColor ? ownColor.Fade(textColor.A) : textColor;

    private void DrawLetter(
        in Sprite sprite, TextLayout layout, in TextLayout.Letter letter, in TextPlacement placement, Color color)
    {
        if (sprite.IsEmpty) return;
        var scale = placement.Scale;
        var freeWidth = placement.Right - placement.Left - layout.LineWidths[letter.Line] * scale;
        var lineStart = placement.Left + freeWidth * placement.Alignment.GetSpaceFraction();
        var lineTop = placement.Top + layout.LineTops[letter.Line] * scale;
        var pen = new Vector2(MathF.Round(lineStart + letter.X * scale), MathF.Round(lineTop));
        surface.AddSprite(sprite, pen + sprite.Offset, WidgetSurface.PackColor(color));
    }

    /// <summary>Returns the letters of the visible lines, which may be a few of a long text.</summary>
    private ReadOnlySpan<TextLayout.Letter> GetVisibleLetters(TextLayout layout, float top, float scale)
    {
        var (firstLine, endLine) = (0, layout.LineTops.Length);
        while (firstLine < endLine && !IsLineVisible(firstLine)) firstLine++;
        while (endLine > firstLine && !IsLineVisible(endLine - 1)) endLine--;
        var areAllVisible = firstLine == 0 && endLine == layout.LineTops.Length;
        if (areAllVisible) return layout.Letters;
        return layout.Letters[FindFirstLetterOfLine(layout, firstLine)..FindFirstLetterOfLine(layout, endLine)];

        bool IsLineVisible(int line)
        {
            var lineTop = top + layout.LineTops[line] * scale;
            return surface.Quads.IsInClipRange(lineTop, lineTop + layout.LineHeight * scale * MaxLetterHeight);
        }
    }

    /// <summary>Finds a line's first letter with a binary search, because letters are sorted by line.</summary>
    private static int FindFirstLetterOfLine(TextLayout layout, int line)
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
}
