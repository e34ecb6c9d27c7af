namespace Fenwaith.Content;

/// <summary>Shows each part only while its condition is true.</summary>
public sealed class VisibilityRules : Component
{
    private readonly List<(Node Part, Func<bool> IsShown)> _parts = [];

    /// <returns>The part itself, to be added where it belongs.</returns>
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
