namespace Fenwaith.Game;

/// <summary>Greetings for Christmas and the New Year. The server requests one by setting a preference to 1.</summary>
internal static class SeasonalGreeting
{
    private static bool IsHolidaySeason => Clock.Local is { Month: 12, Day: >= 23 } or { Month: 1, Day: <= 6 };

    /// <summary>Shows a requested greeting once, when the menu is open without a window.</summary>
    /// <returns>Whether a greeting was shown.</returns>
    public static bool TryShow() => TryShow("Christmas", SystemMessages.Christmas) || TryShow("NEWYEAR", SystemMessages.NewYear);

    private static bool TryShow(string requestPreference, SystemMessage greeting)
    {
        if (Preferences.GetInteger(requestPreference) != 1) return false;
        if (MenuManager.Instance == null || GameWindow.IsAnyOpen) return false;
        Preferences.Set(requestPreference, 0);
        if (!IsHolidaySeason) return false; // the request is out of date
        MenuMessageWindow.Open()?.Show(greeting);
        return true;
    }
}
