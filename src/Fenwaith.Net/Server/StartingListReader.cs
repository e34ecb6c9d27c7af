namespace Fenwaith.Net;

/// <summary>Checks and reads the list of participants with which a client begins a battle.</summary>
/// <remarks>
/// It has to contain all players and bots of the room, and nobody else. Each record describes one participant, with
/// their name, vehicle and team; see <see cref="PlayerNames"/>.
/// </remarks>
internal sealed class StartingListReader
{
    private const int PlayersPerWarTeam = RoomKeys.MaxParticipants / 2;

    private readonly ServerRoom _room;
    private readonly Entry[] _entries;

    private StartingListReader(ServerRoom room, string[] records)
    {
        _room = room;
        _entries = [.. records.Select(CreateEntry)];
    }

    /// <summary>Creates the participants. Returns null if the battle can't begin with this list.</summary>
    /// <remarks>Honest clients then try again with a new list, because a player may just have joined.</remarks>
    public static Participant[]? Read(ServerRoom room, string[] records) =>
        records.Length <= RoomKeys.MaxParticipants ? new StartingListReader(room, records).CreateParticipants() : null;

    private Participant[]? CreateParticipants()
    {
        var bots = _room.BattleSetup.Bots.ToArray();
        var hasStranger = Array.Exists(_entries, entry => entry.Player == null && !bots.Contains(entry.Record));
        if (hasStranger || !HasEnoughEntries(bots)) return null;
        var isPlayerMissing = _room.Members.Exists(member => !IsListed(member) && !MayBeMissing(member));
        if (isPlayerMissing) return null;
        return [.. _entries.Select(CreateParticipant)];
    }

    private Entry CreateEntry(string record, int index) => new(record, FindPlayer(record), GetTeam(record, index));

    private ClientSession? FindPlayer(string record)
    {
        // In the room, the record is the player's name.
        return _room.Members.Find(member => member.Name == record) ?? _room.Members.Find(MatchesByNick);

        bool MatchesByNick(ClientSession member)
        {
            // The name may have changed since the list was written, or not have arrived yet.
            // Then only the nick has to match.
            var isNameUncertain = member.ChangesNameTooOften || !PlayerNames.IncludesVehicle(member.Name);
            return isNameUncertain && PlayerNames.GetNick(record) == member.User;
        }
    }

    /// <summary>Returns a participant's team. Outside wars, players are assigned to them in turn.</summary>
    private BattleTeam GetTeam(string record, int index)
    {
        var isInTeamA = _room.BattleSetup.IsWar ? PlayerNames.GetTeam(record) == (int)BattleTeam.A : index % 2 == 0;
        return isInTeamA ? BattleTeam.A : BattleTeam.B;
    }

    /// <summary>Whether the list is long enough for all bots, and all players with a vehicle.</summary>
    private bool HasEnoughEntries(string[] bots)
    {
        if (_room.BattleSetup.IsWar) return true;
        var playersWithVehicles = _room.Members.Select(static member => member.Name).Where(PlayerNames.IncludesVehicle);
        // A player who is in the room twice only counts once.
        var expectedCount = playersWithVehicles.Union(bots).Count();
        return _entries.Length >= Math.Min(expectedCount, RoomKeys.MaxParticipants);
    }

    private bool IsListed(ClientSession member) => Array.Exists(_entries, entry => entry.Player?.User == member.User);

    /// <summary>Whether a player may be missing: they haven't announced a vehicle, or the list is full.</summary>
    private bool MayBeMissing(ClientSession member)
    {
        if (!PlayerNames.IncludesVehicle(member.Name)) return true;
        if (_room.BattleSetup.IsWar) return MayBeMissingInWar(member);
        var hasBots = Array.Exists(_entries, static entry => entry.IsBot);
        return _entries.Length == RoomKeys.MaxParticipants && !hasBots;
    }

    private bool MayBeMissingInWar(ClientSession member)
    {
        var team = (BattleTeam)PlayerNames.GetTeam(member.Name);
        if (team is not (BattleTeam.A or BattleTeam.B)) return true;
        return _entries.Count(entry => entry.Team == team) == PlayersPerWarTeam;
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

    /// <summary>Finds the client that drives a bot: its owner or, if that is an enemy, a player on its team.</summary>
    private ClientSession? FindBotDriver(Entry bot)
    {
        // The owner is the client that added the bot. Enemies only drive it if there is no player on its team.
        var owner = _room.Find(PlayerNames.GetBotHostId(bot.Record));
        if (owner is { IsBotHost: true }) return owner;
        var teammates = _entries
            .Where(entry => !entry.IsBot && entry.Team == bot.Team)
            .Select(static entry => entry.Player)
            .ToArray();
        var mayOwnerDrive = teammates.Length == 0 || teammates.Contains(owner);
        return mayOwnerDrive ? owner : teammates[0];
    }

    /// <param name="Player">The player whom the record describes; null for a bot.</param>
    private sealed record Entry(string Record, ClientSession? Player, BattleTeam Team)
    {
        public bool IsBot => Player == null;
    }
}
