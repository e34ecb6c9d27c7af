namespace Fenwaith.Game;

/// <summary>Takes the player from a battle to the next scene: the results or the menu.</summary>
internal sealed class BattleExit(Component scene, NetworkSession network, BotHostSettings botHost)
{
    private const float ResultsDelaySeconds = 5;

    public void OpenResultsLater() => scene.RunAfter(ResultsDelaySeconds, OpenResults);

    public void OpenResults()
    {
        network.Disconnect();
        GameScenes.LoadResults();
    }

    public void OpenMenu()
    {
        network.Disconnect();
        GameScenes.LoadMenu();
    }

    /// <summary>Shows a window whose button opens the results or, if the battle hadn't started, the menu.</summary>
    public void ShowConnectionLost(bool hasBattleStarted)
    {
        network.Disconnect(); // the menu opens a connection of its own
        WindowManager.HideWindowGameReconnect();
        if (botHost.IsActive) GameScenes.LoadResults(); // a bot host has nobody to press a button
        else if (hasBattleStarted) WindowManager.ShowWindowOnDiconnectGoToGameResults();
        else WindowManager.ShowWindowOnDiconnect();
    }
}
