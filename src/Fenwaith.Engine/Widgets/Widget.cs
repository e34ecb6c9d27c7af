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

    /// <summary>Calls one of the widget's callbacks, unless the widget was destroyed. Errors are logged.</summary>
    internal void Invoke(Action? callback)
    {
        if (IsGone || callback == null) return;
        try { callback(); }
        catch (Exception error) { Log.Exception(error, this); }
    }
}
