namespace Fenwaith.Game;

/// <summary>The greetings for Christmas and the New Year.</summary>
internal static class SeasonalGreeting
{
    /// <summary>Shows a greeting once, if the server has requested it. It waits until the menu is open without a window.</summary>
    /// <returns>Whether a greeting was shown.</returns>
    public static bool Show() =>
        ShowOnce("Christmas", static window => window.SetChritsmas()) || ShowOnce("NEWYEAR", static window => window.SetNewYear());

    /// <summary>Whether today's date is from 23 December to 6 January.</summary>
    private static bool IsHolidaySeason => Clock.Local.AddDays(9).DayOfYear <= 15;

    private static bool ShowOnce(string preference, Action<WindowsSystemMessagesuUI> setGreeting)
    {
        if (Preferences.GetInteger(preference) != 1) return false;
        if (MenuManager.Instance == null || GameWindow.IsAnyOpen) return false;
        Preferences.Set(preference, 0);
        if (!IsHolidaySeason) return false; // the greeting is out of date
        if (WindowManager.ShowWindowSystemMessage() is { } window) setGreeting(window);
        return true;
    }
}
