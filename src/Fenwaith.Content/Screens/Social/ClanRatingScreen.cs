namespace Fenwaith.Content;

/// <summary>
/// The page with the clan's statistics. The panel shows leaderboard position and figures on the left, and the ranking of clans on the
/// right.
/// </summary>
internal static class ClanRatingScreen
{
    private const float PanelWidth = 980, FiguresWidth = 380;

    public static Node Build()
    {
        BrigadeStatistics page = null!;
        var nameLabel = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold).WithEllipsis();
        List<Label> figureLabels = [];
        var leftColumn = Layout.Column().Gap(15).Width(FiguresWidth).WithChildren(
            Layout.Text(nameLabel),
            StatisticsScreen.BuildLeaderboardPosition(out var leaderboardPosition, isClanRanking: true),
            Layout.Text(UiText.RankAmongClans, Theme.SmallFontSize, Theme.MutedText),
            Frames.BuildDivider(),
            BuildFigureRow(UiText.Victories, Theme.SuccessColor),
            BuildFigureRow(UiText.Draws),
            BuildFigureRow(UiText.Forfeits),
            BuildFigureRow(UiText.Defeats, Theme.DangerColor),
            BuildFigureRow(UiText.VehiclesDestroyed),
            BuildFigureRow(UiText.Damage),
            BuildFigureRow(UiText.Prestige),
            Layout.Space());
        var rows = new RowList { CreateRow = ClanRow.Build, FillRow = (row, index) => row.Get<ClanRow>()!.Show(page.Ranking[index]) };
        var ranking = Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.Ranking, static () => UiText.Points),
            ScrollViews.BuildList(rows));

        var header = Dialogs.BuildPageHeader(UiText.ClanRating, () => page.GoBack())
            .SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);
        var panel = Layout.CreateStretchedRow(leftColumn, ranking).Gap(30).Pad(24).With(Frames.CreatePanel()).Named("Ranking");
        panel.PinToSide(isRight: true, PanelWidth).SlideFrom(new(PanelWidth + 60, 0), out var panelAnimator);
        var screen = Pages.BuildSlidingPage("BrigadeStatisticsPanel", out var pageAnimator, [headerAnimator, panelAnimator],
            previewArea: null,
            header, panel);
        page = new()
        {
            Slide = pageAnimator,
            BrigadeName = nameLabel,
            brigadeInfo = leaderboardPosition,
            StatisticLabels = figureLabels,
            RankingRows = rows,
        };
        return screen.With(page);

        Node BuildFigureRow(Phrase text, Color? color = null)
        {
            var valueLabel = Frames.CreateLabel("", color: color, alignment: 1, weight: FontWeight.SemiBold);
            figureLabels.Add(valueLabel);
            return Layout.Row(Layout.Text(text, color: Theme.MutedText), Layout.Space(), Layout.Text(valueLabel)).Named(text.Name);
        }
    }

    private sealed class ClanRow : Component
    {
        private readonly RoundedPanel _background = new() { Radius = 9 };
        private readonly Label _tagLabel = Frames.CreateLabel("", alignment: -1, weight: FontWeight.SemiBold);
        private readonly Label _pointsLabel = Frames.CreateLabel("", alignment: 1, weight: FontWeight.SemiBold);
        private readonly Node _star = UiElements.BuildIcon(IconSet.Star, 22, Theme.Gold);

        public static Node Build()
        {
            var row = new ClanRow();
            return Layout.Row().Gap(10).Pad(15, 0).With(row._background, row).Named("Clan").WithChildren(
                Layout.Text(row._tagLabel).Width(76),
                row._star,
                Layout.Space(),
                Layout.Text(row._pointsLabel));
        }

        public void Show(BrigadeStatistics.RankedClan clan)
        {
            _tagLabel.Text = $"[{clan.Tag}]";
            _pointsLabel.Text = NumberFormatter.FormatGrouped(clan.Points);
            _tagLabel.Color = _pointsLabel.Color = clan.IsBelow ? Theme.MutedText : Theme.TextColor;
            _star.IsOn = clan.HasStar;
            _background.ShowSelected(clan.Tag == ClanManager.ClanShortcutString);
        }
    }
}
