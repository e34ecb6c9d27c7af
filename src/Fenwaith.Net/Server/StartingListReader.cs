namespace Fenwaith.Net;

/// <summary>
/// Reads the starting list with which a client begins a battle. Each entry is a participant's record, which describes their vehicle too. In
/// the room, it is the name of a bot or a player, whose user name is only the nick. The list must contain all players and bots of the room
/// and no others.
/// </summary>
internal sealed class StartingListReader
{
    private const int PlayersPerWarTeam = RoomKeys.MaxParticipants / 2;

    private readonly ServerRoom _room;
    private readonly Entry[] _entries;

    private StartingListReader(ServerRoom room, string[] records)
    {
        _room = room;
        _entries = [.. records.Select((record, index) => new Entry(record, FindPlayer(record), GetTeam(record, index)))];
    }

    /// <returns>The participants; null if the battle can't begin with this list. Honest clients then try again, because a player may have
    /// just joined.</returns>
    public static Participant[]? Read(ServerRoom room, string[] records) =>
        records.Length <= RoomKeys.MaxParticipants ? new StartingListReader(room, records).Read() : null;

    private Participant[]? Read()
    {
        var bots = _room.Bots.ToArray();
        var hasStranger = Array.Exists(_entries, entry => entry.IsBot && !bots.Contains(entry.Record));
        if (hasStranger || !HasEnoughEntries(bots)) return null;
        if (!_room.Members.TrueForAll(member => IsListed(member) || MayBeMissing(member))) return null;
        return [.. _entries.Select(CreateParticipant)];
    }

    private Participant CreateParticipant(Entry entry, int index)
    {
        var driver = entry.Player ?? FindBotDriver(entry);
        return new(number: index + 1)
        {
            User = driver?.User ?? "",
            PlayerId = driver?.PlayerId ?? 0,
            IsBot = entry.IsBot,
            Team = entry.Team,
            Tier = PlayerNames.GetVehicleTier(entry.Record),
        };
    }

    /// <summary>Returns a participant's team. In a war, their record tells their side. Otherwise, the teams alternate.</summary>
    private BattleTeam GetTeam(string record, int index)
    {
        var isInTeamA = _room.IsWar ? PlayerNames.GetTeam(record) == (int)BattleTeam.A : index % 2 == 0;
        return isInTeamA ? BattleTeam.A : BattleTeam.B;
    }

    private bool IsListed(ClientSession member) => Array.Exists(_entries, entry => entry.Player?.User == member.User);

    /// <summary>Finds the player for an entry. If the server may not know their current vehicle, only the nick has to match.</summary>
    private ClientSession? FindPlayer(string record)
    {
        return _room.Members.Find(member => member.Name == record) ?? _room.Members.Find(MatchesByNick);

        bool MatchesByNick(ClientSession member)
        {
            // The name may have changed since the list was written, or not have arrived yet.
            var isVehicleUncertain = member.ChangesNameTooOften || !PlayerNames.IncludesVehicle(member.Name);
            return isVehicleUncertain && PlayerNames.GetNick(record) == member.User;
        }
    }

    /// <summary>Finds the client that drives a bot. Players only drive an enemy bot if no player is on its side.</summary>
    private ClientSession? FindBotDriver(Entry bot)
    {
        var botOwner = _room.Find(PlayerNames.GetBotHostId(bot.Record));
        if (botOwner is { IsBotHost: true }) return botOwner;
        var teamPlayers = _entries.Where(entry => !entry.IsBot && entry.Team == bot.Team).Select(static entry => entry.Player).ToArray();
        var mayOwnerDrive = teamPlayers.Length == 0 || teamPlayers.Contains(botOwner);
        return mayOwnerDrive ? botOwner : teamPlayers[0];
    }

    /// <summary>Whether the list is long enough for all bots, and all players who have announced their vehicles.</summary>
    private bool HasEnoughEntries(string[] bots)
    {
        if (_room.IsWar) return true;
        var readyCount = _room.Members.Select(static member => member.Name).Where(PlayerNames.IncludesVehicle).Union(bots).Count();
        return _entries.Length >= Math.Min(readyCount, RoomKeys.MaxParticipants);
    }

    /// <summary>Whether a player may be missing from the list: they haven't announced a vehicle, or the list is full.</summary>
    private bool MayBeMissing(ClientSession member)
    {
        if (!PlayerNames.IncludesVehicle(member.Name)) return true;
        if (!_room.IsWar)
        {
            var hasBots = Array.Exists(_entries, static entry => entry.IsBot);
            return _entries.Length == RoomKeys.MaxParticipants && !hasBots;
        }
        var team = (BattleTeam)PlayerNames.GetTeam(member.Name);
        if (team is not (BattleTeam.A or BattleTeam.B)) return true;
        return _entries.Count(entry => entry.Team == team) == PlayersPerWarTeam;
    }

    /// <summary>An entry of the list.</summary>
    /// <param name="Player">The player whom the record describes; null for a bot.</param>
    private sealed record Entry(string Record, ClientSession? Player, BattleTeam Team)
    {
        public bool IsBot => Player == null;
    }
}
