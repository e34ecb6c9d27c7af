namespace Fenwaith.Content;

/// <summary>Shows each of its nodes only while the node's condition is true.</summary>
public sealed class VisibilityRules : Component
{
    private readonly List<(Node Node, Func<bool> Condition)> _rules = [];

    /// <returns>The node itself, so that it can be added to its parent in the same expression.</returns>
    public Node ShowIf(Func<bool> condition, Node node)
    {
        _rules.Add((node, condition));
        return node;
    }

    public override void OnCreated() => OnFrame();

    public override void OnFrame()
    {
        foreach (var (node, condition) in _rules) node.IsOn = condition();
    }
}
