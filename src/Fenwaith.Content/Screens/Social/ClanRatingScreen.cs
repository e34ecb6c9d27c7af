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
        var name = Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold).WithEllipsis();
        List<Label> figures = [];
        var own = Kit.Column().Gap(15).Width(FiguresWidth).And(
            Kit.Text(name),
            StatisticsScreen.LeaderBoardPlace(out var place, isOfClan: true),
            Kit.Text(Words.PlaceAmongClans, Theme.Small, Theme.Soft),
            Frames.Rule(),
            Figure(Words.Victories, Theme.Good),
            Figure(Words.Draws),
            Figure(Words.Forfeits),
            Figure(Words.Defeats, Theme.Bad),
            Figure(Words.VehiclesDestroyed),
            Figure(Words.Damage),
            Figure(Words.Prestige),
            Kit.Space());
        var rows = new RowList { CreateRow = ClanRow.Build, FillRow = (row, number) => row.Get<ClanRow>()!.Show(page.Ranking[number]) };
        var ranking = Kit.Column().Gap(14).Grow().And(
            SocialParts.Heading(Words.Ranking, static () => Words.Points),
            Scrolls.List(rows));

        var head = Dialogs.Header(Words.ClanRating, () => page.GoBack()).SlidesFrom(Slides.Up, out var above);
        var panel = Kit.Columns(own, ranking).Gap(30).Pad(24).With(Frames.Panel()).Named("Ranking");
        panel.PinSide(isRight: true, PanelWidth).SlidesFrom(new(PanelWidth + 60, 0), out var beside);
        var screen = Pages.Sliding("BrigadeStatisticsPanel", out var slide, [above, beside], thing: null,
            head, panel);
        page = new()
        {
            Slide = slide,
            BrigadeName = name,
            brigadeInfo = place,
            Figures = figures,
            Rows = rows,
        };
        return screen.With(page);

        Node Figure(Phrase words, Color? color = null)
        {
            var value = Frames.Text("", color: color, side: 1, weight: FontWeight.SemiBold);
            figures.Add(value);
            return Kit.Row(Kit.Text(words, color: Theme.Soft), Kit.Space(), Kit.Text(value)).Named(words.Name);
        }
    }

    private sealed class ClanRow : Component
    {
        private readonly RoundBox _background = new() { Radius = 9 };
        private readonly Label _tag = Frames.Text("", side: -1, weight: FontWeight.SemiBold);
        private readonly Label _points = Frames.Text("", side: 1, weight: FontWeight.SemiBold);
        private readonly Node _star = Parts.Icon(IconSet.Star, 22, Theme.Gold);

        public static Node Build()
        {
            var row = new ClanRow();
            return Kit.Row().Gap(10).Pad(15, 0).With(row._background, row).Named("Clan").And(
                Kit.Text(row._tag).Width(76),
                row._star,
                Kit.Space(),
                Kit.Text(row._points));
        }

        public void Show(BrigadeStatistics.RankedClan clan)
        {
            _tag.Text = $"[{clan.Tag}]";
            _points.Text = NumberFormatter.FormatGrouped(clan.Points);
            _tag.Color = _points.Color = clan.IsBelow ? Theme.Soft : Theme.Text;
            _star.IsOn = clan.HasStar;
            _background.ShowSelected(clan.Tag == ClanManager.ClanShortcutString);
        }
    }
}
