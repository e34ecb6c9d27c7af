namespace Fenwaith.Game;

/// <summary>Takes the player from the lobby back to the menu, and tells them why there is no battle.</summary>
internal sealed class LobbyExit(
    Component lobby, NetworkSession network, BattleSearch search, LobbyPlayer player, Action<Phrase> showMessage)
{
    private const float MessageSeconds = 3;

    public void GoBackToMenu()
    {
        Log.Info("GoBackToMenu");
        search.OnLeaving();
        network.Disconnect();
        GameScenes.LoadMenu();
    }

    public void ShowReasonAndLeave(Phrase reason, string logText)
    {
        Log.Error("Lobby: " + logText);
        search.OnLeaving();
        // After a crash, the player's old connection takes up a slot until the server drops it.
        player.War?.CanRejoin = true;
        showMessage(reason);
        network.Disconnect();
        lobby.RunAfter(MessageSeconds, GoBackToMenu);
    }

    public void LeaveMissedWar()
    {
        player.War?.Result = UiText.WarHasBegun;
        GoBackToMenu();
    }

    /// <summary>Returns to the menu, where the platoon can meet again, because the player can't get into the teammate's battle.</summary>
    public void LeaveWithoutTeammate()
    {
        Social.Instance.Notices.In(ActualChatPanel.Platoon).Show(UiText.PlatoonJoinFailed);
        GoBackToMenu();
    }
}
