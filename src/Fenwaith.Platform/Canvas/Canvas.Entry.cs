using Fenwaith.Engine;

namespace Fenwaith.Platform;

internal sealed partial class Canvas
{
    private const float CaretWidth = 2.5f;

    /// <summary>Draws a text field: its text, the selection and the caret.</summary>
    private void Draw(TextEntry entry)
    {
        var (scale, layout) = (ScaleOf(entry.Node), entry.Layout);
        var (from, to) = BoxOf(entry.Node);
        var (margin, middle, height) = (entry.Margin * scale, (from.Y + to.Y) / 2, layout.LineHeight * scale);
        var left = from.X + margin - entry.Offset * scale;
        var isLonger = layout.LineWidths[0] * scale > to.X - from.X - 2 * margin;
        if (isLonger)
        {
            var caretWidth = CaretWidth * scale;
            _quads.BeginClip((new(from.X + margin - caretWidth, from.Y), new(to.X - margin + caretWidth, to.Y)));
        }
        if (entry is { HasFocus: true, HasSelection: true }) Bar(At(entry.SelectionStart), At(entry.Caret), entry.SelectionColor);
        var top = middle - height / 2 + CapitalShift * height;
        var ink = entry.ShowsHint ? entry.HintColor : entry.Color;
        DrawLetters(layout, left, left, top, side: -1, scale, ink, hasShade: false);
        if (entry.ShowsCaret)
            Bar(At(entry.Caret), At(entry.Caret) + MathF.Max(1, MathF.Round(CaretWidth * scale)), entry.CaretColor);
        if (isLonger) _quads.EndClip();

        float At(int index) => MathF.Round(left + entry.PositionOf(index) * scale);

        void Bar(float x, float end, Color color)
        {
            var (packed, upper, lower) = (Pack(color), middle - height * 0.52f, middle + height * 0.52f);
            AddPlainQuad(
                new(x, upper), packed, new(x, lower), packed,
                new(end, lower), packed, new(end, upper), packed);
        }
    }
}
