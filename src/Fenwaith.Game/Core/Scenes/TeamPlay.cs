namespace Fenwaith.Game;

/// <summary>With whom a player enters a battle.</summary>
public enum BattleParty { Alone, Platoon, ClanTeam }

/// <summary>State of the player's platoon or clan war, kept across scenes.</summary>
public static class TeamPlay
{
    static TeamPlay() => PlayerData.RegisterReset(Reset);

    public static bool IsOpenTeamPlay { get; set; }
    public static bool IsTeamPlayMaster { get; set; }
    public static string TeamFriend { get; set; } = "";

    /// <summary>Matchmaking group of the platoon or clan war. -1 after leaving a platoon.</summary>
    public static int TeamMatchMaking { get; set; }

    /// <summary>
    /// The platoon's ID or, in a clan war, the player's team: 1 for the challenging clan, 2 for the challenged one. 0 for a player without
    /// a team.
    /// </summary>
    public static int TeamPlayId { get; set; }
    public static int BrigadeWarID { get => TeamPlayId; set => TeamPlayId = value; }

    /// <summary>Map of the clan war, as an index into <see cref="AppConstant.SceneGames"/>.</summary>
    public static int MapID { get; set; }
    public static bool IsBrigadeWar { get; set; }
    public static bool IsBackFromBrigadeWar { get; set; }
    public static string ClanTag { get; set; } = "";
    public static string BrigadeRoomName { get; set; } = "";
    public static bool BackFromTeamGame { get; set; }

    /// <summary>Message about the result of the last clan war. The clan wars tab shows it once.</summary>
    public static Phrase? WarResult { get; set; }

    /// <summary>
    /// Whether the player lost the connection to a clan war, rather than leaving it. If so, the menu takes them back as long as the battle
    /// can still begin.
    /// </summary>
    public static bool CanRejoinWar { get; set; }

    public static BattleParty Party
    {
        get
        {
            if (IsBrigadeWar) return BattleParty.ClanTeam;
            return TeamPlayId != 0 ? BattleParty.Platoon : BattleParty.Alone;
        }
    }

    public static bool IsMyPlayerInTeamPlay => Party == BattleParty.Platoon;

    /// <summary>Stores which clan war the next battle belongs to.</summary>
    internal static void EnterWar(BrigadeWar war)
    {
        ClearWar();
        IsBrigadeWar = true;
        ClanTag = war.OwnTag;
        BrigadeRoomName = war.RoomName;
        BrigadeWarID = war.IsChallenger ? 1 : 2;
        MapID = war.MapID;
    }

    /// <summary>Clears all data about a clan war, so that the next battle is an ordinary one.</summary>
    public static void ClearWar()
    {
        TeamPlayId = 0;
        MapID = 0;
        IsBrigadeWar = false;
        IsBackFromBrigadeWar = false;
        BrigadeRoomName = "";
        ClanTag = "";
        WarResult = null;
        CanRejoinWar = false;
    }

    /// <summary>Stores with whom the player goes into the next battle.</summary>
    internal static void EnterPlatoonBattle(string teammate, bool isLeader, int matchmakingLevel)
    {
        IsOpenTeamPlay = true;
        IsTeamPlayMaster = isLeader;
        TeamFriend = teammate;
        TeamMatchMaking = matchmakingLevel;
    }

    /// <summary>Called when the platoon hasn't been able to join the battle together.</summary>
    internal static void CancelPlatoonBattle()
    {
        IsOpenTeamPlay = false;
        TeamPlayId = 0;
    }

    /// <summary>Clears all data about a platoon.</summary>
    public static void ClearPlatoon()
    {
        TeamFriend = "";
        IsOpenTeamPlay = false;
        IsTeamPlayMaster = false;
        TeamMatchMaking = -1;
        if (!IsBrigadeWar) TeamPlayId = 0; // in a clan war, this ID is the player's team, which must not change
    }

    private static void Reset()
    {
        ClearWar();
        ClearPlatoon();
        BackFromTeamGame = false;
        TeamMatchMaking = 0;
    }
}
