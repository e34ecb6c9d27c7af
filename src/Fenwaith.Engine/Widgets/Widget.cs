namespace Fenwaith.Engine;

/// <summary>Something that is drawn in its node's <see cref="Area"/>.</summary>
public abstract class Widget : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Keeps the pointer from what lies below.</summary>
    public bool Blocks { get; set; }

    internal override void WentLive()
    {
        Node.Unsettle();
        Widgets.OrderChanged();
    }

    internal override void WentOff()
    {
        Node.Unsettle();
        Widgets.OrderChanged();
    }
}
