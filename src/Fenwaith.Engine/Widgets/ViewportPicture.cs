namespace Fenwaith.Engine;

/// <summary>A picture at a relative position on the screen, which its node determines as for a <see cref="ViewportText"/>.</summary>
public sealed class ViewportPicture : Component
{
    /// <summary>The picture, or null to draw a plain rectangle.</summary>
    public Picture? Picture { get; set; }

    /// <summary>Offset of the lower left corner from the node's position in pixels.</summary>
    public Vector2 PixelOffset { get; set; }
    public Vector2 Size { get; set; }
    public Color Color { get; set; } = Color.White;

    internal override void WentLive() => Widgets.ViewportWidgets.Add(this);
    internal override void WentOff() => Widgets.ViewportWidgets.Remove(this);
}
