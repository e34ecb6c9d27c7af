namespace Fenwaith.Game;

/// <summary>Shows how long the next upgrade takes or, while an upgrade is running, how much time is left.</summary>
public sealed class UpgradeClock : Component
{
    public required Node Duration { get; init; }
    public required Label DurationLabel { get; init; }
    public required Node Countdown { get; init; }
    public required Label TimeUpgrade { get; init; }
    public required RoundBox TimeBar { get; init; }

    private int _second;

    /// <param name="isNext">Whether the player can start the next upgrade here.</param>
    public void Show(UpgradableItem subject, bool isNext)
    {
        Countdown.IsOn = subject.IsRunning;
        Duration.IsOn = isNext && !subject.IsRunning;
        _second = -1;
        DurationLabel.Text = DateTimeFormatter.FormatCountdown(subject.Duration);
    }

    /// <summary>Updates the countdown.</summary>
    /// <returns>Whether another second of the running upgrade has passed.</returns>
    public bool Tick(UpgradableItem subject)
    {
        var left = subject.Left;
        var second = (int)Math.Ceiling(left.TotalSeconds);
        if (second == _second) return false;
        _second = second;
        TimeUpgrade.Text = DateTimeFormatter.FormatCountdown(left);
        TimeBar.Fill = 1 - (float)(left / subject.Duration);
        return true;
    }
}
