namespace Fenwaith.Game;

/// <summary>Updates the player's progress in the list of achievements, pays the rewards, and informs the server.</summary>
internal sealed class AchievementTracker(UserSettings profile)
{
    private const int FirstUpgradeAchievement = 4;

    /// <param name="noticeDelaySeconds">Delay in seconds before the player is notified of a reward.</param>
    /// <returns>The achievement that was reached, or null if none was.</returns>
    public AchievementuUI? Update(double noticeDelaySeconds)
    {
        var achievement = new AchievementProgress(profile.Achievements, AchievementuUIList.Instance).Advance(AchievementTotals.Calculate(profile));
        if (achievement != null) PayReward(achievement, noticeDelaySeconds);
        if (BackEndManager.IsReady) BackEndManager.Instance?.Settings.UploadAchievements();
        return achievement;
    }

    private static void PayReward(AchievementuUI achievement, double noticeDelaySeconds)
    {
        var reason = string.Create(CultureInfo.InvariantCulture, $"Achievement {achievement.Order}");
        BackEndManager.Instance?.Wallet.ReportPrice(reason, achievement.Reward);
        Rewards.PayReward(achievement.Reward, achievement.RewardGold, noticeDelaySeconds);
    }

    public void ResetToFullUpgrade()
    {
        profile.Achievements.CurrentNumber = FirstUpgradeAchievement;
        profile.Achievements.StepsDone = 4;
        BackEndManager.Instance?.Settings.UploadAchievements();
    }
}
