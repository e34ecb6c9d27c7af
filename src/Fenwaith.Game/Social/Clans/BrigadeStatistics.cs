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

    public required RowList RankingRows { get; init; }

    /// <summary>Part of the clan ranking, from best to worst, including the player's clan.</summary>
    public IReadOnlyList<RankedClan> Ranking { get; private set; } = [];

    /// <summary>Tag of the clan whose statistics are shown or have been requested.</summary>
    private string _clanTag = "";

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.Statistics);
        GarageManager.Instance?.Show(HangarView.BesideWidePanel);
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

/// <summary>A clan in the part of the ranking around the player's clan.</summary>
/// <param name="IsBelow">Whether the clan is ranked below the player's clan.</param>
public sealed record RankedClan(string Tag, int Points, bool HasStar, bool IsBelow = false);

/// <summary>The rank and points of the player's clan, and the clans around it, from best to worst.</summary>
internal sealed record ClanRanking(int Rank, int Points, IReadOnlyList<RankedClan> ClansAbove, IReadOnlyList<RankedClan> ClansBelow)
{
    /// <returns>The ranking, or null if the server's reply is incomplete.</returns>
    public static ClanRanking? Read(string reply)
    {
        if (Records.Split(reply, Separator.Ranking) is not [var ownRecord, var clansAbove, var clansBelow]) return null;
        var fields = new FieldReader(Records.SplitRecords(ownRecord).FirstOrDefault());
        var (rank, points) = (fields.ReadInt(), fields.ReadInt());
        return fields.HasFailed ? null : new(rank, points, ReadClans(clansAbove, isBelow: false), ReadClans(clansBelow, isBelow: true));
    }

    private static List<RankedClan> ReadClans(string clanRecords, bool isBelow) => Records.Read(
        clanRecords, fields => new RankedClan(fields.ReadText(), fields.ReadInt(), fields.ReadText() == "1", isBelow));
}

/// <summary>What the player's clan has achieved in clan wars.</summary>
internal sealed record ClanStatistics(
    int Victories, int Draws, int Forfeits, int Defeats, int DestroyedVehicles, int Damage, int Points)
{
    /// <returns>The statistics, or null if the server's reply is incomplete.</returns>
    public static ClanStatistics? Read(string reply)
    {
        var fields = new FieldReader(reply);
        var statistics = new ClanStatistics(
            fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt(), fields.ReadInt());
        return fields.HasFailed ? null : statistics;
    }
}
