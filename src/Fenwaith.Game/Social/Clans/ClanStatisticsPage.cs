namespace Fenwaith.Game;

/// <summary>The page with the results of the player's clan in clan wars, and with the clans above and below it in the ranking.</summary>
public class ClanStatisticsPage : HangarPage
{
    /// <summary>Tag of the clan whose statistics are shown or have been requested.</summary>
    private string _clanTag = "";

    public required PlayerClan Clan { get; init; }

    public required Label ClanName { get; init; }
    public required LeaderBoardController ClanRank { get; init; }
    public required Label VictoriesLabel { get; init; }
    public required Label DrawsLabel { get; init; }
    public required Label ForfeitsLabel { get; init; }
    public required Label DefeatsLabel { get; init; }
    public required Label DestroyedVehiclesLabel { get; init; }
    public required Label DamageLabel { get; init; }
    public required Label PointsLabel { get; init; }

    public required RowList RankingRows { get; init; }

    /// <summary>Part of the clan ranking, from best to worst, including the player's clan.</summary>
    public IReadOnlyList<RankedClan> Ranking { get; private set; } = [];

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.Statistics);
        GarageManager.Instance?.Show(HangarView.BesideWidePanel);
        RequestStatistics();
    }

    public override void GoBack() => ChatPanelController.Instance?.Open(ChatTab.Clan);

    protected override void ShowValues()
    {
        if (_clanTag != Clan.Tag) RequestStatistics(); // the player has changed clans while the page was open
        ClanName.Text = Clan.Name;
        ClanRank.Show();
    }

    /// <summary>Requests new statistics. Until they arrive, those of the same clan stay visible, but never those of another one.</summary>
    private void RequestStatistics()
    {
        if (_clanTag != Clan.Tag)
        {
            _clanTag = Clan.Tag;
            ShowStatistics(null);
            ShowRanking([]);
        }
        if (BackEndManager.Instance is not { } server) return;
        server.ClanWars.FetchStatistics(ReceiveStatistics);
        server.ClanWars.FetchLeaderBoard(ReceiveRanking);
    }

    protected void ReceiveStatistics(string reply)
    {
        if (ClanStatistics.Read(reply) is { } statistics) ShowStatistics(statistics);
    }

    /// <param name="statistics">The clan's statistics, or null to clear the labels.</param>
    private void ShowStatistics(ClanStatistics? statistics)
    {
        VictoriesLabel.Text = Format(statistics?.Victories);
        DrawsLabel.Text = Format(statistics?.Draws);
        ForfeitsLabel.Text = Format(statistics?.Forfeits);
        DefeatsLabel.Text = Format(statistics?.Defeats);
        DestroyedVehiclesLabel.Text = Format(statistics?.DestroyedVehicles);
        DamageLabel.Text = Format(statistics?.Damage);
        PointsLabel.Text = Format(statistics?.Points);

        static string Format(int? value) => value is { } number ? NumberFormatter.FormatGrouped(number) : "";
    }

    protected void ReceiveRanking(string reply)
    {
        if (ClanRanking.Read(reply) is not { } ranking) return;
        ClanRank.SetArrows(ranking.Rank.ToString(CultureInfo.InvariantCulture));
        ShowRanking([.. ranking.ClansAbove, new(Clan.Tag, ranking.Points, Clan.HasStar), .. ranking.ClansBelow]);
    }

    private void ShowRanking(IReadOnlyList<RankedClan> ranking)
    {
        Ranking = ranking;
        RankingRows.Show(ranking.Count);
    }
}
