namespace Fenwaith.Content;

/// <summary>Builds pagers, with which the player goes through a row of items.</summary>
public static class Pagers
{
    /// <summary>The buttons and dots of a pager, see <see cref="Build"/>.</summary>
    /// <param name="maxItems">The largest number of items that the pager can show.</param>
    public static PagerView Create(int maxItems)
    {
        Node[] currentDots = [.. Enumerable.Range(0, maxItems).Select(static _ => BuildDot(13, Theme.PrimaryColor).Pin(PinPoint.Centre))];
        return new()
        {
            PreviousArrow = Buttons.BuildIconButton("Previous", IconSet.Left, size: Pages.HeaderHeight).WithShortcut(Key.Left),
            NextArrow = Buttons.BuildIconButton("Next", IconSet.Right, size: Pages.HeaderHeight).WithShortcut(Key.Right),
            Dots = [.. currentDots.Select(static currentDot => BuildDot(8, Color.White.Fade(0.4f)).WithChildren(currentDot))],
            CurrentDots = currentDots,
        };
    }

    /// <summary>Buttons for the previous and the next item, and between them a dot for each item.</summary>
    /// <param name="changeItem">Called with 1 for the next item, or -1 for the previous one.</param>
    public static Node Build(PagerView pager, Action<int> changeItem)
    {
        // Each arrow keeps its position even if the other one is hidden.
        return Layout.Row().With(pager).Named("Pager").WithChildren(
            Layout.CentreInSquare(Pages.HeaderHeight, pager.PreviousArrow.WhenClicked(() => changeItem(-1))),
            Layout.Row([.. pager.Dots]).Gap(14).Pad(16, 0),
            Layout.CentreInSquare(Pages.HeaderHeight, pager.NextArrow.WhenClicked(() => changeItem(1))));
    }

    private static Node BuildDot(float size, Color color) =>
        new Node("Dot", size: new(size)) { new RoundedPanel { Radius = size / 2, Color = color } }.Size(size, size);
}
