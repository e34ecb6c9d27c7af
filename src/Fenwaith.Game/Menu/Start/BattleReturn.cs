namespace Fenwaith.Game;

/// <summary>What happens when the player returns to the menu from a battle.</summary>
public static class BattleReturn
{
    /// <summary>Uploads the results of the battle. Also checks for a ban and a new version of the game.</summary>
    public static void UploadProgress(BackEndManager backEnd, int vehicleId)
    {
        backEnd.Settings.UploadMedals();
        backEnd.Developers.FetchNewestVersion();
        backEnd.Battles.CheckBan();
        if (UserAccount.Instance.IsSignedIn) backEnd.Battles.UploadVehicleStatistics(vehicleId);
        backEnd.Battles.UploadLastBattle();
    }

    /// <summary>Takes the player back to their clan war or platoon, if they have fought for one.</summary>
    public static void ReturnToTeam()
    {
        if (TeamPlay.War is { HasReachedLobby: true } war)
        {
            Social.Instance.Wars.Entry.OnReturn(war);
            TeamPlay.War = null;
            ChatPanelController.Instance?.Open(ActualChatPanel.BrigadeBattle);
        }
        else if (TeamPlay.IsOpenTeamPlay)
        {
            ChatPanelController.Instance?.Open(ActualChatPanel.Platoon);
            Social.Instance.PlatoonActions.Readiness.ResumeAfterBattle();
            if (TeamPlay.Platoon is { } battle) TeamPlay.Platoon = battle with { IsOver = true };
        }
        // Stays true until the chat panel is closed
        TeamPlay.HasReturnedFromTeamBattle &= ChatPanelController.Instance is { IsOpen: true };
    }

    /// <summary>Called when the chat panel closes that opened after a platoon battle or clan war. Other messages wait for this.</summary>
    public static void OnChatPanelClosed()
    {
        TeamPlay.HasReturnedFromTeamBattle = false;
        PlatinumButtonController.Instance?.Refresh();
    }
}
