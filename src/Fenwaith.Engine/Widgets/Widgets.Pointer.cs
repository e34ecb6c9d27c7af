namespace Fenwaith.Engine;

// Handles the pointer and touches, based on the layout that was last drawn.
internal static partial class Widgets
{
    private static Button? _hoveredButton, _pressedButton;
    private static ScrollArea? _draggedArea;
    private static TextEntry? _selectingEntry;

    /// <summary>The button that each finger holds down. Finger 0 is the pointer, which is handled separately.</summary>
    private static readonly Button?[] _buttonsHeldByFinger = new Button?[TouchInput.MaxFingers];

    /// <summary>The filter for each finger; the first one is for the pointer.</summary>
    private static readonly TouchFilter[] _touchFilters =
        [.. Enumerable.Range(0, TouchInput.MaxFingers).Select(static _ => new TouchFilter())];

    public static void HandleInput()
    {
        HandlePointer();
        HandleFingers();
        HandleKeys();
    }

    private static void HandlePointer()
    {
        var topWidget = Controls.IsPointerCaptured ? null : FindWidgetAt(Controls.Pointer);
        var button = FindButton(topWidget);
        SetHoveredButton(_draggedArea is { IsDragged: true } ? null : button);
        _touchFilters[0].Update(Controls.Pointer);
        if (Controls.WheelNotches != 0 && FindScrollArea(topWidget) is { } scrollArea)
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
        InvokeCallback(pressedButton, pressedButton.Released);
        if (pressedButton == button && pressedButton.CanBePressed && !wasDragged) Click(pressedButton);
    }

    /// <summary>Lets several fingers press buttons, so that one can drive while another fires.</summary>
    private static void HandleFingers()
    {
        for (var finger = 1; finger < TouchInput.MaxFingers; finger++) _touchFilters[finger].UpdateLiftedFinger();
        foreach (var touch in Controls.Touches)
        {
            if (touch.Finger == 0) continue;
            ref var heldButton = ref _buttonsHeldByFinger[touch.Finger];
            _touchFilters[touch.Finger].Update(touch.Position);
            if (touch.Phase == TouchPhase.Began && FindButton(touch.StartWidget) is { IsPressed: false } button
                && _touchFilters[touch.Finger].AllowsPress(button))
            {
                (heldButton, button.IsPressed) = (button, true);
                InvokeCallback(button, button.Pressed);
            }
            if (touch.Phase != TouchPhase.Ended || heldButton is not { } releasedButton) continue;
            (heldButton, releasedButton.IsPressed) = (null, false);
            InvokeCallback(releasedButton, releasedButton.Released);
            if (releasedButton.CanBePressed && FindButton(FindWidgetAt(touch.Position)) == releasedButton) Click(releasedButton);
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
            InvokeCallback(previousButton, previousButton.PointerLeft);
        }
        if (button == null) return;
        button.IsHovered = true;
        InvokeCallback(button, button.PointerEntered);
    }

    private static void Press(Widget? topWidget, Button? button)
    {
        _selectingEntry = topWidget as TextEntry;
        _selectingEntry?.BeginSelection(Controls.Pointer);
        if (_selectingEntry == null && button == null) FocusedEntry = null; // clicking a button, such as Send, keeps the focus
        _draggedArea = _selectingEntry == null ? FindScrollArea(topWidget) : null;
        _draggedArea?.BeginDrag(Controls.Pointer, topWidget!.Node);
        _enterFilter.RecordAction();
        if (button == null || !_touchFilters[0].AllowsPress(button)) return;
        (_pressedButton, button.IsPressed) = (button, true);
        InvokeCallback(button, button.Pressed);
    }

    private static void Click(Button button)
    {
        if (!button.IsGone && button.Clicked != null) Sounds.PlayGlobally(Button.ClickSound);
        InvokeCallback(button, button.Clicked);
    }

    public static void InvokeCallback(Widget widget, Action? callback)
    {
        if (widget.IsGone || callback == null) return;
        try { callback(); }
        catch (Exception error) { Log.Exception(error, widget); }
    }

    /// <summary>Returns the topmost widget at a pixel that reacts to the pointer or blocks it.</summary>
    public static Widget? FindWidgetAt(Vector2 pixel)
    {
        for (var i = _drawingOrder.Count - 1; i >= 0; i--)
        {
            if (_drawingOrder[i] is ScreenLayer layer && IsOpenModal(layer)) return null; // nothing behind a modal window can be pressed
            if (_drawingOrder[i] is Widget { IsLive: true } widget && HandlesPointer(widget) && IsVisibleAt(widget, pixel)) return widget;
        }
        return null;
    }

    private static bool IsVisibleAt(Widget widget, Vector2 pixel) =>
        widget.Node.Area.Contains(pixel) && !IsClippedAway(widget, pixel) && Fade.IsVisibleEnough(widget.Node);

    /// <param name="isScrolling">Whether the player is scrolling the list that contains the button.</param>
    public static Button? FindButtonAt(Vector2 pixel, out bool isScrolling)
    {
        var topWidget = Controls.IsPointerCaptured ? null : FindWidgetAt(pixel);
        isScrolling = FindScrollArea(topWidget) is { IsMoving: true };
        return FindButton(topWidget);
    }

    private static bool HandlesPointer(Widget widget) => widget switch
    {
        Button button => button.CanBePressed && button.Node.Area.Size.X >= 1, // buttons smaller than a pixel can only be pressed by key
        TextEntry or ScrollArea => true,
        _ => widget.BlocksPointer,
    };

    private static bool IsClippedAway(Widget widget, Vector2 pixel)
    {
        for (var clip = widget.Node.GetAbove<Clip>(); clip != null; clip = clip.Node.Parent?.GetAbove<Clip>())
            if (!clip.Node.Area.Contains(pixel)) return true;
        return false;
    }

    /// <summary>Returns the button that a widget belongs to: the one on its own node, or the nearest one above it.</summary>
    private static Button? FindButton(Widget? widget)
    {
        if (widget is null or TextEntry or ScrollArea) return null;
        return widget.Node.GetAbove<Button>() is { CanBePressed: true } button ? button : null;
    }

    private static ScrollArea? FindScrollArea(Widget? widget)
    {
        var area = widget?.Node.GetAbove<ScrollArea>();
        while (area is { CanScroll: false }) area = area.Node.Parent?.GetAbove<ScrollArea>();
        return area;
    }

    private static void ResetPointer()
    {
        (_hoveredButton, _pressedButton, _draggedArea, _selectingEntry) = (null, null, null, null);
        Array.Clear(_buttonsHeldByFinger);
        foreach (var filter in _touchFilters) filter.Reset();
    }
}
