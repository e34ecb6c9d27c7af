namespace Fenwaith.Content;

/// <summary>The page with the player's rank, leaderboard position, figures and medals.</summary>
public static class StatisticsScreen
{
    private const float PanelWidth = 980, FiguresWidth = 330;

    public static Node Build(UserSettings profile)
    {
        var progressBar = new RoundedPanel();
        var medals = MedalDesign.All.Select(static medal => new MedalTile(medal)).ToArray();
        var page = new StatisticsController
        {
            Profile = profile,
            RankBadge = RankBadges.CreateBadge(size: 84, progressBar),
            NickName = Labels.CreateLabel("", Theme.TitleFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            RankValue = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.Start),
            BattleValue = StatisticsElements.CreateFigureLabel(),
            WinValue = StatisticsElements.CreateFigureLabel(),
            KillValue = StatisticsElements.CreateFigureLabel(),
            DamageValue = StatisticsElements.CreateFigureLabel(),
            MedalItems = [.. medals.Select(static medal => medal.Item)],
            Leaderboard = StatisticsElements.CreateLeaderboardPosition(profile),
        };
        var leftColumn = Layout.Column().Gap(15).Width(FiguresWidth).WithChildren(
            Layout.Row().Gap(18).WithChildren(
                page.RankBadge.Node,
                Layout.Column().Gap(7).Grow().WithChildren(
                    Layout.Text(page.NickName),
                    Layout.Text(page.RankValue),
                    ProgressBars.BuildProgressBar(progressBar, Theme.PrimaryColor))),
            StatisticsElements.BuildLeaderboardPosition(page.Leaderboard),
            Layout.Text(UiText.RankAmongPlayers, Theme.SmallFontSize, Theme.MutedText),
            Frames.BuildDivider(),
            StatisticsElements.BuildFigureRow(UiText.Battles, page.BattleValue),
            StatisticsElements.BuildFigureRow(UiText.Victories, page.WinValue),
            StatisticsElements.BuildFigureRow(UiText.VehiclesDestroyed, page.KillValue),
            StatisticsElements.BuildFigureRow(UiText.Damage, page.DamageValue),
            Layout.Space());
        return Pages.BuildSlidingPage("StatisticsPanel", page, previewArea: null,
            Pages.BuildHeader(UiText.Statistics, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.CreateStretchedRow(leftColumn, BuildMedalGrid(medals)).Gap(30).Pad(24)
                .With(Frames.CreatePanel()).Named("Record").PinToSide(isRight: true, PanelWidth).SlideFrom(new(PanelWidth + 60, 0)));
    }

    private static Node BuildMedalGrid(IEnumerable<MedalTile> tiles)
    {
        var grid = Layout.Column(Layout.Text(UiText.Medals, Theme.LeadFontSize, weight: FontWeight.SemiBold)).Gap(10).Grow();
        foreach (var row in tiles.Select(static tile => tile.Node).Chunk(3)) grid.Add(Layout.CreateStretchedRow(row).Gap(10).Grow());
        return grid;
    }
}
