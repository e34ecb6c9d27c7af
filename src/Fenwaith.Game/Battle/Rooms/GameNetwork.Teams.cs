using Fenwaith.Net;

namespace Fenwaith.Game;

// Divides the players into teams, and publishes the starting list, which tells all clients who is on which team.
public static partial class GameNetwork
{
    private const int MaxClanWarTeamSize = MaxGamePlayers / 2;

    /// <summary>
    /// Records of everyone in the room whose vehicle is known, arranged into teams. If there are too many, bots are left out first.
    /// </summary>
    public static string[] GetPlayerListForTeamMaking()
    {
        if (Client.Room is not { } room) return [];
        var players = room.Players.Select(static player => player.Name).Where(static name => !IsPlainName(name));
        if (TeamPlay.IsBrigadeWar) players = GetClanWarTeam(1).Concat(GetClanWarTeam(2));
        var bots = LobbyAiPlayers;
        return SortPlayersForTeamMaking([.. players.Concat(bots).Take(MaxGamePlayers)], bots);

        IEnumerable<string> GetClanWarTeam(int teamId) => room.Players
            .Select(static player => player.Name)
            .Where(record => DepackTeamIdFromNetPlayerName(record) == teamId)
            .Take(MaxClanWarTeamSize);
    }

    /// <summary>
    /// Sorts records into the order of a starting list, which alternates between team A and team B. Platoons stay together. Apart from
    /// that, the teams are made as equal in strength as possible.
    /// </summary>
    /// <param name="bots">The records that belong to bots.</param>
    public static string[] SortPlayersForTeamMaking(string[] playerRecords, params string[] bots)
    {
        Array.Sort(playerRecords, StringComparer.Ordinal); // weakest first, because a record begins with the strength
        if (playerRecords.Length <= 2 || TeamPlay.IsBrigadeWar) return playerRecords;
        var teamA = new Side((playerRecords.Length + 1) / 2);
        var teamB = new Side(playerRecords.Length / 2);
        var nextTeam = teamA;
        foreach (var platoon in new TeamList(playerRecords).TeamsByStrength)
        {
            // A platoon that fits on neither team is split.
            if (nextTeam.FreeSlotCount < platoon.PlayerRecords.Count) nextTeam = GetOtherTeam(nextTeam);
            foreach (var memberRecord in platoon.PlayerRecords)
            {
                var currentTeam = nextTeam.FreeSlotCount > 0 ? nextTeam : GetOtherTeam(nextTeam);
                currentTeam.Add(memberRecord, hasNoPlatoon: false, isBot: false);
            }
            nextTeam = GetOtherTeam(nextTeam);
        }
        var soloPlayers = playerRecords.Where(static record => DepackTeamIdFromNetPlayerName(record) <= 0);
        foreach (var soloPlayer in soloPlayers.Reverse())
        {
            var joinsTeamA = teamB.FreeSlotCount == 0 || teamA.FreeSlotCount > 0 && teamA.Strength <= teamB.Strength;
            var isBot = bots.Contains(soloPlayer) || DepackTeamIdFromNetPlayerName(soloPlayer) == BotHostPlatoonId;
            (joinsTeamA ? teamA : teamB).Add(soloPlayer, hasNoPlatoon: true, isBot);
        }
        while (Side.BalanceTeams(teamA, teamB)) { }
        for (var index = 0; index < playerRecords.Length; index++) playerRecords[index] = (index % 2 == 0 ? teamA : teamB)[index / 2];
        return playerRecords;

        Side GetOtherTeam(Side currentTeam) => currentTeam == teamA ? teamB : teamA;
    }

    /// <summary>
    /// Proposes a starting list, which starts the battle for everyone in the room. The server rejects the list if a player who has just
    /// joined is missing from it. The next attempt then includes that player.
    /// </summary>
    internal static void StartBattle(Room room)
    {
        var startingList = new StartingList(NetPlayerName, GetPlayerListForTeamMaking());
        PreviousGameCleanUp();
        SetRoomStartingList(room, startingList);
    }

    /// <summary>
    /// Publishes the starting list, which begins the battle for everyone in the room, unless another client was quicker. Frees the slots of
    /// bots that aren't on the list.
    /// </summary>
    public static void SetRoomStartingList(Room room, StartingList startingList)
    {
        var changes = RoomPropsManager.InitialProperties;
        changes[RoomParam_StartingList] = startingList.Serialize();
        foreach (var slot in _botSlots)
            if (room[slot].Text is { Length: > 0 } bot && !startingList.Has(bot)) changes[slot] = "";
        Client.Write(changes, new() { [RoomParam_StartingList] = "" });
    }

    public static bool IsReadyRoomStartingList(Room room) => room[RoomParam_StartingList].Text != "";

    public static StartingList GetRoomStartingList(Room room)
    {
        Log.Info("StartingList: " + room[RoomParam_StartingList].Text);
        return StartingList.DeSerialize(NetPlayerName, room[RoomParam_StartingList].Text);
    }
}
