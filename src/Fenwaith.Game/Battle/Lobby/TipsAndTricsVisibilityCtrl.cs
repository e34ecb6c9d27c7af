namespace Fenwaith.Game;

/// <summary>On a tip: what else is shown along with it, such as pointers.</summary>
public sealed class TipsAndTricsVisibilityCtrl : Component
{
    public IReadOnlyList<Node> Indicators { get; init; } = [];
}
