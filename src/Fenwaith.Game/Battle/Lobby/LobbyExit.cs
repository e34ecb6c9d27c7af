namespace Fenwaith.Game;

/// <summary>Takes the player from the lobby back to the menu, and tells them why there is no battle.</summary>
internal sealed class LobbyExit(Component lobby, NetworkSession network, BattleSearch search, Action<Phrase> showMessage)
{
    private const float MessageSeconds = 3;

    public void GoBackToMenu()
    {
        Log.Info("GoBackToMenu");
        search.Leave();
        network.Disconnect();
        GameScenes.LoadMenu();
    }

    /// <summary>Shows why there is no battle, and returns to the menu after a few seconds.</summary>
    public void GiveUp(Phrase reason, string logText)
    {
        Log.Error("Lobby: " + logText);
        search.Leave();
        TeamPlay.War?.CanRejoin = true; // after a crash, the player's old connection takes up a slot until the server drops it
        showMessage(reason);
        network.Disconnect();
        lobby.RunAfter(MessageSeconds, GoBackToMenu);
    }

    public void OnClanWarMissed()
    {
        TeamPlay.War?.Result = UiText.WarHasBegun;
        GoBackToMenu();
    }

    /// <summary>Called if the teammate's battle has started without this player. The platoon can meet again in the menu.</summary>
    public void OnTeammateMissed()
    {
        Social.Instance.Notices.In(ActualChatPanel.Platoon).Show(UiText.PlatoonJoinFailed);
        GoBackToMenu();
    }
}
