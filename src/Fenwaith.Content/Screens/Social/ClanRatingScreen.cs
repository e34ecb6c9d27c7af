namespace Fenwaith.Content;

/// <summary>
/// The page with the clan's statistics. The panel shows leaderboard position and figures on the left, and the ranking of clans on the
/// right.
/// </summary>
internal static class ClanRatingScreen
{
    private const float PanelWidth = 980, FiguresWidth = 380;

    /// <summary>The figures below the clan's position on the leaderboard, in the order of the component's labels.</summary>
    private static readonly (Phrase Name, Color? Color)[] _figures =
    [
        (UiText.Victories, Theme.SuccessColor),
        (UiText.Draws, null),
        (UiText.Forfeits, null),
        (UiText.Defeats, Theme.DangerColor),
        (UiText.VehiclesDestroyed, null),
        (UiText.Damage, null),
        (UiText.Prestige, null),
    ];

    public static Node Build()
    {
        var page = new BrigadeStatistics
        {
            Slide = new(),
            BrigadeName = Labels.CreateLabel("", Theme.TitleFontSize, Theme.TextColor, Alignment.Start, FontWeight.SemiBold).WithEllipsis(),
            brigadeInfo = StatisticsScreen.CreateLeaderboardPosition(isClanRanking: true),
            StatisticLabels = [.. _figures.Select(static figure => StatisticsScreen.CreateFigureLabel(figure.Color))],
            RankingRows = new()
            {
                CreateRow = ClanRow.Build,
                FillRow = static (row, index) => row.Get<ClanRow>()!.Show(row.GetAbove<BrigadeStatistics>()!.Ranking[index]),
            },
        };
        var figureRows = _figures.Select((figure, index) => StatisticsScreen.BuildFigureRow(figure.Name, page.StatisticLabels[index]));
        var leftColumn = Layout.Column().Gap(15).Width(FiguresWidth).WithChildren(
        [
            Layout.Text(page.BrigadeName),
            StatisticsScreen.BuildLeaderboardPosition(page.brigadeInfo),
            Layout.Text(UiText.RankAmongClans, Theme.SmallFontSize, Theme.MutedText),
            Frames.BuildDivider(),
            .. figureRows,
            Layout.Space(),
        ]);
        var ranking = Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.Ranking, static () => UiText.Points),
            ScrollViews.BuildList(page.RankingRows));
        return Pages.BuildSlidingPage("BrigadeStatisticsPanel", page, previewArea: null,
            Pages.BuildHeader(UiText.ClanRating, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.CreateStretchedRow(leftColumn, ranking).Gap(30).Pad(24).With(Frames.CreatePanel()).Named("Ranking")
                .PinToSide(isRight: true, PanelWidth).SlideFrom(new(PanelWidth + 60, 0)));
    }

    private sealed class ClanRow : Component
    {
        private readonly RoundedPanel _background = new() { Radius = 9 };
        private readonly Label _tagLabel = Labels.CreateLabel("", alignment: Alignment.Start, weight: FontWeight.SemiBold);
        private readonly Label _pointsLabel = Labels.CreateLabel("", alignment: Alignment.End, weight: FontWeight.SemiBold);
        private readonly Node _star = Icons.BuildIcon(IconSet.Star, 22, Theme.Gold);

        public static Node Build()
        {
            var row = new ClanRow();
            return Layout.Row().Gap(10).Pad(15, 0).With(row._background, row).Named("Clan").WithChildren(
                Layout.Text(row._tagLabel).Width(76),
                row._star,
                Layout.Space(),
                Layout.Text(row._pointsLabel));
        }

        public void Show(RankedClan clan)
        {
            _tagLabel.Text = $"[{clan.Tag}]";
            _pointsLabel.Text = NumberFormatter.FormatGrouped(clan.Points);
            _tagLabel.Color = _pointsLabel.Color = clan.IsBelow ? Theme.MutedText : Theme.TextColor;
            _star.IsOn = clan.HasStar;
            _background.ShowSelected(clan.Tag == Social.Clan.Tag);
        }
    }
}
