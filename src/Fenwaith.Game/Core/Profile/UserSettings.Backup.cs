using System.Text.Json;
using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Creates backups of the profile for the server, and restores them.</summary>
public sealed partial class UserSettings
{
    /// <summary>Profile key of the player's name. A backup without it is invalid.</summary>
    public const string mustHaveBackendBackupKey = Keys.PlayerName;

    public static ImmutableArray<string> keysForBackendBackup => Keys.BackupKeys;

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

    /// <summary>
    /// Maximum number of device names in the profile. Each comparison with the server's copy adds one. The limit is high, so that the last
    /// device that changed the server's copy stays in the list.
    /// </summary>
    private const int MaxDeviceNames = 200;

    /// <summary>
    /// Maximum length of a device name. The game's own device names are shorter. Longer names from a malicious server could make the list
    /// too long to send to other servers.
    /// </summary>
    private const int MaxDeviceNameLength = 20;

    /// <summary>
    /// Maximum size of a profile from a server, in characters of JSON. This leaves room for what the player adds later, because the next
    /// server has to store that too.
    /// </summary>
    private const int MaxBackupLength = Keys.MaxProfileLength * 4 / 5;

    /// <summary>
    /// Names of all devices whose changes this profile contains or has replaced, newest last. Servers use the list to find out whether
    /// their copy is newer. Restoring a backup keeps the existing names, because other servers may only know those.
    /// </summary>
    public string IncludedDeviceNames =>
        string.Join(' ', GetString(Keys.ChangingDevices).Split(' ').Where(static name => name.Length <= MaxDeviceNameLength));

    /// <summary>Adds a device name, and saves the profile before any changes are sent under that name.</summary>
    public void AddIncludedDeviceName(string deviceName)
    {
        var deviceNames = IncludedDeviceNames.Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(deviceName).TakeLast(MaxDeviceNames);
        Set(Keys.ChangingDevices, string.Join(' ', deviceNames));
        daoManager.SavePreferencNow();
    }

    /// <summary>Collects the profile entries that belong in a backup. Keys that aren't set are left out.</summary>
    public OrderedDictionary<string, string> ToBackEndDictionary()
    {
        OrderedDictionary<string, string> entries = [];
        foreach (var key in keysForBackendBackup) AddToDict(entries, key);
        foreach (var tankId in UserSettings.Instance.OwnedVehicles.GetIds()) AddTankEntries(entries, tankId);
        foreach (var weaponId in UserSettings.Instance.OwnedWeapons.GetIds())
        {
            AddToDict(entries, WeaponUpgrades.DaoWeaponPurchasedKey(weaponId));
            AddToDict(entries, WeaponKeys.GetBattlesKey(weaponId));
            foreach (var key in WeaponUpgrades.DaoUpgradesKeyList(weaponId)) AddToDict(entries, key);
        }
        return entries;
    }

    public OrderedDictionary<string, string> ToDictionary()
    {
        OrderedDictionary<string, string> entries = [];
        foreach (var key in allKeys) AddToDict(entries, key);
        foreach (var tank in Tanks.All) AddTankEntries(entries, tank.GetTankID());
        return entries;
    }

    private void AddTankEntries(OrderedDictionary<string, string> entries, int tankId)
    {
        AddToDict(entries, TankUpgrades.DaoTankPurchasedKey(tankId));
        AddToDict(entries, VehicleKeys.GetBattlesKey(tankId));
        foreach (var key in TankUpgrades.DaoUpgradesKeyList(tankId)) AddToDict(entries, key);
        AddToDict(entries, VehicleKeys.GetBoostersKey(tankId));
    }

    public void AddToDict(OrderedDictionary<string, string> entries, string key)
    {
        if (!daoManager.IsSet(key)) return;
        var value = GetString(key);
        entries.Add(key, key == Keys.ValidOrders ? value.Trim().Replace("\n", "") : value);
    }

    /// <summary>Replaces the profile with a backup. An invalid backup changes nothing.</summary>
    public bool RestoreFromJson(string json)
    {
        Log.Info("RestoreFromJson json: '" + StringUtils.First100Chars(json) + "'");
        try
        {
            var entries = ReadBackup(json);
            if (JsonSerializer.Serialize(entries).Length > MaxBackupLength || !IsValidJsonDict(entries))
            {
                Log.Warn("RestoreFromJson failed - json is NOT valid.");
                return false;
            }
            Log.Info("RestoreFromJson json is valid restoring..");
            var knownOrders = ValidOrders;
            ValidOrders = "";
            UserSettings.Instance.OwnedVehicles.Clear();
            WriteEntries(entries);
            if (daoManager.Length > MaxBackupLength)
            {
                daoManager.Empty(); // drops the old entries, because both together are too large for other servers
                WriteEntries(entries);
            }
            new StoreOrders(UserManager.Instance).GrantMissing(knownOrders, ValidOrders);
            daoManager.ClearTimeToSave();
            daoManager.SavePreferencNow();
        }
        catch (Exception error)
        {
            Log.Error($"cannot restore json User:{PlayerName} Exception:{error}{StringUtils.FirstNchars(json, 10)}");
            return false;
        }
        return true;
    }

    private void WriteEntries(OrderedDictionary<string, string> entries)
    {
        foreach (var (key, value) in entries) daoManager.WriteString(key, ConvertBackupValue(key, value));
    }

    /// <summary>Limits the length of a backup's friend and block lists, and adds its device names to those in the profile.</summary>
    private string ConvertBackupValue(string key, string value) => key switch
    {
        Keys.ChangingDevices => $"{IncludedDeviceNames} {value}",
        Keys.FriendListForChat => LimitFriendList(value),
        Keys.BlackListForChat => LimitBlacklist(value),
        _ => value,
    };

    public bool IsValidJsonDict(IReadOnlyDictionary<string, string> jsonDict) => jsonDict.ContainsKey(mustHaveBackendBackupKey);

    /// <summary>Returns the name of the player that a backup belongs to, or an empty string if there is none.</summary>
    internal static string GetPlayerName(string json) => json == "" ? "" : ReadBackup(json).GetValueOrDefault(mustHaveBackendBackupKey, "");

    private static OrderedDictionary<string, string> ReadBackup(string json)
    {
        OrderedDictionary<string, string> entries = [];
        using var document = JsonDocument.Parse(json);
        foreach (var property in document.RootElement.EnumerateObject())
        {
            var text = property.Value.ValueKind switch
            {
                JsonValueKind.String => property.Value.GetString(),
                JsonValueKind.Number => property.Value.GetRawText(),
                JsonValueKind.True => bool.TrueString,
                JsonValueKind.False => bool.FalseString,
                _ => null,
            };
            if (text != null) entries[property.Name] = text;
        }
        return entries;
    }
}
