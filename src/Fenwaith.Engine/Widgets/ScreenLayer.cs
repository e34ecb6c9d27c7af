namespace Fenwaith.Engine;

/// <summary>
/// The widgets below it lie over the picture. Local units are pixels of the <see cref="Screen"/> around its middle, at least from
/// (-800, -450) to (800, 450); the world position of a node there is its pixel.
/// </summary>
public sealed class ScreenLayer : Component
{
    /// <summary>Layers and cameras share one order; higher is in front.</summary>
    public int Order
    {
        get;
        set
        {
            field = value;
            Widgets.OrderChanged();
        }
    }

    /// <summary>A window: while it is live, nobody below it hears a key or is pressed.</summary>
    public bool KeepsKeys { get; set; }

    internal override void WentLive()
    {
        Widgets.Layers.Add(this);
        Widgets.OrderChanged();
        Arrange(); // so that positions are pixels from the first moment on
    }

    internal override void WentOff()
    {
        Widgets.Layers.Remove(this);
        Widgets.OrderChanged();
    }

    internal void Arrange()
    {
        Node.Place(new(Screen.Width / 2f, Screen.Height / 2f, 0), Quaternion.Identity);
        Node.LocalScale = Vector3.One / (Node.Parent?.WorldScale ?? Vector3.One);
        Node.Area.Size = new(Screen.Width, Screen.Height);
    }
}
