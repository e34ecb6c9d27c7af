namespace Fenwaith.Game;

/// <summary>Page with the current achievement: its goal, the progress and the reward.</summary>
public sealed class AchievementWindow : HangarPage
{
    public static AchievementWindow? Instance => Registry<AchievementWindow>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required Label QuestName { get; init; }
    public required Label QuestText { get; init; }
    public required Label PercentText { get; init; }
    public required RoundedPanel ProgressBar { get; init; }
    public required ArrowPanelController Arrows { get; init; }
    public required Label RewardText { get; init; }
    public required Label RewardGoldText { get; init; }
    public required Node Reward { get; init; }

    private bool _isShowingNewAchievement; // whether this visit to the page shows a reached achievement for the first time

    protected override void OnOpened() => _isShowingNewAchievement = false;

    protected override void OnClosed() { }

    protected override void ShowValues()
    {
        var news = AchievementNews.Current;
        if (news.UnseenCount > 0)
        {
            _isShowingNewAchievement = true;
            news.MarkAllSeen();
            RightPanelController.Instance?.Refresh();
        }
        Show(new(Profile.Achievements, AchievementList.Instance));
    }

    private void Show(AchievementProgress progress)
    {
        var achievement = progress.Current;
        QuestName.Text = progress.IsFinished ? UiText.AllAchievementsReached : achievement.Name;
        QuestText.Text = progress.IsFinished ? UiText.AllAchievementsHint : GetGoalText(progress);
        PercentText.Text = string.Create(CultureInfo.InvariantCulture, $"{100 - MathF.Round((1 - progress.Fraction) * 100)}%");
        ProgressBar.FillFraction = progress.Fraction;
        Arrows.SetAchievement(progress.Fraction);
        Reward.IsOn = !progress.IsFinished;
        RewardText.Text = NumberFormatter.FormatGrouped(achievement.Coins);
        RewardGoldText.Text = NumberFormatter.FormatGrouped(achievement.Gold);
    }

    private string GetGoalText(AchievementProgress progress)
    {
        var goalText = progress.Current.GoalText.Format(NumberFormatter.FormatGrouped(progress.RemainingSteps));
        if (progress.RemainingSteps == 1) goalText = goalText with { English = goalText.English.TrimEnd('s') };
        return _isShowingNewAchievement ? UiText.NextAchievement.Format(progress.LastReached.Name, goalText) : goalText;
    }
}
