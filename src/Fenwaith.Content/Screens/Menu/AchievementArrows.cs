namespace Fenwaith.Content;

/// <summary>The progress of an achievement as a row of ten arrows.</summary>
internal static class AchievementArrows
{
    private const int Count = 10;

    public static (ArrowPanelController Arrows, Node Row) Build(float size, Color reachedColor)
    {
        Icon[] icons = [.. Enumerable.Range(0, Count).Select(static _ => new Icon { Shape = IconSet.Right })];
        var arrows = new ArrowPanelController
        {
            Arrows = icons,
            ReachedColor = reachedColor,
            RemainingColor = Theme.FaintText.Fade(0.5f),
        };
        return (arrows, Layout.Row([.. icons.Select(BuildArrow)]).Named("Arrows"));

        Node BuildArrow(Icon icon) => Layout.Row(new Node("Arrow") { icon }.Size(size, size)).Align(Alignment.Centre).Width(1).Grow();
    }
}
