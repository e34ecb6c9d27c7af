namespace Fenwaith.Engine;

/// <summary>A picture on the screen. Its node's position counts as for a <see cref="ViewportText"/>.</summary>
public sealed class ViewportPicture : Component
{
    /// <summary>If it's null, a plain rectangle is drawn.</summary>
    public Picture? Picture { get; set; }

    /// <summary>Offset from the node's position to the lower left corner in pixels.</summary>
    public Vector2 PixelOffset { get; set; }
    public Vector2 Size { get; set; }
    public Color Color { get; set; } = Color.White;

    internal override void WentLive() => Widgets.ViewportWidgets.Add(this);
    internal override void WentOff() => Widgets.ViewportWidgets.Remove(this);
}
