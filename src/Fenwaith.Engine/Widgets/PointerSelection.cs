namespace Fenwaith.Engine;

/// <summary>Lets the player select text in a text entry with the pointer.</summary>
internal sealed class PointerSelection(TextEntry entry, EditableText content)
{
    private const double DoubleClickSeconds = 0.35;

    private double _lastClickTime = double.NegativeInfinity;

    /// <summary>Whether the last click was a double click, which selects a word. The selection then doesn't follow the pointer.</summary>
    private bool _wasDoubleClick;

    /// <summary>Places the caret with a click. A double click selects a word.</summary>
    public void Begin(Vector2 pixel)
    {
        var index = entry.View.GetIndexAt(pixel);
        var anchor = entry.HasFocus && WidgetKeys.ShiftIsDown() ? content.SelectionAnchor : index;
        var wasClickedRecently = Clock.RealTime - _lastClickTime < DoubleClickSeconds;
        _wasDoubleClick = entry.HasFocus && index == content.Caret && wasClickedRecently;
        _lastClickTime = Clock.RealTime;
        Widgets.Current.Keys.FocusedEntry = entry;
        if (_wasDoubleClick) content.SelectWordAt(index);
        else content.Select(anchor, index);
    }

    public void Extend(Vector2 pixel)
    {
        if (_wasDoubleClick) return;
        var index = entry.View.GetIndexAt(pixel);
        if (index != content.Caret) content.Select(content.SelectionAnchor, index);
    }
}
