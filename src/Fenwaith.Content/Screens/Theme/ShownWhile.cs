namespace Fenwaith.Content;

/// <summary>Shows parts of a page only while they make sense.</summary>
public sealed class ShownWhile : Component
{
    private readonly List<(Node Part, Func<bool> IsShown)> _parts = [];

    /// <returns>The part, to be put where it belongs.</returns>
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
