using Fenwaith.Engine;

namespace Fenwaith.Platform;

internal sealed partial class Canvas
{
    private const float CaretWidth = 2.5f;

    /// <summary>Draws a text field: its text, the selection and the caret.</summary>
    private void Draw(TextEntry entry)
    {
        var (scale, layout) = (GetScale(entry.Node), entry.Layout);
        var (topLeft, bottomRight) = GetBox(entry.Node);
        var (margin, centreY, height) = (entry.Margin * scale, (topLeft.Y + bottomRight.Y) / 2, layout.LineHeight * scale);
        var left = topLeft.X + margin - entry.ScrollToCaret() * scale;
        var isOverflowing = layout.LineWidths[0] * scale > bottomRight.X - topLeft.X - 2 * margin;
        if (isOverflowing)
        {
            var caretWidth = CaretWidth * scale;
            _quads.BeginClip((new(topLeft.X + margin - caretWidth, topLeft.Y), new(bottomRight.X - margin + caretWidth, bottomRight.Y)));
        }
        var content = entry.Content;
        if (entry.HasFocus && content.HasSelection) DrawBar(GetX(content.SelectionStart), GetX(content.Caret), entry.SelectionColor);
        var top = centreY - height / 2 + CapitalOffset * height;
        var textColor = entry.IsHintVisible ? entry.HintColor : entry.Color;
        DrawLetters(layout, left, left, top, alignment: -1, scale, textColor, hasOutline: false);
        if (entry.IsCaretVisible)
            DrawBar(GetX(content.Caret), GetX(content.Caret) + MathF.Max(1, MathF.Round(CaretWidth * scale)), entry.CaretColor);
        if (isOverflowing) _quads.EndClip();

        float GetX(int index) => MathF.Round(left + entry.GetLetterPosition(index) * scale);

        void DrawBar(float startX, float endX, Color color)
        {
            var (packedColor, topY, bottomY) = (PackColor(color), centreY - height * 0.52f, centreY + height * 0.52f);
            AddPlainQuad(
                new(startX, topY), packedColor, new(startX, bottomY), packedColor,
                new(endX, bottomY), packedColor, new(endX, topY), packedColor);
        }
    }
}
