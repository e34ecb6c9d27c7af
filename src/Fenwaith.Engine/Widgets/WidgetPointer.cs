namespace Fenwaith.Engine;

/// <summary>Lets the player press buttons, scroll lists and select text with the pointer or with fingers.</summary>
internal sealed class WidgetPointer
{
    private readonly WidgetSearch _search;
    private readonly WidgetKeys _keys;

    /// <summary>The press of each finger. Finger 0 is the pointer.</summary>
    private readonly ButtonPress[] _presses = new ButtonPress[TouchInput.MaxFingers];

    private Button? _hoveredButton;
    private ScrollArea? _draggedArea;
    private TextEntry? _selectingEntry;

    public WidgetPointer(Widgets widgets)
    {
        (_search, _keys) = (widgets.Search, widgets.Keys);
        for (var finger = 0; finger < _presses.Length; finger++) _presses[finger] = new(_search);
    }

    public void Update()
    {
        UpdatePointer();
        for (var finger = 1; finger < _presses.Length; finger++) _presses[finger].Filter.UpdateLiftedFinger();
        foreach (var touch in Controls.Touches)
            if (touch.Finger > 0) UpdateFinger(touch, _presses[touch.Finger]);
    }

    private void UpdatePointer()
    {
        var press = _presses[0];
        var topWidget = Controls.IsPointerCaptured ? null : _search.FindWidgetAt(Controls.Pointer);
        var button = WidgetSearch.FindButton(topWidget);
        SetHoveredButton(_draggedArea is { IsDragged: true } ? null : button);
        press.Filter.Update(Controls.Pointer);
        if (Controls.WheelNotches != 0 && WidgetSearch.FindScrollArea(topWidget) is { } scrollArea)
        {
            scrollArea.ScrollByWheel(Controls.WheelNotches);
            Controls.Input.ConsumeWheel();
        }
        if (Controls.PointerWentDown() && !press.IsActive) BeginPress(topWidget, button);
        _selectingEntry?.Input.ExtendSelection(Controls.Pointer);
        if (_draggedArea?.Drag(Controls.Pointer) == true) press.ShowAsReleased();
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

    private void BeginPress(Widget? topWidget, Button? button)
    {
        _selectingEntry = topWidget as TextEntry;
        _selectingEntry?.Input.BeginSelection(Controls.Pointer);
        if (_selectingEntry == null && button == null) _keys.FocusedEntry = null; // clicking a button, such as Send, keeps the focus
        _draggedArea = _selectingEntry == null ? WidgetSearch.FindScrollArea(topWidget) : null;
        _draggedArea?.BeginDrag(Controls.Pointer, topWidget!.Node);
        _keys.RecordAction();
        if (button != null) _presses[0].Begin(button);
    }

    private void EndPress(Button? buttonBelowPointer)
    {
        var wasDragged = _draggedArea is { IsDragged: true };
        _draggedArea?.Release();
        (_draggedArea, _selectingEntry) = (null, null);
        if (_presses[0].End() is { } button && button == buttonBelowPointer && !wasDragged) button.Click();
    }

    /// <summary>Lets several fingers press buttons, so that one can drive while another fires.</summary>
    private void UpdateFinger(in Touch touch, ButtonPress press)
    {
        press.Filter.Update(touch.Position);
        if (touch.Phase == TouchPhase.Began && WidgetSearch.FindButton(touch.StartWidget) is { IsPressed: false } startButton)
            press.Begin(startButton);
        if (touch.Phase != TouchPhase.Ended || press.End() is not { } button) return;
        if (WidgetSearch.FindButton(_search.FindWidgetAt(touch.Position)) == button) button.Click();
    }
}
