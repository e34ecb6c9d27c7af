namespace Fenwaith.Game;

/// <summary>One upgrade of the selected vehicle, with stars for its stages, progress and remaining time.</summary>
public class UpgradeCard : Component
{
    private UpgradableItem? _upgrade;
    private int _shownSeconds;

    public required TankUpgradeEnum Kind { get; init; }
    public required IReadOnlyList<Node> Stars { get; init; }

    public required IReadOnlyList<Node> EmptyStars { get; init; }
    public required RoundedPanel ProgressBar { get; init; }
    public required Node Timer { get; init; }
    public required Label TimerLabel { get; init; }
    public required Animator CompletionEffect { get; init; }

    /// <param name="upgrade">The upgrade to show, or null for the cannon of a vehicle that has none.</param>
    public void Show(UpgradableItem? upgrade)
    {
        _upgrade = upgrade;
        _shownSeconds = -1;
        var level = upgrade?.Level ?? 0;
        var completedStageCount = level / UpgradableItem.LevelsPerStage;
        var shownStageCount = upgrade?.ShownStageCount ?? 0;
        for (var i = 0; i < Stars.Count; i++)
        {
            Stars[i].IsOn = i < completedStageCount;
            EmptyStars[i].IsOn = i >= completedStageCount && i < shownStageCount;
        }
        var stageProgress = level % UpgradableItem.LevelsPerStage / (float)UpgradableItem.LevelsPerStage;
        ProgressBar.FillFraction = upgrade is { IsMaxLevel: true } ? 1 : stageProgress;
        Timer.IsOn = upgrade is { IsUpgrading: true };
    }

    public override void OnFrame()
    {
        if (_upgrade is not { IsUpgrading: true } upgrade) return;
        var remainingTime = upgrade.Timer.TimeLeft;
        if (remainingTime == TimeSpan.Zero)
        {
            var currentUpgrade = upgrade.ReloadFromProfile(); // another page may have completed the upgrade already
            _upgrade = null;
            // Completing the upgrade changes the profile, so the panel refreshes itself.
            if (currentUpgrade.TryCompleteUpgrade()) UpgradeuUI.Instance?.CelebrateLevel(currentUpgrade);
            return;
        }
        var remainingSeconds = (int)Math.Ceiling(remainingTime.TotalSeconds);
        if (remainingSeconds == _shownSeconds) return;
        _shownSeconds = remainingSeconds;
        TimerLabel.Text = DateTimeFormatter.FormatCountdown(remainingTime);
    }
}
