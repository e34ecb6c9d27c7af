namespace Fenwaith.Content;

/// <summary>Shows each of its nodes only while the node's condition is true.</summary>
public sealed class VisibilityRules : Component
{
    private readonly List<(Node Part, Func<bool> IsShown)> _parts = [];

    /// <returns>The node itself, so that it can be added to its parent in the same expression.</returns>
    public Node If(Func<bool> isShown, Node part)
    {
        _parts.Add((part, isShown));
        return part;
    }

    public override void Created() => Frame();

    public override void Frame()
    {
        foreach (var (part, isShown) in _parts) part.IsOn = isShown();
    }
}
