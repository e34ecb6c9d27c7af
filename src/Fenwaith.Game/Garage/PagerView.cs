namespace Fenwaith.Game;

/// <summary>Tells which of a row's things is looked at, and whether there are others on either side.</summary>
public sealed class PagerView : Component
{
    public required Node Previous { get; init; }
    public required Node Next { get; init; }

    /// <summary>One for each thing that a row may have; large ones lie over them.</summary>
    public required IReadOnlyList<Node> Dots { get; init; }
    public required IReadOnlyList<Node> Marks { get; init; }

    public void Show(int count, int at)
    {
        for (var i = 0; i < Dots.Count; i++) (Dots[i].IsOn, Marks[i].IsOn) = (i < count, i == at);
        (Previous.IsOn, Next.IsOn) = (at > 0, at < count - 1);
    }
}
