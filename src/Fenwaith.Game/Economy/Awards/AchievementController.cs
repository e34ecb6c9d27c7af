namespace Fenwaith.Game;

/// <summary>Updates the achievements and congratulates the player in the menu.</summary>
public sealed class AchievementController : Component, IRegistered
{
    private const double SecondsToPanel = 0.85, SecondsToReward = SecondsToPanel + 1;
    private const double SecondsToApplause = 2, SecondsToVoice = 4;
    private const string ApplausePath = "Audio/CTF/FlagCapturedFanfareApplausemix";

    /// <summary>Achievements reached since the player was last congratulated.</summary>
    private static readonly List<AchievementuUI> _newAchievements = [];

    static AchievementController() => UserAccount.RegisterReset(static () =>
    {
        UnseenCount = 0;
        IsEffectPending = false;
        _newAchievements.Clear();
    });

    public static AchievementController? Instance => Registry<AchievementController>.Newest;

    /// <summary>Number of achievements reached since the player last looked at them.</summary>
    public static int UnseenCount { get; private set; }

    /// <summary>
    /// Whether the button's effect still has to play for a newly reached achievement. It plays only once, even if the player doesn't look
    /// at the achievement.
    /// </summary>
    internal static bool IsEffectPending { get; set; }

    public required Speaker Sound { get; init; }

    /// <summary>Whether the player's teammate is back from the battle and waiting for them.</summary>
    private static bool IsMateWaiting => TeamPlay.IsOpenTeamPlay || PlatoonController.IsInPlatoon && PlatoonController.IsSynchro;

    /// <summary>Updates the achievements after a battle, and whenever the profile may have been replaced by another copy.</summary>
    public void Setup()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.GetAchievement();
        DoAchievementStep();
    }

    /// <summary>
    /// Updates the player's progress. Call this after anything that may count towards an achievement. The player is congratulated once they
    /// are back in the hangar and no teammate is waiting for them. Until then, only the number on the button changes.
    /// </summary>
    public static void DoAchievementStep()
    {
        var menu = Instance;
        var reached = AchievementProgress.Update(menu == null || IsMateWaiting ? 0 : SecondsToReward);
        if (BackEndManager.IsReady) BackEndManager.Instance?.SaveAchievements();
        if (reached != null)
        {
            UnseenCount++;
            IsEffectPending = true;
            _newAchievements.Add(reached);
        }
        if (_newAchievements.Count > 0) menu?.Begin(menu.Congratulate());
    }

    private IEnumerator<Wait> Congratulate()
    {
        do yield return Wait.Seconds(SecondsToPanel);
        while (IsMateWaiting || Scenes.IsChanging);
        if (_newAchievements.Count == 0) yield break; // already shown together with the previous achievement
        foreach (var reached in _newAchievements)
        {
            var reason = Words.AchievementBrings.With(reached.QuestName);
            PanelCoinsPurchasedDynauUI.Show(Words.WellDone, reason, new(reached.Reward, reached.RewardGold));
        }
        _newAchievements.Clear();
        yield return Wait.Seconds(SecondsToApplause - SecondsToPanel);
        if (Library.Find<Sound>(ApplausePath) is { } applause) Sound.PlayOnce(applause);
        yield return Wait.Seconds(SecondsToVoice - SecondsToApplause);
        AudioController.Instance?.PlayNewAchievement();
    }

    /// <summary>For testing: resets the progress to the first achievement for completed upgrade stages.</summary>
    public static void ResetFullUpgrade()
    {
        UserSettings.Instance.ActualOrder = 4;
        UserSettings.Instance.ActualStep = 4;
        BackEndManager.Instance?.SaveAchievements();
    }

    public static void MarkAllSeen()
    {
        UnseenCount = 0;
        IsEffectPending = false;
        RightPanelController.Instance?.Refresh();
    }
}
