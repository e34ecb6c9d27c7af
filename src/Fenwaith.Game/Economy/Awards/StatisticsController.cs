namespace Fenwaith.Game;

/// <summary>The player's own record: rank, place among all players, totals and medals.</summary>
public sealed class StatisticsController : HangarPage
{
    public static StatisticsController? Instance => Known<StatisticsController>.One;

    public required InsigniaView Rank { get; init; }
    public required Label NickName { get; init; }
    public required Label RankValue { get; init; }
    public required LeaderBoardController leaderboard_panel { get; init; }

    public required Label BattleValue { get; init; }
    public required Label WinValue { get; init; }
    public required Label KillValue { get; init; }

    /// <summary>All damage, whatever the name says.</summary>
    public required Label TankValue { get; init; }
    public required IReadOnlyList<MedalItem> MedalItems { get; init; }

    protected override void Came()
    {
        AudioController.Instance?.PlayStatistics();
        GarageManager.Instance?.StandBesidePanel();
        BackEndManager.Instance?.GetMyOrderInLeaderBoard();
    }

    protected override void Show()
    {
        var (vehicles, ranking) = (TankManager.Instance, new UserRanking());
        var battles = vehicles.GetAllBattles();
        Rank.Show(ranking);
        (NickName.Text, RankValue.Text) = (PlayerName.Shown(UserSettings.Instance.PlayerName), Words.LevelIs.With(ranking.LevelNumber));
        (BattleValue.Text, KillValue.Text, TankValue.Text) = (NumberFormatter.Grouped(battles), NumberFormatter.Grouped(vehicles.GetAllKillsTank()), NumberFormatter.Grouped(vehicles.GetAllDamage()));
        WinValue.Text = string.Create(CultureInfo.InvariantCulture, $"{(battles == 0 ? 0 : MathF.Round(vehicles.GetAllWinBattles() * 100f / battles))}%");
        foreach (var medal in MedalItems) medal.Setup();
        leaderboard_panel.Show();
    }
}
