/*
 * Draws a text entry in layers: the selection, then the text or its hint, then the caret. All
 * three are placed from the same scrolled left edge, so they move together. A line that is too
 * wide is clipped, and the clip must stay open until the caret has been added.
 */
namespace Fenwaith.Platform;

internal sealed class TextEntryPainter(WidgetSurface surface, TextPainter texts)
{
    private const float CaretWidth = 2.5f;

    /// <summary>Height of the caret and the selection above and below the middle of the line, as a fraction of the line height.</summary>
    private const float HalfBarHeight = 0.52f;

    public void Draw(TextEntry entry)
    {
        var (view, content) = (entry.View, entry.Content);
        var (scale, layout) = (surface.GetScale(entry.Node), view.Layout);
        var (topLeft, bottomRight) = surface.GetBox(entry.Node);
        var (margin, lineHeight) = (entry.Margin * scale, layout.LineHeight * scale);
        var centreY = (topLeft.Y + bottomRight.Y) / 2;
        var left = topLeft.X + margin - view.ScrollToCaret() * scale;
        var isOverflowing = layout.LineWidths[0] * scale > bottomRight.X - topLeft.X - 2 * margin;
        if (isOverflowing)
        {
            // The clip area is wider than the text area by the caret's width on both sides, so a
            // caret at the very end of the line still shows. With a margin of 8 and a scale of 1,
            // it starts 5.5 pixels inside the box.
            var clipMargin = new Vector2(margin - CaretWidth * scale, 0);
            surface.Quads.BeginClip((topLeft + clipMargin, bottomRight - clipMargin));
        }
        // If the caret is before the anchor, startX exceeds endX and the quad is mirrored, so
        // backface culling could hide it.
        if (entry.HasFocus && content.HasSelection) DrawBar(GetX(content.SelectionAnchor), GetX(content.Caret), entry.SelectionColor);

        var top = centreY - lineHeight / 2 + TextPainter.RoundingOffset * lineHeight;
        var textColor = view.IsHintVisible ? entry.HintColor : entry.Color;
        texts.DrawText(layout, new(left, left, top, Alignment.Start, scale), textColor, hasOutline: false);
        // At a scale of 0.1 the width rounds to 0, so the minimum of 1 pixel keeps the caret
        // visible.
        if (view.IsCaretVisible)
            DrawBar(GetX(content.Caret), GetX(content.Caret) + MathF.Max(1, MathF.Round(CaretWidth * scale)), entry.CaretColor);
        if (isOverflowing) surface.Quads.EndClip();

        float GetX(int index) => MathF.Round(left + view.GetCaretPosition(index) * scale);

        void DrawBar(float startX, float endX, Color color)
        {
            var packedColor = WidgetSurface.PackColor(color);
            var (topY, bottomY) = (centreY - lineHeight * HalfBarHeight, centreY + lineHeight * HalfBarHeight);
            surface.AddPlainQuad(new Corners(new(startX, topY), new(startX, bottomY), new(endX, bottomY), new(endX, topY)), packedColor);
        }
    }
}
