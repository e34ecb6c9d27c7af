namespace Fenwaith.Game;

/// <summary>Says how long the premium account or the premium battles last. It is gone when there are none.</summary>
public sealed class PlatinumIndicator : Component
{
    private const int LastDays = 2;

    /// <summary>An account that ends within this time has ended: its last battle would run over.</summary>
    private static readonly TimeSpan _reserve = TimeSpan.FromMinutes(1);

    public required Label CountLabel { get; init; }

    public void RefreshAccount()
    {
        var left = Left();
        Show(left is { } time ? InWords(time) : "");
    }

    public void RefreshBattles()
    {
        var battles = UserSettings.Instance.PlatinumBattles;
        Show(battles > 0 ? Words.PremiumBattles.With(NumberFormatter.Grouped(battles)) : "");
    }

    private void Show(string text)
    {
        Node.IsOn = text != "";
        CountLabel.Text = text;
    }

    private static string InWords(TimeSpan left)
    {
        var days = ConvertUtils.TimeToDays(left.Ticks);
        return days < LastDays ? Words.HoursLeft.With(ConvertUtils.TimeToHours(left.Ticks)) : Words.DaysLeft.With(days);
    }

    /// <summary>What is left of the premium account. One that has run out is ended here.</summary>
    private static TimeSpan? Left()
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
