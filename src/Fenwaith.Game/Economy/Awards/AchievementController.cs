namespace Fenwaith.Game;

/// <summary>Looks after the achievements while the player is in the menu, and congratulates him.</summary>
public sealed class AchievementController : Component, IKnown
{
    private const double SecondsToPanel = 0.85, SecondsToPurse = SecondsToPanel + 1, SecondsToApplause = 2, SecondsToVoice = 4;
    private const string Applause = "Audio/CTF/FlagCapturedFanfareApplausemix";

    /// <summary>Reached since the player was last congratulated.</summary>
    private static readonly List<AchievementuUI> _untold = [];

    static AchievementController() => UserAccount.WhenPlayerLeaves(static () =>
    {
        Unseen = 0;
        IsUncelebrated = false;
        _untold.Clear();
    });

    public static AchievementController? Instance => Known<AchievementController>.One;

    /// <summary>How many were reached since the player last looked at them.</summary>
    public static int Unseen { get; private set; }

    /// <summary>One was reached since sparks flew last. They fly once for it, whatever the player does before he looks at it.</summary>
    internal static bool IsUncelebrated { get; set; }

    public required Speaker Sound { get; init; }

    /// <summary>His mate is here and wants to go on.</summary>
    private static bool IsAwaited => TeamPlay.IsOpenTeamPlay || PlatoonController.IsInPlatoon && PlatoonController.IsSynchro;

    /// <summary>After a battle, and whenever the profile may have come from somewhere else.</summary>
    public void Setup()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.GetAchievement();
        DoAchievementStep();
    }

    /// <summary>
    /// Something was done that may count. Whoever goes from battle to battle is told of it when he is back in the hangar. No platoon is held
    /// up: as long as the mate waits, a number on the button tells enough.
    /// </summary>
    public static void DoAchievementStep()
    {
        var menu = Instance;
        var reached = AchievementProgress.Update(menu == null || IsAwaited ? 0 : SecondsToPurse);
        if (BackEndManager.IsReady) BackEndManager.Instance?.SaveAchievements();
        if (reached != null)
        {
            Unseen++;
            IsUncelebrated = true;
            _untold.Add(reached);
        }
        if (_untold.Count > 0) menu?.Begin(menu.Congratulate());
    }

    private IEnumerator<Wait> Congratulate()
    {
        do yield return Wait.Seconds(SecondsToPanel);
        while (IsAwaited || Scenes.IsChanging);
        if (_untold.Count == 0) yield break; // together with the one before
        foreach (var reached in _untold)
        {
            var reason = Words.AchievementBrings.With(reached.QuestName);
            PanelCoinsPurchasedDynauUI.Show(Words.WellDone, reason, new(reached.Reward, reached.RewardGold));
        }
        _untold.Clear();
        yield return Wait.Seconds(SecondsToApplause - SecondsToPanel);
        if (Library.Find<Sound>(Applause) is { } applause) Sound.PlayOnce(applause);
        yield return Wait.Seconds(SecondsToVoice - SecondsToApplause);
        AudioController.Instance?.PlayNewAchievement();
    }

    /// <summary>Goes back to the first award for finished stages, for trying it out.</summary>
    public static void ResetFullUpgrade()
    {
        UserSettings.Instance.ActualOrder = 4;
        UserSettings.Instance.ActualStep = 4;
        BackEndManager.Instance?.SaveAchievements();
    }

    public static void Look()
    {
        Unseen = 0;
        IsUncelebrated = false;
        RightPanelController.Instance?.Refresh();
    }
}
