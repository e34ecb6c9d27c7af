namespace Fenwaith.Game;

/// <summary>Quits the game at the player's request, in the menu or on the results page.</summary>
internal static class GameExit
{
    public static void Quit()
    {
        UserSettings.Instance.Store.Save();
        if (MenuManager.Instance is { } menu) QuitFromMenu(menu);
        else App.Quit();
    }

    public static void QuitFromMenu(MainMenu menu)
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Profiles.Backup();
        ChatManager.Instance?.Call(LobbyCalls.GameClosed, UserSettings.Instance.PlayerName);
        menu.QuitApp();
    }

    /// <summary>Opens the download page and quits, because the new version can't replace a running one.</summary>
    public static void QuitToUpdate()
    {
        if (WebLinks.Open(Market.Instance.UpdateAppUrl)) Quit();
    }
}

public sealed class WindowConfirmExitApp : Component
{
    public void OnClickExitButton()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Profiles.Backup();
        GameScenes.Pause();
        App.Quit();
    }

    public void OnClickResumeButton() => GameWindow.ExitConfirmation.Hide();
}

/// <summary>When the game quits, logs how long it has been running.</summary>
public sealed class QuitAppController : Component
{
    public override void OnCreated() => App.Quitting += LogQuitTime;
    public override void OnDestroyed() => App.Quitting -= LogQuitTime;

    private static void LogQuitTime() =>
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Application ending after {Clock.RealTime:0} seconds"));
}
