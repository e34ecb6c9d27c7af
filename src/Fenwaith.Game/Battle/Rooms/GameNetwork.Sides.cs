using Fenwaith.Net;

namespace Fenwaith.Game;

// Who fights on which side, and the list that tells it to everybody.
public static partial class GameNetwork
{
    private const int MostOnSideOfWar = MaxGamePlayers / 2;

    /// <summary>Everybody in the room of whom it is known what he drives, arranged into sides. Bots give way to players.</summary>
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
            .Take(MostOnSideOfWar);
    }

    /// <summary>
    /// Puts records in the order of a starting list: the first, third and so on fight on side A. Platoons stay together, and the sides are
    /// as strong as each other as far as that allows.
    /// </summary>
    /// <param name="bots">Those among them that are no people.</param>
    public static string[] SortPlayersForTeamMaking(string[] allNetPlayers, params string[] bots)
    {
        Array.Sort(allNetPlayers, StringComparer.Ordinal); // the weakest first, since records begin with the strength
        if (allNetPlayers.Length <= 2 || TeamPlay.IsBrigadeWar) return allNetPlayers;
        var a = new Side((allNetPlayers.Length + 1) / 2);
        var b = new Side(allNetPlayers.Length / 2);
        var next = a;
        foreach (var team in new TeamList(allNetPlayers).WeakestFirst)
        {
            // A platoon that fits nowhere is split.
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
    /// For everybody in the room. The server takes the first list that names all who are there, so everybody goes by the same one.
    /// When somebody has just come, it takes none, and the next try has him on the list.
    /// </summary>
    internal static void StartBattle(Room room)
    {
        var list = new StartingList(NetPlayerName, GetPlayerListForTeamMaking());
        PreviousGameCleanUp();
        SetRoomStartingList(room, list);
    }

    /// <summary>
    /// Begins the battle for everybody in the room, unless somebody else was quicker.
    /// Places of bots that are not on the list are free again.
    /// </summary>
    public static void SetRoomStartingList(Room room, StartingList startingList)
    {
        var changes = RoomPropsManager.Beginning;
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
