namespace Fenwaith.Game;

/// <summary>Congratulates the player in the menu when they have reached an achievement.</summary>
public sealed partial class AchievementController : Component, IRegistered
{
    private const string ApplauseSoundPath = "Audio/CTF/FlagCapturedFanfareApplausemix";

    // A congratulation: the window appears first, then the balance changes, and the sounds follow.
    private const double WindowDelaySeconds = 0.85, BalanceDelaySeconds = WindowDelaySeconds + 1;
    private const double SecondsFromWindowToApplause = 1.15, SecondsFromApplauseToVoice = 2;

    public static AchievementController? Instance => Registry<AchievementController>.NewestComponent;

    public required Speaker Sound { get; init; }

    /// <summary>Whether the player's teammate is back from the battle and waiting for them.</summary>
    private static bool IsTeammateWaiting =>
        TeamPlay.IsOpenTeamPlay || Social.Instance.Platoon.State is { IsInPlatoon: true, Stage: not PlatoonStage.Separated };

    /// <summary>Updates rewards and progress after a battle, and when another profile may have been loaded.</summary>
    public void FetchRewardsAndUpdate()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Prices.FetchAchievementRewards();
        UpdateProgress();
    }

    /// <summary>
    /// Updates the player's progress. Call this after anything that may count towards an achievement. The player is
    /// congratulated once they are back in the hangar and no teammate is waiting for them. Until then, only the number
    /// on the button changes.
    /// </summary>
    public static void UpdateProgress()
    {
        var controller = Instance;
        var news = AchievementNews.Current;
        var canCongratulate = controller != null && !IsTeammateWaiting;
        var achievement = CreateTracker().Update(noticeDelaySeconds: canCongratulate ? BalanceDelaySeconds : 0);
        if (achievement != null) news.Add(achievement);
        if (news.HasUnannounced) controller?.Begin(controller.Congratulate());
    }

    internal static AchievementTracker CreateTracker() =>
        new(UserSettings.Instance, AchievementList.Instance, UserManager.Instance.Rewards, Registry<BackEndManager>.NewestComponent);

    /// <summary>Congratulates the player on all new achievements. If two run at once, only one finds any.</summary>
    private IEnumerator<Wait> Congratulate()
    {
        yield return Wait.ForSeconds(WindowDelaySeconds);
        while (IsTeammateWaiting || Scenes.IsChanging) yield return Wait.ForSeconds(WindowDelaySeconds);
        var achievements = AchievementNews.Current.TakeUnannounced();
        if (achievements.Length == 0) yield break;

        foreach (var achievement in achievements)
        {
            var message = UiText.AchievementReward.Format(achievement.Name);
            ReceivedGoodsWindow.Show(UiText.Congratulations, message, new(achievement.Coins, achievement.Gold));
        }

        yield return Wait.ForSeconds(SecondsFromWindowToApplause);
        if (Library.Find<Sound>(ApplauseSoundPath) is { } applauseSound) Sound.PlayOnce(applauseSound);
        yield return Wait.ForSeconds(SecondsFromApplauseToVoice);
        AudioController.Instance?.Play(Announcement.NewAchievement);
    }
}

/// <summary>Updates the player's progress in the list of achievements, pays rewards, and informs the server.</summary>
internal sealed class AchievementTracker(
    UserSettings profile, AchievementList achievements, Rewards rewards, BackEndManager? server)
{
    /// <param name="noticeDelaySeconds">Delay before the balances on the screen include the reward.</param>
    /// <returns>The achievement that was reached, or null if none was.</returns>
    public Achievement? Update(double noticeDelaySeconds)
    {
        var progress = new AchievementProgress(profile.Achievements, achievements);
        var achievement = progress.Advance(AchievementTotals.Calculate(profile));
        if (achievement != null) PayReward(achievement, noticeDelaySeconds);
        if (BackEndManager.IsReady) server?.Settings.UploadAchievements();
        return achievement;
    }

    private void PayReward(Achievement achievement, double noticeDelaySeconds)
    {
        var reason = string.Create(CultureInfo.InvariantCulture, $"Achievement {achievement.Number}");
        rewards.Pay(reason, achievement.Coins, noticeDelaySeconds, achievement.Gold);
    }

    /// <summary>For testing: makes the first achievement for completed upgrades the current one.</summary>
    public void ResetToFirstUpgradeAchievement()
    {
        profile.Achievements.CurrentNumber = 4;
        profile.Achievements.StepsDone = 4;
        server?.Settings.UploadAchievements();
    }
}
