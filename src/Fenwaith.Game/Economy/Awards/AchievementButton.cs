namespace Fenwaith.Game;

/// <summary>The way to the achievement in progress, with how far it has come. It is gone when all are reached.</summary>
public sealed class AchievementButton
{
    public required Node Button { get; init; }
    public required ArrowPanelController Arrows { get; init; }

    /// <summary>On while there are some that the player has not looked at, with their number.</summary>
    public required Node Badge { get; init; }
    public required Label Unseen { get; init; }

    /// <summary>For one that has just begun.</summary>
    public required Motions Sparks { get; init; }

    public void Show()
    {
        Button.IsOn = !AchievementProgress.IsFinished || AchievementController.Unseen > 0;
        Arrows.SetAchievement(AchievementProgress.Share);
        Badge.IsOn = AchievementController.Unseen > 0;
        Unseen.Text = StringCache.Instance.GetInt(AchievementController.Unseen);
    }

    /// <summary>Once the player can see the button.</summary>
    public void Celebrate()
    {
        if (!AchievementController.IsUncelebrated) return;
        AchievementController.IsUncelebrated = false;
        if (!AchievementProgress.IsFinished) Sparks.Play();
    }
}
