namespace Fenwaith.Engine;

/// <summary>Lets the player press buttons, scroll lists and select text with the pointer.</summary>
internal sealed class WidgetPointer(WidgetSearch search, WidgetKeys keys)
{
    private readonly ButtonPress _buttonPress = new(search);
    private Button? _hoveredButton;

    /// <summary>The scroll area or text entry on which the pointer's button went down, until it is released.</summary>
    private ScrollArea? _pressedArea;
    private TextEntry? _pressedEntry;

    public void Update()
    {
        var topWidget = search.FindPointerTarget(Controls.Pointer);
        var button = WidgetSearch.FindButton(topWidget);
        SetHoveredButton(_pressedArea is { IsDragged: true } ? null : button);
        _buttonPress.Filter.MoveTo(Controls.Pointer);

        if (Controls.WheelNotches != 0) ScrollByWheel(topWidget);
        if (Controls.PointerWentDown() && !_buttonPress.IsActive) BeginPress(topWidget, button);
        _pressedEntry?.PointerSelection.Extend(Controls.Pointer);
        var isDragging = _pressedArea != null && _pressedArea.TryDrag(Controls.Pointer);
        if (isDragging) _buttonPress.ShowAsReleased(); // a drag isn't a click
        if (!Controls.PointerIsDown()) EndPress(button);
    }

    private void SetHoveredButton(Button? button)
    {
        if (button == _hoveredButton) return;
        var previousButton = _hoveredButton;
        _hoveredButton = button;
        if (previousButton != null)
        {
            previousButton.IsHovered = false;
            previousButton.Invoke(previousButton.PointerLeft);
        }
        if (button == null) return;
        button.IsHovered = true;
        button.Invoke(button.PointerEntered);
    }

    /// <summary>Scrolls the list under the pointer. The game only sees the wheel if there is none.</summary>
    private static void ScrollByWheel(Widget? topWidget)
    {
        if (WidgetSearch.FindScrollArea(topWidget) is not { } scrollArea) return;
        scrollArea.ScrollByWheel(Controls.WheelNotches);
        Controls.Input.ConsumeWheel();
    }

    private void BeginPress(Widget? topWidget, Button? button)
    {
        keys.Presses.EnterFilter.RecordAction();
        _pressedEntry = topWidget as TextEntry;
        _pressedArea = null;
        if (_pressedEntry != null)
        {
            _pressedEntry.PointerSelection.Begin(Controls.Pointer);
            return;
        }
        _pressedArea = WidgetSearch.FindScrollArea(topWidget);
        _pressedArea?.BeginPress(Controls.Pointer, topWidget!.Node);
        if (button != null) _buttonPress.Begin(button);
        else keys.FocusedEntry = null; // a button, such as Send, leaves the focus in the text entry
    }

    /// <summary>Ends the pointer's press. It is a click if the pointer is still on the same button.</summary>
    private void EndPress(Button? buttonBelowPointer)
    {
        var wasDragged = _pressedArea is { IsDragged: true };
        _pressedArea?.EndPress();
        _pressedArea = null;
        _pressedEntry = null;
        var button = _buttonPress.End();
        if (button != null && button == buttonBelowPointer && !wasDragged) button.Click();
    }
}
