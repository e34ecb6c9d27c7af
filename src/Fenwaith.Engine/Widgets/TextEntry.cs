namespace Fenwaith.Engine;

/// <summary>A field to write one line in. What it shows around the text is up to others.</summary>
public sealed partial class TextEntry : Widget
{
    private const char Dot = '\u2022';

    private readonly TextLayout _layout = new();
    private bool _isMade;

    /// <summary>What is set by code is cut to <see cref="MaxLength"/>, too, and leaves the caret at its end.</summary>
    public string Text
    {
        get;
        set
        {
            value = Fitting(value, MaxLength > 0 ? MaxLength : int.MaxValue);
            if (field == value) return;
            field = value;
            _isMade = false;
            Select(value.Length, value.Length);
        }
    } = "";

    /// <summary>Stands in an empty field.</summary>
    public string Hint { get; set => Change(ref field, value); } = "";
    public Color HintColor { get; set; } = 0x7D8AA0;

    /// <summary>Shows dots. Such a text can't be copied.</summary>
    public bool IsMasked { get; set => Change(ref field, value); }

    /// <summary>In letters; 0: any.</summary>
    public int MaxLength { get; set; }

    public int FontSize { get; set => Change(ref field, value); } = 24;
    public FontWeight Weight { get; set => Change(ref field, value); }

    /// <summary>Free room at both ends.</summary>
    public float Margin { get; set; }
    public Color CaretColor { get; set; } = Color.White;
    public Color MarkColor { get; set; } = ((Color)0x6FA8FF).Fade(0.45f);

    /// <summary>The player has changed the text.</summary>
    public Action? Edited { get; set; }

    /// <summary>
    /// Enter was pressed. Without it Enter goes on to the next entry, and in the last one presses the button of that key.
    /// </summary>
    public Action? Entered { get; set; }

    public bool HasFocus => Widgets.Focused == this;

    /// <summary>Writing goes here from now on, over the whole old text.</summary>
    public void Focus()
    {
        Widgets.Focused = this;
        Select(0, Text.Length);
    }

    public void LoseFocus()
    {
        if (HasFocus) Widgets.Focused = null;
    }

    // ---- what is drawn ----

    internal bool ShowsHint => Text.Length == 0;

    internal TextLayout Layout
    {
        get
        {
            if (_isMade) return _layout;
            _isMade = true;
            var shown = ShowsHint ? Hint : IsMasked ? new string(Dot, Text.Length) : RichText.Escape(Text);
            _layout.Make(shown, new(FontSize, Weight, Spacing: 0, HasEvenDigits: false, TextFit.Over), width: 0);
            return _layout;
        }
    }

    /// <summary>Where a letter begins, from the start of the text.</summary>
    internal float PlaceOf(int index) => ShowsHint ? 0 : index < Layout.Letters.Length ? Layout.Letters[index].X : Layout.LineWidths[0];

    /// <summary>How far the text has moved to the left, so that the caret is seen.</summary>
    internal float Offset
    {
        get
        {
            var (room, caret) = (MathF.Max(0, Node.Area.Size.X - 2 * Margin), PlaceOf(Caret));
            var most = ShowsHint ? 0 : MathF.Max(0, Layout.LineWidths[0] - room);
            return field = Math.Clamp(Math.Clamp(field, caret - room, caret), 0, most);
        }
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        _isMade = false;
    }

    /// <summary>A text of one line without invisible signs, as long as allowed. Pairs of one sign are not torn apart.</summary>
    private static string Fitting(string text, int length)
    {
        if (text.AsSpan().IndexOfAnyInRange('\0', '\u001F') >= 0 || !text.All(IsWritten))
            text = string.Concat(text.Select(static letter => letter is '\n' or '\t' ? ' ' : letter).Where(IsWritten));
        if (text.Length <= length) return text;
        return text[..(length > 0 && char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    private static bool IsWritten(char letter) => char.GetUnicodeCategory(letter) is not (
        UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);
}
