namespace Fenwaith.Engine;

/// <summary>Lets the player press buttons, scroll lists and select text with the pointer or with fingers.</summary>
internal static class WidgetPointer
{
    private static Button? _hoveredButton, _pressedButton;
    private static ScrollArea? _draggedArea;
    private static TextEntry? _selectingEntry;

    /// <summary>The button that each finger holds down. Finger 0 is the pointer, which is handled separately.</summary>
    private static readonly Button?[] _buttonsHeldByFinger = new Button?[TouchInput.MaxFingers];

    /// <summary>The filter for each finger; the first one is for the pointer.</summary>
    private static readonly TouchFilter[] _touchFilters =
        [.. Enumerable.Range(0, TouchInput.MaxFingers).Select(static _ => new TouchFilter())];

    public static void Update()
    {
        UpdatePointer();
        UpdateFingers();
    }

    private static void UpdatePointer()
    {
        var topWidget = Controls.IsPointerCaptured ? null : WidgetSearch.FindWidgetAt(Controls.Pointer);
        var button = WidgetSearch.FindButton(topWidget);
        SetHoveredButton(_draggedArea is { IsDragged: true } ? null : button);
        _touchFilters[0].Update(Controls.Pointer);
        if (Controls.WheelNotches != 0 && WidgetSearch.FindScrollArea(topWidget) is { } scrollArea)
        {
            scrollArea.ScrollByWheel(Controls.WheelNotches);
            Controls.ConsumeWheel();
        }
        if (Controls.PointerWentDown() && _pressedButton == null) Press(topWidget, button);
        _selectingEntry?.ExtendSelection(Controls.Pointer);
        if (_draggedArea?.Drag(Controls.Pointer) == true) _pressedButton?.IsPressed = false;
        if (Controls.PointerIsDown()) return;
        var wasDragged = _draggedArea is { IsDragged: true };
        _draggedArea?.Release();
        (_draggedArea, _selectingEntry) = (null, null);
        if (_pressedButton is not { } pressedButton) return;
        (_pressedButton, pressedButton.IsPressed) = (null, false);
        pressedButton.Invoke(pressedButton.Released);
        if (pressedButton == button && pressedButton.CanBePressed && !wasDragged) pressedButton.Click();
    }

    /// <summary>Lets several fingers press buttons, so that one can drive while another fires.</summary>
    private static void UpdateFingers()
    {
        for (var finger = 1; finger < TouchInput.MaxFingers; finger++) _touchFilters[finger].UpdateLiftedFinger();
        foreach (var touch in Controls.Touches)
        {
            if (touch.Finger == 0) continue;
            ref var heldButton = ref _buttonsHeldByFinger[touch.Finger];
            _touchFilters[touch.Finger].Update(touch.Position);
            if (touch.Phase == TouchPhase.Began && WidgetSearch.FindButton(touch.StartWidget) is { IsPressed: false } button
                && _touchFilters[touch.Finger].AllowsPress(button))
            {
                (heldButton, button.IsPressed) = (button, true);
                button.Invoke(button.Pressed);
            }
            if (touch.Phase != TouchPhase.Ended || heldButton is not { } releasedButton) continue;
            (heldButton, releasedButton.IsPressed) = (null, false);
            releasedButton.Invoke(releasedButton.Released);
            var topWidget = releasedButton.CanBePressed ? WidgetSearch.FindWidgetAt(touch.Position) : null;
            if (WidgetSearch.FindButton(topWidget) == releasedButton) releasedButton.Click();
        }
    }

    private static void SetHoveredButton(Button? button)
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

    private static void Press(Widget? topWidget, Button? button)
    {
        _selectingEntry = topWidget as TextEntry;
        _selectingEntry?.BeginSelection(Controls.Pointer);
        if (_selectingEntry == null && button == null) WidgetKeys.FocusedEntry = null; // clicking a button, such as Send, keeps the focus
        _draggedArea = _selectingEntry == null ? WidgetSearch.FindScrollArea(topWidget) : null;
        _draggedArea?.BeginDrag(Controls.Pointer, topWidget!.Node);
        WidgetKeys.RecordAction();
        if (button == null || !_touchFilters[0].AllowsPress(button)) return;
        (_pressedButton, button.IsPressed) = (button, true);
        button.Invoke(button.Pressed);
    }

    public static void Reset()
    {
        (_hoveredButton, _pressedButton, _draggedArea, _selectingEntry) = (null, null, null, null);
        Array.Clear(_buttonsHeldByFinger);
        foreach (var filter in _touchFilters) filter.Reset();
    }
}
