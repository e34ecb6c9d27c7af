using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>The profile on its way to the server and back.</summary>
public sealed partial class UserSettings
{
    private const string OrdersKey = "rod";

    /// <summary>A backup without the player's name is none.</summary>
    public const string mustHaveBackendBackupKey = "pnk";

    /// <summary>In the order in which the server gets them.</summary>
    public static readonly ImmutableArray<string> keysForBackendBackup =
    [
        "ifreenick", "lnd", "lbd", "lbm", "uesa", "unsi", "pnk", "stki", "crs", "csay", "gql", "stf", "cads", "ifbl",
        "igp", "lang", "rabl", "stat", "musi", "heha", "neweo", "fftp", "rod", "lsnd", "fity", "joty", "svlg", "vmeb",
        "plac", "splac", "eplac", "flfc", "blfc", "clfc", "aok", "ask", "luidk", "lbck", "lwck", "ldck", "lkck", "lawk",
        "rmesk", "vmesk", "loilk", "lavk", "lfuk", "fuwk", "mek", "magk", "mtkk", "mdk", "platinum_battles_key", "autoaim", "CommercialTouchKey", "transation_lang",
        "autoaimwithsemi", "trollKey", "goldunsi", "joystickx", "joysticky", "firex", "firey", "firex02", "firey02", "firex03", "firey03",
    ];

    /// <summary>For a dump of everything.</summary>
    public static readonly ImmutableArray<string> allKeys =
    [
        "rod", "stat", "lang", "ifbl", "ifreenick", "igp", "cads", "stf", "lbm", "lnd", "lbd", "rabl", "uesa", "unsi",
        "pnk", "gai", "_bspg", "btsk", "stki", "crs", "csay", "gql", "joty", "fity", "musi", "stknei", "heha", "neweo",
        "fftp", "ilfc", "lsnd", "svlg", "vmeb", "plac", "splac", "eplac", "flfc", "blfc", "clfc", "rmesk", "aok", "ask",
        "luidk", "lbck", "lwck", "ldck", "lkck", "lawk", "vmesk", "loilk", "lavk", "lfuk", "fuwk", "mek", "magk", "mtkk",
        "mdk", "shclan", "platinum_battles_key", "autoaim", "CommercialTouchKey", "transation_lang", "autoaimwithsemi", "trollKey",
    ];

    /// <summary>The texts of the profile as they stand in the store; what is not there is left out.</summary>
    public OrderedDictionary<string, string> ToBackEndDictionary()
    {
        OrderedDictionary<string, string> dict = [];
        foreach (var key in keysForBackendBackup) AddToDict(dict, key);
        foreach (var tankId in TankManager.Instance.GetPurchasedTankIDList()) AddTank(dict, tankId);
        foreach (var weaponId in WeaponManager.Instance.GetPurchasedWeaponIDList())
        {
            AddToDict(dict, WeaponUpgrades.DaoWeaponPurchasedKey(weaponId));
            AddToDict(dict, $"{WeaponStatsPrefix}{weaponId}");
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
        AddToDict(dict, $"{TankStatsPrefix}{tankId}");
        foreach (var key in TankUpgrades.DaoUpgradesKeyList(tankId)) AddToDict(dict, key);
        AddToDict(dict, BoosterManagerUUI.DaoKey(tankId));
    }

    public void AddToDict(OrderedDictionary<string, string> dict, string key)
    {
        if (!daoManager.IsSet(key)) return;
        var value = Text(key);
        dict.Add(key, key == OrdersKey ? value.Trim().Replace("\n", "") : value);
    }

    /// <summary>Takes over a backup. Without a usable one the profile stays as it is.</summary>
    public bool RestoreFromJson(string json)
    {
        FWDebug.Log("RestoreFromJson json: '" + StringUtils.First100Chars(json) + "'");
        try
        {
            var pairs = Read(json);
            if (!IsValidJsonDict(pairs))
            {
                FWDebug.LogWarning("RestoreFromJson failed - json is NOT valid.");
                return false;
            }
            FWDebug.Log("RestoreFromJson json is valid restoring..");
            TankManager.Instance.ResetAllTanks();
            foreach (var (key, value) in pairs) daoManager.WriteString(key, value);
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

    public bool IsValidJsonDict(IReadOnlyDictionary<string, string> jsonDict) => jsonDict.ContainsKey(mustHaveBackendBackupKey);

    private static OrderedDictionary<string, string> Read(string json)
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

    /// <summary>What a new player begins with.</summary>
    public void SaveStartingValue()
    {
        (CameraRotationSpeed, CameraDistance, CameraSwitchAxisY, IsGameGraphicsLowQuality) = (15, 9, false, false);
        (JoyType, IsVoiceMesagesEnabled, IsMusic, FireType, HelpHand) = (UsualJoyType, true, true, FireTypeEnum.Button, AllHelpPointers);
        (SelectedTankId, SelectedTankInNewEraId) = (TankManager.AlwaysUnlockedTankId, TankManager.AlwaysUnlockedTankId);
        Language = StaticIdentifiers.EN_TRANS;
        (IsPlatinum, StartPlatinum, EndPlatinum) = (false, LongAgo, LongAgo);
        (Coins, Golds, IsAutomaticGunSight, AutomaticGunSight) = (4000, 36, false, UsualAimHelp);
    }
}
