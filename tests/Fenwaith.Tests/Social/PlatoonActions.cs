using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Actions of the players in <see cref="MenuGames"/>, such as forming platoons and entering battles together.</summary>
internal static class PlatoonActions
{
    /// <summary>Forms a platoon of two players who are both ready.</summary>
    public static void FormPlatoon(this MenuGames games, int leaderIndex, int teammateIndex)
    {
        var (leaderName, teammateName) = (games.Names[leaderIndex], games.Names[teammateIndex]);
        games[leaderIndex].Invoke(InviteToPlatoon, teammateName);
        games.AdvanceUntil("the invitation has arrived", () => games[teammateIndex].Evaluate(GetTeammate) == $"{leaderName} invites");
        games[teammateIndex].Invoke(AcceptInvitation);
        games.AdvanceUntil("the platoon has formed", () => games[leaderIndex].Evaluate(GetTeammate) == $"{teammateName} leads no");
        games[leaderIndex].Invoke(ToggleReady);
        games[teammateIndex].Invoke(ToggleReady);
        games.AdvanceUntil("both players are ready", () => games[leaderIndex].Evaluate(GetTeammate) == $"{teammateName} leads yes");
    }

    /// <summary>Lets the leader search for a battle, and waits until both players are in the same room.</summary>
    public static void SearchForBattle(this MenuGames games, int leaderIndex, int teammateIndex)
    {
        games[leaderIndex].Invoke(StartBattleSearch);
        games.AdvanceUntil("the platoon is waiting for a battle", () =>
        {
            var room = games[leaderIndex].Evaluate(GetLobbyRoom);
            return room != "" && room == games[teammateIndex].Evaluate(GetLobbyRoom);
        });
    }

    // ---- methods that run inside a player's game ----

    public static void InviteToPlatoon(string nick) => Social.Instance.PlatoonActions.Invitations.Invite(nick);
    public static void AcceptInvitation() => Social.Instance.PlatoonActions.Invitations.Accept();
    public static void LeavePlatoon() => Social.Instance.Platoon.Leave();

    public static void ToggleReady()
    {
        ChatPanelController.Instance!.Open(ActualChatPanel.Platoon);
        Social.Instance.PlatoonActions.Readiness.Toggle();
    }

    public static void StartBattleSearch() => ChatManager.Instance!.StartPlatoonBattle();
    public static string GetLobbyRoom() => Scenes.Name == AppConstant.SceneLobby ? GameNetwork.GetJoinedRoomName() : "";
    public static bool IsInSyncedPlatoon() => Social.Instance.Platoon.State.IsInPlatoon && (Social.Instance.Platoon.State.Stage != PlatoonStage.Separated);

    public static string GetTeammate()
    {
        var teammate = Social.Instance.Platoon.TeammateNick;
        if (teammate == "") return "";
        if ((Social.Instance.Platoon.State.Stage == PlatoonStage.Invited)) return $"{teammate} invites";
        if (!Social.Instance.Platoon.State.IsInPlatoon) return $"{teammate} is invited";
        var areReady = Social.Instance.Platoon.State.IsReady && Social.Instance.Platoon.State.IsTeammateReady;
        return $"{teammate} {(Social.Instance.Platoon.State.IsLeader ? "leads" : "follows")} {(areReady ? "yes" : "no")}";
    }
}
