using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Page with the clan's statistics and the part of the clan ranking around it.</summary>
public sealed class BrigadeStatistics : HangarPage
{
    public static BrigadeStatistics? Instatce => Registry<BrigadeStatistics>.NewestComponent;

    public required Label BrigadeName { get; init; }
    public required LeaderBoardController brigadeInfo { get; init; }

    /// <summary>Labels for victories, draws, forfeits, defeats, destroyed vehicles, damage and points, in this order.</summary>
    public required IReadOnlyList<Label> StatisticLabels { get; init; }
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

    protected override void Show()
    {
        if (_clanTag != Social.Clan.Tag) RequestStatistics(); // the player has changed clans while the page was open
        BrigadeName.Text = Social.Clan.Name;
        brigadeInfo.Show();
    }

    /// <summary>
    /// Requests new statistics. Until they arrive, the clan's previous ones stay visible, but never those of another clan.
    /// </summary>
    private void RequestStatistics()
    {
        if (_clanTag != Social.Clan.Tag) Clear();
        BackEndManager.Instance?.ClanWars.FetchStatistics(SetStatistics);
        BackEndManager.Instance?.ClanWars.FetchLeaderBoard(PasteLeaderboard);
    }

    private void Clear()
    {
        _clanTag = Social.Clan.Tag;
        foreach (var label in StatisticLabels) label.Text = "";
        Ranking = [];
        RankingRows.Show(0);
    }

    internal void SetStatistics(string reply)
    {
        var fields = new FieldReader(reply);
        var values = StatisticLabels.Select(_ => fields.ReadInt()).ToArray();
        if (fields.HasFailed) return;
        foreach (var (label, value) in StatisticLabels.Zip(values)) label.Text = NumberFormatter.FormatGrouped(value);
    }

    internal void PasteLeaderboard(string reply)
    {
        if (ClanRanking.Read(reply) is not { } ranking) return;
        brigadeInfo.SetArrows(ranking.Rank.ToString(CultureInfo.InvariantCulture));
        Ranking = [.. ranking.ClansAbove, new(Social.Clan.Tag, ranking.Points, Social.Clan.HasStar), .. ranking.ClansBelow];
        RankingRows.Show(Ranking.Count);
    }
}
