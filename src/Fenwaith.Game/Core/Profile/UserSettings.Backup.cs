using System.Text.Json;
using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Converts the profile to the server's backup and back.</summary>
public sealed partial class UserSettings
{
    /// <summary>Key of the player's name. A backup without it is invalid.</summary>
    public const string mustHaveBackendBackupKey = Keys.PlayerName;

    public static ImmutableArray<string> keysForBackendBackup => Keys.InBackup;

    /// <summary>Keys for a dump of the profile. Newer keys are missing.</summary>
    public static readonly ImmutableArray<string> allKeys =
    [
        Keys.ValidOrders, Keys.UserStat, Keys.Language, Keys.IsFacebookLiked, Keys.IsFreeNickChange, Keys.IsAppRated, Keys.CameraDistance,
        Keys.IsTutorialFinished, Keys.LastBackendMessageId, Keys.LastNewsDateHour, Keys.LastBonusDateHour, Keys.Vasks, Keys.XP, Keys.Coins,
        Keys.PlayerName, Keys.SocialAccountId, Keys.BetaStartPositionsGroup, Keys.BetaScene, Keys.SelectedTankId, Keys.CameraRotationSpeed,
        Keys.CameraSwitchAxisY, Keys.IsGameGraphicsLowQuality, Keys.JoyType, Keys.FireType, Keys.IsMusic, Keys.SelectedTankInNewEraId,
        Keys.HelpHand, Keys.IsNewEraOpen, Keys.FriendForTeamPlay, Keys.IgnoreListForChat, Keys.IsLobbySound, Keys.IsSelectVoiceLanguage,
        Keys.IsVoiceMesagesEnabled, Keys.IsPlatinum, Keys.StartPlatinum, Keys.EndPlatinum, Keys.FriendListForChat, Keys.BlackListForChat,
        Keys.ClanListListForChat, Keys.ReadMessages, Keys.ActualOrder, Keys.ActualStep, Keys.LastUsedID, Keys.LastBattlesCount,
        Keys.LastWinsCount, Keys.LastDamageCount, Keys.LastKillsCount, Keys.LastAttributesWrited, Keys.VisibleMessages,
        Keys.LastOrderInLeaderBoard, Keys.LastAchievementVersion, Keys.LastFullUpgraded, Keys.FullUpgradeWrited, Keys.MedalExecutioner,
        Keys.MedalAceGunner, Keys.MedalTankKiller, Keys.MedalDefender, Keys.ShortcutClan, Keys.PlatinumBattles, Keys.IsAutomaticGunSight,
        Keys.CommercialTapped, Keys.Translation, Keys.AutomaticGunSight, Keys.ChatUsedBeforeTrolling,
    ];

    /// <summary>
    /// Maximum number of device names in the profile. Each comparison adds one, and the name of the last change must still be in the list
    /// after many comparisons without a change.
    /// </summary>
    private const int MaxDeviceNames = 200;

    /// <summary>
    /// Maximum length of a device name. The game's own names are shorter. A longer one, sent by a malicious server, could make the next
    /// comparison too large for other servers.
    /// </summary>
    private const int MaxNameLength = 20;

    /// <summary>
    /// Maximum size of a profile from a server, in characters of JSON. This leaves room for the player's additions, because the next server
    /// has to store them too.
    /// </summary>
    private const int MaxBackupLength = Keys.LongestProfile * 4 / 5;

    /// <summary>
    /// Names of the devices whose changes this profile contains or has replaced, newest last. Restoring a backup adds its names to the
    /// existing ones. Otherwise another server, which may only know the existing ones, would take the backup for an older profile than its
    /// own.
    /// </summary>
    public string IncludedDevices => string.Join(' ', GetString(Keys.ChangesOf).Split(' ').Where(static name => name.Length <= MaxNameLength));

    /// <summary>Adds a device name, and saves it before anything is sent under that name.</summary>
    public void AddIncludedDevice(string device)
    {
        var names = IncludedDevices.Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(device).TakeLast(MaxDeviceNames);
        Set(Keys.ChangesOf, string.Join(' ', names));
        daoManager.SavePreferencNow();
    }

    /// <summary>The entries of the profile for a backup. Keys that aren't set are left out.</summary>
    public OrderedDictionary<string, string> ToBackEndDictionary()
    {
        OrderedDictionary<string, string> dict = [];
        foreach (var key in keysForBackendBackup) AddToDict(dict, key);
        foreach (var tankId in TankManager.Instance.GetPurchasedTankIDList()) AddTank(dict, tankId);
        foreach (var weaponId in WeaponManager.Instance.GetPurchasedWeaponIDList())
        {
            AddToDict(dict, WeaponUpgrades.DaoWeaponPurchasedKey(weaponId));
            AddToDict(dict, WeaponKeys.Battles(weaponId));
            foreach (var key in WeaponUpgrades.DaoUpgradesKeyList(weaponId)) AddToDict(dict, key);
        }
        return dict;
    }

    public OrderedDictionary<string, string> ToDictionary()
    {
        OrderedDictionary<string, string> dict = [];
        foreach (var key in allKeys) AddToDict(dict, key);
        foreach (var tankId in TankManager.Instance.GetAvailableTankIdList()) AddTank(dict, tankId);
        return dict;
    }

    private void AddTank(OrderedDictionary<string, string> dict, int tankId)
    {
        AddToDict(dict, TankUpgrades.DaoTankPurchasedKey(tankId));
        AddToDict(dict, VehicleKeys.Battles(tankId));
        foreach (var key in TankUpgrades.DaoUpgradesKeyList(tankId)) AddToDict(dict, key);
        AddToDict(dict, BoosterManagerUUI.DaoKey(tankId));
    }

    public void AddToDict(OrderedDictionary<string, string> dict, string key)
    {
        if (!daoManager.IsSet(key)) return;
        var value = GetString(key);
        dict.Add(key, key == Keys.ValidOrders ? value.Trim().Replace("\n", "") : value);
    }

    /// <summary>Replaces the profile with a backup. An invalid backup changes nothing.</summary>
    public bool RestoreFromJson(string json)
    {
        FWDebug.Log("RestoreFromJson json: '" + StringUtils.First100Chars(json) + "'");
        try
        {
            var pairs = ReadBackup(json);
            if (JsonSerializer.Serialize(pairs).Length > MaxBackupLength || !IsValidJsonDict(pairs))
            {
                FWDebug.LogWarning("RestoreFromJson failed - json is NOT valid.");
                return false;
            }
            FWDebug.Log("RestoreFromJson json is valid restoring..");
            var orders = ValidOrders;
            ValidOrders = "";
            TankManager.Instance.ResetAllTanks();
            ApplyValues(pairs);
            if (daoManager.Length > MaxBackupLength)
            {
                daoManager.Empty(); // a server had filled it up, and no other server would store it any more
                ApplyValues(pairs);
            }
            IAPManager.GrantMissingOrders(orders);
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

    private void ApplyValues(OrderedDictionary<string, string> pairs)
    {
        foreach (var (key, value) in pairs) daoManager.WriteString(key, LimitLists(key, value));
    }

    /// <summary>Limits the length of player lists, because they are searched in every frame.</summary>
    private string LimitLists(string key, string value) => key switch
    {
        Keys.ChangesOf => $"{IncludedDevices} {value}",
        Keys.FriendListForChat => TrimFriends(value),
        Keys.BlackListForChat => TrimBlocked(value),
        _ => value,
    };

    public bool IsValidJsonDict(IReadOnlyDictionary<string, string> jsonDict) => jsonDict.ContainsKey(mustHaveBackendBackupKey);

    /// <summary>Name of the player to whom a backup belongs; empty when there is none.</summary>
    internal static string GetPlayerName(string json) => json == "" ? "" : ReadBackup(json).GetValueOrDefault(mustHaveBackendBackupKey, "");

    private static OrderedDictionary<string, string> ReadBackup(string json)
    {
        OrderedDictionary<string, string> pairs = [];
        using var document = JsonDocument.Parse(json);
        foreach (var member in document.RootElement.EnumerateObject())
        {
            var text = member.Value.ValueKind switch
            {
                JsonValueKind.String => member.Value.GetString(),
                JsonValueKind.Number => member.Value.GetRawText(),
                JsonValueKind.True => bool.TrueString,
                JsonValueKind.False => bool.FalseString,
                _ => null,
            };
            if (text != null) pairs[member.Name] = text;
        }
        return pairs;
    }

    /// <summary>Stores a new player's initial settings. From then on, they take precedence over the defaults of the properties.</summary>
    public void SaveStartingValue()
    {
        CameraRotationSpeed = DefaultCameraSpeed;
        CameraDistance = DefaultCameraDistance;
        CameraSwitchAxisY = false;
        IsGameGraphicsLowQuality = false;
        JoyType = DefaultJoyType;
        IsVoiceMesagesEnabled = true;
        IsMusic = true;
        FireType = FireTypeEnum.Button;
        HelpHand = AllHelpPointers;
        SelectedTankId = TankManager.AlwaysUnlockedTankId;
        SelectedTankInNewEraId = TankManager.AlwaysUnlockedTankId;
        Language = StaticIdentifiers.EN_TRANS;
        EndPlatinumAccount();
        IsAutomaticGunSight = false;
        AutomaticGunSight = DefaultAimAssist;
        UserManager.Instance.SetStartBalance(UserManager.StartCoins, UserManager.StartGold);
    }
}
