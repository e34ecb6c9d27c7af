namespace Fenwaith.Engine;

/// <summary>
/// Clips everything below its node to the node's area, for example to the visible part of a list. Nothing outside the area can be pressed.
/// </summary>
public sealed class Clip : Widget
{
    /// <summary>Marks the end of the clipped part in the drawing order.</summary>
    internal ClipEnd EndMarker { get; } = new();
}

/// <summary>Marks the end of a <see cref="Clip"/> in the drawing order.</summary>
internal sealed class ClipEnd : Component;
