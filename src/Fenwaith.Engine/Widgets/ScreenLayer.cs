namespace Fenwaith.Engine;

/// <summary>Draws all widgets below it over the scene. Its local units are logical pixels.</summary>
public sealed class ScreenLayer : Component
{
    /// <summary>Drawing order among layers and cameras; higher ones are drawn on top.</summary>
    public int DrawingOrder
    {
        get;
        set
        {
            field = value;
            Widgets.Current.InvalidateOrder();
        }
    }

    /// <summary>Whether this is a modal window. While it is live, nothing below it gets keys or can be pressed.</summary>
    public bool IsModal { get; set; }
    internal bool IsOpenWindow => IsModal && IsLive && Node.Get<Fade>() is not { IsFadingOut: true };

    internal override void OnActivated()
    {
        Widgets.Current.Add(this);
        Arrange(); // arrange immediately, so that positions are in pixels from the start
    }

    internal override void OnDeactivated() => Widgets.Current.Remove(this);

    internal void Arrange()
    {
        Node.Place(new(Screen.Width / 2f, Screen.Height / 2f, 0), Quaternion.Identity);
        Node.LocalScale = Vector3.One / (Node.Parent?.WorldScale ?? Vector3.One);
        Node.Area.Size = new(Screen.Width, Screen.Height);
    }
}
