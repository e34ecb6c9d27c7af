namespace Fenwaith.Game;

/// <summary>Shows which item of a row is displayed, and whether there are more items to the left or right.</summary>
public sealed class PagerView : Component
{
    public required Node PreviousArrow { get; init; }
    public required Node NextArrow { get; init; }

    /// <summary>One dot for each item of the longest row.</summary>
    public required IReadOnlyList<Node> Dots { get; init; }
    /// <summary>A larger dot on top of each small one. Only the one for the displayed item is visible.</summary>
    public required IReadOnlyList<Node> CurrentDots { get; init; }

    public void Show(int count, int currentIndex)
    {
        for (var i = 0; i < Dots.Count; i++)
        {
            Dots[i].IsOn = i < count;
            CurrentDots[i].IsOn = i == currentIndex;
        }
        PreviousArrow.IsOn = currentIndex > 0;
        NextArrow.IsOn = currentIndex < count - 1;
    }
}
