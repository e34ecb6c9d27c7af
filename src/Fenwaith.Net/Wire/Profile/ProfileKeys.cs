namespace Fenwaith.Net;

/// <summary>The names under which a profile keeps its values: in the player's file, in backups and in the server's tables.</summary>
/// <remarks>Never change or reuse one. Those of vehicles and weapons are in VehicleKeys and WeaponKeys.</remarks>
public static class ProfileKeys
{
    // Wallet, progress and who the player is
    public const string Coins = "unsi", Golds = "goldunsi", XP = "uesa", Vasks = "rabl", PrestigePoints = "prPointsKey", PlayerName = "pnk";
    public const string SocialAccountId = "gai", UserStat = "stat", ValidOrders = "rod", IsFreeNickChange = "ifreenick";
    public const string ApplicationStarted = "AppStartKey", ApplicationAfterBattle = "AppStartBattleKey", IsTutorialFinished = "stf";
    public const string IsNewEraOpen = "neweo", SelectedTankId = "stki", SelectedTankInNewEraId = "stknei", SelectedWeaponId = "swid";

    // Where the touch controls stand
    public const string JoystickX = "joystickx", JoystickY = "joysticky", FireX = "firex", FireY = "firey";
    public const string FireX02 = "firex02", FireY02 = "firey02", FireX03 = "firex03", FireY03 = "firey03";
    public const string ShieldX = "shieldx03", ShieldY = "shieldy03";

    // Controls, camera, sound and language
    public const string JoyType = "joty", FireType = "fity";
    public const string CameraRotationSpeed = "crs", CameraDistance = "cads", CameraSwitchAxisY = "csay";
    public const string IsAutomaticGunSight = "autoaim", AutomaticGunSight = "autoaimwithsemi", IsGameGraphicsLowQuality = "gql";
    public const string IsMusic = "musi", IsLobbySound = "lsnd", IsVoiceMesagesEnabled = "vmeb";
    public const string Language = "lang", IsSelectVoiceLanguage = "svlg", Translation = "transation_lang";
    public const string HelpHand = "heha", TapPointersInScene = "tapPointerKey";

    // Chat, friends and the clan
    public const string FriendListForChat = "flfc", BlackListForChat = "blfc", IgnoreListForChat = "ilfc", ClanListListForChat = "clfc";
    public const string FriendForTeamPlay = "fftp", ShortcutClan = "shclan", ReadMessages = "rmesk", VisibleMessages = "vmesk";

    // Achievements, medals, leaderboards and clan wars
    public const string ActualOrder = "aok", ActualStep = "ask", LastUsedID = "luidk", LastBattlesCount = "lbck", LastWinsCount = "lwck";
    public const string LastDamageCount = "ldck", LastKillsCount = "lkck", LastAttributesWrited = "lawk", LastFullUpgraded = "lfuk";
    public const string FullUpgradeWrited = "fuwk", LastAchievementVersion = "lavk", MedalExecutioner = "mek", MedalAceGunner = "magk";
    public const string MedalTankKiller = "mtkk", MedalDefender = "mdk", LastOrderInLeaderBoard = "loilk";
    public const string LastOrderInBrigadeLeaderBoard = "loiblk", BrigadeWin = "brBattleWinKey", BrigadeBattles = "brBattleCountKey";

    // Premium account, adverts, news and messages
    public const string IsPlatinum = "plac", StartPlatinum = "splac", EndPlatinum = "eplac", PlatinumBattles = "platinum_battles_key";
    public const string CommercialTapped = "CommercialTouchKey", IsFacebookLiked = "ifbl", IsAppRated = "igp", LastNewsDateHour = "lnd";
    public const string LastBonusDateHour = "lbd", LastBackendMessageId = "lbm", LastBattleResult = "lastBattleResultKey";

    // These two carry each other's name. Players' files have them so.
    public const string CanShowComm = "FirstShowCommKey", FirstShowComm = "CanShowCommKey";

    // Test build
    public const string BetaScene = "btsk", BetaStartPositionsGroup = "_bspg";

    // On one device only: under which names devices have changed this profile, as the server knows them, what a battle there uses up,
    // and what is on order, with the request and the server behind it
    public const string ChangesOf = "changesOf", UsedBoosters = "usedBoosters", Ordered = "ordered ";

    // On one device only, in its plain preferences
    public const string AccountName = "pnkn", IsActiveClan = "isActiveClan", ChatUsedBeforeTrolling = "trollKey", RoomName = "roomNameK";
    public const string Mail = "mail", SocialKind = "SocialId", SocialName = "sNick";
    public const string CanUseChat = "canusechat", SpamCount = "spamCount", ActualVulgarWordsCount = "avwc";

    // On one device only, among its secrets
    public const string Password = "psw";

    /// <summary>
    /// Letters of a whole profile, twenty times that of a player who owns everything: each purchase leaves some for good.
    /// No server keeps more, and games take a little less from one.
    /// </summary>
    public const int LongestProfile = 512 * 1024;

    /// <summary>What a backup carries, beside the vehicles and weapons, in the order in which the server gets it.</summary>
    public static readonly ImmutableArray<string> InBackup =
    [
        IsFreeNickChange, LastNewsDateHour, LastBonusDateHour, LastBackendMessageId, XP, Coins, PlayerName,
        SelectedTankId, CameraRotationSpeed, CameraSwitchAxisY, IsGameGraphicsLowQuality, IsTutorialFinished,
        CameraDistance, IsFacebookLiked, IsAppRated, Language, Vasks, UserStat, IsMusic, HelpHand, IsNewEraOpen,
        FriendForTeamPlay, ValidOrders, IsLobbySound, FireType, JoyType, IsSelectVoiceLanguage, IsVoiceMesagesEnabled,
        IsPlatinum, StartPlatinum, EndPlatinum, FriendListForChat, BlackListForChat, ClanListListForChat, ActualOrder,
        ActualStep, LastUsedID, LastBattlesCount, LastWinsCount, LastDamageCount, LastKillsCount, LastAttributesWrited,
        ReadMessages, VisibleMessages, LastOrderInLeaderBoard, LastAchievementVersion, LastFullUpgraded,
        FullUpgradeWrited, MedalExecutioner, MedalAceGunner, MedalTankKiller, MedalDefender, PlatinumBattles,
        IsAutomaticGunSight, CommercialTapped, Translation, AutomaticGunSight, ChatUsedBeforeTrolling, Golds,
        JoystickX, JoystickY, FireX, FireY, FireX02, FireY02, FireX03, FireY03,
    ];

    /// <summary>A key of the motion controller, 1 to 12; the eighth tells whether they were set up.</summary>
    public static string Blaster(int number) => string.Create(CultureInfo.InvariantCulture, $"blaster{number}");
}
