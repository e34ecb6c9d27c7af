namespace Fenwaith.Game;

/// <summary>Looks after the player's room: fills it, starts the battle as soon as possible, and shows who has arrived.</summary>
internal sealed class WaitingRoom(RoomClient client, LobbyPanel panel, LobbyPlayer player)
{
    private const int MaxPlayersPerTeam = AppConstant.MaxGamePlayers / 2;

    private readonly StartRule _startRule = new(client, isClanWar: player.War != null);
    private readonly RoomFiller _roomFiller = new(client);

    private bool IsClanWar => player.War != null;

    /// <summary>Called when the room has processed a change of the time at which bots join.</summary>
    public void OnBotTimeChanged() => _roomFiller.OnResponse();

    /// <summary>Whether the player's clan has sent too many players to a clan war. The last ones to arrive have to leave.</summary>
    public bool IsClanTeamFull(Room room)
    {
        if (!IsClanWar) return false;
        var earlierPlayers = room.Players.TakeWhile(static roomPlayer => !roomPlayer.IsLocal);
        return earlierPlayers.Count(roomPlayer => PlayerNames.GetTeam(roomPlayer.Name) == player.TeamId) >= MaxPlayersPerTeam;
    }

    public void Update(Room room, double waitedSeconds)
    {
        var canStart = _startRule.Update(room, waitedSeconds);
        if (canStart && !_startRule.TryStart(room)) return; // the server has yet to respond
        if (!canStart && !IsClanWar)
            _roomFiller.Update(room, GameServer.AreBattlesLocal ? 0 : room.GetSecondsToBots(), waitedSeconds);
        // Bots join local battles at once, so there is nothing to show.
        if (!GameServer.AreBattlesLocal) ShowPlayers(room, waitedSeconds);
    }

    private void ShowPlayers(Room room, double waitedSeconds)
    {
        var secondsLeft = IsClanWar ? _startRule.GetSecondsToClanWar(room, waitedSeconds) : room.GetSecondsToBots();
        var hasPanelChanged = panel.ShowPlayers(room.CountParticipants(), secondsLeft);
        if (hasPanelChanged)
            panel.AdviceNode.IsOn = player.Party == BattleParty.Alone && room.OtherPlayers.Any(HasNoPlatoon);
    }

    private static bool HasNoPlatoon(Player player) =>
        PlayerNames.IncludesVehicle(player.Name) && PlayerNames.GetTeam(player.Name) == 0;

    /// <summary>Tells the player if their teammate isn't in the room, while there is still time to leave.</summary>
    public void UpdateTeammateWarning()
    {
        var teammateNick = player.TeammateNick;
        var isTeammateMissing = player.Party == BattleParty.Platoon && client.Room is { } room
            && !room.OtherPlayers.Any(other => PlayerNames.GetNick(other.Name) == teammateNick);
        panel.RoomHeadline = isTeammateMissing
            ? UiText.TeammateMissing.Format(PlayerName.EscapeMarkup(teammateNick))
            : UiText.WaitingForPlayers;
    }
}
