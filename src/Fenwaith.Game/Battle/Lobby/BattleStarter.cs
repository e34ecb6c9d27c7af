namespace Fenwaith.Game;

/// <summary>Starts the battle for everyone in a room: publishes the starting list, which tells all clients who is on which team.</summary>
internal sealed class BattleStarter(RoomClient client, bool isClanWar)
{
    private const int MaxClanWarTeamSize = AppConstant.MaxGamePlayers / 2;

    /// <summary>Proposes a starting list. The server rejects it if it lacks a player who has just joined.</summary>
    public void Start(Room room)
    {
        var startingList = new StartingList(client.PlayerName, ArrangeTeams(room));
        NetObjects.RemoveAll(client);
        Publish(room, startingList);
    }

    /// <summary>Records of everyone whose vehicle is known, arranged into teams. Bots are left out if there are too many.</summary>
    public string[] ArrangeTeams(Room room)
    {
        var players = isClanWar
            ? FindClanTeam(room, teamId: 1).Concat(FindClanTeam(room, teamId: 2))
            : room.Players.Select(static player => player.Name).Where(PlayerNames.IncludesVehicle);
        var bots = new RoomBots(client).Records;
        var participants = players.Concat(bots).Take(AppConstant.MaxGamePlayers);
        return TeamMaker.Arrange(participants, bots, hasFixedTeams: isClanWar);
    }

    private static IEnumerable<string> FindClanTeam(Room room, int teamId) => room.Players
        .Select(static player => player.Name)
        .Where(record => PlayerNames.GetTeam(record) == teamId)
        .Take(MaxClanWarTeamSize);

    /// <summary>Publishes the starting list, unless another client was quicker. Frees the slots of bots that aren't on the list.</summary>
    public void Publish(Room room, StartingList startingList)
    {
        Dictionary<string, Value> changes = new()
        {
            [RoomKeys.Result] = (int)RoomGameResultEnum.InGame,
            [RoomKeys.Objective] = 0,
            [RoomKeys.FlagA] = 0,
            [RoomKeys.FlagB] = 0,
            [RoomKeys.StartingList] = startingList.Serialize(),
        };
        RoomBots.AddRemovalOfUnlisted(room, startingList, changes);
        client.Write(changes, expectedValues: new() { [RoomKeys.StartingList] = "" });
    }
}
