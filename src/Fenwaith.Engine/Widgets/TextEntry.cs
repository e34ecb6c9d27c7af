namespace Fenwaith.Engine;

/// <summary>A single-line text field. It only draws the text; the frame around it is a separate widget.</summary>
public sealed class TextEntry : Widget
{
    public TextEntry()
    {
        Input = new(this, Content);
        PointerSelection = new(this, Content);
        View = new(this, Content);
    }

    /// <summary>The text in the field. Setting it moves the caret to its end, and may cut it.</summary>
    public string Text { get => Content.Text; set => Content.SetText(value); }
    public string Hint { get; set => SetLayoutProperty(ref field, value); } = "";
    public Color HintColor { get; set; } = 0x7D8AA0;

    /// <summary>Whether to show dots instead of letters, for passwords. The text can't be copied then.</summary>
    public bool IsMasked
    {
        get => Content.IsMasked;
        set
        {
            Content.IsMasked = value;
            View.InvalidateLayout();
        }
    }

    /// <summary>Maximum number of characters; 0 for no limit.</summary>
    public int MaxLength { get => Content.MaxLength; set => Content.MaxLength = value; }

    public int FontSize { get; set => SetLayoutProperty(ref field, value); } = 24;
    public FontWeight Weight { get; set => SetLayoutProperty(ref field, value); }
    public float Margin { get; set; }
    public Color CaretColor { get; set; } = Color.White;
    public Color SelectionColor { get; set; } = ((Color)0x6FA8FF).Fade(0.45f);

    public Action? Edited { get; set; }

    /// <summary>Called by Enter. If null, Enter focuses the next entry or presses the main button.</summary>
    public Action? Submitted { get; set; }

    public bool HasFocus => Widgets.Current.Keys.FocusedEntry == this;

    internal EditableText Content { get; } = new();
    internal TextEntryInput Input { get; }
    internal PointerSelection PointerSelection { get; }
    internal TextEntryView View { get; }

    /// <summary>Gives the field the input focus and selects all of its text. It has to be visible.</summary>
    public void Focus()
    {
        Widgets.Current.Keys.FocusedEntry = this;
        Content.Select(0, Text.Length);
    }

    /// <summary>Gives the field the input focus and, if it's in a list that scrolls, makes it visible.</summary>
    internal void FocusAndReveal()
    {
        Focus();
        Node.GetAbove<ScrollArea>()?.ScrollIntoView(Node);
    }

    public void LoseFocus()
    {
        if (HasFocus) Widgets.Current.Keys.FocusedEntry = null;
    }

    private void SetLayoutProperty<T>(ref T storage, T value)
    {
        storage = value;
        View.InvalidateLayout();
    }
}
