namespace Fenwaith.Engine;

/// <summary>
/// Shows what lies below its node only inside the node's area, such as the part of a list that fits. Nothing outside can be pressed.
/// </summary>
public sealed class Clip : Widget
{
    /// <summary>Follows the last widget of the clipped part in the drawing order.</summary>
    internal ClipEnd End { get; } = new();
}

/// <summary>Where a <see cref="Clip"/> ends.</summary>
internal sealed class ClipEnd : Component;
