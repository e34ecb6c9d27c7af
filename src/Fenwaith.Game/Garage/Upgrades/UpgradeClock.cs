namespace Fenwaith.Game;

/// <summary>Shows how long the next upgrade takes or, while an upgrade is running, how much time is left.</summary>
public sealed class UpgradeClock : Component
{
    public required Node Duration { get; init; }
    public required Label DurationLabel { get; init; }
    public required Node CountdownNode { get; init; }
    public required Label TimeUpgrade { get; init; }
    public required RoundedPanel TimeBar { get; init; }

    private int _shownSeconds;

    /// <param name="canStart">Whether the player can start the next upgrade here.</param>
    public void Show(UpgradableItem item, bool canStart)
    {
        CountdownNode.IsOn = item.IsUpgrading;
        Duration.IsOn = canStart && !item.IsUpgrading;
        _shownSeconds = -1;
        DurationLabel.Text = DateTimeFormatter.FormatCountdown(item.Timer.Duration);
    }

    /// <returns>Whether another second of the running upgrade has passed.</returns>
    public bool UpdateCountdown(UpgradableItem item)
    {
        var remaining = item.Timer.TimeLeft;
        var seconds = (int)Math.Ceiling(remaining.TotalSeconds);
        if (seconds == _shownSeconds) return false;
        _shownSeconds = seconds;
        TimeUpgrade.Text = DateTimeFormatter.FormatCountdown(remaining);
        TimeBar.FillFraction = 1 - (float)(remaining / item.Timer.Duration);
        return true;
    }
}
