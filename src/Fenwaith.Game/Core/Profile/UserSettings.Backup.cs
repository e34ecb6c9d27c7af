using System.Text.Json;
using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>The profile on its way to the server and back.</summary>
public sealed partial class UserSettings
{
    /// <summary>A backup without the player's name is none.</summary>
    public const string mustHaveBackendBackupKey = Keys.PlayerName;

    public static ImmutableArray<string> keysForBackendBackup => Keys.InBackup;

    /// <summary>For a dump. Keys that came later are not among them.</summary>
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
    /// More comparisons than there are while the player only looks around: until he does something, the server knows an old name.
    /// </summary>
    private const int MostNames = 200;

    /// <summary>Devices draw shorter ones. With what a host may have put there, no other server would hear the next comparison.</summary>
    private const int LongestName = 20;

    /// <summary>Letters, as it is sent. The next server has to keep it too, with what the player adds to it.</summary>
    private const int MostTaken = Keys.LongestProfile * 4 / 5;

    /// <summary>
    /// What devices called themselves whose changes this profile has or has left behind, the newest last. A copy from the server adds
    /// one to them: another server, such as the player's own, knows the older names, and must not take the copy for an older profile
    /// than it has.
    /// </summary>
    public string ChangesOf => string.Join(' ', Text(Keys.ChangesOf).Split(' ').Where(static name => name.Length <= LongestName));

    /// <summary>It stands there before anything is sent under that name.</summary>
    public void AddChangesOf(string device)
    {
        var names = ChangesOf.Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(device).TakeLast(MostNames);
        Set(Keys.ChangesOf, string.Join(' ', names));
        daoManager.SavePreferencNow();
    }

    /// <summary>The texts of the profile as they stand in the store; what is not there is left out.</summary>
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
        var value = Text(key);
        dict.Add(key, key == Keys.ValidOrders ? value.Trim().Replace("\n", "") : value);
    }

    /// <summary>Takes over a backup. Without a usable one the profile stays as it is.</summary>
    public bool RestoreFromJson(string json)
    {
        FWDebug.Log("RestoreFromJson json: '" + StringUtils.First100Chars(json) + "'");
        try
        {
            var pairs = Read(json);
            if (JsonSerializer.Serialize(pairs).Length > MostTaken || !IsValidJsonDict(pairs))
            {
                FWDebug.LogWarning("RestoreFromJson failed - json is NOT valid.");
                return false;
            }
            FWDebug.Log("RestoreFromJson json is valid restoring..");
            var orders = ValidOrders;
            ValidOrders = "";
            TankManager.Instance.ResetAllTanks();
            Take(pairs);
            if (daoManager.Length > MostTaken)
            {
                daoManager.Empty(); // a host had filled it, and no server would keep it any more
                Take(pairs);
            }
            IAPManager.GrantAgain(orders);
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

    private void Take(OrderedDictionary<string, string> pairs)
    {
        foreach (var (key, value) in pairs) daoManager.WriteString(key, Taken(key, value));
    }

    /// <summary>Each frame looks through the lists of players, so no server may bring longer ones than the game's own.</summary>
    private string Taken(string key, string value) => key switch
    {
        Keys.ChangesOf => $"{ChangesOf} {value}",
        Keys.FriendListForChat => Friends(value),
        Keys.BlackListForChat => Blocked(value),
        _ => value,
    };

    public bool IsValidJsonDict(IReadOnlyDictionary<string, string> jsonDict) => jsonDict.ContainsKey(mustHaveBackendBackupKey);

    /// <summary>Whose backup it is; nobody's when there is none.</summary>
    internal static string NameIn(string json) => json == "" ? "" : Read(json).GetValueOrDefault(mustHaveBackendBackupKey, "");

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

    /// <summary>What a new player begins with. It is stored, so for him the defaults beside these properties don't count.</summary>
    public void SaveStartingValue()
    {
        CameraRotationSpeed = UsualCameraSpeed;
        CameraDistance = UsualCameraDistance;
        CameraSwitchAxisY = false;
        IsGameGraphicsLowQuality = false;
        JoyType = UsualJoyType;
        IsVoiceMesagesEnabled = true;
        IsMusic = true;
        FireType = FireTypeEnum.Button;
        HelpHand = AllHelpPointers;
        SelectedTankId = TankManager.AlwaysUnlockedTankId;
        SelectedTankInNewEraId = TankManager.AlwaysUnlockedTankId;
        Language = StaticIdentifiers.EN_TRANS;
        EndPlatinumAccount();
        IsAutomaticGunSight = false;
        AutomaticGunSight = UsualAimHelp;
        UserManager.Instance.BeginWith(UserManager.FirstCoins, UserManager.FirstGolds);
    }
}
