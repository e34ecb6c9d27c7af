namespace Fenwaith.Game;

/// <summary>Updates the achievements and congratulates the player in the menu.</summary>
public sealed class AchievementController : Component, IRegistered
{
    private const double PanelDelaySeconds = 0.85, RewardDelaySeconds = PanelDelaySeconds + 1;
    private const double ApplauseDelaySeconds = 2, VoiceDelaySeconds = 4;
    private const string ApplauseSoundPath = "Audio/CTF/FlagCapturedFanfareApplausemix";

    /// <summary>Achievements reached since the player was last congratulated.</summary>
    private static readonly List<AchievementuUI> _newAchievements = [];

    static AchievementController() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        UnseenCount = 0;
        IsEffectPending = false;
        _newAchievements.Clear();
    });

    public static AchievementController? Instance => Registry<AchievementController>.NewestComponent;

    /// <summary>Number of achievements reached since the player last looked at them.</summary>
    public static int UnseenCount { get; private set; }

    /// <summary>
    /// Whether the button's effect still has to play for a newly reached achievement. It plays only once, even if the player doesn't look
    /// at the achievement.
    /// </summary>
    internal static bool IsEffectPending { get; set; }

    public required Speaker Sound { get; init; }

    /// <summary>Whether the player's teammate is back from the battle and waiting for them.</summary>
    private static bool IsTeammateWaiting => TeamPlay.IsOpenTeamPlay || Social.Platoon.State.IsInPlatoon && (Social.Platoon.State.Stage != PlatoonStage.Separated);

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
        var achievement = AchievementProgress.Update(controller == null || IsTeammateWaiting ? 0 : RewardDelaySeconds);
        if (BackEndManager.IsReady) BackEndManager.Instance?.Settings.UploadAchievements();
        if (achievement != null)
        {
            UnseenCount++;
            IsEffectPending = true;
            _newAchievements.Add(achievement);
        }
        if (_newAchievements.Count > 0) controller?.Begin(controller.Congratulate());
    }

    private IEnumerator<Wait> Congratulate()
    {
        do yield return Wait.ForSeconds(PanelDelaySeconds);
        while (IsTeammateWaiting || Scenes.IsChanging);
        if (_newAchievements.Count == 0) yield break; // an earlier message has already announced the new achievements
        foreach (var achievement in _newAchievements)
        {
            var message = UiText.AchievementReward.Format(achievement.QuestName);
            PanelCoinsPurchasedDynauUI.Show(UiText.Congratulations, message, new(achievement.Reward, achievement.RewardGold));
        }
        _newAchievements.Clear();
        yield return Wait.ForSeconds(ApplauseDelaySeconds - PanelDelaySeconds);
        if (Library.Find<Sound>(ApplauseSoundPath) is { } applauseSound) Sound.PlayOnce(applauseSound);
        yield return Wait.ForSeconds(VoiceDelaySeconds - ApplauseDelaySeconds);
        AudioController.Instance?.Play(Announcement.NewAchievement);
    }

    /// <summary>For testing: resets the progress to the first achievement for completed upgrade stages.</summary>
    public static void ResetFullUpgrade()
    {
        UserSettings.Instance.ActualOrder = 4;
        UserSettings.Instance.ActualStep = 4;
        BackEndManager.Instance?.Settings.UploadAchievements();
    }

    public static void MarkAllAchievementsSeen()
    {
        UnseenCount = 0;
        IsEffectPending = false;
        RightPanelController.Instance?.Refresh();
    }
}
