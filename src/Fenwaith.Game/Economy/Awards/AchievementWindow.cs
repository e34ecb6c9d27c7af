namespace Fenwaith.Game;

/// <summary>Page with the current achievement: its goal, the progress and the reward.</summary>
public sealed class AchievementWindow : HangarPage
{
    public static AchievementWindow? Instance => Registry<AchievementWindow>.Newest;

    public required Label QuestName { get; init; }
    public required Label QuestText { get; init; }
    public required Label PercentText { get; init; }
    public required RoundBox ProgressBar { get; init; }
    public required ArrowPanelController Arrows { get; init; }
    public required Label RewardText { get; init; }
    public required Label RewardGoldText { get; init; }

    /// <summary>The reward, which is hidden when there is nothing left to earn.</summary>
    public required Node Reward { get; init; }

    /// <summary>Whether this visit to the page shows a reached achievement for the first time.</summary>
    private bool _showsNewAchievement;

    protected override void OnOpened() => _showsNewAchievement = false;

    protected override void OnClosed() { }

    protected override void Show()
    {
        if (AchievementController.UnseenCount > 0)
        {
            _showsNewAchievement = true;
            AchievementController.MarkAllSeen();
        }
        var actual = AchievementProgress.Actual;
        var share = AchievementProgress.CurrentProgress;
        var isFinished = AchievementProgress.IsFinished;
        var missing = actual.MaxSteps - UserSettings.Instance.ActualStep;
        var quest = actual.QuestText.With(NumberFormatter.FormatGrouped(missing));
        if (missing == 1) quest = quest with { English = quest.English.TrimEnd('s') };
        QuestName.Text = isFinished ? Words.AllReached : actual.QuestName;
        QuestText.Text = isFinished ? Words.AllReachedText : quest;
        if (_showsNewAchievement && !isFinished)
            QuestText.Text = Words.NextAward.With(AchievementProgress.Last.QuestName, QuestText.Text);
        PercentText.Text = string.Create(CultureInfo.InvariantCulture, $"{100 - MathF.Round((1 - share) * 100)}%");
        ProgressBar.Fill = share;
        Arrows.SetAchievement(share);
        Reward.IsOn = !isFinished;
        RewardText.Text = NumberFormatter.FormatGrouped(actual.Reward);
        RewardGoldText.Text = NumberFormatter.FormatGrouped(actual.RewardGold);
    }
}
