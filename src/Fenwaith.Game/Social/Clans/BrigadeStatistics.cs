using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Page with the clan's statistics and the clans around it in the ranking.</summary>
public sealed class BrigadeStatistics : HangarPage
{
    /// <param name="IsBelow">Whether the clan is ranked below the player's.</param>
    public sealed record RankedClan(string Tag, int Points, bool HasStar, bool IsBelow = false);

    public static BrigadeStatistics? Instatce => Registry<BrigadeStatistics>.Newest;

    public required Label BrigadeName { get; init; }
    public required LeaderBoardController brigadeInfo { get; init; }

    /// <summary>Victories, draws, forfeits, defeats, destroyed vehicles, damage and points.</summary>
    public required IReadOnlyList<Label> Figures { get; init; }
    public required RowList Rows { get; init; }

    /// <summary>Sorted from best to worst, including the player's clan.</summary>
    public IReadOnlyList<RankedClan> Ranking { get; private set; } = [];

    /// <summary>Tag of the clan whose statistics are shown.</summary>
    private string _clan = "";

    protected override Swipe? BackSwipe { get; } = new(isSlanting: true);

    protected override void OnOpened()
    {
        AudioController.Instance?.PlayStatistics();
        GarageManager.Instance?.ShowBesideWidePanel();
        RequestStatistics();
    }

    public override void GoBack() => ChatPanelController.Instatce?.Open(ActualChatPanel.Clan);

    protected override void Show()
    {
        if (_clan != ClanManager.ClanShortcutString) RequestStatistics(); // the player has changed clans while looking at the page
        BrigadeName.Text = ClanManager.ClanNameString;
        brigadeInfo.Show();
    }

    /// <summary>Requests new figures. Until they arrive, the clan's previous ones stay visible, but never another clan's.</summary>
    private void RequestStatistics()
    {
        if (_clan != ClanManager.ClanShortcutString) Clear();
        BackEndManager.Instance?.GetClanStatistics(SetStatistics);
        BackEndManager.Instance?.GetBrigadeLeaderBoard(PasteLeaderboard);
    }

    private void Clear()
    {
        _clan = ClanManager.ClanShortcutString;
        foreach (var figure in Figures) figure.Text = "";
        Ranking = [];
        Rows.Show(0);
    }

    internal void SetStatistics(string reply)
    {
        var fields = new FieldReader(reply);
        var values = Figures.Select(_ => fields.Int()).ToArray();
        if (fields.HasFailed) return;
        foreach (var (label, value) in Figures.Zip(values)) label.Text = NumberFormatter.FormatGrouped(value);
    }

    /// <param name="reply">The clan's own place, the clans above it and those below.</param>
    internal void PasteLeaderboard(string reply)
    {
        if (Records.Split(reply, Separator.Ranking) is not [var own, var above, var below]) return;
        var fields = new FieldReader(Records.SplitRecords(own).FirstOrDefault());
        var (place, points) = (fields.Int(), fields.Int());
        if (fields.HasFailed) return;
        brigadeInfo.SetArrows(place.ToString(CultureInfo.InvariantCulture));
        Ranking =
        [
            .. Read(above),
            new(ClanManager.ClanShortcutString, points, ClanManager.ClanStarValue),
            .. Read(below).Select(static place => place with { IsBelow = true }),
        ];
        Rows.Show(Ranking.Count);

        static List<RankedClan> Read(string clans) =>
            Records.Read(clans, static fields => new RankedClan(fields.Text(), fields.Int(), fields.Text() == "1"));
    }
}
