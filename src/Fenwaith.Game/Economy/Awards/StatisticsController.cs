namespace Fenwaith.Game;

/// <summary>Page with the player's statistics: level, leaderboard rank, totals and medals.</summary>
public sealed partial class StatisticsController : HangarPage
{
    public static StatisticsController? Instance => Registry<StatisticsController>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required InsigniaView RankBadge { get; init; }
    public required Label NickName { get; init; }
    public required Label RankValue { get; init; }
    public required LeaderBoardController Leaderboard { get; init; }

    public required Label BattleValue { get; init; }
    public required Label WinValue { get; init; }
    public required Label KillValue { get; init; }
    public required Label DamageValue { get; init; }
    public required IReadOnlyList<MedalItem> MedalItems { get; init; }

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.Statistics);
        GarageManager.Instance?.Show(PathEnum.BesideWidePanel);
        BackEndManager.Instance?.Settings.FetchRank(Leaderboard.SetArrows);
    }

    protected override void ShowValues()
    {
        var level = RankLevel.FromPoints(Profile.RankPoints);
        var battles = Profile.LifetimeTotals.CountBattles();
        RankBadge.Show(level);
        RankValue.Text = UiText.LevelNumber.Format(level.Number);
        NickName.Text = PlayerName.EscapeMarkup(Profile.PlayerName);
        var winPercent = battles == 0 ? 0 : MathF.Round(Profile.LifetimeTotals.CountWins() * 100f / battles);
        BattleValue.Text = NumberFormatter.FormatGrouped(battles);
        WinValue.Text = string.Create(CultureInfo.InvariantCulture, $"{winPercent}%");
        KillValue.Text = NumberFormatter.FormatGrouped(Profile.LifetimeTotals.CountKills());
        DamageValue.Text = NumberFormatter.FormatGrouped(Profile.LifetimeTotals.SumDamage());
        foreach (var medal in MedalItems) medal.Setup(Profile);
        Leaderboard.Show();
    }
}
