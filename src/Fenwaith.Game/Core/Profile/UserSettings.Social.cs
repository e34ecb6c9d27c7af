using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Chat, friends, clan, achievements, premium account and news.</summary>
public sealed partial class UserSettings
{
    private const string LongAgo = "2000-01-01 00:00";
    private const int MaxOrders = 1000; // more achievements than any table has

    // Nicknames, each followed by UserRelations.separate. New ones are added at the front, so the oldest drop out when a list is full.
    public string FriendListForChat { get => Friends(Text(Keys.FriendListForChat)); set => Set(Keys.FriendListForChat, Friends(value)); }
    public string BlackListForChat { get => Blocked(Text(Keys.BlackListForChat)); set => Set(Keys.BlackListForChat, Blocked(value)); }
    public string IgnoreListForChat { get => Text(Keys.IgnoreListForChat); set => Set(Keys.IgnoreListForChat, value); }
    public string ClanListListForChat { get => Text(Keys.ClanListListForChat); set => Set(Keys.ClanListListForChat, value); }
    public string FriendForTeamPlay { get => Text(Keys.FriendForTeamPlay); set => Set(Keys.FriendForTeamPlay, value); }
    public string ShortcutClan { get => Text(Keys.ShortcutClan); set => Set(Keys.ShortcutClan, value); }
    public string ReadMessages { get => Text(Keys.ReadMessages); set => Set(Keys.ReadMessages, value); }
    public string VisibleMessages { get => Text(Keys.VisibleMessages); set => Set(Keys.VisibleMessages, value); }

    // Achievements, medals, leaderboards and clan wars
    public int ActualOrder { get => Whole(Keys.ActualOrder, 1, least: 1, most: MaxOrders); set => Set(Keys.ActualOrder, value); }
    public int ActualStep { get => Whole(Keys.ActualStep, least: 0, most: Most); set => Set(Keys.ActualStep, value); }
    public int LastUsedID { get => Whole(Keys.LastUsedID); set => Set(Keys.LastUsedID, value); }
    public int LastBattlesCount { get => Whole(Keys.LastBattlesCount, least: 0, most: Most); set => Set(Keys.LastBattlesCount, value); }
    public int LastWinsCount { get => Whole(Keys.LastWinsCount, least: 0, most: Most); set => Set(Keys.LastWinsCount, value); }
    public int LastDamageCount { get => Whole(Keys.LastDamageCount, least: 0, most: Most); set => Set(Keys.LastDamageCount, value); }
    public int LastKillsCount { get => Whole(Keys.LastKillsCount, least: 0, most: Most); set => Set(Keys.LastKillsCount, value); }
    public bool LastAttributesWrited { get => Is(Keys.LastAttributesWrited); set => Set(Keys.LastAttributesWrited, value); }
    public int LastFullUpgraded { get => Whole(Keys.LastFullUpgraded, least: 0, most: Most); set => Set(Keys.LastFullUpgraded, value); }
    public bool FullUpgradeWrited { get => Is(Keys.FullUpgradeWrited); set => Set(Keys.FullUpgradeWrited, value); }
    public int LastAchievementVersion { get => Whole(Keys.LastAchievementVersion); set => Set(Keys.LastAchievementVersion, value); }
    public int MedalExecutioner { get => Whole(Keys.MedalExecutioner, least: 0, most: Most); set => Set(Keys.MedalExecutioner, value); }
    public int MedalAceGunner { get => Whole(Keys.MedalAceGunner, least: 0, most: Most); set => Set(Keys.MedalAceGunner, value); }
    public int MedalTankKiller { get => Whole(Keys.MedalTankKiller, least: 0, most: Most); set => Set(Keys.MedalTankKiller, value); }
    public int MedalDefender { get => Whole(Keys.MedalDefender, least: 0, most: Most); set => Set(Keys.MedalDefender, value); }

    public int LastOrderInLeaderBoard
    {
        get => Whole(Keys.LastOrderInLeaderBoard, int.MaxValue);
        set => Set(Keys.LastOrderInLeaderBoard, value);
    }

    public int LastOrderInBrigadeLeaderBoard
    {
        get => Whole(Keys.LastOrderInBrigadeLeaderBoard);
        set => Set(Keys.LastOrderInBrigadeLeaderBoard, value);
    }

    public int BrigadeWin { get => Whole(Keys.BrigadeWin, least: 0, most: Most); set => Set(Keys.BrigadeWin, value); }
    public int BrigadeBattles { get => Whole(Keys.BrigadeBattles, least: 0, most: Most); set => Set(Keys.BrigadeBattles, value); }

    // Premium account, adverts, news and messages
    public bool IsPlatinum { get => Is(Keys.IsPlatinum); set => Set(Keys.IsPlatinum, value); }
    public string StartPlatinum { get => Text(Keys.StartPlatinum, LongAgo); set => Set(Keys.StartPlatinum, value); }
    public string EndPlatinum { get => Text(Keys.EndPlatinum, LongAgo); set => Set(Keys.EndPlatinum, value); }
    public int PlatinumBattles { get => Whole(Keys.PlatinumBattles, least: 0, most: Most); set => Set(Keys.PlatinumBattles, value); }

    public void EndPlatinumAccount()
    {
        IsPlatinum = false;
        StartPlatinum = LongAgo;
        EndPlatinum = LongAgo;
    }

    public int CanShowComm { get => Whole(Keys.CanShowComm); set => Set(Keys.CanShowComm, value); }
    public int FirstShowComm { get => Whole(Keys.FirstShowComm); set => Set(Keys.FirstShowComm, value); }
    public bool CommercialTapped { get => Is(Keys.CommercialTapped); set => Set(Keys.CommercialTapped, value); }
    public bool IsFacebookLiked { get => Is(Keys.IsFacebookLiked); set => Set(Keys.IsFacebookLiked, value); }
    public bool IsAppRated { get => Is(Keys.IsAppRated); set => Set(Keys.IsAppRated, value); }
    public int LastNewsDateHour { get => Whole(Keys.LastNewsDateHour); set => Set(Keys.LastNewsDateHour, value); }
    public int LastBonusDateHour { get => Whole(Keys.LastBonusDateHour); set => Set(Keys.LastBonusDateHour, value); }
    public int LastBackendMessageId { get => Whole(Keys.LastBackendMessageId); set => Set(Keys.LastBackendMessageId, value); }
    public int LastBattleResult { get => Whole(Keys.LastBattleResult); set => Set(Keys.LastBattleResult, value); }

    // Test build
    public string BetaScene { get => Text(Keys.BetaScene, "Auto"); set => Set(Keys.BetaScene, value); }
    public int BetaStartPositionsGroup { get => Whole(Keys.BetaStartPositionsGroup); set => Set(Keys.BetaStartPositionsGroup, value); }

    // Plain preferences, which backups don't include
    public string RoomName { get => Preferences.GetText(Keys.RoomName); set => Preferences.Set(Keys.RoomName, value); }

    public string ChatUsedBeforeTrolling
    {
        get => Preferences.GetText(Keys.ChatUsedBeforeTrolling);
        set => Preferences.Set(Keys.ChatUsedBeforeTrolling, value);
    }

    private static string Friends(string names) => UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxFriends);
    private static string Blocked(string names) => UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxBlacklist);
}
