namespace Fenwaith.Game;

/// <summary>Component of a tip that lists the other elements shown with it, such as pointers.</summary>
public sealed class TipsAndTricsVisibilityCtrl : Component
{
    public IReadOnlyList<Node> Indicators { get; init; } = [];
}
