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
        BattleValue.Text = NumberFormatter.FormatGrouped(battles);
        var winPercent = battles == 0 ? 0 : MathF.Round(Profile.LifetimeTotals.CountWins() * 100f / battles);
        WinValue.Text = string.Create(CultureInfo.InvariantCulture, $"{winPercent}%");
        KillValue.Text = NumberFormatter.FormatGrouped(Profile.LifetimeTotals.CountKills());
        DamageValue.Text = NumberFormatter.FormatGrouped(Profile.LifetimeTotals.SumDamage());
        foreach (var medal in MedalItems) medal.Setup(Profile);
        Leaderboard.Show();
    }
}

/// <summary>Kinds of medals. The first five are for totals, such as all victories, the others for one battle.</summary>
public enum MedalType { Battles, Wins, Kills, TankCount, Damage, Executioner, AceGunner, TankKiller, Defender }

/// <summary>Shows how many medals of one type the player has won.</summary>
public sealed class MedalItem
{
    public required MedalType TypeOfMedal { get; init; }
    public int MaxStepCount { get; init; } = 1; // how many battles, victories and so on earn one medal
    public required Label MedalCount { get; init; }
    public required Action<bool> SetHighlighted { get; init; } // on if the player has won at least one medal

    public void Setup(UserSettings profile)
    {
        var count = GetMedalCount(profile);
        MedalCount.Text = NumberFormatter.FormatGrouped(count);
        SetHighlighted(count > 0);
    }

    private int GetMedalCount(UserSettings profile) => TypeOfMedal switch
    {
        MedalType.Executioner => profile.MedalExecutioner,
        MedalType.AceGunner => profile.MedalAceGunner,
        MedalType.TankKiller => profile.MedalTankKiller,
        MedalType.Defender => profile.MedalDefender,
        MedalType.Battles => profile.LifetimeTotals.CountBattles() / MaxStepCount,
        MedalType.Wins => profile.LifetimeTotals.CountWins() / MaxStepCount,
        MedalType.Kills => profile.LifetimeTotals.CountKills() / MaxStepCount,
        MedalType.TankCount => profile.OwnedVehicles.Count / MaxStepCount,
        MedalType.Damage => profile.LifetimeTotals.SumDamage() / MaxStepCount,
        _ => throw new ArgumentOutOfRangeException(nameof(TypeOfMedal), TypeOfMedal, "Unknown medal: add a case for it here."),
    };
}
