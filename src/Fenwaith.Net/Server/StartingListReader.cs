namespace Fenwaith.Net;

/// <summary>
/// Reads the starting list with which a client begins a battle. Each entry is a participant's record: the name of a player or bot in the
/// room, which also describes their vehicle. The list must contain all players and bots of the room and no others.
/// </summary>
internal sealed class StartingListReader
{
    private const int PlayersPerWarTeam = RoomKeys.MaxParticipants / 2;

    private readonly ServerRoom _room;
    private readonly string[] _records;

    /// <summary>The player of each record; null for a bot.</summary>
    private readonly ClientSession?[] _players;

    private StartingListReader(ServerRoom room, string[] records)
    {
        _room = room;
        _records = records;
        _players = Array.ConvertAll(records, FindPlayer);
    }

    /// <returns>The participants; null if the battle can't begin with this list. Honest clients then try again, because a player may have
    /// just joined.</returns>
    public static Participant[]? Read(ServerRoom room, string[] records) =>
        records.Length <= RoomKeys.MaxParticipants ? new StartingListReader(room, records).Read() : null;

    private Participant[]? Read()
    {
        var bots = _room.Bots.ToArray();
        var participants = new Participant[_records.Length];
        for (var i = 0; i < _records.Length; i++)
        {
            var isBot = _players[i] == null;
            if (isBot && !bots.Contains(_records[i])) return null;
            var driver = _players[i] ?? FindBotDriver(_records[i], GetTeam(i));
            participants[i] = new(
                Number: i + 1,
                User: driver?.User ?? "",
                PlayerId: driver?.PlayerId ?? 0,
                isBot,
                GetTeam(i),
                PlayerNames.GetVehicleTier(_records[i]));
        }
        if (!HasEnoughParticipants(bots)) return null;
        return _room.Members.TrueForAll(member => IsListed(member) || MayBeMissing(member, participants)) ? participants : null;
    }

    /// <summary>Returns a participant's team. In a war, their record tells their side. Otherwise, the teams alternate.</summary>
    private BattleTeam GetTeam(int index)
    {
        var isInTeamA = _room.IsWar ? PlayerNames.GetTeam(_records[index]) == (int)BattleTeam.A : index % 2 == 0;
        return isInTeamA ? BattleTeam.A : BattleTeam.B;
    }

    private bool IsListed(ClientSession member) => Array.Exists(_players, player => player?.User == member.User);

    /// <summary>Finds the player for an entry. If the server may not know their current vehicle, only the nick has to match.</summary>
    private ClientSession? FindPlayer(string record)
    {
        return _room.Members.Find(member => member.Name == record) ?? _room.Members.Find(MatchesByNick);

        bool MatchesByNick(ClientSession member)
        {
            var isVehicleUncertain = member.ChangesNameTooOften || !PlayerNames.IncludesVehicle(member.Name);
            return isVehicleUncertain && PlayerNames.GetNick(record) == member.User;
        }
    }

    /// <summary>Finds the client that drives a bot. Players only drive an enemy bot if no player is on its side.</summary>
    private ClientSession? FindBotDriver(string botRecord, BattleTeam team)
    {
        var botOwner = _room.Find(PlayerNames.GetBotHostId(botRecord));
        if (botOwner is { IsBotHost: true }) return botOwner;
        var teamPlayers = _players.Where((player, index) => player != null && GetTeam(index) == team).ToArray();
        var mayOwnerDrive = teamPlayers.Length == 0 || teamPlayers.Contains(botOwner);
        return mayOwnerDrive ? botOwner : teamPlayers[0];
    }

    /// <summary>Whether the list is long enough for all bots, and all players who have announced their vehicles.</summary>
    private bool HasEnoughParticipants(string[] bots)
    {
        if (_room.IsWar) return true;
        var readyCount = _room.Members.Select(static member => member.Name).Where(PlayerNames.IncludesVehicle).Union(bots).Count();
        return _records.Length >= Math.Min(readyCount, RoomKeys.MaxParticipants);
    }

    /// <summary>Whether a player may be missing from the list: they haven't announced a vehicle, or the list is full.</summary>
    private bool MayBeMissing(ClientSession member, Participant[] participants)
    {
        if (!PlayerNames.IncludesVehicle(member.Name)) return true;
        if (!_room.IsWar)
        {
            var hasBots = Array.Exists(participants, static participant => participant.IsBot);
            return participants.Length == RoomKeys.MaxParticipants && !hasBots;
        }
        var team = (BattleTeam)PlayerNames.GetTeam(member.Name);
        if (team is not (BattleTeam.A or BattleTeam.B)) return true;
        return participants.Count(participant => participant.Team == team) == PlayersPerWarTeam;
    }
}
