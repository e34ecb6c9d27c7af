namespace Fenwaith.Content;

/// <summary>Elements that the statistics of the player and those of their clan share.</summary>
internal static class StatisticsElements
{
    public static LeaderboardPosition CreateLeaderboardPosition(UserSettings profile, bool isClanRanking = false) => new()
    {
        Profile = profile,
        IsClanRanking = isClanRanking,
        MyOrder = Labels.CreateLabel("", Theme.HugeFontSize, alignment: Alignment.Start, weight: FontWeight.Bold),
        PlusText = Labels.CreateLabel("", Theme.LeadFontSize, Theme.SuccessColor, weight: FontWeight.SemiBold),
        ArrowUp = Icons.BuildIcon(IconSet.TrendUp, 24, Theme.SuccessColor),
        ArrowDown = Icons.BuildIcon(IconSet.TrendDown, 24, Theme.DangerColor),
    };

    public static Node BuildLeaderboardPosition(LeaderboardPosition position) => Layout.Row().Gap(9).Named("Place").WithChildren(
        Layout.Text(position.MyOrder),
        position.ArrowUp,
        position.ArrowDown,
        Layout.Text(position.PlusText));

    public static Label CreateFigureLabel(Color? color = null) =>
        Labels.CreateLabel("", color: color, alignment: Alignment.End, weight: FontWeight.SemiBold);

    public static Node BuildFigureRow(Phrase name, Label value) =>
        Layout.Row(Layout.Text(name, Theme.BodyFontSize, Theme.MutedText), Layout.Space(), Layout.Text(value)).Named(name.Name);
}
