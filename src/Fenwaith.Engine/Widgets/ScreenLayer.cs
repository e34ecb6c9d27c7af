namespace Fenwaith.Engine;

/// <summary>
/// The widgets below it lie over the picture. Local units run from (-800, -450) to (800, 450) around the middle, scaled to
/// fit; the world position of a node there is its pixel.
/// </summary>
public sealed class ScreenLayer : Component
{
    /// <summary>Layers and cameras share one order; higher is in front.</summary>
    public int Order { get; set; }
}
