namespace Fenwaith.Game;

/// <summary>
/// One upgrade of the chosen vehicle: a star for each whole stage, a bar for the one that is begun,
/// and the time that a running one needs.
/// </summary>
public sealed class UpgradeButtonsuUI : Component
{
    /// <summary>On each stage that is done.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }

    /// <summary>On each stage that is open and not done.</summary>
    public required IReadOnlyList<Node> EmptyStars { get; init; }
    public required Plate Bar { get; init; }
    public required Node Timer { get; init; }
    public required Label TimerLabel { get; init; }

    /// <summary>For a stage that is done.</summary>
    public required Motions particleBurst { get; init; }

    private UpgradeSubject? _subject;
    private int _second;

    /// <param name="subject">None for a vehicle without a cannon.</param>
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
            var now = subject.Now(); // the page may have been quicker
            _subject = null;
            if (now.Complete()) UpgradeuUI.Instance?.Rejoice(now); // the panel looks again, as the profile has changed
            return;
        }
        var second = (int)Math.Ceiling(left.TotalSeconds);
        if (second == _second) return;
        _second = second;
        TimerLabel.Text = DateTimeFormatter.Countdown(left);
    }
}
