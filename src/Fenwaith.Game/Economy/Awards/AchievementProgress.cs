namespace Fenwaith.Game;

/// <summary>
/// The player's progress in the list of achievements. It is calculated from their totals, so a battle counts no matter how it ended and on
/// which computer it was played. Only the current achievement makes progress, and anything beyond its goal is lost.
/// </summary>
public static class AchievementProgress
{
    public static AchievementuUI Actual => AchievementuUIList.Instance.GetAchievement(UserSettings.Instance.ActualOrder);

    /// <summary>The achievement that was reached last.</summary>
    public static AchievementuUI LastReached => AchievementuUIList.Instance.GetAchievement(UserSettings.Instance.LastUsedID);

    /// <summary>Whether all achievements have been reached.</summary>
    public static bool IsFinished => UserSettings.Instance.LastUsedID == UserSettings.Instance.ActualOrder;

    /// <summary>Progress of the current achievement, from 0 to 1.</summary>
    public static float CurrentProgress => IsFinished ? 1 : Math.Clamp((float)UserSettings.Instance.ActualStep / Actual.MaxSteps, 0, 1);

    /// <summary>Adds the progress since the last call, and pays the reward if that completes the current achievement.</summary>
    /// <param name="noticeDelaySeconds">Delay in seconds before the player is notified of the reward.</param>
    /// <returns>The achievement that was reached, or null if none was.</returns>
    public static AchievementuUI? Update(double noticeDelaySeconds)
    {
        var settings = UserSettings.Instance;
        ConvertOldProgress(settings);
        var newStepCount = CountNewSteps(settings);
        if (IsFinished) return null;
        var achievement = Actual;
        settings.ActualStep += newStepCount;
        if (settings.ActualStep < achievement.MaxSteps) return null;
        var reason = string.Create(CultureInfo.InvariantCulture, $"Achievement {achievement.Order}");
        BackEndManager.Instance?.Wallet.ReportPrice(reason, achievement.Reward);
        settings.LastUsedID = achievement.Order;
        settings.ActualStep = 0;
        settings.ActualOrder = AchievementuUIList.Instance.GetAchievement(achievement.Order + 1).Order;
        Rewards.PayReward(achievement.Reward, achievement.RewardGold, noticeDelaySeconds);
        return achievement;
    }

    /// <summary>
    /// Returns the progress towards the current achievement since the last call. Also stores all other totals, because an achievement only
    /// counts what happens after the previous one has been reached.
    /// </summary>
    private static int CountNewSteps(UserSettings settings)
    {
        var currentTotals = AchievementTotals.Current;
        var storedTotals = currentTotals.ReadStoredTotals();
        currentTotals.Store();
        return Math.Max(0, Actual.Type switch
        {
            AchievementType.Battles => currentTotals.Battles - storedTotals.Battles,
            AchievementType.Wins => currentTotals.Wins - storedTotals.Wins,
            AchievementType.Kills => currentTotals.Kills - storedTotals.Kills,
            AchievementType.Damage => currentTotals.Damage - storedTotals.Damage,
            AchievementType.FullUpgrade => currentTotals.Upgrades - storedTotals.Upgrades,
            AchievementType.TankCount => UserSettings.Instance.OwnedVehicles.Count - settings.ActualStep, // counts all owned vehicles
            _ => throw new ArgumentOutOfRangeException(nameof(Actual.Type), Actual.Type, "Unknown type: add a case for it here."),
        });
    }

    /// <summary>
    /// Converts progress from the first version of the list of achievements. Its levels had one achievement fewer, because there was none
    /// for upgrades.
    /// </summary>
    private static void ConvertOldProgress(UserSettings settings)
    {
        if (settings.LastAchievementVersion == AppConstant.VersionAchievements) return;
        settings.LastAchievementVersion = AppConstant.VersionAchievements;
        settings.ActualOrder += (settings.ActualOrder - 1) / AppConstant.AchievementActualCyclusCount * AppConstant.AchievementIncrementSum;
    }
}
