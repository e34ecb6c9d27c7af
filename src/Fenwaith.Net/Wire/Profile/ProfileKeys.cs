using System.Reflection;

namespace Fenwaith.Net;

/// <summary>The names under which a profile keeps its values: in the player's file, in backups and in the server's tables.</summary>
/// <remarks>
/// Never change or reuse one. Those of vehicles and weapons are in VehicleKeys and WeaponKeys.
/// Each goes along in backups, unless it stands below <see cref="StaysHereAttribute"/>.
/// What the player can set belongs below <see cref="OptionAttribute"/>.
/// </remarks>
public static class ProfileKeys
{
    // Wallet, progress and who the player is
    public const string Coins = "unsi", Golds = "goldunsi", XP = "uesa", Vasks = "rabl", PlayerName = "pnk", UserStat = "stat";
    public const string ValidOrders = "rod", IsFreeNickChange = "ifreenick", IsTutorialFinished = "stf";
    public const string IsNewEraOpen = "neweo", SelectedTankId = "stki";

    // Where the touch controls stand
    public const string JoystickX = "joystickx", JoystickY = "joysticky", FireX = "firex", FireY = "firey";
    public const string FireX02 = "firex02", FireY02 = "firey02", FireX03 = "firex03", FireY03 = "firey03";

    // Controls, camera, sound and language
    [Option]
    public const string
        JoyType = "joty", FireType = "fity",
        CameraRotationSpeed = "crs", CameraDistance = "cads", CameraSwitchAxisY = "csay",
        IsAutomaticGunSight = "autoaim", AutomaticGunSight = "autoaimwithsemi", IsGameGraphicsLowQuality = "gql",
        IsMusic = "musi", IsLobbySound = "lsnd", IsVoiceMesagesEnabled = "vmeb",
        Language = "lang", IsSelectVoiceLanguage = "svlg", Translation = "transation_lang";

    // Where the hand still has to point
    public const string HelpHand = "heha";

    // Chat and friends
    public const string FriendListForChat = "flfc", BlackListForChat = "blfc", ClanListListForChat = "clfc";
    public const string FriendForTeamPlay = "fftp", ReadMessages = "rmesk", VisibleMessages = "vmesk", ChatUsedBeforeTrolling = "trollKey";

    // Achievements, medals and leaderboards
    public const string ActualOrder = "aok", ActualStep = "ask", LastUsedID = "luidk", LastBattlesCount = "lbck", LastWinsCount = "lwck";
    public const string LastDamageCount = "ldck", LastKillsCount = "lkck", LastAttributesWrited = "lawk", LastFullUpgraded = "lfuk";
    public const string FullUpgradeWrited = "fuwk", LastAchievementVersion = "lavk", MedalExecutioner = "mek", MedalAceGunner = "magk";
    public const string MedalTankKiller = "mtkk", MedalDefender = "mdk", LastOrderInLeaderBoard = "loilk";

    // Premium account, adverts, news and messages
    public const string IsPlatinum = "plac", StartPlatinum = "splac", EndPlatinum = "eplac", PlatinumBattles = "platinum_battles_key";
    public const string CommercialTapped = "CommercialTouchKey", IsFacebookLiked = "ifbl", IsAppRated = "igp", LastNewsDateHour = "lnd";
    public const string LastBonusDateHour = "lbd", LastBackendMessageId = "lbm";

    // ---- on one device only ----

    [StaysHere]
    public const string
        PrestigePoints = "prPointsKey", SocialAccountId = "gai", ApplicationStarted = "AppStartKey",
        ApplicationAfterBattle = "AppStartBattleKey", SelectedTankInNewEraId = "stknei", SelectedWeaponId = "swid",
        ShieldX = "shieldx03", ShieldY = "shieldy03", TapPointersInScene = "tapPointerKey", IgnoreListForChat = "ilfc",
        ShortcutClan = "shclan", LastOrderInBrigadeLeaderBoard = "loiblk", BrigadeWin = "brBattleWinKey",
        BrigadeBattles = "brBattleCountKey", LastBattleResult = "lastBattleResultKey",
        BetaScene = "btsk", BetaStartPositionsGroup = "_bspg"; // of the test build

    // These two carry each other's name. Players' files have them so.
    [StaysHere]
    public const string CanShowComm = "FirstShowCommKey", FirstShowComm = "CanShowCommKey";

    // Under which names devices have changed this profile, as the server knows them, what a battle there uses up,
    // and what is on order, with the request and the server behind it
    [StaysHere]
    public const string ChangesOf = "changesOf", UsedBoosters = "usedBoosters", Ordered = "ordered ";

    // In the plain preferences
    [StaysHere]
    public const string
        AccountName = "pnkn", IsActiveClan = "isActiveClan", RoomName = "roomNameK", Mail = "mail", SocialKind = "SocialId",
        SocialName = "sNick", CanUseChat = "canusechat", SpamCount = "spamCount", ActualVulgarWordsCount = "avwc";

    // Among the secrets
    [StaysHere]
    public const string Password = "psw";

    /// <summary>
    /// Letters of a whole profile, twenty times that of a player who owns everything: each purchase leaves some for good.
    /// No server keeps more, and games take a little less from one.
    /// </summary>
    public const int LongestProfile = 512 * 1024;

    /// <summary>What a backup carries, beside the vehicles and weapons.</summary>
    public static readonly ImmutableArray<string> InBackup = Where(static key => !key.IsDefined(typeof(StaysHereAttribute)));

    /// <summary>All that was set at a machine, with the keys of its motion controller.</summary>
    public static readonly ImmutableArray<string> Options =
        [.. Where(static key => key.IsDefined(typeof(OptionAttribute))), .. Enumerable.Range(1, 12).Select(Blaster)];

    /// <summary>A key of the motion controller, 1 to 12; the eighth tells whether they were set up.</summary>
    public static string Blaster(int number) => string.Create(CultureInfo.InvariantCulture, $"blaster{number}");

    private static ImmutableArray<string> Where(Func<FieldInfo, bool> belongs) =>
    [
        .. typeof(ProfileKeys).GetFields()
            .Where(key => key.IsLiteral && key.FieldType == typeof(string) && belongs(key))
            .Select(static key => (string)key.GetRawConstantValue()!),
    ];
}

/// <summary>What these keys name belongs to one device: no backup has it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StaysHereAttribute : Attribute;

/// <summary>What these keys name was set at this machine: it stays for whoever founds an account here.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OptionAttribute : Attribute;
