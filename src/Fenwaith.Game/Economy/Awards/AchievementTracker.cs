namespace Fenwaith.Game;

/// <summary>Updates the player's progress in the list of achievements, pays the rewards, and informs the server.</summary>
internal sealed class AchievementTracker(UserSettings profile, AchievementList achievements, Rewards rewards, BackEndManager? server)
{
    private const int FirstUpgradeAchievement = 4;

    /// <param name="noticeDelaySeconds">Delay in seconds before the player is notified of a reward.</param>
    /// <returns>The achievement that was reached, or null if none was.</returns>
    public Achievement? Update(double noticeDelaySeconds)
    {
        var achievement = new AchievementProgress(profile.Achievements, achievements).Advance(AchievementTotals.Calculate(profile));
        if (achievement != null) PayReward(achievement, noticeDelaySeconds);
        if (BackEndManager.IsReady) server?.Settings.UploadAchievements();
        return achievement;
    }

    private void PayReward(Achievement achievement, double noticeDelaySeconds)
    {
        var reason = string.Create(CultureInfo.InvariantCulture, $"Achievement {achievement.Order}");
        rewards.Pay(reason, achievement.Reward, noticeDelaySeconds, achievement.RewardGold);
    }

    public void ResetToFullUpgrade()
    {
        profile.Achievements.CurrentNumber = FirstUpgradeAchievement;
        profile.Achievements.StepsDone = 4;
        BackEndManager.Instance?.Settings.UploadAchievements();
    }
}
