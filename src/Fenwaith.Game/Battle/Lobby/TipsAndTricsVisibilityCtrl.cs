namespace Fenwaith.Game;

/// <summary>Lists additional elements that are shown together with a tip, such as pointers.</summary>
public sealed class TipsAndTricsVisibilityCtrl : Component
{
    public IReadOnlyList<Node> Indicators { get; init; } = [];
}
