namespace Fenwaith.Engine;

/// <summary>Input, layout and drawing order of all widgets.</summary>
internal static class Widgets
{
    public static readonly List<ScreenLayer> Layers = [];
    public static readonly List<Label> InWorld = [];
    public static readonly List<ViewportText> OnViewport = [];

    // Each layer followed by what is drawn on it, as it was last arranged; the pointer is tested against it.
    private static readonly List<Component> _drawn = [];
    private static Button? _pointed, _pressed;

    /// <summary>Hands the pointer to the widgets, against the layout last drawn.</summary>
    public static void Handle()
    {
        var top = Controls.IsPointerCaptured ? null : Top(Controls.Pointer);
        if (top != _pointed)
        {
            var before = _pointed;
            _pointed = top;
            if (before != null)
            {
                before.IsPointed = false;
                Call(before, before.PointerWent);
            }
            if (top != null)
            {
                top.IsPointed = true;
                Call(top, top.PointerCame);
            }
        }
        if (Controls.PointerWentDown() && top != null && _pressed == null)
        {
            (_pressed, top.IsPressed) = (top, true);
            Call(top, top.Pressed);
        }
        if (_pressed is not { } pressed || Controls.PointerIsDown()) return;
        (_pressed, pressed.IsPressed) = (null, false);
        Call(pressed, pressed.Released);
        if (pressed == top && pressed.CanBeTapped) Call(pressed, pressed.Clicked);
    }

    private static void Call(Button button, Action? what)
    {
        if (button.IsGone || what == null) return;
        try { what(); }
        catch (Exception error) { Log.Exception(error, button); }
    }

    /// <summary>The button under a pixel, unless something that blocks lies above it.</summary>
    private static Button? Top(Vector2 pixel)
    {
        for (var i = _drawn.Count - 1; i >= 0; i--)
        {
            if (_drawn[i] is not Widget { IsLive: true } widget || (widget is not Button && !widget.Blocks) || !widget.Node.Area.Contains(pixel) || IsClippedAway(widget, pixel)) continue;
            if (widget is Button button)
            {
                if (button.CanBeTapped) return button;
                continue;
            }
            return widget.Node.GetAbove<Button>() is { CanBeTapped: true } above ? above : null;
        }
        return null;
    }

    private static bool IsClippedAway(Widget widget, Vector2 pixel)
    {
        for (var above = widget.Node.GetAbove<Clip>(); above != null; above = above.Node.Parent?.GetAbove<Clip>())
            if (!above.Node.Area.Contains(pixel)) return true;
        return false;
    }

    /// <summary>Makes the layout.</summary>
    public static void Arrange()
    {
        _drawn.Clear();
        BackToFront.Sort(Layers, static layer => layer.Order);
        BackToFront.Sort(OnViewport, static text => text.Node.Position.Z);
        foreach (var layer in Layers)
        {
            layer.Arrange();
            _drawn.Add(layer);
            Collect(layer.Node);
        }
    }

    private static void Collect(Node node)
    {
        foreach (var component in node.Components)
            if (component is { IsLive: true } and (Widget or Emitter)) _drawn.Add(component);
        for (var i = 0; i < node.ChildCount; i++)
        {
            var child = node.Child(i);
            if (!child.IsLive) continue;
            if (child.HasArea && node.HasArea) child.Area.Hang(node.Area);
            if (child.Get<Stack>() is { } stack && (node.Get<Stack>() == null || !child.Area.IsFree)) stack.Arrange();
            Collect(child);
        }
        if (node.Get<Clip>() is { IsLive: true } clip) _drawn.Add(clip.End);
    }

    public static void Fill(Stage stage)
    {
        stage.Widgets.AddRange(_drawn);
        stage.Widgets.AddRange(OnViewport);
        stage.Writings.AddRange(InWorld);
    }

    public static void Reset()
    {
        Layers.Clear();
        InWorld.Clear();
        OnViewport.Clear();
        _drawn.Clear();
        (_pointed, _pressed) = (null, null);
    }
}
