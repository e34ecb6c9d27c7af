using System.Reflection;

namespace Fenwaith.Net;

/// <summary>The keys of the values in a player's profile: on the device, in backups and on the server.</summary>
/// <remarks>
/// For example, a player's coins are stored under "unsi". Never change, reorder or reuse a key, however odd it is.
/// Those of vehicles and weapons are in <see cref="VehicleKeys"/> and <see cref="WeaponKeys"/>. Every key is part of
/// backups, unless it has a <see cref="DeviceOnlyAttribute"/>. Settings have an <see cref="OptionAttribute"/>, and are
/// kept when a new account is created on the device. Constants named like a question end in "Key",
/// because they don't hold the answer.
/// </remarks>
public static class ProfileKeys
{
    // The player's wallet, progress and identity
    public const string Coins = "unsi", Gold = "goldunsi", XP = "uesa";
    public const string RankPoints = "rabl", PlayerName = "pnk", BattleTotals = "stat";
    public const string CreditedOrders = "rod"; // purchases that the player has already got
    public const string HasUsedFreeNickChangeKey = "ifreenick";
    public const string IsTutorialFinishedKey = "stf", IsNewEraOpenKey = "neweo", SelectedTankId = "stki";

    // Positions of the touch controls
    public const string JoystickX = "joystickx", JoystickY = "joysticky", FireX = "firex", FireY = "firey";
    public const string LightFireX = "firex02", LightFireY = "firey02", RocketX = "firex03", RocketY = "firey03";

    // Settings of the controls, camera, sound and language
    [Option]
    public const string
        Joystick = "joty", FireButton = "fity",
        CameraRotationSpeed = "crs", CameraDistance = "cads", IsCameraInvertedKey = "csay",
        IsAimAssistOnKey = "autoaim", AimAssistKind = "autoaimwithsemi",
        IsLowQualityKey = "gql", IsMusicKey = "musi", IsLobbySoundKey = "lsnd", IsAnnouncerOnKey = "vmeb",
        VoiceLanguage = "lang", HasChosenVoiceKey = "svlg", TextLanguage = "transation_lang";

    // Bits for the controls that the tutorial's pointing hand still has to explain
    public const string HelpPointers = "heha";

    // Chat and friends
    public const string Friends = "flfc", BlockedPlayers = "blfc", ClanMemberNicks = "clfc", FriendForTeamPlay = "fftp";
    public const string ReadMessages = "rmesk", VisibleMessages = "vmesk", ChatUsedBeforeTrolling = "trollKey";

    // The current achievement and its steps, and the totals that have already been counted as steps
    public const string Achievement = "aok", AchievementSteps = "ask", LastAchievement = "luidk";
    public const string CountedBattles = "lbck", CountedWins = "lwck", CountedDamage = "ldck", CountedKills = "lkck";
    public const string HasTotalsKey = "lawk", CountedUpgrades = "lfuk", HasUpgradesKey = "fuwk";
    public const string AchievementsVersion = "lavk";

    // The number of medals of each kind, and the last known rank
    public const string MedalExecutioner = "mek", MedalAceGunner = "magk";
    public const string MedalTankKiller = "mtkk", MedalDefender = "mdk";
    public const string LastRank = "loilk";

    // The premium account
    public const string IsPremiumKey = "plac", PremiumStart = "splac", PremiumEnd = "eplac";
    public const string PremiumBattles = "platinum_battles_key";

    // Adverts, and the last news, bonus and message that the player has received
    public const string HasOpenedAdvertKey = "CommercialTouchKey", IsFacebookLikedKey = "ifbl", IsAppRatedKey = "igp";
    public const string LastNewsDateHour = "lnd", LastBonusDateHour = "lbd", LastBackendMessageId = "lbm";

    // ---- Keys whose values stay on this device and aren't part of backups ----

    [DeviceOnly]
    public const string
        PrestigePoints = "prPointsKey", SocialAccountId = "gai", StartCount = "AppStartKey",
        BattlesSinceAdvert = "AppStartBattleKey", SelectedTankInNewEraId = "stknei", SelectedWeaponId = "swid",
        ShieldX = "shieldx03", ShieldY = "shieldy03", TapPointersInScene = "tapPointerKey", IgnoreListForChat = "ilfc",
        ClanTag = "shclan", LastClanRank = "loiblk", ClanWins = "brBattleWinKey",
        ClanBattles = "brBattleCountKey", LastBattleResult = "lastBattleResultKey",
        BetaScene = "btsk", BetaStartPositionsGroup = "_bspg"; // only used in test builds

    // Adverts: whether one is due, and a value that is no longer read
    [DeviceOnly]
    public const string IsAdvertDueKey = "FirstShowCommKey", UnusedAdvertKey = "CanShowCommKey";

    /// <summary>The random names of the devices that have changed this profile.</summary>
    [DeviceOnly]
    public const string ChangingDevices = "changesOf";

    /// <summary>The boosters that were used in the current battle. They are refilled after it.</summary>
    [DeviceOnly]
    public const string UsedBoosters = "usedBoosters";

    /// <summary>Prefix of the keys for pending orders. The request and the server follow.</summary>
    [DeviceOnly]
    public const string PendingOrderPrefix = "ordered ";

    // These values are stored in the unencrypted preferences.
    [DeviceOnly]
    public const string
        AccountName = "pnkn", IsActiveClanKey = "isActiveClan", RoomName = "roomNameK", Mail = "mail",
        SocialKind = "SocialId", SocialName = "sNick", CanUseChatKey = "canusechat", SpamCount = "spamCount",
        ActualVulgarWordsCount = "avwc";

    // This value is stored encrypted, with the game's other secrets.
    [DeviceOnly]
    public const string Password = "psw";

    /// <summary>The keys that are part of backups, besides those of vehicles and weapons.</summary>
    public static readonly ImmutableArray<string> BackupKeys =
        FindKeys(static key => !key.IsDefined(typeof(DeviceOnlyAttribute)));

    /// <summary>The keys of all settings, including the buttons of the motion controller.</summary>
    public static readonly ImmutableArray<string> Options =
    [
        .. FindKeys(static key => key.IsDefined(typeof(OptionAttribute))),
        .. ControllerKeys.All,
    ];

    /// <summary>Returns the constants of this class that fulfil a condition, such as having an attribute.</summary>
    private static ImmutableArray<string> FindKeys(Func<FieldInfo, bool> predicate) =>
    [
        .. typeof(ProfileKeys).GetFields()
            .Where(key => key.IsLiteral && key.FieldType == typeof(string) && predicate(key))
            .Select(static key => (string)key.GetRawConstantValue()!),
    ];
}

/// <summary>Marks keys whose values stay on one device and are not part of backups.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DeviceOnlyAttribute : Attribute;

/// <summary>Marks settings that the player can change.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OptionAttribute : Attribute;
