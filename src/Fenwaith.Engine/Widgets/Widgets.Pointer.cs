namespace Fenwaith.Engine;

// Handles the pointer and touches, based on the layout that was last drawn.
internal static partial class Widgets
{
    private static Button? _hovered, _pressed;
    private static ScrollArea? _dragged;
    private static TextEntry? _selecting;

    /// <summary>The button that each finger holds down. Finger 0 is the pointer, which is handled separately.</summary>
    private static readonly Button?[] _heldByFinger = new Button?[Fingers.MaxFingers];

    /// <summary>The filter for each finger; the first one is for the pointer.</summary>
    private static readonly TouchFilter[] _touchFilters =
        [.. Enumerable.Range(0, Fingers.MaxFingers).Select(static _ => new TouchFilter())];

    public static void HandleInput()
    {
        HandlePointer();
        HandleFingers();
        HandleKeys();
    }

    private static void HandlePointer()
    {
        var top = Controls.IsPointerCaptured ? null : FindWidgetAt(Controls.Pointer);
        var button = ButtonOf(top);
        SetHovered(_dragged is { IsDragged: true } ? null : button);
        _touchFilters[0].Update(Controls.Pointer);
        if (Controls.Wheel != 0 && ScrollAreaOf(top) is { } turned)
        {
            turned.ScrollByWheel(Controls.Wheel);
            Controls.ConsumeWheel();
        }
        if (Controls.PointerWentDown() && _pressed == null) Press(top, button);
        _selecting?.ExtendSelection(Controls.Pointer);
        if (_dragged?.Drag(Controls.Pointer) == true) _pressed?.IsPressed = false;
        if (Controls.PointerIsDown()) return;
        var wasDragged = _dragged is { IsDragged: true };
        _dragged?.Release();
        (_dragged, _selecting) = (null, null);
        if (_pressed is not { } pressed) return;
        (_pressed, pressed.IsPressed) = (null, false);
        InvokeCallback(pressed, pressed.Released);
        if (pressed == button && pressed.CanBePressed && !wasDragged) Click(pressed);
    }

    /// <summary>Lets several fingers press buttons, so that one can drive while another fires.</summary>
    private static void HandleFingers()
    {
        for (var finger = 1; finger < Fingers.MaxFingers; finger++) _touchFilters[finger].FollowLifted();
        foreach (var touch in Controls.Touches)
        {
            if (touch.Finger == 0) continue;
            ref var held = ref _heldByFinger[touch.Finger];
            _touchFilters[touch.Finger].Update(touch.Position);
            if (touch.Phase == TouchPhase.Began && ButtonOf(touch.StartWidget) is { IsPressed: false } button
                && _touchFilters[touch.Finger].Allows(button))
            {
                (held, button.IsPressed) = (button, true);
                InvokeCallback(button, button.Pressed);
            }
            if (touch.Phase != TouchPhase.Ended || held is not { } let) continue;
            (held, let.IsPressed) = (null, false);
            InvokeCallback(let, let.Released);
            if (let.CanBePressed && ButtonOf(FindWidgetAt(touch.Position)) == let) Click(let);
        }
    }

    private static void SetHovered(Button? button)
    {
        if (button == _hovered) return;
        var before = _hovered;
        _hovered = button;
        if (before != null)
        {
            before.IsHovered = false;
            InvokeCallback(before, before.PointerLeft);
        }
        if (button == null) return;
        button.IsHovered = true;
        InvokeCallback(button, button.PointerEntered);
    }

    private static void Press(Widget? top, Button? button)
    {
        _selecting = top as TextEntry;
        _selecting?.BeginSelection(Controls.Pointer);
        if (_selecting == null && button == null) Focused = null; // pressing a button, such as Send, keeps the focus
        _dragged = _selecting == null ? ScrollAreaOf(top) : null;
        _dragged?.Grab(Controls.Pointer, top!.Node);
        _enter.NoteAction();
        if (button == null || !_touchFilters[0].Allows(button)) return;
        (_pressed, button.IsPressed) = (button, true);
        InvokeCallback(button, button.Pressed);
    }

    private static void Click(Button button)
    {
        if (!button.IsGone && button.Clicked != null) Sounds.PlayGlobally(Button.ClickSound);
        InvokeCallback(button, button.Clicked);
    }

    public static void InvokeCallback(Widget widget, Action? what)
    {
        if (widget.IsGone || what == null) return;
        try { what(); }
        catch (Exception error) { Log.Exception(error, widget); }
    }

    /// <summary>Returns the topmost widget at a pixel that reacts to the pointer or blocks it.</summary>
    public static Widget? FindWidgetAt(Vector2 pixel)
    {
        for (var i = _drawn.Count - 1; i >= 0; i--)
        {
            if (_drawn[i] is ScreenLayer layer && IsOpenModal(layer)) return null; // nothing behind a modal window can be pressed
            if (_drawn[i] is Widget { IsLive: true } widget && TakesPointer(widget) && IsVisibleAt(widget, pixel)) return widget;
        }
        return null;
    }

    private static bool IsVisibleAt(Widget widget, Vector2 pixel) =>
        widget.Node.Area.Contains(pixel) && !IsClippedAway(widget, pixel) && Fade.IsVisibleEnough(widget.Node);

    /// <param name="isTurned">Whether the player is scrolling the list that contains the button.</param>
    public static Button? ButtonAt(Vector2 pixel, out bool isTurned)
    {
        var top = Controls.IsPointerCaptured ? null : FindWidgetAt(pixel);
        isTurned = ScrollAreaOf(top) is { IsMoving: true };
        return ButtonOf(top);
    }

    private static bool TakesPointer(Widget widget) => widget switch
    {
        Button button => button.CanBePressed && button.Node.Area.Size.X >= 1, // smaller buttons can only be pressed by key
        TextEntry or ScrollArea => true,
        _ => widget.Blocks,
    };

    private static bool IsClippedAway(Widget widget, Vector2 pixel)
    {
        for (var above = widget.Node.GetAbove<Clip>(); above != null; above = above.Node.Parent?.GetAbove<Clip>())
            if (!above.Node.Area.Contains(pixel)) return true;
        return false;
    }

    /// <summary>Returns the button that a widget belongs to: the one on its own node, or the nearest one above it.</summary>
    private static Button? ButtonOf(Widget? widget)
    {
        if (widget is null or TextEntry or ScrollArea) return null;
        return widget.Node.GetAbove<Button>() is { CanBePressed: true } button ? button : null;
    }

    private static ScrollArea? ScrollAreaOf(Widget? widget)
    {
        var area = widget?.Node.GetAbove<ScrollArea>();
        while (area is { CanScroll: false }) area = area.Node.Parent?.GetAbove<ScrollArea>();
        return area;
    }

    private static void ResetPointer()
    {
        (_hovered, _pressed, _dragged, _selecting) = (null, null, null, null);
        Array.Clear(_heldByFinger);
        foreach (var hand in _touchFilters) hand.Reset();
    }
}
