namespace Fenwaith.Engine;

// Handles the pointer and touches, using the layout that was last drawn.
internal static partial class Widgets
{
    private static Button? _pointed, _pressed;
    private static ScrollArea? _dragged;
    private static TextEntry? _marking;

    /// <summary>The button that each finger holds. The first finger is the pointer and isn't listed here.</summary>
    private static readonly Button?[] _held = new Button?[Fingers.Most];

    /// <summary>A filter for each finger; the first one is the pointer's.</summary>
    private static readonly HandFilter[] _hands = [.. Enumerable.Range(0, Fingers.Most).Select(static _ => new HandFilter())];

    public static void Handle()
    {
        HandlePointer();
        HandleFingers();
        HandleKeys();
    }

    private static void HandlePointer()
    {
        var top = Controls.IsPointerCaptured ? null : Under(Controls.Pointer);
        var button = ButtonOf(top);
        PointAt(_dragged is { IsDragged: true } ? null : button);
        _hands[0].Follow(Controls.Pointer);
        if (Controls.Wheel != 0 && ScrollOf(top) is { } turned)
        {
            turned.Turn(Controls.Wheel);
            Controls.TakeWheel();
        }
        if (Controls.PointerWentDown() && _pressed == null) Press(top, button);
        _marking?.MarkTo(Controls.Pointer);
        if (_dragged?.Drag(Controls.Pointer) == true) _pressed?.IsPressed = false;
        if (Controls.PointerIsDown()) return;
        var wasDragged = _dragged is { IsDragged: true };
        _dragged?.LetGo();
        (_dragged, _marking) = (null, null);
        if (_pressed is not { } pressed) return;
        (_pressed, pressed.IsPressed) = (null, false);
        Call(pressed, pressed.Released);
        if (pressed == button && pressed.CanBeTapped && !wasDragged) Click(pressed);
    }

    /// <summary>Lets further fingers press buttons too: one drives while another fires.</summary>
    private static void HandleFingers()
    {
        for (var finger = 1; finger < Fingers.Most; finger++) _hands[finger].FollowLifted();
        foreach (var touch in Controls.Touches)
        {
            if (touch.Finger == 0) continue;
            ref var held = ref _held[touch.Finger];
            _hands[touch.Finger].Follow(touch.Position);
            if (touch.Phase == TouchPhase.Began && ButtonOf(touch.On) is { IsPressed: false } button && _hands[touch.Finger].Allows(button))
            {
                (held, button.IsPressed) = (button, true);
                Call(button, button.Pressed);
            }
            if (touch.Phase != TouchPhase.Ended || held is not { } let) continue;
            (held, let.IsPressed) = (null, false);
            Call(let, let.Released);
            if (let.CanBeTapped && ButtonOf(Under(touch.Position)) == let) Click(let);
        }
    }

    private static void PointAt(Button? button)
    {
        if (button == _pointed) return;
        var before = _pointed;
        _pointed = button;
        if (before != null)
        {
            before.IsPointed = false;
            Call(before, before.PointerWent);
        }
        if (button == null) return;
        button.IsPointed = true;
        Call(button, button.PointerCame);
    }

    private static void Press(Widget? top, Button? button)
    {
        _marking = top as TextEntry;
        _marking?.MarkFrom(Controls.Pointer);
        if (_marking == null && button == null) Focused = null; // but a Send button leaves it, to go on typing
        _dragged = _marking == null ? ScrollOf(top) : null;
        _dragged?.Grab(Controls.Pointer, top!.Node);
        _enter.Expect();
        if (button == null || !_hands[0].Allows(button)) return;
        (_pressed, button.IsPressed) = (button, true);
        Call(button, button.Pressed);
    }

    private static void Click(Button button)
    {
        if (!button.IsGone && button.Clicked != null) Sounds.PlayAtEar(Button.ClickSound);
        Call(button, button.Clicked);
    }

    public static void Call(Widget widget, Action? what)
    {
        if (widget.IsGone || what == null) return;
        try { what(); }
        catch (Exception error) { Log.Exception(error, widget); }
    }

    /// <summary>Returns the topmost widget at a pixel that takes the pointer.</summary>
    public static Widget? Under(Vector2 pixel)
    {
        for (var i = _drawn.Count - 1; i >= 0; i--)
        {
            if (_drawn[i] is ScreenLayer layer && IsKeeper(layer)) return null; // nothing behind a window can be pressed
            if (_drawn[i] is Widget { IsLive: true } widget && Takes(widget) && IsSeenAt(widget, pixel)) return widget;
        }
        return null;
    }

    private static bool IsSeenAt(Widget widget, Vector2 pixel) =>
        widget.Node.Area.Contains(pixel) && !IsClippedAway(widget, pixel) && Fade.IsClear(widget.Node);

    /// <param name="isTurned">Whether the player is scrolling the list that contains the button.</param>
    public static Button? ButtonAt(Vector2 pixel, out bool isTurned)
    {
        var top = Controls.IsPointerCaptured ? null : Under(pixel);
        isTurned = ScrollOf(top) is { IsTurned: true };
        return ButtonOf(top);
    }

    private static bool Takes(Widget widget) => widget switch
    {
        Button button => button.CanBeTapped && button.Node.Area.Size.X >= 1, // smaller ones only exist for their key
        TextEntry or ScrollArea => true,
        _ => widget.Blocks,
    };

    private static bool IsClippedAway(Widget widget, Vector2 pixel)
    {
        for (var above = widget.Node.GetAbove<Clip>(); above != null; above = above.Node.Parent?.GetAbove<Clip>())
            if (!above.Node.Area.Contains(pixel)) return true;
        return false;
    }

    /// <summary>Returns the button that a widget belongs to: the one on its node, or the next one above.</summary>
    private static Button? ButtonOf(Widget? widget)
    {
        if (widget is null or TextEntry or ScrollArea) return null;
        return widget.Node.GetAbove<Button>() is { CanBeTapped: true } button ? button : null;
    }

    private static ScrollArea? ScrollOf(Widget? widget)
    {
        var area = widget?.Node.GetAbove<ScrollArea>();
        while (area is { CanMove: false }) area = area.Node.Parent?.GetAbove<ScrollArea>();
        return area;
    }

    private static void ForgetPointer()
    {
        (_pointed, _pressed, _dragged, _marking) = (null, null, null, null);
        Array.Clear(_held);
        foreach (var hand in _hands) hand.Forget();
    }
}
