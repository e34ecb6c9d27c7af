namespace Fenwaith.Game;

/// <summary>Quits the game at the player's request, in the menu or on the results page.</summary>
internal static class GameExit
{
    public static void Quit()
    {
        UserSettings.Instance.daoManager.SavePreferencNow();
        if (MenuManager.Instance is { } menu) menu.QuitGame();
        else App.Quit();
    }

    /// <summary>Opens the download page and quits, because the new version can't replace a running one.</summary>
    public static void QuitToUpdate()
    {
        if (WebLinks.Open(Market.Instance.UpdateAppUrl)) Quit();
    }
}
