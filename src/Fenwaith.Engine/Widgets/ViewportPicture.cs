namespace Fenwaith.Engine;

/// <summary>A picture at its node's position, which counts as that of a <see cref="ViewportText"/>.</summary>
public sealed class ViewportPicture : Component
{
    /// <summary>Without one it is a plain rectangle.</summary>
    public Picture? Picture { get; set; }

    /// <summary>From the node's position to the lower left corner, in pixels.</summary>
    public Vector2 PixelOffset { get; set; }
    public Vector2 Size { get; set; }
    public Color Color { get; set; } = Color.White;

    internal override void WentLive() => Widgets.OnViewport.Add(this);
    internal override void WentOff() => Widgets.OnViewport.Remove(this);
}
