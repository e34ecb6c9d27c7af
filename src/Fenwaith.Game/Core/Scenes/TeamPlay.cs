namespace Fenwaith.Game;

/// <summary>What a platoon or a clan-war battle carries from scene to scene.</summary>
public static class TeamPlay
{
    static TeamPlay() => UserAccount.WhenPlayerLeaves(Reset);

    public static bool IsOpenTeamPlay { get; set; }
    public static bool IsTeamPlayMaster { get; set; }
    public static string TeamFriend { get; set; } = "";

    /// <summary>Matchmaking group of the platoon or war; -1 once a platoon was left.</summary>
    public static int TeamMatchMaking { get; set; }

    /// <summary>The platoon's id or, in a war, the side: 1 challenged, 2 was invited. 0 is a player alone.</summary>
    public static int TeamPlayId { get; set; }
    public static int BrigadeWarID { get => TeamPlayId; set => TeamPlayId = value; }

    /// <summary>Index into <see cref="AppConstant.SceneGames"/> of a war's map.</summary>
    public static int MapID { get; set; }
    public static bool IsBrigadeWar { get; set; }
    public static bool IsBackFromBrigadeWar { get; set; }
    public static string ClanTag { get; set; } = "";
    public static string BrigadeRoomName { get; set; } = "";
    public static bool BackFromTeamGame { get; set; }

    /// <summary>Shown once in the wars' tab after a war.</summary>
    public static Phrase? WarResult { get; set; }

    /// <summary>The way into a war's battle was lost, not given up: the menu leads there again while it may begin.</summary>
    public static bool MayWarGoOn { get; set; }

    public static bool IsMyPlayerInTeamPlay => !IsBrigadeWar && TeamPlayId != 0;

    /// <summary>The next battle is fought alone.</summary>
    public static void LeaveWar()
    {
        TeamPlayId = 0;
        MapID = 0;
        IsBrigadeWar = false;
        IsBackFromBrigadeWar = false;
        BrigadeRoomName = "";
        ClanTag = "";
        WarResult = null;
        MayWarGoOn = false;
    }

    /// <summary>There is no mate any more.</summary>
    public static void LeavePlatoon()
    {
        TeamFriend = "";
        IsOpenTeamPlay = false;
        IsTeamPlayMaster = false;
        TeamMatchMaking = -1;
        if (!IsBrigadeWar) TeamPlayId = 0; // in a war it is the player's side
    }

    private static void Reset()
    {
        LeaveWar();
        LeavePlatoon();
        BackFromTeamGame = false;
        TeamMatchMaking = 0;
    }
}
