namespace Fenwaith.Game;

/// <summary>Page with the current achievement: its goal, the progress and the reward.</summary>
public sealed class AchievementWindow : HangarPage
{
    public static AchievementWindow? Instance => Registry<AchievementWindow>.NewestComponent;

    public required Label QuestName { get; init; }
    public required Label QuestText { get; init; }
    public required Label PercentText { get; init; }
    public required RoundedPanel ProgressBar { get; init; }
    public required ArrowPanelController Arrows { get; init; }
    public required Label RewardText { get; init; }
    public required Label RewardGoldText { get; init; }

    /// <summary>The reward, which is hidden when there is nothing left to earn.</summary>
    public required Node Reward { get; init; }

    /// <summary>Whether this visit to the page shows a reached achievement for the first time.</summary>
    private bool _isShowingNewAchievement;

    protected override void OnOpened() => _isShowingNewAchievement = false;

    protected override void OnClosed() { }

    protected override void Show()
    {
        if (AchievementController.UnseenCount > 0)
        {
            _isShowingNewAchievement = true;
            AchievementController.MarkAllAchievementsSeen();
        }
        var achievement = AchievementProgress.Actual;
        var progress = AchievementProgress.CurrentProgress;
        var isFinished = AchievementProgress.IsFinished;
        var remainingStepCount = achievement.MaxSteps - UserSettings.Instance.ActualStep;
        var questText = achievement.QuestText.Format(NumberFormatter.FormatGrouped(remainingStepCount));
        if (remainingStepCount == 1) questText = questText with { English = questText.English.TrimEnd('s') };
        QuestName.Text = isFinished ? UiText.AllAchievementsReached : achievement.QuestName;
        QuestText.Text = isFinished ? UiText.AllAchievementsHint : questText;
        if (_isShowingNewAchievement && !isFinished)
            QuestText.Text = UiText.NextAchievement.Format(AchievementProgress.LastReached.QuestName, QuestText.Text);
        PercentText.Text = string.Create(CultureInfo.InvariantCulture, $"{100 - MathF.Round((1 - progress) * 100)}%");
        ProgressBar.FillFraction = progress;
        Arrows.SetAchievement(progress);
        Reward.IsOn = !isFinished;
        RewardText.Text = NumberFormatter.FormatGrouped(achievement.Reward);
        RewardGoldText.Text = NumberFormatter.FormatGrouped(achievement.RewardGold);
    }
}
