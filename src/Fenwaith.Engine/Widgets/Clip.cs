namespace Fenwaith.Engine;

/// <summary>Hides everything below its node that is outside the node's area.</summary>
public sealed class Clip : Widget
{
    internal ClipEnd EndMarker { get; } = new();
}

/// <summary>Marks the end of a <see cref="Clip"/> in the drawing order.</summary>
internal sealed class ClipEnd : Component;
