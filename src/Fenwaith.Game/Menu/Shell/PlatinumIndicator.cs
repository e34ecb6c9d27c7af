namespace Fenwaith.Game;

/// <summary>
/// Shows how long the player's premium account lasts, or how many premium battles they have left. Hidden if there are none.
/// </summary>
public sealed class PlatinumIndicator : Component
{
    private const int MinDaysToShow = 2;

    /// <summary>
    /// A premium account with less time left than this counts as expired, because it would run out during the next battle.
    /// </summary>
    private static readonly TimeSpan _minRemainingTime = TimeSpan.FromMinutes(1);

    public required Label CountLabel { get; init; }

    public void RefreshRemainingTime()
    {
        var remainingTime = GetRemainingTime();
        Show(remainingTime is { } remaining ? FormatTimeLeft(remaining) : "");
    }

    public void RefreshBattles()
    {
        var battleCount = UserSettings.Instance.PlatinumBattles;
        Show(battleCount > 0 ? UiText.PremiumBattles.Format(NumberFormatter.FormatGrouped(battleCount)) : "");
    }

    private void Show(string text)
    {
        Node.IsOn = text != "";
        CountLabel.Text = text;
    }

    private static string FormatTimeLeft(TimeSpan remainingTime)
    {
        var days = ConvertUtils.TimeToDays(remainingTime.Ticks);
        return days < MinDaysToShow
            ? UiText.RemainingHours.Format(ConvertUtils.TimeToHours(remainingTime.Ticks))
            : UiText.RemainingDays.Format(days);
    }

    /// <summary>Returns the time left on the premium account. If the account has expired, ends it and returns null.</summary>
    private static TimeSpan? GetRemainingTime()
    {
        var settings = UserSettings.Instance;
        if (!settings.IsPlatinum) return null;
        if (!DateTime.TryParse(settings.EndPlatinum, CultureInfo.InvariantCulture, out var endTime))
        {
            FWDebug.LogErrorOnce($"refresh platinum account: date start: {settings.StartPlatinum} date end: {settings.EndPlatinum}");
            return null;
        }
        if (endTime - Clock.Local - _minRemainingTime is var remainingTime && remainingTime >= TimeSpan.Zero) return remainingTime;
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = true;
        settings.EndPlatinumAccount();
        BackEndManager.Instance?.BackupAccount();
        return null;
    }
}
