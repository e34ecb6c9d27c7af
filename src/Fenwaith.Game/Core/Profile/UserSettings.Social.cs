using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Settings and progress for chat, friends, clans, achievements, the premium account and news.</summary>
public sealed partial class UserSettings
{
    private const string PastDate = "2000-01-01 00:00";
    private const int MaxAchievementNumber = 1000; // a generous limit: the game has far fewer achievements

    // Lists of nicknames, each followed by the separator that UserRelations defines. New names are added at the front, so the oldest are
    // removed when a list is full.
    public string FriendListForChat
    {
        get => LimitFriendList(GetString(Keys.FriendListForChat));
        set => Set(Keys.FriendListForChat, LimitFriendList(value));
    }

    public string BlackListForChat
    {
        get => LimitBlacklist(GetString(Keys.BlackListForChat));
        set => Set(Keys.BlackListForChat, LimitBlacklist(value));
    }

    public string IgnoreListForChat { get => GetString(Keys.IgnoreListForChat); set => Set(Keys.IgnoreListForChat, value); }
    public string ClanListListForChat { get => GetString(Keys.ClanListListForChat); set => Set(Keys.ClanListListForChat, value); }
    public string FriendForTeamPlay { get => GetString(Keys.FriendForTeamPlay); set => Set(Keys.FriendForTeamPlay, value); }

    // Tag of the player's clan, and messages that the player has read or can see
    public string ShortcutClan { get => GetString(Keys.ShortcutClan); set => Set(Keys.ShortcutClan, value); }
    public string ReadMessages { get => GetString(Keys.ReadMessages); set => Set(Keys.ReadMessages, value); }
    public string VisibleMessages { get => GetString(Keys.VisibleMessages); set => Set(Keys.VisibleMessages, value); }

    // Progress in achievements, medals, leaderboards and clan wars
    public int ActualOrder { get => GetInt(Keys.ActualOrder, 1, min: 1, max: MaxAchievementNumber); set => Set(Keys.ActualOrder, value); }
    public int ActualStep { get => GetInt(Keys.ActualStep, min: 0, max: MaxTotal); set => Set(Keys.ActualStep, value); }
    public int LastUsedID { get => GetInt(Keys.LastUsedID); set => Set(Keys.LastUsedID, value); }
    public int LastBattlesCount { get => GetInt(Keys.LastBattlesCount, min: 0, max: MaxTotal); set => Set(Keys.LastBattlesCount, value); }
    public int LastWinsCount { get => GetInt(Keys.LastWinsCount, min: 0, max: MaxTotal); set => Set(Keys.LastWinsCount, value); }
    public int LastDamageCount { get => GetInt(Keys.LastDamageCount, min: 0, max: MaxTotal); set => Set(Keys.LastDamageCount, value); }
    public int LastKillsCount { get => GetInt(Keys.LastKillsCount, min: 0, max: MaxTotal); set => Set(Keys.LastKillsCount, value); }
    public bool LastAttributesWrited { get => GetBool(Keys.LastAttributesWrited); set => Set(Keys.LastAttributesWrited, value); }
    public int LastFullUpgraded { get => GetInt(Keys.LastFullUpgraded, min: 0, max: MaxTotal); set => Set(Keys.LastFullUpgraded, value); }
    public bool FullUpgradeWrited { get => GetBool(Keys.FullUpgradeWrited); set => Set(Keys.FullUpgradeWrited, value); }
    public int LastAchievementVersion { get => GetInt(Keys.LastAchievementVersion); set => Set(Keys.LastAchievementVersion, value); }
    public int MedalExecutioner { get => GetInt(Keys.MedalExecutioner, min: 0, max: MaxTotal); set => Set(Keys.MedalExecutioner, value); }
    public int MedalAceGunner { get => GetInt(Keys.MedalAceGunner, min: 0, max: MaxTotal); set => Set(Keys.MedalAceGunner, value); }
    public int MedalTankKiller { get => GetInt(Keys.MedalTankKiller, min: 0, max: MaxTotal); set => Set(Keys.MedalTankKiller, value); }
    public int MedalDefender { get => GetInt(Keys.MedalDefender, min: 0, max: MaxTotal); set => Set(Keys.MedalDefender, value); }

    public int LastOrderInLeaderBoard
    {
        get => GetInt(Keys.LastOrderInLeaderBoard, int.MaxValue);
        set => Set(Keys.LastOrderInLeaderBoard, value);
    }

    public int LastOrderInBrigadeLeaderBoard
    {
        get => GetInt(Keys.LastOrderInBrigadeLeaderBoard);
        set => Set(Keys.LastOrderInBrigadeLeaderBoard, value);
    }

    public int BrigadeWin { get => GetInt(Keys.BrigadeWin, min: 0, max: MaxTotal); set => Set(Keys.BrigadeWin, value); }
    public int BrigadeBattles { get => GetInt(Keys.BrigadeBattles, min: 0, max: MaxTotal); set => Set(Keys.BrigadeBattles, value); }

    // State of the premium account, adverts, news and messages
    public bool IsPlatinum { get => GetBool(Keys.IsPlatinumKey); set => Set(Keys.IsPlatinumKey, value); }
    public string StartPlatinum { get => GetString(Keys.StartPlatinum, PastDate); set => Set(Keys.StartPlatinum, value); }
    public string EndPlatinum { get => GetString(Keys.EndPlatinum, PastDate); set => Set(Keys.EndPlatinum, value); }
    public int PlatinumBattles { get => GetInt(Keys.PlatinumBattles, min: 0, max: MaxTotal); set => Set(Keys.PlatinumBattles, value); }

    public void EndPlatinumAccount()
    {
        IsPlatinum = false;
        StartPlatinum = PastDate;
        EndPlatinum = PastDate;
    }

    public int CanShowComm { get => GetInt(Keys.CanShowCommKey); set => Set(Keys.CanShowCommKey, value); }
    public int FirstShowComm { get => GetInt(Keys.FirstShowCommKey); set => Set(Keys.FirstShowCommKey, value); }
    public bool CommercialTapped { get => GetBool(Keys.CommercialTapped); set => Set(Keys.CommercialTapped, value); }
    public bool IsFacebookLiked { get => GetBool(Keys.IsFacebookLikedKey); set => Set(Keys.IsFacebookLikedKey, value); }
    public bool IsAppRated { get => GetBool(Keys.IsAppRatedKey); set => Set(Keys.IsAppRatedKey, value); }
    public int LastNewsDateHour { get => GetInt(Keys.LastNewsDateHour); set => Set(Keys.LastNewsDateHour, value); }
    public int LastBonusDateHour { get => GetInt(Keys.LastBonusDateHour); set => Set(Keys.LastBonusDateHour, value); }
    public int LastBackendMessageId { get => GetInt(Keys.LastBackendMessageId); set => Set(Keys.LastBackendMessageId, value); }
    public int LastBattleResult { get => GetInt(Keys.LastBattleResult); set => Set(Keys.LastBattleResult, value); }

    // Settings of the test build
    public string BetaScene { get => GetString(Keys.BetaScene, "Auto"); set => Set(Keys.BetaScene, value); }
    public int BetaStartPositionsGroup { get => GetInt(Keys.BetaStartPositionsGroup); set => Set(Keys.BetaStartPositionsGroup, value); }

    // Unencrypted preferences, which backups don't include
    public string RoomName { get => Preferences.GetText(Keys.RoomName); set => Preferences.Set(Keys.RoomName, value); }

    public string ChatUsedBeforeTrolling
    {
        get => Preferences.GetText(Keys.ChatUsedBeforeTrolling);
        set => Preferences.Set(Keys.ChatUsedBeforeTrolling, value);
    }

    private static string LimitFriendList(string names) =>
        UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxFriends);

    private static string LimitBlacklist(string names) =>
        UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxBlacklist);
}
