namespace Fenwaith.Game;

/// <summary>Takes the player out of the game when the server no longer lets them play on this machine, and tells them why.</summary>
internal static class EndedSession
{
    /// <summary>Stops sending requests, because the player has signed in on another machine or has a new password.</summary>
    public static void Suspend(LoginState reason)
    {
        BackEndManager.Session.State = reason;
        var battle = Registry<GameManager>.NewestComponent;
        // The tutorial needs no server, so the player is told later in the menu.
        if (GameNetwork.IsOfflineGame && battle != null) return;
        if (battle != null) battle.End.Leave();
        else if (LobbyManageruUI.Instance is { } lobby) lobby.OnClickBackButton();
        else
        {
            GameNetwork.DisconnectFromServer();
            WarnIfCannotPlay();
        }
    }

    /// <summary>Tells the player that they are banned. During a battle, this is postponed until they have left it.</summary>
    public static void Ban()
    {
        BackEndManager.Session.State = LoginState.Banned;
        if (Registry<GameManager>.NewestComponent != null) return;
        LobbyManageruUI.Instance?.OnClickBackButton(); // leaves the lobby, because banned players can't join a battle
        if (MenuManager.Instance is not { } menu) return;
        menu.OnBanned();
        WarnIfCannotPlay();
    }

    /// <summary>If the player can't play on this machine, tells them why.</summary>
    /// <returns>Whether the player can't play.</returns>
    public static bool WarnIfCannotPlay()
    {
        Action<MenuMessageWindow>? showReason = BackEndManager.Session.State switch
        {
            LoginState.SignedInElsewhere => static window => window.ShowPlayingElsewhere(),
            LoginState.PasswordChanged => static window => window.Password.AskForNewPassword(),
            LoginState.Banned => static window => window.ShowBanned(),
            _ => null,
        };
        if (showReason == null) return false;
        if (MenuMessageWindow.Open() is { } window) showReason(window);
        return true;
    }
}
