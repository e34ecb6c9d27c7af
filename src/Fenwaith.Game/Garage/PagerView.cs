namespace Fenwaith.Game;

/// <summary>Shows which item of a row is in view, and whether there are more on either side.</summary>
public sealed class PagerView : Component
{
    public required Node Previous { get; init; }
    public required Node Next { get; init; }

    /// <summary>One dot for each item of the longest row.</summary>
    public required IReadOnlyList<Node> Dots { get; init; }
    /// <summary>A larger mark on top of each dot. Only the one for the item in view is shown.</summary>
    public required IReadOnlyList<Node> Marks { get; init; }

    public void Show(int count, int at)
    {
        for (var i = 0; i < Dots.Count; i++) (Dots[i].IsOn, Marks[i].IsOn) = (i < count, i == at);
        (Previous.IsOn, Next.IsOn) = (at > 0, at < count - 1);
    }
}
