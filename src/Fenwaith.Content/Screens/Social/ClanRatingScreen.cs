namespace Fenwaith.Content;

/// <summary>The page with the clan's leaderboard position and figures, and the ranking of all clans.</summary>
internal static class ClanRatingScreen
{
    private const float PanelWidth = 980, FiguresWidth = 380;

    public static Node Build(PlayerClan clan, UserSettings profile)
    {
        const float panelHiddenOffset = PanelWidth + 60; // includes its margin and shadow
        var page = new ClanRatingPage
        {
            Clan = clan,
            ClanName = Labels.CreateLabel("", Theme.TitleFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold).WithEllipsis(),
            ClanRank = StatisticsElements.CreateLeaderboardPosition(profile, isClanRanking: true),
            VictoriesLabel = StatisticsElements.CreateFigureLabel(Theme.SuccessColor),
            DrawsLabel = StatisticsElements.CreateFigureLabel(),
            ForfeitsLabel = StatisticsElements.CreateFigureLabel(),
            DefeatsLabel = StatisticsElements.CreateFigureLabel(Theme.DangerColor),
            DestroyedVehiclesLabel = StatisticsElements.CreateFigureLabel(),
            DamageLabel = StatisticsElements.CreateFigureLabel(),
            PointsLabel = StatisticsElements.CreateFigureLabel(),
            RankingRows = new()
            {
                CreateRow = ClanRow.Build,
                FillRow = static (row, index) => row.Get<ClanRow>()!.Show(row.GetAbove<ClanRatingPage>()!, index),
            },
        };
        var leftColumn = Layout.Column().Gap(15).Width(FiguresWidth).WithChildren(
            Layout.Text(page.ClanName),
            StatisticsElements.BuildLeaderboardPosition(page.ClanRank),
            Layout.Text(UiText.RankAmongClans, Theme.SmallFontSize, Theme.MutedText),
            Frames.BuildDivider(),
            StatisticsElements.BuildFigureRow(UiText.Victories, page.VictoriesLabel),
            StatisticsElements.BuildFigureRow(UiText.Draws, page.DrawsLabel),
            StatisticsElements.BuildFigureRow(UiText.Forfeits, page.ForfeitsLabel),
            StatisticsElements.BuildFigureRow(UiText.Defeats, page.DefeatsLabel),
            StatisticsElements.BuildFigureRow(UiText.VehiclesDestroyed, page.DestroyedVehiclesLabel),
            StatisticsElements.BuildFigureRow(UiText.Damage, page.DamageLabel),
            StatisticsElements.BuildFigureRow(UiText.Prestige, page.PointsLabel),
            Layout.Space());
        var ranking = Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.Ranking, static () => UiText.Points),
            ScrollViews.BuildList(page.RankingRows));
        return Pages.BuildSlidingPage("BrigadeStatisticsPanel", page, previewArea: null,
            Pages.BuildHeader(UiText.ClanRating, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.CreateStretchedRow(leftColumn, ranking).Gap(30).Pad(24).With(Frames.CreatePanel()).Named("Ranking")
                .PinToSide(isRight: true, PanelWidth).SlideFrom(new(panelHiddenOffset, 0)));
    }

    private sealed class ClanRow : Component
    {
        private readonly RoundedPanel _background = RowBackground.Create();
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

        public void Show(ClanRatingPage page, int index)
        {
            var clan = page.Ranking[index];
            _tagLabel.Text = $"[{clan.Tag}]";
            _pointsLabel.Text = NumberFormatter.FormatGrouped(clan.Points);
            _tagLabel.Color = _pointsLabel.Color = clan.IsBelow ? Theme.MutedText : Theme.TextColor;
            _star.IsOn = clan.HasStar;
            _background.ShowSelected(clan.Tag == page.Clan.Tag);
        }
    }
}
