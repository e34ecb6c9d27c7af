namespace Fenwaith.Game;

/// <summary>
/// One upgrade of the selected vehicle: a star for each completed stage, a bar for the current stage, and a countdown while an upgrade is
/// running.
/// </summary>
public sealed class UpgradeButtonsuUI : Component
{
    /// <summary>Shown for completed stages.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }

    /// <summary>Shown for stages that are available but not completed.</summary>
    public required IReadOnlyList<Node> EmptyStars { get; init; }
    public required Plate Bar { get; init; }
    public required Node Timer { get; init; }
    public required Label TimerLabel { get; init; }

    /// <summary>Played when a stage has been completed.</summary>
    public required Motions particleBurst { get; init; }

    private UpgradeSubject? _subject;
    private int _second;

    /// <param name="subject">Null for the cannon of a vehicle that has none.</param>
    public void SetProgres(UpgradeSubject? subject)
    {
        _subject = subject;
        _second = -1;
        var (level, open) = (subject?.Level ?? 0, subject?.OpenStages ?? 0);
        for (var i = 0; i < Stars.Count; i++)
        {
            Stars[i].IsOn = i < level / UpgradeSubject.LevelsOfStage;
            EmptyStars[i].IsOn = i < open && !Stars[i].IsOn;
        }
        Bar.Fill = subject is { IsFull: true } ? 1 : level % UpgradeSubject.LevelsOfStage / (float)UpgradeSubject.LevelsOfStage;
        Timer.IsOn = subject is { IsRunning: true };
    }

    public override void Frame()
    {
        if (_subject is not { IsRunning: true } subject) return;
        var left = subject.Left;
        if (left == TimeSpan.Zero)
        {
            var now = subject.Now(); // another page may have completed it already
            _subject = null;
            if (now.Complete()) UpgradeuUI.Instance?.Rejoice(now); // the panel refreshes itself, because the profile has changed
            return;
        }
        var second = (int)Math.Ceiling(left.TotalSeconds);
        if (second == _second) return;
        _second = second;
        TimerLabel.Text = DateTimeFormatter.Countdown(left);
    }
}
