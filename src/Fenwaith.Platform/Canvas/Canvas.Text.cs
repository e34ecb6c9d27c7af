using Fenwaith.Engine;

namespace Fenwaith.Platform;

internal sealed partial class Canvas
{
    private static readonly Color _outlineColor = ((Color)0x060910).Fade(0.95f);

    private void Draw(Label label)
    {
        if (label.Color.A <= 0 || label.Text.Length == 0) return;
        var layout = label.Layout;
        var scale = GetScale(label.Node);
        var (topLeft, bottomRight) = GetBox(label.Node);
        var height = layout.Size.Y * scale;
        var top = label.IsTopAligned ? topLeft.Y : (topLeft.Y + bottomRight.Y - height) / 2 + CapitalOffset * layout.LineHeight * scale;
        DrawLetters(layout, topLeft.X, bottomRight.X, top, label.Alignment, scale, label.Color, label.HasOutline);
    }

    /// <summary>Fraction of the line height by which text is moved down to centre its capitals.</summary>
    private const float CapitalOffset = 0.003f;

    private void Draw(ViewportText text)
    {
        var position = ViewportToWindow(text.Node, text.PixelOffset);
        var top = position.Y - text.Layout.Size.Y * _viewport.Zoom / 2;
        DrawLetters(text.Layout, position.X, position.X, top, alignment: 0, _viewport.Zoom, text.Color, hasOutline: true);
    }

    private void DrawLetters(
        TextLayout layout, float left, float right, float top, int alignment, float scale, Color color, bool hasOutline)
    {
        _quads.Use(_atlas.Texture);
        var lineHeight = layout.LineHeight * scale;
        var size = Math.Max(6, (int)MathF.Round(lineHeight));
        var letters = GetVisibleLetters(layout, top, scale);
        var outlineWidth = Math.Max(1, (int)MathF.Round(_viewport.Zoom)); // width of the outline, which keeps white text visible on snow
        for (var pass = hasOutline ? 0 : 1; pass < 2; pass++)
            foreach (ref readonly var letter in letters)
            {
                var isOutline = pass == 0;
                var glyph = isOutline
                    ? _atlas.GetOutline(letter.Weight, size, letter.Character, outlineWidth)
                    : _atlas.GetLetter(letter.Weight, size, letter.Character);
                if (glyph.Area.Width == 0) continue;
                var freeWidth = right - left - layout.LineWidths[letter.Line] * scale;
                var lineStart = left + (alignment < 0 ? 0 : alignment > 0 ? freeWidth : freeWidth / 2);
                var pen = new Vector2(MathF.Round(lineStart + letter.X * scale), MathF.Round(top + layout.LineTops[letter.Line] * scale));
                var letterColor = isOutline ? _outlineColor.Fade(color.A) : letter.Color is { } ownColor ? ownColor.Fade(color.A) : color;
                Draw(glyph, pen + glyph.Offset, PackColor(letterColor));
            }
    }

    /// <summary>Returns the letters of the visible lines. Of a long text in a list, only a few lines may be visible.</summary>
    private ReadOnlySpan<TextLayout.Letter> GetVisibleLetters(TextLayout layout, float top, float scale)
    {
        var lineTops = layout.LineTops;
        var height = layout.LineHeight * scale * 1.2f; // some letters extend beyond their line
        var (firstLine, endLine) = (0, lineTops.Length);
        while (firstLine < endLine && !_quads.IsVisible(top + lineTops[firstLine] * scale, top + lineTops[firstLine] * scale + height))
            firstLine++;
        while (endLine > firstLine && !_quads.IsVisible(top + lineTops[endLine - 1] * scale, top + lineTops[endLine - 1] * scale + height))
            endLine--;
        return firstLine == 0 && endLine == lineTops.Length
            ? layout.Letters
            : layout.Letters[FindFirstLetter(layout, firstLine)..FindFirstLetter(layout, endLine)];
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

    private void Draw(in TextureAtlas.Sprite glyph, Vector2 position, uint color)
    {
        var (right, bottom) = (position.X + glyph.Area.Width, position.Y + glyph.Area.Height);
        Draw(glyph, position, new(position.X, bottom), new(right, bottom), new(right, position.Y), color);
    }

    private void Draw(in TextureAtlas.Sprite glyph, Vector2 a, Vector2 b, Vector2 c, Vector2 d, uint color)
    {
        var (x, y, width, height) = (glyph.Area.X, glyph.Area.Y, glyph.Area.Width, glyph.Area.Height);
        _quads.Add(
            a, _atlas.ToTextureCoordinates(x, y), color,
            b, _atlas.ToTextureCoordinates(x, y + height), color,
            c, _atlas.ToTextureCoordinates(x + width, y + height), color,
            d, _atlas.ToTextureCoordinates(x + width, y), color);
    }

    /// <summary>Draws text that is part of the world. The corners of each letter are projected by the main camera.</summary>
    public void DrawInWorld(Label label)
    {
        if (label.Color.A <= 0 || Scenes.MainCamera is not { } camera) return;
        var layout = label.Layout;
        var size = (int)MathF.Max(16, MathF.Round(48 * _viewport.Zoom));
        var unitsPerPixel = layout.LineHeight / size;
        var leftFraction = label.Alignment switch { < 0 => 0, > 0 => 1, _ => 0.5f }; // fraction of each line that is left of the centre
        foreach (ref readonly var letter in layout.Letters)
        {
            var glyph = _atlas.GetLetter(letter.Weight, size, letter.Character);
            if (glyph.Area.Width == 0) continue;
            var left = letter.X - layout.LineWidths[letter.Line] * leftFraction + glyph.Offset.X * unitsPerPixel;
            var top = layout.Size.Y / 2 - letter.Line * layout.LineHeight - glyph.Offset.Y * unitsPerPixel;
            var (right, bottom) = (left + glyph.Area.Width * unitsPerPixel, top - glyph.Area.Height * unitsPerPixel);
            if (!TryProject(new(left, top, 0), out var a) || !TryProject(new(left, bottom, 0), out var b)) return;
            if (!TryProject(new(right, bottom, 0), out var c) || !TryProject(new(right, top, 0), out var d)) return;
            Draw(glyph, a, b, c, d, PackColor(letter.Color is { } ownColor ? ownColor.Fade(label.Color.A) : label.Color));
        }

        bool TryProject(Vector3 localPoint, out Vector2 windowPoint)
        {
            var pixel = camera.ToScreen(label.Node.ToWorld(localPoint));
            windowPoint = ToWindow(new(pixel.X, pixel.Y));
            return pixel.Z > 0.1f;
        }
    }
}
