namespace Fenwaith.Game;

/// <summary>
/// Shows how long the player's premium account lasts, or how many premium battles they have left. Hidden if there are none.
/// </summary>
public sealed class PlatinumIndicator : Component
{
    private const int MinDaysShown = 2;

    /// <summary>
    /// A premium account with less time left than this counts as expired, because it would run out during the next battle.
    /// </summary>
    private static readonly TimeSpan _reserve = TimeSpan.FromMinutes(1);

    public required Label CountLabel { get; init; }

    public void RefreshAccount()
    {
        var left = GetRemainingTime();
        Show(left is { } time ? FormatTimeLeft(time) : "");
    }

    public void RefreshBattles()
    {
        var battles = UserSettings.Instance.PlatinumBattles;
        Show(battles > 0 ? Words.PremiumBattles.With(NumberFormatter.FormatGrouped(battles)) : "");
    }

    private void Show(string text)
    {
        Node.IsOn = text != "";
        CountLabel.Text = text;
    }

    private static string FormatTimeLeft(TimeSpan left)
    {
        var days = ConvertUtils.TimeToDays(left.Ticks);
        return days < MinDaysShown ? Words.HoursLeft.With(ConvertUtils.TimeToHours(left.Ticks)) : Words.DaysLeft.With(days);
    }

    /// <summary>Returns the time left on the premium account. If the account has expired, ends it and returns null.</summary>
    private static TimeSpan? GetRemainingTime()
    {
        var settings = UserSettings.Instance;
        if (!settings.IsPlatinum) return null;
        if (!DateTime.TryParse(settings.EndPlatinum, CultureInfo.InvariantCulture, out var end))
        {
            FWDebug.LogErrorOnce($"refresh platinum account: date start: {settings.StartPlatinum} date end: {settings.EndPlatinum}");
            return null;
        }
        if (end - Clock.Local - _reserve is var left && left >= TimeSpan.Zero) return left;
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = true;
        settings.EndPlatinumAccount();
        BackEndManager.Instance?.BackupAccount();
        return null;
    }
}
