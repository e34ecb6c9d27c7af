namespace Fenwaith.Game;

/// <summary>Part of a tip. Lists what else is shown along with it, such as pointers.</summary>
public sealed class TipsAndTricsVisibilityCtrl : Component
{
    public IReadOnlyList<Node> Indicators { get; init; } = [];
}
