namespace Fenwaith.Engine;

/// <summary>A single-line text field. It only draws the text; the frame around it is a separate widget.</summary>
public sealed class TextEntry : Widget
{
    private const char MaskCharacter = '\u2022';
    private const double BlinkSeconds = 0.53;

    private readonly TextLayout _layout = new();

    /// <summary>The text for which the layout was calculated, or null if the layout is out of date.</summary>
    private string? _laidOutText;
    private float _scrollOffset;

    public TextEntry() => Input = new(this, Content);

    /// <summary>The text in the field. When it is set, it is cut to <see cref="MaxLength"/>, and the caret moves to its end.</summary>
    public string Text { get => Content.Text; set => Content.SetText(value); }

    /// <summary>Placeholder that is shown while the field is empty.</summary>
    public string Hint { get; set => SetProperty(ref field, value); } = "";
    public Color HintColor { get; set; } = 0x7D8AA0;

    /// <summary>Whether to show dots instead of letters, for passwords. The text can't be copied then.</summary>
    public bool IsMasked
    {
        get => Content.IsMasked;
        set
        {
            Content.IsMasked = value;
            _laidOutText = null;
        }
    }

    /// <summary>Maximum number of characters; 0 for no limit.</summary>
    public int MaxLength { get => Content.MaxLength; set => Content.MaxLength = value; }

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

    public bool HasFocus => Widgets.Current.Keys.FocusedEntry == this;

    internal EditableText Content { get; } = new();
    internal TextEntryInput Input { get; }

    /// <summary>Gives the field the input focus and selects all of its text.</summary>
    public void Focus()
    {
        Widgets.Current.Keys.FocusedEntry = this;
        Content.Select(0, Text.Length);
    }

    internal void FocusAndReveal()
    {
        Focus();
        Node.GetAbove<ScrollArea>()?.ScrollIntoView(Node);
    }

    public void LoseFocus()
    {
        if (HasFocus) Widgets.Current.Keys.FocusedEntry = null;
    }

    // ---- drawing ----

    internal bool IsHintVisible => Text.Length == 0;
    internal bool IsCaretVisible => HasFocus && (Clock.RealTime - Content.CaretTime) % (2 * BlinkSeconds) < BlinkSeconds;

    internal TextLayout Layout
    {
        get
        {
            if (_laidOutText == Text) return _layout;
            _laidOutText = Text;
            var displayedText = IsHintVisible ? Hint : IsMasked ? new string(MaskCharacter, Text.Length) : RichText.Escape(Text);
            _layout.Update(displayedText, new(FontSize, Weight, Spacing: 0, HasFixedWidthDigits: false, TextFit.Overflow), width: 0);
            return _layout;
        }
    }

    /// <summary>Returns the distance of a letter from the start of the text.</summary>
    internal float GetLetterPosition(int index) =>
        IsHintVisible ? 0 : index < Layout.Letters.Length ? Layout.Letters[index].X : Layout.LineWidths[0];

    /// <summary>Scrolls the text to keep the caret visible. Returns how far it is scrolled to the left.</summary>
    internal float ScrollToCaret()
    {
        var (visibleWidth, caretPosition) = (MathF.Max(0, Node.Area.Size.X - 2 * Margin), GetLetterPosition(Content.Caret));
        var maxOffset = IsHintVisible ? 0 : MathF.Max(0, Layout.LineWidths[0] - visibleWidth);
        _scrollOffset = Math.Clamp(Math.Clamp(_scrollOffset, caretPosition - visibleWidth, caretPosition), 0, maxOffset);
        return _scrollOffset;
    }

    /// <summary>Returns the index of the caret position that is nearest to a pixel.</summary>
    internal int GetIndexAt(Vector2 pixel)
    {
        var x = Node.ToLocal(new(pixel, 0)).X + Node.Area.Pivot.X * Node.Area.Size.X - Margin + ScrollToCaret();
        var index = 0;
        while (index < Text.Length && x > (GetLetterPosition(index) + GetLetterPosition(Content.GetNextIndex(index))) / 2)
            index = Content.GetNextIndex(index);
        return index;
    }

    private void SetProperty<T>(ref T field, T value)
    {
        field = value;
        _laidOutText = null;
    }
}
