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
    private double _nextRepeatAt, _caretMovedAt, _clickedAt = double.NegativeInfinity;

    /// <summary>Index of the caret, which is one end of the selection.</summary>
    internal int Caret { get; private set; }
    /// <summary>Index at which the selection was started. It can be on either side of the caret.</summary>
    internal int SelectionStart { get; private set; }
    internal bool HasSelection => SelectionStart != Caret;
    internal bool ShowsCaret => HasFocus && (Clock.SinceStart - _caretMovedAt) % (2 * BlinkSeconds) < BlinkSeconds;

    private static bool HasShift => Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);

    /// <summary>
    /// Whether Control is down. False while the right Alt key (AltGr) is down, which types letters on many keyboards and also reports
    /// Control.
    /// </summary>
    private static bool HasControl =>
        (Controls.IsDown(Key.LeftControl) || Controls.IsDown(Key.RightControl)) && !Controls.IsDown(Key.RightAlt);

    private void Select(int mark, int caret) =>
        (SelectionStart, Caret, _caretMovedAt) = (mark, caret, Clock.SinceStart);

    // ---- keys ----

    /// <summary>Handles everything that was typed in this frame.</summary>
    internal void HandleTyping()
    {
        if (Controls.TypedText.Length > 0) Insert(Controls.TypedText);
        foreach (var key in _handledKeys)
        {
            if (!HasFocus) return;
            if (!Controls.WentDown(key)) continue;
            (_repeatedKey, _nextRepeatAt) = (key, Clock.SinceStart + RepeatDelaySeconds);
            HandleKey(key);
        }
        if (!HasFocus || Clock.SinceStart < _nextRepeatAt || !Controls.IsDown(_repeatedKey)) return;
        if (_repeatedKey is Key.Tab or Key.Enter or Key.PadEnter or Key.Escape) return;
        _nextRepeatAt = Clock.SinceStart + RepeatIntervalSeconds;
        HandleKey(_repeatedKey);
    }

    private void HandleKey(Key key)
    {
        switch (key)
        {
            case Key.Left when HasControl: Move(PreviousWordStart(Caret)); break;
            case Key.Left: Move(HasSelection && !HasShift ? Math.Min(SelectionStart, Caret) : PreviousIndex(Caret)); break;
            case Key.Right when HasControl: Move(NextWordStart(Caret)); break;
            case Key.Right: Move(HasSelection && !HasShift ? Math.Max(SelectionStart, Caret) : NextIndex(Caret)); break;
            case Key.Home: Move(0); break;
            case Key.End: Move(Text.Length); break;
            case Key.Backspace: Delete(HasControl ? PreviousWordStart(Caret) : PreviousIndex(Caret)); break;
            case Key.Delete: Delete(HasControl ? NextWordStart(Caret) : NextIndex(Caret)); break;
            case Key.A when HasControl: Select(0, Text.Length); break;
            case Key.C when HasControl: Copy(); break;
            case Key.X when HasControl && Copy(): Insert(""); break;
            case Key.V when HasControl: Insert(Clipboard.Text); break;
            case Key.Tab: FocusNext(HasShift ? -1 : 1); break;
            case Key.Enter or Key.PadEnter: Submit(); break;
            case Key.Escape when !Widgets.PressByKey(Key.Escape): LoseFocus(); break;
        }
    }

    private void Move(int to) => Select(HasShift ? SelectionStart : to, to);

    private bool Copy()
    {
        if (!HasSelection || IsMasked) return false;
        Clipboard.Text = Text[Math.Min(SelectionStart, Caret)..Math.Max(SelectionStart, Caret)];
        return true;
    }

    private void Delete(int to)
    {
        if (!HasSelection) Caret = to;
        if (HasSelection) Insert("");
    }

    /// <summary>Replaces the selection with a text, or with as much of it as fits.</summary>
    private void Insert(string text)
    {
        var (from, to) = (Math.Min(SelectionStart, Caret), Math.Max(SelectionStart, Caret));
        text = RemoveInvalid(text, MaxLength > 0 ? Math.Max(0, MaxLength - Text.Length + to - from) : int.MaxValue);
        if (text.Length == 0 && from == to) return;
        Text = string.Concat(Text.AsSpan(0, from), text, Text.AsSpan(to));
        Select(from + text.Length, from + text.Length);
        Widgets.InvokeCallback(this, Edited);
    }

    private void Submit()
    {
        if (Submitted != null) Widgets.InvokeCallback(this, Submitted);
        else if (Widgets.FindNextEntry(this, step: 1) is { } next) next.FocusAndReveal();
        else Widgets.PressByKey(Key.Enter);
    }

    private void FocusNext(int step)
    {
        var next = Widgets.FindNextEntry(this, step);
        if (next == null) // wrap around to the other end
            for (var other = Widgets.FindNextEntry(this, -step); other != null; other = Widgets.FindNextEntry(other, -step))
                next = other;
        next?.FocusAndReveal();
    }

    private void FocusAndReveal()
    {
        Focus();
        Node.GetAbove<ScrollArea>()?.ScrollIntoView(Node);
    }

    // ---- caret movement ----

    private int PreviousIndex(int index) =>
        index > 1 && char.IsLowSurrogate(Text[index - 1]) ? index - 2 : Math.Max(0, index - 1);

    private int NextIndex(int index) =>
        index + 1 < Text.Length && char.IsHighSurrogate(Text[index]) ? index + 2 : Math.Min(Text.Length, index + 1);

    private int PreviousWordStart(int index)
    {
        if (IsMasked) return 0; // don't reveal the spaces in a password
        while (index > 0 && !char.IsLetterOrDigit(Text[index - 1])) index--;
        while (index > 0 && char.IsLetterOrDigit(Text[index - 1])) index--;
        return index;
    }

    private int NextWordStart(int index)
    {
        if (IsMasked) return Text.Length;
        while (index < Text.Length && char.IsLetterOrDigit(Text[index])) index++;
        while (index < Text.Length && !char.IsLetterOrDigit(Text[index])) index++;
        return index;
    }

    // ---- pointer ----

    internal void BeginSelection(Vector2 pixel)
    {
        var at = IndexAt(pixel);
        var isDouble = HasFocus && at == Caret && Clock.SinceStart - _clickedAt < DoubleClickSeconds;
        var hadFocus = HasFocus;
        Widgets.Focused = this;
        _clickedAt = Clock.SinceStart;
        if (isDouble) Select(PreviousWordStart(NextIndex(at)), WordEnd(at));
        else Select(hadFocus && HasShift ? SelectionStart : at, at);
        _isWordSelected = isDouble;
    }

    private bool _isWordSelected;

    internal void ExtendSelection(Vector2 pixel)
    {
        if (!_isWordSelected && IndexAt(pixel) is var at && at != Caret) Select(SelectionStart, at);
    }

    private int WordEnd(int index)
    {
        while (index < Text.Length && (IsMasked || char.IsLetterOrDigit(Text[index]))) index++;
        return index;
    }

    private int IndexAt(Vector2 pixel)
    {
        var x = Node.ToLocal(new(pixel, 0)).X + Node.Area.Pivot.X * Node.Area.Size.X - Margin + Offset;
        var index = 0;
        while (index < Text.Length && x > (PositionOf(index) + PositionOf(NextIndex(index))) / 2)
            index = NextIndex(index);
        return index;
    }
}
