namespace Fenwaith.Game;

/// <summary>Page with the clan's statistics and the part of the clan ranking around it. "Brigade" is an older name for a clan.</summary>
public sealed partial class BrigadeStatistics : HangarPage
{
    public static BrigadeStatistics? Instance => Registry<BrigadeStatistics>.NewestComponent;

    public required PlayerClan Clan { get; init; }

    public required Label BrigadeName { get; init; }
    public required LeaderBoardController ClanRank { get; init; }
    public required Label VictoriesLabel { get; init; }
    public required Label DrawsLabel { get; init; }
    public required Label ForfeitsLabel { get; init; }
    public required Label DefeatsLabel { get; init; }
    public required Label DestroyedVehiclesLabel { get; init; }
    public required Label DamageLabel { get; init; }
    public required Label PointsLabel { get; init; }

    /// <summary>List with a row for each clan in <see cref="Ranking"/>.</summary>
    public required RowList RankingRows { get; init; }

    /// <summary>Part of the clan ranking, from best to worst, including the player's clan.</summary>
    public IReadOnlyList<RankedClan> Ranking { get; private set; } = [];

    /// <summary>Tag of the clan whose statistics are shown or have been requested.</summary>
    private string _clanTag = "";

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.Statistics);
        GarageManager.Instance?.Show(PathEnum.BesideWidePanel);
        Request();
    }

    public override void GoBack() => ChatPanelController.Instance?.Open(ChatTab.Clan);

    protected override void ShowValues()
    {
        if (_clanTag != Clan.Tag) Request(); // the player has changed clans while the page was open
        BrigadeName.Text = Clan.Name;
        ClanRank.Show();
    }

    /// <summary>Requests new statistics. Until they arrive, those of the same clan stay visible, but never those of another one.</summary>
    private void Request()
    {
        if (_clanTag != Clan.Tag)
        {
            _clanTag = Clan.Tag;
            Show(statistics: null);
            Show([]);
        }
        if (BackEndManager.Instance is not { } server) return;
        server.ClanWars.FetchStatistics(ReceiveStatistics);
        server.ClanWars.FetchLeaderBoard(ReceiveRanking);
    }

    private void ReceiveStatistics(string reply)
    {
        if (ClanStatistics.Read(reply) is { } statistics) Show(statistics);
    }

    private void ReceiveRanking(string reply)
    {
        if (ClanRanking.Read(reply) is not { } ranking) return;
        ClanRank.SetArrows(ranking.Rank.ToString(CultureInfo.InvariantCulture));
        Show([.. ranking.ClansAbove, new(Clan.Tag, ranking.Points, Clan.HasStar), .. ranking.ClansBelow]);
    }

    private void Show(ClanStatistics? statistics)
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

    private void Show(IReadOnlyList<RankedClan> ranking)
    {
        Ranking = ranking;
        RankingRows.Show(ranking.Count);
    }
}
