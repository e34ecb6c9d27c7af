namespace Fenwaith.Engine;

/// <summary>A single-line text field. It only draws the text; the frame around it is a separate widget.</summary>
public sealed partial class TextEntry : Widget
{
    private const char MaskCharacter = '\u2022';

    private readonly TextLayout _layout = new();
    private bool _isLaidOut;

    /// <summary>The text in the field. When it is set, it is cut to <see cref="MaxLength"/>, and the caret moves to its end.</summary>
    public string Text
    {
        get;
        set
        {
            value = RemoveInvalidCharacters(value, MaxLength > 0 ? MaxLength : int.MaxValue);
            if (field == value) return;
            field = value;
            _isLaidOut = false;
            Select(value.Length, value.Length);
        }
    } = "";

    /// <summary>Placeholder that is shown while the field is empty.</summary>
    public string Hint { get; set => SetProperty(ref field, value); } = "";
    public Color HintColor { get; set; } = 0x7D8AA0;

    /// <summary>Whether to show dots instead of letters, for passwords. The text can't be copied then.</summary>
    public bool IsMasked { get; set => SetProperty(ref field, value); }

    /// <summary>Maximum number of characters; 0 for no limit.</summary>
    public int MaxLength { get; set; }

    public int FontSize { get; set => SetProperty(ref field, value); } = 24;
    public FontWeight Weight { get; set => SetProperty(ref field, value); }

    /// <summary>Space at the left and right of the text.</summary>
    public float Margin { get; set; }
    public Color CaretColor { get; set; } = Color.White;
    public Color SelectionColor { get; set; } = ((Color)0x6FA8FF).Fade(0.45f);

    /// <summary>Called when the player has changed the text.</summary>
    public Action? Edited { get; set; }

    /// <summary>
    /// Called when Enter is pressed. If null, Enter moves the focus to the next entry. In the last entry, it presses the button that is
    /// assigned to Enter.
    /// </summary>
    public Action? Submitted { get; set; }

    public bool HasFocus => WidgetKeys.FocusedEntry == this;

    /// <summary>Gives the field the input focus and selects all of its text.</summary>
    public void Focus()
    {
        WidgetKeys.FocusedEntry = this;
        Select(0, Text.Length);
    }

    public void LoseFocus()
    {
        if (HasFocus) WidgetKeys.FocusedEntry = null;
    }

    // ---- drawing ----

    internal bool IsHintVisible => Text.Length == 0;

    internal TextLayout Layout
    {
        get
        {
            if (_isLaidOut) return _layout;
            _isLaidOut = true;
            var displayedText = IsHintVisible ? Hint : IsMasked ? new string(MaskCharacter, Text.Length) : RichText.Escape(Text);
            _layout.Update(displayedText, new(FontSize, Weight, Spacing: 0, HasFixedWidthDigits: false, TextFit.Overflow), width: 0);
            return _layout;
        }
    }

    /// <summary>Returns the distance of a letter from the start of the text.</summary>
    internal float GetLetterPosition(int index) =>
        IsHintVisible ? 0 : index < Layout.Letters.Length ? Layout.Letters[index].X : Layout.LineWidths[0];

    /// <summary>How far the text is scrolled to the left to keep the caret visible.</summary>
    internal float Offset
    {
        get
        {
            var (visibleWidth, caretPosition) = (MathF.Max(0, Node.Area.Size.X - 2 * Margin), GetLetterPosition(Caret));
            var maxOffset = IsHintVisible ? 0 : MathF.Max(0, Layout.LineWidths[0] - visibleWidth);
            return field = Math.Clamp(Math.Clamp(field, caretPosition - visibleWidth, caretPosition), 0, maxOffset);
        }
    }

    private void SetProperty<T>(ref T field, T value)
    {
        field = value;
        _isLaidOut = false;
    }

    /// <summary>
    /// Replaces line breaks and tabs with spaces, removes invisible characters, and cuts the text to the allowed length without splitting a
    /// surrogate pair.
    /// </summary>
    private static string RemoveInvalidCharacters(string text, int maxLength)
    {
        if (text.AsSpan().IndexOfAnyInRange('\0', '\u001F') >= 0 || !text.All(IsVisibleCharacter))
            text = string.Concat(text.Select(static character => character is '\n' or '\t' ? ' ' : character).Where(IsVisibleCharacter));
        if (text.Length <= maxLength) return text;
        return text[..(maxLength > 0 && char.IsHighSurrogate(text[maxLength - 1]) ? maxLength - 1 : maxLength)];
    }

    private static bool IsVisibleCharacter(char character) => char.GetUnicodeCategory(character) is not (
        UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);
}
