using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Looks after the player's room: fills it, starts the battle as soon as possible, and shows who has arrived.</summary>
internal sealed class WaitingRoom(RoomClient client, LobbyPanel panel)
{
    private const int MaxPlayersPerTeam = AppConstant.MaxGamePlayers / 2;

    private readonly StartRule _startRule = new(client);
    private readonly RoomFiller _roomFiller = new(client);

    /// <summary>Called when the room has processed a change of the time at which bots join.</summary>
    public void OnBotTimeChanged() => _roomFiller.OnResponse();

    /// <summary>Whether the player's clan has sent too many players to a clan war. The last ones to arrive have to leave.</summary>
    public static bool IsClanTeamFull(Room room)
    {
        if (TeamPlay.Party != BattleParty.ClanTeam) return false;
        var earlierPlayers = room.Players.TakeWhile(static player => !player.IsLocal);
        return earlierPlayers.Count(static player => PlayerNames.GetTeam(player.Name) == TeamPlay.TeamPlayId) >= MaxPlayersPerTeam;
    }

    public void Update(Room room, double waitedSeconds)
    {
        var isClanWar = TeamPlay.Party == BattleParty.ClanTeam;
        if (_startRule.CanStart(room, waitedSeconds))
        {
            if (!_startRule.TryStart(room)) return;
        }
        else if (!isClanWar) _roomFiller.Update(room, GameServer.IsLocal ? 0 : room.GetSecondsToBots(), waitedSeconds);
        if (GameServer.IsLocal) return; // bots join at once, so there is nothing to show
        ShowPlayers(room, isClanWar ? _startRule.GetSecondsToClanWar(room, waitedSeconds) : room.GetSecondsToBots());
    }

    private void ShowPlayers(Room room, double secondsLeft)
    {
        if (!panel.ShowPlayers(room.CountParticipants(), secondsLeft)) return;
        panel.AdviceNode.IsOn = TeamPlay.Party == BattleParty.Alone && room.OtherPlayers.Any(HasNoPlatoon);
    }

    private static bool HasNoPlatoon(Player player) => PlayerNames.IncludesVehicle(player.Name) && PlayerNames.GetTeam(player.Name) == 0;

    /// <summary>Tells the player if their teammate isn't in the room, while there is still time to leave.</summary>
    public void UpdateTeammateWarning()
    {
        var teammateName = Social.Instance.Platoon.TeammateNick;
        var isTeammateMissing = TeamPlay.Party == BattleParty.Platoon && client.Room is { } room
            && !room.OtherPlayers.Any(player => PlayerNames.GetNick(player.Name) == teammateName);
        panel.RoomHeadline = isTeammateMissing
            ? UiText.TeammateMissing.Format(PlayerName.EscapeMarkup(teammateName))
            : UiText.WaitingForPlayers;
    }
}
