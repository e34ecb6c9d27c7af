using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Shortcuts to <see cref="ProfileBackup"/>.</summary>
public sealed partial class UserSettings
{
    public const string mustHaveBackendBackupKey = Keys.PlayerName;

    public static ImmutableArray<string> keysForBackendBackup => Keys.BackupKeys;

    public OrderedDictionary<string, string> ToBackEndDictionary() => Backup.Create();
    public bool RestoreFromJson(string json) => Backup.TryRestore(json);
    public bool IsValidJsonDict(IReadOnlyDictionary<string, string> jsonDict) => ProfileBackup.IsValid(jsonDict);
    public void AddToDict(OrderedDictionary<string, string> entries, string key) => Backup.Add(entries, key);

    /// <summary>Profile keys that <see cref="ToDictionary"/> exports. Keys that were added later are missing.</summary>
    public static readonly ImmutableArray<string> allKeys =
    [
        Keys.ValidOrders, Keys.UserStat, Keys.Language, Keys.IsFacebookLikedKey, Keys.IsFreeNickChangeKey, Keys.IsAppRatedKey,
        Keys.CameraDistance, Keys.IsTutorialFinishedKey, Keys.LastBackendMessageId, Keys.LastNewsDateHour, Keys.LastBonusDateHour,
        Keys.Vasks, Keys.XP, Keys.Coins, Keys.PlayerName, Keys.SocialAccountId, Keys.BetaStartPositionsGroup, Keys.BetaScene,
        Keys.SelectedTankId, Keys.CameraRotationSpeed, Keys.CameraSwitchAxisY, Keys.IsGameGraphicsLowQualityKey, Keys.JoyType,
        Keys.FireType, Keys.IsMusicKey, Keys.SelectedTankInNewEraId, Keys.HelpHand, Keys.IsNewEraOpenKey, Keys.FriendForTeamPlay,
        Keys.IgnoreListForChat, Keys.IsLobbySoundKey, Keys.IsSelectVoiceLanguageKey, Keys.IsVoiceMessagesEnabledKey, Keys.IsPlatinumKey,
        Keys.StartPlatinum, Keys.EndPlatinum, Keys.FriendListForChat, Keys.BlackListForChat, Keys.ClanListListForChat, Keys.ReadMessages,
        Keys.ActualOrder, Keys.ActualStep, Keys.LastUsedID, Keys.LastBattlesCount, Keys.LastWinsCount, Keys.LastDamageCount,
        Keys.LastKillsCount, Keys.LastAttributesWrited, Keys.VisibleMessages, Keys.LastOrderInLeaderBoard, Keys.LastAchievementVersion,
        Keys.LastFullUpgraded, Keys.FullUpgradeWrited, Keys.MedalExecutioner, Keys.MedalAceGunner, Keys.MedalTankKiller, Keys.MedalDefender,
        Keys.ShortcutClan, Keys.PlatinumBattles, Keys.IsAutomaticGunSightKey, Keys.CommercialTapped, Keys.Translation,
        Keys.AutomaticGunSight, Keys.ChatUsedBeforeTrolling,
    ];

    public OrderedDictionary<string, string> ToDictionary()
    {
        OrderedDictionary<string, string> entries = [];
        foreach (var key in allKeys) Backup.Add(entries, key);
        foreach (var tank in Tanks.All) Backup.AddVehicle(entries, tank.Id);
        return entries;
    }
}
