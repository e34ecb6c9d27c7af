namespace Fenwaith.Game;

/// <summary>
/// Shows one upgrade of the selected vehicle: a star for each completed stage, a bar for the current stage, and a countdown while an
/// upgrade is running.
/// </summary>
public sealed class UpgradeButtonsuUI : Component
{
    /// <summary>Filled stars for the completed stages of the upgrade.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }

    /// <summary>Empty stars for stages that are unlocked but not completed.</summary>
    public required IReadOnlyList<Node> EmptyStars { get; init; }
    public required RoundBox Bar { get; init; }
    public required Node Timer { get; init; }
    public required Label TimerLabel { get; init; }

    /// <summary>Effect that plays when a stage has been completed.</summary>
    public required Animator particleBurst { get; init; }

    private UpgradableItem? _subject;
    private int _shownSeconds;

    /// <param name="subject">The upgrade to show, or null for the cannon of a vehicle that has none.</param>
    public void SetProgres(UpgradableItem? subject)
    {
        _subject = subject;
        _shownSeconds = -1;
        var (level, open) = (subject?.Level ?? 0, subject?.UnlockedStages ?? 0);
        for (var i = 0; i < Stars.Count; i++)
        {
            Stars[i].IsOn = i < level / UpgradableItem.LevelsPerStage;
            EmptyStars[i].IsOn = i < open && !Stars[i].IsOn;
        }
        var stageProgress = level % UpgradableItem.LevelsPerStage / (float)UpgradableItem.LevelsPerStage;
        Bar.Fill = subject is { IsMaxLevel: true } ? 1 : stageProgress;
        Timer.IsOn = subject is { IsRunning: true };
    }

    public override void Frame()
    {
        if (_subject is not { IsRunning: true } subject) return;
        var left = subject.Left;
        if (left == TimeSpan.Zero)
        {
            var now = subject.ReadCurrent(); // another page may have completed the upgrade already
            _subject = null;
            // Completing the upgrade changes the profile, so the panel refreshes itself.
            if (now.TryComplete()) UpgradeuUI.Instance?.CelebrateLevel(now);
            return;
        }
        var second = (int)Math.Ceiling(left.TotalSeconds);
        if (second == _shownSeconds) return;
        _shownSeconds = second;
        TimerLabel.Text = DateTimeFormatter.FormatCountdown(left);
    }
}
