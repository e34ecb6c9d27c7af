namespace Fenwaith.Engine;

public sealed partial class TextEntry
{
    private const double RepeatDelaySeconds = 0.4, RepeatIntervalSeconds = 0.033, BlinkSeconds = 0.53, DoubleClickSeconds = 0.35;

    private static readonly Key[] _handledKeys =
    [
        Key.Left, Key.Right, Key.Home, Key.End, Key.Backspace, Key.Delete,
        Key.A, Key.C, Key.X, Key.V,
        Key.Tab, Key.Enter, Key.PadEnter, Key.Escape,
    ];

    private Key _repeatedKey;
    private double _nextRepeatTime, _caretMoveTime, _lastClickTime = double.NegativeInfinity;

    /// <summary>Index of the caret, which is one end of the selection.</summary>
    internal int Caret { get; private set; }
    /// <summary>Index at which the selection was started. It can be on either side of the caret.</summary>
    internal int SelectionStart { get; private set; }
    internal bool HasSelection => SelectionStart != Caret;
    internal bool IsCaretVisible => HasFocus && (Clock.RealTime - _caretMoveTime) % (2 * BlinkSeconds) < BlinkSeconds;

    private static bool IsShiftDown => Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);

    /// <summary>
    /// Whether Control is down. False while the right Alt key (AltGr) is down, which types letters on many keyboards and also reports
    /// Control.
    /// </summary>
    private static bool IsControlDown =>
        (Controls.IsDown(Key.LeftControl) || Controls.IsDown(Key.RightControl)) && !Controls.IsDown(Key.RightAlt);

    private void Select(int selectionStart, int caret) =>
        (SelectionStart, Caret, _caretMoveTime) = (selectionStart, caret, Clock.RealTime);

    // ---- keys ----

    /// <summary>Handles everything that was typed in this frame.</summary>
    internal void HandleTyping()
    {
        if (Controls.TypedText.Length > 0) Insert(Controls.TypedText);
        foreach (var key in _handledKeys)
        {
            if (!HasFocus) return;
            if (!Controls.WentDown(key)) continue;
            (_repeatedKey, _nextRepeatTime) = (key, Clock.RealTime + RepeatDelaySeconds);
            HandleKey(key);
        }
        if (!HasFocus || Clock.RealTime < _nextRepeatTime || !Controls.IsDown(_repeatedKey)) return;
        if (_repeatedKey is Key.Tab or Key.Enter or Key.PadEnter or Key.Escape) return;
        _nextRepeatTime = Clock.RealTime + RepeatIntervalSeconds;
        HandleKey(_repeatedKey);
    }

    private void HandleKey(Key key)
    {
        switch (key)
        {
            case Key.Left when IsControlDown: Move(FindPreviousWordStart(Caret)); break;
            case Key.Left: Move(HasSelection && !IsShiftDown ? Math.Min(SelectionStart, Caret) : GetPreviousIndex(Caret)); break;
            case Key.Right when IsControlDown: Move(FindNextWordStart(Caret)); break;
            case Key.Right: Move(HasSelection && !IsShiftDown ? Math.Max(SelectionStart, Caret) : GetNextIndex(Caret)); break;
            case Key.Home: Move(0); break;
            case Key.End: Move(Text.Length); break;
            case Key.Backspace: Delete(IsControlDown ? FindPreviousWordStart(Caret) : GetPreviousIndex(Caret)); break;
            case Key.Delete: Delete(IsControlDown ? FindNextWordStart(Caret) : GetNextIndex(Caret)); break;
            case Key.A when IsControlDown: Select(0, Text.Length); break;
            case Key.C when IsControlDown: Copy(); break;
            case Key.X when IsControlDown && Copy(): Insert(""); break;
            case Key.V when IsControlDown: Insert(Clipboard.Text); break;
            case Key.Tab: FocusNext(IsShiftDown ? -1 : 1); break;
            case Key.Enter or Key.PadEnter: Submit(); break;
            case Key.Escape when !WidgetKeys.PressButtonByKey(Key.Escape): LoseFocus(); break;
        }
    }

    private void Move(int index) => Select(IsShiftDown ? SelectionStart : index, index);

    private bool Copy()
    {
        if (!HasSelection || IsMasked) return false;
        Clipboard.Text = Text[Math.Min(SelectionStart, Caret)..Math.Max(SelectionStart, Caret)];
        return true;
    }

    private void Delete(int index)
    {
        if (!HasSelection) Caret = index;
        if (HasSelection) Insert("");
    }

    /// <summary>Replaces the selection with a text, or with as much of it as fits.</summary>
    private void Insert(string text)
    {
        var (start, end) = (Math.Min(SelectionStart, Caret), Math.Max(SelectionStart, Caret));
        text = RemoveInvalidCharacters(text, MaxLength > 0 ? Math.Max(0, MaxLength - Text.Length + end - start) : int.MaxValue);
        if (text.Length == 0 && start == end) return;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(end));
        Select(start + text.Length, start + text.Length);
        Invoke(Edited);
    }

    private void Submit()
    {
        if (Submitted != null) Invoke(Submitted);
        else if (WidgetSearch.FindNextEntry(this, step: 1) is { } next) next.FocusAndReveal();
        else WidgetKeys.PressButtonByKey(Key.Enter);
    }

    private void FocusNext(int step)
    {
        var next = WidgetSearch.FindNextEntry(this, step);
        if (next == null) // after the last entry, continue with the first one, and vice versa
            for (var previous = FindPrevious(this); previous != null; previous = FindPrevious(previous))
                next = previous;
        next?.FocusAndReveal();

        TextEntry? FindPrevious(TextEntry entry) => WidgetSearch.FindNextEntry(entry, -step);
    }

    private void FocusAndReveal()
    {
        Focus();
        Node.GetAbove<ScrollArea>()?.ScrollIntoView(Node);
    }

    // ---- caret movement ----

    private int GetPreviousIndex(int index) =>
        index > 1 && char.IsLowSurrogate(Text[index - 1]) ? index - 2 : Math.Max(0, index - 1);

    private int GetNextIndex(int index) =>
        index + 1 < Text.Length && char.IsHighSurrogate(Text[index]) ? index + 2 : Math.Min(Text.Length, index + 1);

    private int FindPreviousWordStart(int index)
    {
        if (IsMasked) return 0; // stopping at words would reveal where a password has spaces
        while (index > 0 && !char.IsLetterOrDigit(Text[index - 1])) index--;
        while (index > 0 && char.IsLetterOrDigit(Text[index - 1])) index--;
        return index;
    }

    private int FindNextWordStart(int index)
    {
        if (IsMasked) return Text.Length;
        while (index < Text.Length && char.IsLetterOrDigit(Text[index])) index++;
        while (index < Text.Length && !char.IsLetterOrDigit(Text[index])) index++;
        return index;
    }

    // ---- pointer ----

    internal void BeginSelection(Vector2 pixel)
    {
        var index = GetIndexAt(pixel);
        var isDoubleClick = HasFocus && index == Caret && Clock.RealTime - _lastClickTime < DoubleClickSeconds;
        var hadFocus = HasFocus;
        WidgetKeys.FocusedEntry = this;
        _lastClickTime = Clock.RealTime;
        if (isDoubleClick) Select(FindPreviousWordStart(GetNextIndex(index)), FindWordEnd(index));
        else Select(hadFocus && IsShiftDown ? SelectionStart : index, index);
        _isWordSelected = isDoubleClick;
    }

    private bool _isWordSelected;

    internal void ExtendSelection(Vector2 pixel)
    {
        if (!_isWordSelected && GetIndexAt(pixel) is var index && index != Caret) Select(SelectionStart, index);
    }

    private int FindWordEnd(int index)
    {
        while (index < Text.Length && (IsMasked || char.IsLetterOrDigit(Text[index]))) index++;
        return index;
    }

    private int GetIndexAt(Vector2 pixel)
    {
        var x = Node.ToLocal(new(pixel, 0)).X + Node.Area.Pivot.X * Node.Area.Size.X - Margin + Offset;
        var index = 0;
        while (index < Text.Length && x > (GetLetterPosition(index) + GetLetterPosition(GetNextIndex(index))) / 2)
            index = GetNextIndex(index);
        return index;
    }
}
