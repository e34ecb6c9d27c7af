namespace Fenwaith.Engine;

/// <summary>Lets the player press buttons, scroll lists and select text with the pointer or with fingers.</summary>
internal sealed class WidgetPointer
{
    private readonly WidgetSearch _search;
    private readonly WidgetKeys _keys;

    /// <summary>The press of each finger, including the pointer, which counts as a finger.</summary>
    private readonly ButtonPress[] _presses = new ButtonPress[TouchInput.MaxFingers];

    private Button? _hoveredButton;

    /// <summary>The scroll area or text entry on which the pointer's button went down, until it is released.</summary>
    private ScrollArea? _pressedArea;
    private TextEntry? _pressedEntry;

    public WidgetPointer(Widgets widgets)
    {
        _search = widgets.Search;
        _keys = widgets.Keys;
        for (var finger = 0; finger < _presses.Length; finger++) _presses[finger] = new(_search);
    }

    private ButtonPress PointerPress => _presses[TouchInput.PointerFinger];

    public void Update()
    {
        UpdatePointer();
        foreach (var press in _presses)
            if (press != PointerPress) press.Filter.WatchLastPress();
        foreach (var touch in Controls.Touches)
            if (touch.Finger != TouchInput.PointerFinger) UpdateFinger(touch, _presses[touch.Finger]);
    }

    private void UpdatePointer()
    {
        var topWidget = _search.FindPointerTarget(Controls.Pointer);
        var button = WidgetSearch.FindButton(topWidget);
        SetHoveredButton(_pressedArea is { IsDragged: true } ? null : button);
        PointerPress.Filter.MoveTo(Controls.Pointer);
        if (Controls.WheelNotches != 0) ScrollByWheel(topWidget);
        if (Controls.PointerWentDown() && !PointerPress.IsActive) BeginPress(topWidget, button);
        _pressedEntry?.Input.ExtendSelection(Controls.Pointer);
        if (_pressedArea != null && _pressedArea.TryDrag(Controls.Pointer)) PointerPress.ShowAsReleased(); // a drag isn't a click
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

    /// <summary>Scrolls the list under the pointer. If there is one, the game doesn't see that the wheel was turned.</summary>
    private static void ScrollByWheel(Widget? topWidget)
    {
        if (WidgetSearch.FindScrollArea(topWidget) is not { } scrollArea) return;
        scrollArea.ScrollByWheel(Controls.WheelNotches);
        Controls.Input.ConsumeWheel();
    }

    private void BeginPress(Widget? topWidget, Button? button)
    {
        _keys.Presses.EnterFilter.RecordAction();
        _pressedEntry = topWidget as TextEntry;
        _pressedArea = null;
        if (_pressedEntry != null)
        {
            _pressedEntry.Input.BeginSelection(Controls.Pointer);
            return;
        }
        _pressedArea = WidgetSearch.FindScrollArea(topWidget);
        _pressedArea?.BeginDrag(Controls.Pointer, topWidget!.Node);
        if (button != null) PointerPress.Begin(button);
        else _keys.FocusedEntry = null; // a button, such as Send, leaves the focus in the text entry
    }

    /// <summary>Ends the pointer's press, if there is one. It is a click if the pointer is still on the same button.</summary>
    private void EndPress(Button? buttonBelowPointer)
    {
        var wasDragged = _pressedArea is { IsDragged: true };
        _pressedArea?.Release();
        _pressedArea = null;
        _pressedEntry = null;
        var button = PointerPress.End();
        if (button != null && button == buttonBelowPointer && !wasDragged) button.Click();
    }

    /// <summary>Lets several fingers press buttons, so that one can drive while another fires. They can't scroll or select text.</summary>
    private void UpdateFinger(in Touch touch, ButtonPress press)
    {
        press.Filter.MoveTo(touch.Position);
        if (touch.Phase == TouchPhase.Began)
        {
            var startButton = WidgetSearch.FindButton(touch.StartWidget);
            if (startButton is { IsPressed: false }) press.Begin(startButton);
        }
        if (touch.Phase != TouchPhase.Ended) return;
        var releasedButton = press.End();
        var buttonBelowFinger = WidgetSearch.FindButton(_search.FindWidgetAt(touch.Position));
        if (releasedButton != null && releasedButton == buttonBelowFinger) releasedButton.Click();
    }

    private sealed class ButtonPress(WidgetSearch search)
    {
        private Button? _button;

        /// <summary>Ignores presses on buttons that have only just appeared.</summary>
        public TouchFilter Filter { get; } = new(search);

        /// <summary>Whether a press has begun on a button and hasn't ended.</summary>
        public bool IsActive => _button != null;

        public void Begin(Button button)
        {
            if (!Filter.TryAcceptPress(button)) return;
            _button = button;
            button.IsPressed = true;
            button.Invoke(button.Pressed);
        }

        /// <summary>Shows the button as released, because the press has turned out to be the start of a drag. It stays active.</summary>
        public void ShowAsReleased() => _button?.IsPressed = false;

        /// <returns>The released button if it can still be clicked; otherwise null.</returns>
        public Button? End()
        {
            if (_button is not { } button) return null;
            _button = null;
            button.IsPressed = false;
            button.Invoke(button.Released);
            return button.CanBePressed ? button : null;
        }
    }
}
