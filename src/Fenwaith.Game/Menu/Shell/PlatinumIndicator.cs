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

    /// <summary>Shows the time left on the premium account, or ends the account if it has expired.</summary>
    public void RefreshRemainingTime()
    {
        var remainingTime = GetRemainingTime();
        if (remainingTime < TimeSpan.Zero) EndAccount();
        Show(remainingTime >= TimeSpan.Zero ? FormatTimeLeft(remainingTime.Value) : "");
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

    /// <summary>
    /// Returns the time left on the premium account, which is negative if the account has expired. Null if the player has none.
    /// </summary>
    private static TimeSpan? GetRemainingTime()
    {
        var settings = UserSettings.Instance;
        if (!settings.IsPlatinum) return null;
        if (!DateTime.TryParse(settings.EndPlatinum, CultureInfo.InvariantCulture, out var endTime))
        {
            LogOnce.Error($"refresh platinum account: date start: {settings.StartPlatinum} date end: {settings.EndPlatinum}");
            return null;
        }
        return endTime - Clock.Local - _minRemainingTime;
    }

    private static void EndAccount()
    {
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = true;
        UserSettings.Instance.EndPlatinumAccount();
        BackEndManager.Instance?.Profiles.Backup();
    }
}
