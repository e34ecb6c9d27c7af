using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Starts the battle for everyone in a room: publishes the starting list, which tells all clients who is on which team.</summary>
internal sealed class BattleStarter(RoomClient client)
{
    private const int MaxClanWarTeamSize = AppConstant.MaxGamePlayers / 2;

    /// <summary>Proposes a starting list. The server rejects it if a new player is missing, who is then on the next one.</summary>
    public void Start(Room room)
    {
        var startingList = new StartingList(client.PlayerName, ArrangeTeams(room));
        NetObjects.RemoveAll(client);
        Publish(room, startingList);
    }

    /// <summary>Records of everyone whose vehicle is known, arranged into teams. Bots are left out if there are too many.</summary>
    public string[] ArrangeTeams(Room room)
    {
        var isClanWar = TeamPlay.Party == BattleParty.ClanTeam;
        var players = isClanWar
            ? FindClanTeam(room, teamId: 1).Concat(FindClanTeam(room, teamId: 2))
            : room.Players.Select(static player => player.Name).Where(PlayerNames.IncludesVehicle);
        var bots = new RoomBots(client).Records;
        return TeamMaker.Arrange(players.Concat(bots).Take(AppConstant.MaxGamePlayers), bots, hasFixedTeams: isClanWar);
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

/// <summary>Decides when a client starts the battle for everyone in its room. The waiting times are in <see cref="BattleStart"/>.</summary>
internal sealed class StartRule(RoomClient client)
{
    /// <summary>Seconds to wait for the server's response before trying to start the battle again.</summary>
    private const double ResponseTimeoutSeconds = 1;

    private readonly ConditionTimer _roomFullTimer = new(), _unknownVehicleTimer = new();
    private double _nextStartTime;

    /// <param name="waitedSeconds">Seconds that this client has been in the room.</param>
    public bool CanStart(Room room, double waitedSeconds)
    {
        var isAnyVehicleUnknown = room.Players.Any(static player => !PlayerNames.IncludesVehicle(player.Name));
        if (_unknownVehicleTimer.Update(isAnyVehicleUnknown) is >= 0 and < BattleStart.VehicleWaitSeconds) return false;
        var playerCount = room.CountParticipants();
        var secondsSinceFull = _roomFullTimer.Update(BattleStart.IsFull(playerCount, room.MaxPlayers));
        if (secondsSinceFull >= (client.IsMaster ? 0 : BattleStart.HowLongWaitForSlowMaster)) return true;
        if (TeamPlay.Party == BattleParty.ClanTeam) return GetSecondsToClanWar(room, waitedSeconds) < 0;
        return playerCount >= BattleStart.MinPlayersForGame && waitedSeconds > BattleStart.StartGameWithMinPlayersInTime;
    }

    /// <summary>Starts the battle, unless the server hasn't responded to the last attempt yet.</summary>
    public bool TryStart(Room room)
    {
        if (Clock.Now < _nextStartTime) return false;
        new BattleStarter(client).Start(room);
        _nextStartTime = Clock.Now + ResponseTimeoutSeconds;
        return true;
    }

    /// <summary>Seconds until a clan war starts. Clients that join late still wait briefly, so that others can reconnect.</summary>
    /// <param name="waitedSeconds">Seconds that this client has been in the room.</param>
    public double GetSecondsToClanWar(Room room, double waitedSeconds)
    {
        var startTime = room[RoomKeys.CreatedAt].Double + BattleStart.StartGameWithMinPlayersInTime;
        var secondsLeft = startTime - client.ToSharedTime(Clock.RealTime);
        return secondsLeft > 0 ? secondsLeft : BattleStart.ReconnectWaitSeconds - waitedSeconds;
    }

    private sealed class ConditionTimer
    {
        private double _startTime = double.PositiveInfinity;

        /// <returns>How long the condition has been true, in seconds. Negative if it is false.</returns>
        public double Update(bool condition)
        {
            _startTime = condition ? Math.Min(_startTime, Clock.Now) : double.PositiveInfinity;
            return Clock.Now - _startTime;
        }
    }
}
