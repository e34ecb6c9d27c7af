using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What players in <see cref="MenuGames"/> do to form platoons and enter battles together.</summary>
internal static class Platoons
{
    /// <summary>Forms a platoon of two players who are both ready.</summary>
    public static void FormPlatoon(this MenuGames games, int leader, int mate)
    {
        var (leading, following) = (games.Names[leader], games.Names[mate]);
        games[leader].Do(Invite, following);
        games.Until("the invitation has arrived", () => games[mate].Ask(Mate) == $"{leading} invites");
        games[mate].Do(Accept);
        games.Until("the platoon has formed", () => games[leader].Ask(Mate) == $"{following} leads no");
        games[leader].Do(Ready);
        games[mate].Do(Ready);
        games.Until("both players are ready", () => games[leader].Ask(Mate) == $"{following} leads yes");
    }

    /// <summary>Lets the leader search for a battle, and waits until both players are in the same room.</summary>
    public static void SearchBattle(this MenuGames games, int leader, int mate)
    {
        games[leader].Do(Play);
        games.Until("the platoon is waiting for a battle", () =>
        {
            var room = games[leader].Ask(Room);
            return room != "" && room == games[mate].Ask(Room);
        });
    }

    // ---- methods that run inside a player's game ----

    public static void Invite(string nick) => PlatoonController.Invite(nick);
    public static void Accept() => PlatoonController.Accept();
    public static void Leave() => PlatoonController.Leave();

    public static void Ready()
    {
        ChatPanelController.Instatce!.Open(ActualChatPanel.Platoon);
        PlatoonController.ToggleReady();
    }

    public static void Play() => ChatManager.Instance!.OnClickMakeTeamPlay();
    public static string Room() => Scenes.Name == AppConstant.SceneLobby ? GameNetwork.GetJoinedRoomName() : "";
    public static bool IsInSyncedPlatoon() => PlatoonController.IsInPlatoon && PlatoonController.IsSynchro;

    public static string Mate()
    {
        var mate = PlatoonController.PlatoonFriendName;
        if (mate == "") return "";
        if (PlatoonController.IsInvited) return $"{mate} invites";
        if (!PlatoonController.IsInPlatoon) return $"{mate} is invited";
        var areReady = PlatoonController.IsReady && PlatoonController.IsFriendReady;
        return $"{mate} {(PlatoonController.IsMaster ? "leads" : "follows")} {(areReady ? "yes" : "no")}";
    }
}
