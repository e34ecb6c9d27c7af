using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Passes on what the server has sent to the parts of the game that use or show it.</summary>
internal static class ServerUpdates
{
    public static void ApplyGameProperties(string properties)
    {
        Social.Instance.ChatBan.ClearServerBan();
        GamePropertiesManager.RestoreFromString(properties);
        var isGamesAccountOffered = Preferences.GetInteger(Endpoints.HasGamesAccount) == 1;
        if (isGamesAccountOffered && !ExternalServices.IsAvailable(ExternalServices.Players))
            ExternalServices.Players = new ServiceAccount(SocialId.GooglePlay);
    }

    /// <summary>Called when the profile has been compared with the server's copy, which may have replaced it.</summary>
    public static void ShowProfile()
    {
        AchievementController.Instance?.Setup();
        HangarFrame.Refresh();
        StartManager.Instance?.CompleteUpgrades();
        TapPointerController.Instance?.ShowNextStep();
        ChatManager.Instance?.Setup();
        StartManager.Instance?.ReloadIfLanguageChanged();
    }

    /// <summary>Warns the player once. From then on, the menu shows why they aren't signed in.</summary>
    public static void WarnAboutUnknownServer()
    {
        if (MenuManager.Instance != null) WindowManager.ShowWindowSystemMessage()?.SetLabelUnknownServer();
    }

    public static void ShowPrices()
    {
        foreach (var overlay in Registry<IHangarOverlay>.All)
            if (overlay is HangarPage { IsOpen: true } hangarPage) hangarPage.Refresh();
    }

    public static void ShowNewNick(bool isFree)
    {
        ChatManager.Instance?.Setup(); // other players only know the old name
        if (!isFree) MenuSounds.PlayPurchase();
        AccountPanelController.Instance?.OfferMail();
    }
}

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
