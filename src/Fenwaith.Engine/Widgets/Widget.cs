namespace Fenwaith.Engine;

/// <summary>Base class for everything that is drawn in its node's <see cref="Area"/>.</summary>
public abstract class Widget : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Whether the widget blocks the pointer for everything behind it.</summary>
    public bool BlocksPointer { get; set; }

    internal override void OnActivated()
    {
        Node.InvalidateLayout();
        Widgets.Current.InvalidateOrder();
    }

    internal override void OnDeactivated()
    {
        Node.InvalidateLayout();
        Widgets.Current.InvalidateOrder();
    }

    /// <summary>Whether any of the widget is visible, as long as it is live. It may have slid off the screen, or have faded out.</summary>
    internal bool IsOnScreen
    {
        get
        {
            var (min, max) = (Node.Area.BottomLeft, Node.Area.TopRight);
            return max.X > 0 && max.Y > 0 && min.X < Screen.Width && min.Y < Screen.Height && Fade.IsOpaqueEnough(Node);
        }
    }

    internal bool IsVisibleAt(Vector2 pixel) =>
        Node.Area.Contains(pixel) && !IsClippedAway(pixel) && Fade.IsOpaqueEnough(Node);

    /// <summary>Whether a <see cref="Clip"/> on the widget's node or above it hides the given pixel.</summary>
    internal bool IsClippedAway(Vector2 pixel)
    {
        for (var clip = Node.GetAbove<Clip>(); clip != null; clip = clip.Node.Parent?.GetAbove<Clip>())
            if (!clip.Node.Area.Contains(pixel)) return true;
        return false;
    }

    /// <summary>Calls one of the widget's callbacks, unless the widget was destroyed. Errors are logged.</summary>
    internal void Invoke(Action? callback)
    {
        if (IsGone || callback == null) return;
        try { callback(); }
        catch (Exception error) { Log.Exception(error, this); }
    }
}
