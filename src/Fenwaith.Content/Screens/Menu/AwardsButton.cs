namespace Fenwaith.Content;

/// <summary>The button at the edge of the main menu that opens the current achievement. It also shows the progress.</summary>
internal static class AwardsButton
{
    public static AchievementButton Create()
    {
        var (arrows, arrowRow) = AchievementArrows.Build(size: 13, Theme.PrimaryColor);
        var unseenLabel = Labels.CreateLabel("", 17, weight: FontWeight.SemiBold);
        var badge = Badges.BuildBadge(unseenLabel, Theme.DangerColor);
        var sparks = LightBurst.Create();
        var node = Layout.Column().Gap(8).Pad(18, 13).Named("Awards").MakeClickable(static () => AchievementWindow.Instance?.Open());
        node.WithChildren(
            Layout.Row(Icons.BuildIcon(IconSet.Trophy, 24, Theme.MutedText), Layout.Text(UiText.Awards)).Gap(16),
            arrowRow.Height(13),
            badge,
            sparks.Node);
        return new() { Button = node, Arrows = arrows, BadgeNode = badge, UnseenLabel = unseenLabel, Sparks = sparks };
    }
}
