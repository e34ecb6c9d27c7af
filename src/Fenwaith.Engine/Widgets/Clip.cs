namespace Fenwaith.Engine;

/// <summary>
/// Shows everything below its node only inside the node's area, such as the visible part of a list. Nothing outside can be pressed.
/// </summary>
public sealed class Clip : Widget
{
    /// <summary>Marks the end of the clipped part in the drawing order.</summary>
    internal ClipEnd End { get; } = new();
}

/// <summary>Marks the end of a <see cref="Clip"/> in the drawing order.</summary>
internal sealed class ClipEnd : Component;
