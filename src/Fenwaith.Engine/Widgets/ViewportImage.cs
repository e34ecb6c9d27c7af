namespace Fenwaith.Engine;

/// <summary>An image at a relative position on the screen, like a <see cref="ViewportText"/>.</summary>
public sealed class ViewportImage : Component
{
    /// <summary>The image, or null to draw a plain rectangle.</summary>
    public Picture? Picture { get; set; }

    /// <summary>Offset of the lower left corner from the node's position in pixels.</summary>
    public Vector2 PixelOffset { get; set; }
    public Vector2 Size { get; set; }
    public Color Color { get; set; } = Color.White;

    internal override void OnActivated() => Widgets.Current.AddViewportWidget(this);
    internal override void OnDeactivated() => Widgets.Current.RemoveViewportWidget(this);
}
