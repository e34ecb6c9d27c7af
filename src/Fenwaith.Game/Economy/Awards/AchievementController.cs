namespace Fenwaith.Game;

/// <summary>Congratulates the player in the menu on the achievements that they have reached.</summary>
public sealed class AchievementController : Component, IRegistered
{
    private const double PanelDelaySeconds = 0.85;

    /// <summary>Delay before the player's balance on the screen includes the reward, so that they see the message about it first.</summary>
    private const double RewardDelaySeconds = PanelDelaySeconds + 1;
    private const double ApplauseDelaySeconds = 2, VoiceDelaySeconds = 4;
    private const string ApplauseSoundPath = "Audio/CTF/FlagCapturedFanfareApplausemix";

    public static AchievementController? Instance => Registry<AchievementController>.NewestComponent;

    public required Speaker Sound { get; init; }

    /// <summary>Whether the player's teammate is back from the battle and waiting for them.</summary>
    private static bool IsTeammateWaiting =>
        TeamPlay.IsOpenTeamPlay || Social.Instance.Platoon.State is { IsInPlatoon: true, Stage: not PlatoonStage.Separated };

    /// <summary>Updates the achievements after a battle, and whenever the profile may have been replaced by another copy.</summary>
    public void Setup()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Prices.FetchAchievementRewards();
        DoAchievementStep();
    }

    /// <summary>
    /// Updates the player's progress. Call this after anything that may count towards an achievement. The player is congratulated once they
    /// are back in the hangar and no teammate is waiting for them. Until then, only the number on the button changes.
    /// </summary>
    public static void DoAchievementStep()
    {
        var controller = Instance;
        var news = AchievementNews.Current;
        var canCongratulate = controller != null && !IsTeammateWaiting;
        var achievement = CreateTracker().Update(noticeDelaySeconds: canCongratulate ? RewardDelaySeconds : 0);
        if (achievement != null) news.Add(achievement);
        if (news.HasUnannounced) controller?.Begin(controller.Congratulate());
    }

    internal static AchievementTracker CreateTracker() =>
        new(UserSettings.Instance, AchievementList.Instance, UserManager.Instance.Rewards, Registry<BackEndManager>.NewestComponent);

    private IEnumerator<Wait> Congratulate()
    {
        do
        {
            yield return Wait.ForSeconds(PanelDelaySeconds);
        }
        while (IsTeammateWaiting || Scenes.IsChanging);
        var achievements = AchievementNews.Current.TakeUnannounced();
        if (achievements.Length == 0) yield break; // already announced by an earlier call, or the player has signed out
        foreach (var achievement in achievements)
        {
            var message = UiText.AchievementReward.Format(achievement.QuestName);
            ReceivedGoodsWindow.Show(UiText.Congratulations, message, new(achievement.Reward, achievement.RewardGold));
        }
        yield return Wait.ForSeconds(ApplauseDelaySeconds - PanelDelaySeconds);
        if (Library.Find<Sound>(ApplauseSoundPath) is { } applauseSound) Sound.PlayOnce(applauseSound);
        yield return Wait.ForSeconds(VoiceDelaySeconds - ApplauseDelaySeconds);
        AudioController.Instance?.Play(Announcement.NewAchievement);
    }

    /// <summary>For testing: resets the progress to the first achievement for completed upgrade stages.</summary>
    public static void ResetFullUpgrade() => CreateTracker().ResetToFirstUpgradeAchievement();
}

/// <summary>Updates the player's progress in the list of achievements, pays the rewards, and informs the server.</summary>
internal sealed class AchievementTracker(UserSettings profile, AchievementList achievements, Rewards rewards, BackEndManager? server)
{
    /// <summary>Position of the first achievement for completed upgrades in the list.</summary>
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

    public void ResetToFirstUpgradeAchievement()
    {
        profile.Achievements.CurrentNumber = FirstUpgradeAchievement;
        profile.Achievements.StepsDone = 4;
        server?.Settings.UploadAchievements();
    }
}
