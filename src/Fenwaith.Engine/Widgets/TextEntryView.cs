namespace Fenwaith.Engine;

/// <summary>The visible part of a text entry: where its letters are, and how far the text is scrolled.</summary>
internal sealed class TextEntryView(TextEntry entry, EditableText content)
{
    private const char MaskCharacter = '\u2022';
    private const double BlinkSeconds = 0.53;

    private readonly TextLayout _layout = new();

    /// <summary>The text for which the layout was calculated, or null if the layout is out of date.</summary>
    private string? _laidOutText;
    private float _scrollOffset;

    public bool IsHintVisible => content.Text.Length == 0;
    public bool IsCaretVisible => entry.HasFocus && (Clock.RealTime - content.CaretTime) % (2 * BlinkSeconds) < BlinkSeconds;

    public TextLayout Layout
    {
        get
        {
            if (_laidOutText == content.Text) return _layout;
            _laidOutText = content.Text;
            TextStyle style = new(entry.FontSize, entry.Weight, Spacing: 0, HasFixedWidthDigits: false, TextFit.Overflow);
            _layout.Update(GetDisplayedText(), style, width: 0);
            return _layout;
        }
    }

    public void InvalidateLayout() => _laidOutText = null;

    private string GetDisplayedText()
    {
        if (IsHintVisible) return entry.Hint;
        return content.IsMasked ? new string(MaskCharacter, content.Text.Length) : RichText.Escape(content.Text);
    }

    /// <summary>Returns the distance of a letter from the start of the text.</summary>
    public float GetLetterPosition(int index) =>
        IsHintVisible ? 0 : index < Layout.Letters.Length ? Layout.Letters[index].X : Layout.LineWidths[0];

    /// <summary>Scrolls the text to keep the caret visible.</summary>
    /// <returns>How far the text is scrolled to the left.</returns>
    public float ScrollToCaret()
    {
        var visibleWidth = MathF.Max(0, entry.Node.Area.Size.X - 2 * entry.Margin);
        var caretPosition = GetLetterPosition(content.Caret);
        var maxOffset = IsHintVisible ? 0 : MathF.Max(0, Layout.LineWidths[0] - visibleWidth);
        _scrollOffset = Math.Clamp(Math.Clamp(_scrollOffset, caretPosition - visibleWidth, caretPosition), 0, maxOffset);
        return _scrollOffset;
    }

    /// <summary>Returns the index of the caret position that is nearest to a pixel.</summary>
    public int GetIndexAt(Vector2 pixel)
    {
        var scrollOffset = ScrollToCaret();
        var (node, area) = (entry.Node, entry.Node.Area);
        var x = node.ToLocal(new(pixel, 0)).X + area.Pivot.X * area.Size.X - entry.Margin + scrollOffset;
        var index = 0;
        while (index < content.Text.Length && x > (GetLetterPosition(index) + GetLetterPosition(content.GetNextIndex(index))) / 2)
            index = content.GetNextIndex(index);
        return index;
    }
}
