namespace Fenwaith.Game;

/// <summary>One upgrade of the chosen vehicle: a star for each whole stage, a bar for the one that is begun, and the time that a running one needs.</summary>
public sealed class UpgradeButtonsuUI : Component
{
    /// <summary>Lit stars over those that are not.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }
    public required Plate Bar { get; init; }
    public required Node Timer { get; init; }
    public required Label TimerLabel { get; init; }

    private UpgradeSubject? _subject;
    private int _minute;

    /// <param name="subject">None for a vehicle without a cannon.</param>
    public void SetProgres(UpgradeSubject? subject)
    {
        (_subject, _minute) = (subject, -1);
        var level = subject?.Level ?? 0;
        for (var i = 0; i < Stars.Count; i++) Stars[i].IsOn = i < level / UpgradeSubject.LevelsOfStage;
        Bar.Fill = subject is { IsFull: true } ? 1 : level % UpgradeSubject.LevelsOfStage / (float)UpgradeSubject.LevelsOfStage;
        Timer.IsOn = subject is { IsRunning: true };
    }

    public override void Frame()
    {
        if (_subject is not { IsRunning: true } subject) return;
        var left = subject.Left;
        if (left == TimeSpan.Zero)
        {
            subject.Complete(); // the panel looks again, as the profile has changed
            _subject = null;
        }
        else if ((int)Math.Ceiling(left.TotalMinutes) is var minutes && minutes != _minute)
        {
            _minute = minutes;
            TimerLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{minutes / 60}:{minutes % 60:00}");
        }
    }
}
