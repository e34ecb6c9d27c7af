namespace Fenwaith.Game;

/// <summary>
/// How far the player has come in the row of achievements. It is counted from all that he has ever done, so a battle counts
/// however it ended and on whichever machine it was fought.
/// Only the achievement in progress counts; what goes beyond it is lost.
/// </summary>
public static class AchievementProgress
{
    public static AchievementuUI Actual => AchievementuUIList.Instance.GetAchievement(UserSettings.Instance.ActualOrder);

    /// <summary>The one that was reached last.</summary>
    public static AchievementuUI Last => AchievementuUIList.Instance.GetAchievement(UserSettings.Instance.LastUsedID);

    /// <summary>The last one was reached.</summary>
    public static bool IsFinished => UserSettings.Instance.LastUsedID == UserSettings.Instance.ActualOrder;

    /// <summary>Of the achievement in progress, 0 to 1.</summary>
    public static float Share => IsFinished ? 1 : Math.Clamp((float)UserSettings.Instance.ActualStep / Actual.MaxSteps, 0, 1);

    /// <summary>Counts what has happened since the last time, and pays for an achievement that is reached with it.</summary>
    /// <param name="secondsToTell">Until the player is told of the reward.</param>
    /// <returns>The achievement that was reached.</returns>
    public static AchievementuUI? Update(double secondsToTell)
    {
        var settings = UserSettings.Instance;
        CarryOverFromFirstTable(settings);
        var steps = StepsSinceLastTime(settings);
        if (IsFinished) return null;
        var actual = Actual;
        settings.ActualStep += steps;
        if (settings.ActualStep < actual.MaxSteps) return null;
        var reason = string.Create(CultureInfo.InvariantCulture, $"Achievement {actual.Order}");
        BackEndManager.Instance?.ChangeUserAccount(reason, actual.Reward);
        settings.LastUsedID = actual.Order;
        settings.ActualStep = 0;
        settings.ActualOrder = AchievementuUIList.Instance.GetAchievement(actual.Order + 1).Order;
        Rewards.Pay(actual.Reward, actual.RewardGold, secondsToTell);
        return actual;
    }

    /// <summary>Notes all totals, so that what was done before an achievement's turn never counts for it.</summary>
    private static int StepsSinceLastTime(UserSettings settings)
    {
        var now = AchievementTotals.Now;
        var before = now.Before();
        now.Note();
        return Math.Max(0, Actual.Type switch
        {
            AchievementType.Battles => now.Battles - before.Battles,
            AchievementType.Wins => now.Wins - before.Wins,
            AchievementType.Kills => now.Kills - before.Kills,
            AchievementType.Damage => now.Damage - before.Damage,
            AchievementType.FullUpgrade => now.Upgrades - before.Upgrades,
            AchievementType.TankCount => TankManager.Instance.PurchasedTanks - settings.ActualStep, // all that he owns
            _ => throw new ArgumentOutOfRangeException(nameof(Actual.Type), Actual.Type, "Say here what this achievement counts."),
        });
    }

    /// <summary>The first table had no upgrades, so each of its levels was one shorter.</summary>
    private static void CarryOverFromFirstTable(UserSettings settings)
    {
        if (settings.LastAchievementVersion == AppConstant.VersionAchievements) return;
        settings.LastAchievementVersion = AppConstant.VersionAchievements;
        settings.ActualOrder += (settings.ActualOrder - 1) / AppConstant.AchievementActualCyclusCount * AppConstant.AchievementIncrementSum;
    }
}
