namespace Fenwaith.Engine;

/// <summary>Lets the player edit a text entry with the keyboard.</summary>
internal sealed class TextEntryInput(TextEntry entry, EditableText content)
{
    private static readonly Key[] _handledKeys =
    [
        Key.Left, Key.Right, Key.Home, Key.End, Key.Backspace, Key.Delete,
        Key.A, Key.C, Key.X, Key.V,
        Key.Tab, Key.Enter, Key.PadEnter, Key.Escape,
    ];

    private KeyRepeat _repeat;

    /// <summary>Whether Control is down, but not as part of AltGr, which types letters on many keyboards.</summary>
    private static bool IsControlDown =>
        (Controls.IsDown(Key.LeftControl) || Controls.IsDown(Key.RightControl)) && !Controls.IsDown(Key.RightAlt);

    public void HandleTyping()
    {
        if (Controls.Input.TypedText.Length > 0) Insert(Controls.Input.TypedText);
        foreach (var key in _handledKeys)
        {
            if (!entry.HasFocus) return;
            if (!Controls.WentDown(key)) continue;
            _repeat.Begin(key);
            HandleKey(key);
        }
        if (entry.HasFocus && _repeat.TryRepeat(out var heldKey)) HandleKey(heldKey);
    }

    private void HandleKey(Key key)
    {
        var caret = content.Caret;
        var previousStop = IsControlDown ? content.FindPreviousWordStart(caret) : content.GetPreviousIndex(caret);
        var nextStop = IsControlDown ? content.FindNextWordStart(caret) : content.GetNextIndex(caret);
        // Without Shift or Control, an arrow key moves the caret to the start or end of the selection.
        var collapsesSelection = content.HasSelection && !WidgetKeys.ShiftIsDown() && !IsControlDown;
        switch (key)
        {
            case Key.Left: MoveCaret(collapsesSelection ? content.SelectionStart : previousStop); break;
            case Key.Right: MoveCaret(collapsesSelection ? content.SelectionEnd : nextStop); break;
            case Key.Home: MoveCaret(0); break;
            case Key.End: MoveCaret(content.Text.Length); break;
            case Key.Backspace: DeleteSelectionOrTo(previousStop); break;
            case Key.Delete: DeleteSelectionOrTo(nextStop); break;
            case Key.A when IsControlDown: content.Select(0, content.Text.Length); break;
            case Key.C when IsControlDown: TryCopy(); break;
            case Key.X when IsControlDown: Cut(); break;
            case Key.V when IsControlDown: Insert(Clipboard.Text); break;
            case Key.Tab: FocusNext(WidgetKeys.ShiftIsDown() ? -1 : 1); break;
            case Key.Enter or Key.PadEnter: Submit(); break;
            case Key.Escape: Leave(); break;
        }
    }

    /// <summary>Moves the caret. With Shift, this extends the selection.</summary>
    private void MoveCaret(int index)
    {
        var anchor = WidgetKeys.ShiftIsDown() ? content.SelectionAnchor : index;
        content.Select(anchor, caret: index);
    }

    /// <returns>Whether there was a selection that may be copied.</returns>
    private bool TryCopy()
    {
        if (!content.HasSelection || content.IsMasked) return false;
        Clipboard.Text = content.SelectedText;
        return true;
    }

    private void Cut()
    {
        if (TryCopy()) Insert(""); // replaces the selection
    }

    private void Insert(string text)
    {
        if (content.TryInsert(text)) entry.Invoke(entry.Edited);
    }

    private void DeleteSelectionOrTo(int index)
    {
        if (content.TryDelete(index)) entry.Invoke(entry.Edited);
    }

    private void Submit()
    {
        if (entry.Submitted != null) entry.Invoke(entry.Submitted);
        else if (Widgets.Current.FocusSearch.FindNextEntry(entry, step: 1) is { } next) next.FocusAndReveal();
        else Widgets.Current.Keys.TryPressButton(Key.Enter);
    }

    /// <summary>Closes the window, or only takes the focus from the entry if there is nothing to close.</summary>
    private void Leave()
    {
        if (!Widgets.Current.Keys.TryPressButton(Key.Escape)) entry.LoseFocus();
    }

    /// <summary>Focuses the next entry, or the previous one (-1). After the last comes the first.</summary>
    private void FocusNext(int step)
    {
        var next = Widgets.Current.FocusSearch.FindNextEntryInCircle(entry, step);
        if (next != entry) next.FocusAndReveal();
    }
}
