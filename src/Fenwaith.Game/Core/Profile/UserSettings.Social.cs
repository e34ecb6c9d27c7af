namespace Fenwaith.Game;

/// <summary>Chat, friends, clan, achievements, premium account and news.</summary>
public sealed partial class UserSettings
{
    private const string LongAgo = "2000-01-01 00:00";

    // Nicknames, each followed by UserRelations.separate; callers put new ones in front, so the oldest drop out
    public string FriendListForChat { get => Friends(Text("flfc")); set => Set("flfc", Friends(value)); }
    public string BlackListForChat { get => Blocked(Text("blfc")); set => Set("blfc", Blocked(value)); }
    public string IgnoreListForChat { get => Text("ilfc"); set => Set("ilfc", value); }
    public string ClanListListForChat { get => Text("clfc"); set => Set("clfc", value); }
    public string FriendForTeamPlay { get => Text("fftp"); set => Set("fftp", value); }
    public string ShortcutClan { get => Text("shclan"); set => Set("shclan", value); }
    public string ReadMessages { get => Text("rmesk"); set => Set("rmesk", value); }
    public string VisibleMessages { get => Text("vmesk"); set => Set("vmesk", value); }

    // Achievements, medals, leaderboards and clan wars
    public int ActualOrder { get => Whole("aok", 1); set => Set("aok", value); }
    public int ActualStep { get => Whole("ask"); set => Set("ask", value); }
    public int LastUsedID { get => Whole("luidk"); set => Set("luidk", value); }
    public int LastBattlesCount { get => Whole("lbck"); set => Set("lbck", value); }
    public int LastWinsCount { get => Whole("lwck"); set => Set("lwck", value); }
    public int LastDamageCount { get => Whole("ldck"); set => Set("ldck", value); }
    public int LastKillsCount { get => Whole("lkck"); set => Set("lkck", value); }
    public bool LastAttributesWrited { get => Is("lawk"); set => Set("lawk", value); }
    public int LastFullUpgraded { get => Whole("lfuk"); set => Set("lfuk", value); }
    public bool FullUpgradeWrited { get => Is("fuwk"); set => Set("fuwk", value); }
    public int LastAchievementVersion { get => Whole("lavk"); set => Set("lavk", value); }
    public int MedalExecutioner { get => Whole("mek"); set => Set("mek", value); }
    public int MedalAceGunner { get => Whole("magk"); set => Set("magk", value); }
    public int MedalTankKiller { get => Whole("mtkk"); set => Set("mtkk", value); }
    public int MedalDefender { get => Whole("mdk"); set => Set("mdk", value); }
    public int LastOrderInLeaderBoard { get => Whole("loilk", int.MaxValue); set => Set("loilk", value); }
    public int LastOrderInBrigadeLeaderBoard { get => Whole("loiblk"); set => Set("loiblk", value); }
    public int BrigadeWin { get => Whole("brBattleWinKey"); set => Set("brBattleWinKey", value); }
    public int BrigadeBattles { get => Whole("brBattleCountKey"); set => Set("brBattleCountKey", value); }

    // Premium account, adverts, news and messages
    public bool IsPlatinum { get => Is("plac"); set => Set("plac", value); }
    public string StartPlatinum { get => Text("splac", LongAgo); set => Set("splac", value); }
    public string EndPlatinum { get => Text("eplac", LongAgo); set => Set("eplac", value); }
    public int PlatinumBattles { get => Whole("platinum_battles_key"); set => Set("platinum_battles_key", value); }

    // The next two carry each other's name in their keys. Players' files have them so.
    public int CanShowComm { get => Whole("FirstShowCommKey"); set => Set("FirstShowCommKey", value); }
    public int FirstShowComm { get => Whole("CanShowCommKey"); set => Set("CanShowCommKey", value); }
    public bool CommercialTapped { get => Is("CommercialTouchKey"); set => Set("CommercialTouchKey", value); }
    public bool IsFacebookLiked { get => Is("ifbl"); set => Set("ifbl", value); }
    public bool IsAppRated { get => Is("igp"); set => Set("igp", value); }
    public int LastNewsDateHour { get => Whole("lnd"); set => Set("lnd", value); }
    public int LastBonusDateHour { get => Whole("lbd"); set => Set("lbd", value); }
    public int LastBackendMessageId { get => Whole("lbm"); set => Set("lbm", value); }
    public int LastBattleResult { get => Whole("lastBattleResultKey"); set => Set("lastBattleResultKey", value); }

    // Test build
    public string BetaScene { get => Text("btsk", "Auto"); set => Set("btsk", value); }
    public int BetaStartPositionsGroup { get => Whole("_bspg"); set => Set("_bspg", value); }

    // Plain preferences: in no backup
    public string ChatUsedBeforeTrolling { get => Preferences.Text("trollKey"); set => Preferences.Set("trollKey", value); }
    public string RoomName { get => Preferences.Text("roomNameK"); set => Preferences.Set("roomNameK", value); }

    private static string Friends(string names) => UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxFriends);
    private static string Blocked(string names) => UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxBlacklist);
}
