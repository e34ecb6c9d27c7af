using Fenwaith.Engine;

namespace Fenwaith.Platform;

internal sealed partial class Canvas
{
    private static readonly Color _outline = ((Color)0x060910).Fade(0.95f);

    private void Draw(Label label)
    {
        if (label.Color.A <= 0 || label.Text.Length == 0) return;
        var layout = label.Layout;
        var scale = ScaleOf(label.Node);
        var (from, to) = BoxOf(label.Node);
        var height = layout.Size.Y * scale;
        var top = label.IsTopAligned ? from.Y : (from.Y + to.Y - height) / 2 + CapitalShift * layout.LineHeight * scale;
        DrawLetters(layout, from.X, to.X, top, label.Alignment, scale, label.Color, label.HasOutline);
    }

    /// <summary>Fraction of the line height by which text is moved down to centre its capitals.</summary>
    private const float CapitalShift = 0.003f;

    private void Draw(ViewportText text)
    {
        var place = ViewportToWindow(text.Node, text.PixelOffset);
        var top = place.Y - text.Layout.Size.Y * _viewport.Zoom / 2;
        DrawLetters(text.Layout, place.X, place.X, top, side: 0, _viewport.Zoom, text.Color, hasShade: true);
    }

    private void DrawLetters(
        TextLayout layout, float left, float right, float top, int side, float scale, Color color, bool hasShade)
    {
        _quads.Use(_atlas.Texture);
        var lineHeight = layout.LineHeight * scale;
        var size = Math.Max(6, (int)MathF.Round(lineHeight));
        var letters = VisibleLetters(layout, top, scale);
        var reach = Math.Max(1, (int)MathF.Round(_viewport.Zoom)); // width of the outline, which keeps white text visible on snow
        for (var pass = hasShade ? 0 : 1; pass < 2; pass++)
            foreach (ref readonly var letter in letters)
            {
                var isShade = pass == 0;
                var glyph = isShade
                    ? _atlas.GetOutline(letter.Weight, size, letter.Character, reach)
                    : _atlas.Get(letter.Weight, size, letter.Character);
                if (glyph.Area.Width == 0) continue;
                var room = right - left - layout.LineWidths[letter.Line] * scale;
                var start = left + (side < 0 ? 0 : side > 0 ? room : room / 2);
                var pen = new Vector2(MathF.Round(start + letter.X * scale), MathF.Round(top + layout.LineTops[letter.Line] * scale));
                var ink = isShade ? _outline.Fade(color.A) : letter.Color is { } own ? own.Fade(color.A) : color;
                Draw(glyph, pen + glyph.Offset, Pack(ink));
            }
    }

    /// <summary>Returns the letters of the visible lines. Of a long text in a list, only a few lines may be visible.</summary>
    private ReadOnlySpan<TextLayout.Letter> VisibleLetters(TextLayout layout, float top, float scale)
    {
        var tops = layout.LineTops;
        var height = layout.LineHeight * scale * 1.2f; // some letters extend beyond their line
        var (first, end) = (0, tops.Length);
        while (first < end && !_quads.IsVisible(top + tops[first] * scale, top + tops[first] * scale + height))
            first++;
        while (end > first && !_quads.IsVisible(top + tops[end - 1] * scale, top + tops[end - 1] * scale + height))
            end--;
        return first == 0 && end == tops.Length
            ? layout.Letters
            : layout.Letters[FirstOf(layout, first)..FirstOf(layout, end)];
    }

    /// <summary>Returns the index of a line's first letter. Letters are sorted by line.</summary>
    private static int FirstOf(TextLayout layout, int line)
    {
        var (low, high) = (0, layout.Letters.Length);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (layout.Letters[middle].Line < line) low = middle + 1;
            else high = middle;
        }
        return low;
    }

    private void Draw(in Atlas.Sprite glyph, Vector2 at, uint color)
    {
        var (right, lower) = (at.X + glyph.Area.Width, at.Y + glyph.Area.Height);
        Draw(glyph, at, new(at.X, lower), new(right, lower), new(right, at.Y), color);
    }

    private void Draw(in Atlas.Sprite glyph, Vector2 a, Vector2 b, Vector2 c, Vector2 d, uint color)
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
        var unit = layout.LineHeight / size;
        var share = label.Alignment switch { < 0 => 0, > 0 => 1, _ => 0.5f }; // fraction of each line that is left of the centre
        foreach (ref readonly var letter in layout.Letters)
        {
            var glyph = _atlas.Get(letter.Weight, size, letter.Character);
            if (glyph.Area.Width == 0) continue;
            var left = letter.X - layout.LineWidths[letter.Line] * share + glyph.Offset.X * unit;
            var top = layout.Size.Y / 2 - letter.Line * layout.LineHeight - glyph.Offset.Y * unit;
            var (right, lower) = (left + glyph.Area.Width * unit, top - glyph.Area.Height * unit);
            if (!Seen(new(left, top, 0), out var a) || !Seen(new(left, lower, 0), out var b)) return;
            if (!Seen(new(right, lower, 0), out var c) || !Seen(new(right, top, 0), out var d)) return;
            Draw(glyph, a, b, c, d, Pack(letter.Color is { } own ? own.Fade(label.Color.A) : label.Color));
        }

        bool Seen(Vector3 local, out Vector2 window)
        {
            var pixel = camera.ToScreen(label.Node.ToWorld(local));
            window = ToWindow(new(pixel.X, pixel.Y));
            return pixel.Z > 0.1f;
        }
    }
}
