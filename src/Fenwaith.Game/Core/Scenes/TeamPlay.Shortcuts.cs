namespace Fenwaith.Game;

// Short names for the clan war and the platoon
public static partial class TeamPlay
{
    public static bool IsBrigadeWar => War != null;
    public static bool IsBackFromBrigadeWar => War is { HasReachedLobby: true };
    public static int BrigadeWarID => TeamPlayId;
    public static int MapID => War?.MapIndex ?? 0;
    public static string ClanTag => War?.ClanTag ?? "";
    public static string BrigadeRoomName => War?.RoomName ?? "";
    public static Phrase? WarResult => War?.Result;

    public static bool IsOpenTeamPlay => Platoon is { IsOver: false };
    public static bool IsMyPlayerInTeamPlay => Party == BattleParty.Platoon;
    public static bool IsTeamPlayMaster => Platoon is { IsLeader: true };
    public static string TeamFriend => Platoon?.Teammate ?? "";
    public static int TeamMatchMaking => Platoon?.Level ?? -1;
}
