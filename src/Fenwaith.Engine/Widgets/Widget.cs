namespace Fenwaith.Engine;

/// <summary>Base class of everything that is drawn in its node's <see cref="Area"/>.</summary>
public abstract class Widget : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Whether it keeps the pointer from widgets behind it.</summary>
    public bool Blocks { get; set; }

    internal override void WentLive()
    {
        Node.InvalidateLayout();
        Widgets.OrderChanged();
    }

    internal override void WentOff()
    {
        Node.InvalidateLayout();
        Widgets.OrderChanged();
    }
}
