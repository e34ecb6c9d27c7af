using System.Reflection;

namespace Fenwaith.Net;

/// <summary>The keys of the values in a player's profile: in the local file, in backups and in the server's database.</summary>
/// <remarks>
/// Never change, reorder or reuse a key, however odd it is. Those of vehicles and weapons are in <see cref="VehicleKeys"/> and <see
/// cref="WeaponKeys"/>. Every key is part of backups, unless it has a <see cref="DeviceOnlyAttribute"/>. Settings have an <see
/// cref="OptionAttribute"/>, and are kept when a new account is created on the device. Constants whose names begin like a question end in
/// "Key", because they aren't the answer.
/// </remarks>
public static class ProfileKeys
{
    // The player's wallet, progress and identity
    public const string Coins = "unsi", Golds = "goldunsi", XP = "uesa";
    public const string Vasks = "rabl"; // rank points
    public const string PlayerName = "pnk";
    public const string UserStat = "stat"; // the totals of all battles
    public const string ValidOrders = "rod"; // purchases that have been credited
    public const string IsFreeNickChangeKey = "ifreenick"; // "1" if the free name change has been used
    public const string IsTutorialFinishedKey = "stf", IsNewEraOpenKey = "neweo", SelectedTankId = "stki";

    // Positions of the touch controls: the joystick and the three fire buttons
    public const string JoystickX = "joystickx", JoystickY = "joysticky", FireX = "firex", FireY = "firey";
    public const string FireX02 = "firex02", FireY02 = "firey02", FireX03 = "firex03", FireY03 = "firey03";

    // Settings of the controls, camera, sound and language
    [Option]
    public const string
        JoyType = "joty", FireType = "fity",
        CameraRotationSpeed = "crs", CameraDistance = "cads", CameraSwitchAxisY = "csay",
        IsAutomaticGunSightKey = "autoaim", AutomaticGunSight = "autoaimwithsemi", // aim assist: whether it is on, and how much it does
        IsGameGraphicsLowQualityKey = "gql", IsMusicKey = "musi", IsLobbySoundKey = "lsnd", IsVoiceMessagesEnabledKey = "vmeb",
        Language = "lang", IsSelectVoiceLanguageKey = "svlg", Translation = "transation_lang";

    // Bits for the controls that the tutorial's pointing hand still has to explain
    public const string HelpHand = "heha";

    // Chat and friends
    public const string FriendListForChat = "flfc", BlackListForChat = "blfc", ClanListListForChat = "clfc", FriendForTeamPlay = "fftp";
    public const string ReadMessages = "rmesk", VisibleMessages = "vmesk", ChatUsedBeforeTrolling = "trollKey";

    // The current achievement ("order") and its step, and what the player had already done when it began ("Last...")
    public const string ActualOrder = "aok", ActualStep = "ask", LastUsedID = "luidk", LastBattlesCount = "lbck", LastWinsCount = "lwck";
    public const string LastDamageCount = "ldck", LastKillsCount = "lkck", LastAttributesWrited = "lawk", LastFullUpgraded = "lfuk";
    public const string FullUpgradeWrited = "fuwk", LastAchievementVersion = "lavk";

    // The number of medals of each kind, and the last known rank
    public const string MedalExecutioner = "mek", MedalAceGunner = "magk", MedalTankKiller = "mtkk", MedalDefender = "mdk";
    public const string LastOrderInLeaderBoard = "loilk";

    // The premium account
    public const string IsPlatinumKey = "plac", StartPlatinum = "splac", EndPlatinum = "eplac", PlatinumBattles = "platinum_battles_key";

    // Adverts, and the last news, bonus and message that the player has received
    public const string CommercialTapped = "CommercialTouchKey", IsFacebookLikedKey = "ifbl", IsAppRatedKey = "igp";
    public const string LastNewsDateHour = "lnd", LastBonusDateHour = "lbd", LastBackendMessageId = "lbm";

    // ---- Keys whose values stay on this device and aren't part of backups ----

    [DeviceOnly]
    public const string
        PrestigePoints = "prPointsKey", SocialAccountId = "gai", ApplicationStarted = "AppStartKey",
        ApplicationAfterBattle = "AppStartBattleKey", SelectedTankInNewEraId = "stknei", SelectedWeaponId = "swid",
        ShieldX = "shieldx03", ShieldY = "shieldy03", TapPointersInScene = "tapPointerKey", IgnoreListForChat = "ilfc",
        ShortcutClan = "shclan", LastOrderInBrigadeLeaderBoard = "loiblk", BrigadeWin = "brBattleWinKey",
        BrigadeBattles = "brBattleCountKey", LastBattleResult = "lastBattleResultKey",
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
        AccountName = "pnkn", IsActiveClanKey = "isActiveClan", RoomName = "roomNameK", Mail = "mail", SocialKind = "SocialId",
        SocialName = "sNick", CanUseChatKey = "canusechat", SpamCount = "spamCount", ActualVulgarWordsCount = "avwc";

    // This value is stored encrypted, with the game's other secrets.
    [DeviceOnly]
    public const string Password = "psw";

    /// <summary>The keys that are part of backups, besides those of vehicles and weapons.</summary>
    public static readonly ImmutableArray<string> BackupKeys = FindKeys(static key => !key.IsDefined(typeof(DeviceOnlyAttribute)));

    /// <summary>The keys of all settings, including the buttons of the motion controller.</summary>
    public static readonly ImmutableArray<string> Options =
    [
        .. FindKeys(static key => key.IsDefined(typeof(OptionAttribute))),
        .. ControllerKeys.All,
    ];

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
