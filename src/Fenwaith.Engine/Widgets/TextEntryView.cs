namespace Fenwaith.Engine;

/// <summary>The visible part of a text entry: where its letters are, and how far the text is scrolled.</summary>
internal sealed class TextEntryView(TextEntry entry, EditableText content)
{
    private const char Bullet = '\u2022';
    private const double BlinkSeconds = 0.53;

    private readonly TextLayout _layout = new();
    private string? _laidOutText; // the text for which the layout was calculated, or null if the layout is out of date
    private float _scrollOffset; // how far the text is scrolled to the left

    public bool IsHintVisible => content.Text.Length == 0;
    public bool IsCaretVisible =>
        entry.HasFocus && (Clock.RealTime - content.CaretTime) % (2 * BlinkSeconds) < BlinkSeconds;

    public TextLayout Layout
    {
        get
        {
            if (_laidOutText == content.Text) return _layout;
            _laidOutText = content.Text;
            TextStyle style = new(
                entry.FontSize, entry.Weight, Spacing: 0, HasFixedWidthDigits: false, TextFit.Overflow);
            _layout.Update(GetDisplayedText(), style, TextLayout.UnlimitedWidth);
            return _layout;
        }
    }

    private float TextWidth => Layout.LineWidths[0];

    /// <summary>Call this when anything but the text has changed that affects how it is shown.</summary>
    public void InvalidateLayout() => _laidOutText = null;

    private string GetDisplayedText()
    {
        if (IsHintVisible) return entry.Hint;
        return content.IsMasked ? new string(Bullet, content.Text.Length) : RichText.Escape(content.Text);
    }

    /// <summary>Returns the distance from the start of the text to a caret in front of this letter.</summary>
    public float GetCaretPosition(int index)
    {
        if (IsHintVisible) return 0;
        return index < Layout.Letters.Length ? Layout.Letters[index].X : TextWidth;
    }

    /// <returns>How far the text is scrolled to the left.</returns>
    public float ScrollToCaret()
    {
        var visibleWidth = MathF.Max(0, entry.Node.Area.Size.X - 2 * entry.Margin);
        var caretPosition = GetCaretPosition(content.Caret);
        var maxOffset = IsHintVisible ? 0 : MathF.Max(0, TextWidth - visibleWidth);
        var offsetWithCaret = Math.Clamp(_scrollOffset, caretPosition - visibleWidth, caretPosition);
        _scrollOffset = Math.Clamp(offsetWithCaret, 0, maxOffset);
        return _scrollOffset;
    }

    public int GetIndexAt(Vector2 pixel)
    {
        var scrollOffset = ScrollToCaret();
        var x = entry.Node.Area.GetDistanceFromTopLeft(pixel).X - entry.Margin + scrollOffset;
        var index = 0;
        while (index < content.Text.Length)
        {
            var nextIndex = content.GetNextIndex(index);
            var letterCentre = (GetCaretPosition(index) + GetCaretPosition(nextIndex)) / 2;
            if (x <= letterCentre) break;
            index = nextIndex;
        }
        return index;
    }
}
