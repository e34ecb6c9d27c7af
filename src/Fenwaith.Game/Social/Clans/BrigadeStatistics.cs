using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Page with the clan's statistics and the part of the clan ranking around it.</summary>
public sealed class BrigadeStatistics : HangarPage
{
    public static BrigadeStatistics? Instatce => Registry<BrigadeStatistics>.NewestComponent;

    public required PlayerClan Clan { get; init; }

    public required Label BrigadeName { get; init; }
    public required LeaderBoardController brigadeInfo { get; init; }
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

    /// <summary>Tag of the clan whose statistics are shown.</summary>
    private string _clanTag = "";

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.Statistics);
        GarageManager.Instance?.ShowBesideWidePanel();
        RequestStatistics();
    }

    public override void GoBack() => ChatPanelController.Instatce?.Open(ActualChatPanel.Clan);

    protected override void ShowValues()
    {
        if (_clanTag != Clan.Tag) RequestStatistics(); // the player has changed clans while the page was open
        BrigadeName.Text = Clan.Name;
        brigadeInfo.Show();
    }

    /// <summary>
    /// Requests new statistics. Until they arrive, the clan's previous ones stay visible, but never those of another clan.
    /// </summary>
    private void RequestStatistics()
    {
        if (_clanTag != Clan.Tag) Clear();
        if (BackEndManager.Instance is not { } server) return;
        server.ClanWars.FetchStatistics(SetStatistics);
        server.ClanWars.FetchLeaderBoard(PasteLeaderboard);
    }

    private void Clear()
    {
        _clanTag = Clan.Tag;
        ShowStatistics(null);
        Ranking = [];
        RankingRows.Show(0);
    }

    internal void SetStatistics(string reply)
    {
        if (ClanStatistics.Read(reply) is { } statistics) ShowStatistics(statistics);
    }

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

    internal void PasteLeaderboard(string reply)
    {
        if (ClanRanking.Read(reply) is not { } ranking) return;
        brigadeInfo.SetArrows(ranking.Rank.ToString(CultureInfo.InvariantCulture));
        Ranking = [.. ranking.ClansAbove, new(Clan.Tag, ranking.Points, Clan.HasStar), .. ranking.ClansBelow];
        RankingRows.Show(Ranking.Count);
    }

    private sealed record ClanStatistics(
        int Victories, int Draws, int Forfeits, int Defeats, int DestroyedVehicles, int Damage, int Points)
    {
        /// <returns>The statistics, or null if the server's reply is incomplete.</returns>
        public static ClanStatistics? Read(string reply)
        {
            var fields = new FieldReader(reply);
            var statistics = new ClanStatistics(
                Victories: fields.ReadInt(),
                Draws: fields.ReadInt(),
                Forfeits: fields.ReadInt(),
                Defeats: fields.ReadInt(),
                DestroyedVehicles: fields.ReadInt(),
                Damage: fields.ReadInt(),
                Points: fields.ReadInt());
            return fields.HasFailed ? null : statistics;
        }
    }
}
