namespace Fenwaith.Game;

/// <summary>How long an upgrade takes, and what it costs to finish earlier. Expensive upgrades take longer.</summary>
public sealed class UpgradeTimer(TimedUpgrade upgrade, UpgradePriceList prices)
{
    /// <summary>When the running upgrade ends. Null if no upgrade is running.</summary>
    public DateTime? EndTime => upgrade.EndTime;

    public bool IsRunning => EndTime != null;

    /// <summary>Duration of the next or running upgrade, in whole seconds, because the countdown rounds up.</summary>
    public TimeSpan Duration
    {
        get
        {
            var minutes = UpgradePrices.GetRoundedMinutes(prices.GetNextPrice(upgrade.Level));
            return TimeSpan.FromSeconds(MathF.Round(minutes * 60));
        }
    }

    /// <summary>Time until the end. At most the duration, even if the system clock has been set back.</summary>
    public TimeSpan TimeLeft =>
        EndTime is { } endTime ? new(Math.Clamp((endTime - Clock.Utc).Ticks, 0, Duration.Ticks)) : TimeSpan.Zero;

    public int GoldPriceToFinish => UpgradePrices.GetGoldPrice(TimeLeft, (int)Duration.TotalSeconds);

    /// <summary>Whether the upgrade is so close to its end that the player can finish it by watching a video.</summary>
    public bool CanFinishWithVideo
    {
        get
        {
            var longestSeconds = UpgradePrices.GetExactSeconds(prices.GetNextPrice(UpgradePrices.MaxLevel - 1));
            return TimeLeft.TotalSeconds <= longestSeconds * AppSettings.Current.MaxAdUpgradePercent / 100f;
        }
    }

    public void Start()
    {
        var endTime = Clock.Utc + Duration;
        upgrade.EndTime = endTime.AddTicks(-(endTime.Ticks % TimeSpan.TicksPerSecond)); // the profile stores whole seconds
    }

    /// <summary>Starts again if a new upgrade would be quicker, because of the clock or lower prices.</summary>
    public void RestartIfTooLong()
    {
        var isTooLong = IsRunning && EndTime - Clock.Utc > Duration;
        if (isTooLong) Start();
    }
}
