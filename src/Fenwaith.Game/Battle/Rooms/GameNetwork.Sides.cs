using Fenwaith.Net;

namespace Fenwaith.Game;

// Divides the players into teams, and publishes the starting list, which tells all clients who is on which team.
public static partial class GameNetwork
{
    private const int MaxPerWarTeam = MaxGamePlayers / 2;

    /// <summary>
    /// Records of everyone in the room whose vehicle is known, arranged into teams. If there are too many, bots are left out first.
    /// </summary>
    public static string[] GetPlayerListForTeamMaking()
    {
        if (Client.Room is not { } room) return [];
        var players = room.Players.Select(static player => player.Name).Where(static name => !IsFromMenu(name));
        if (TeamPlay.IsBrigadeWar) players = SideOfWar(1).Concat(SideOfWar(2));
        var bots = LobbyAiPlayers;
        return SortPlayersForTeamMaking([.. players.Concat(bots).Take(MaxGamePlayers)], bots);

        IEnumerable<string> SideOfWar(int side) => room.Players
            .Select(static player => player.Name)
            .Where(record => DepackTeamIdFromNetPlayerName(record) == side)
            .Take(MaxPerWarTeam);
    }

    /// <summary>
    /// Sorts records into the order of a starting list, where team A has the first, third and fifth position, and so on. Platoons stay
    /// together. Apart from that, the teams are made as equal in strength as possible.
    /// </summary>
    /// <param name="bots">The records that belong to bots.</param>
    public static string[] SortPlayersForTeamMaking(string[] allNetPlayers, params string[] bots)
    {
        Array.Sort(allNetPlayers, StringComparer.Ordinal); // weakest first, because a record begins with the strength
        if (allNetPlayers.Length <= 2 || TeamPlay.IsBrigadeWar) return allNetPlayers;
        var a = new Side((allNetPlayers.Length + 1) / 2);
        var b = new Side(allNetPlayers.Length / 2);
        var next = a;
        foreach (var team in new TeamList(allNetPlayers).WeakestFirst)
        {
            // A platoon that fits on neither team is split.
            if (next.FreePlaces < team.PlayersNetName.Count) next = Other(next);
            foreach (var member in team.PlayersNetName)
            {
                var side = next.FreePlaces > 0 ? next : Other(next);
                side.Add(member, isAlone: false, isBot: false);
            }
            next = Other(next);
        }
        var singles = allNetPlayers.Where(static record => DepackTeamIdFromNetPlayerName(record) <= 0);
        foreach (var single in singles.Reverse())
        {
            var isForA = b.FreePlaces == 0 || a.FreePlaces > 0 && a.Strength <= b.Strength;
            var isBot = bots.Contains(single) || DepackTeamIdFromNetPlayerName(single) == PlatoonOfHost;
            (isForA ? a : b).Add(single, isAlone: true, isBot);
        }
        while (Side.Balance(a, b)) { }
        for (var place = 0; place < allNetPlayers.Length; place++) allNetPlayers[place] = (place % 2 == 0 ? a : b)[place / 2];
        return allNetPlayers;

        Side Other(Side side) => side == a ? b : a;
    }

    /// <summary>
    /// Starts the battle for everyone in the room. The server only accepts the first list that includes everyone present, so all clients
    /// use the same one. If a player has just joined, the list is rejected, and the next attempt includes that player.
    /// </summary>
    internal static void StartBattle(Room room)
    {
        var list = new StartingList(NetPlayerName, GetPlayerListForTeamMaking());
        PreviousGameCleanUp();
        SetRoomStartingList(room, list);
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
        FWDebug.Log("StartingList: " + room[RoomParam_StartingList].Text);
        return StartingList.DeSerialize(NetPlayerName, room[RoomParam_StartingList].Text);
    }
}
