using System.Text.Json;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Creates backups of the player's profile for the server, and restores them.</summary>
internal sealed class ProfileBackup(UserSettings profile)
{
    /// <summary>Maximum length of a restored profile, as JSON. Leaves room to grow before the profile reaches the server's limit.</summary>
    private const int MaxLength = Endpoints.MaxProfileLength * 4 / 5;

    private readonly ProfileStore _store = profile.Store;

    public OrderedDictionary<string, string> Create()
    {
        var vehicleKeys = profile.OwnedVehicles.GetIds().SelectMany(GetVehicleKeys);
        var weaponKeys = profile.OwnedWeapons.GetIds().SelectMany(GetWeaponKeys);
        return GetEntries([.. Keys.BackupKeys, .. vehicleKeys, .. weaponKeys]);
    }

    public static IEnumerable<string> GetVehicleKeys(int tankId) =>
    [
        VehicleKeys.GetOwnedKey(tankId), VehicleKeys.GetBattlesKey(tankId),
        .. TankUpgrades.GetBackupKeys(tankId), VehicleKeys.GetBoostersKey(tankId),
    ];

    private static IEnumerable<string> GetWeaponKeys(int weaponId) =>
        [WeaponKeys.GetOwnedKey(weaponId), WeaponKeys.GetBattlesKey(weaponId), .. WeaponUpgrades.GetBackupKeys(weaponId)];

    /// <summary>Returns the profile's entries with these keys. Those that aren't set are left out.</summary>
    public OrderedDictionary<string, string> GetEntries(IEnumerable<string> keys)
    {
        OrderedDictionary<string, string> entries = [];
        foreach (var key in keys.Where(_store.IsSet))
        {
            var value = _store.ReadString(key, "");
            entries.Add(key, key == Keys.CreditedOrders ? value.Trim().Replace("\n", "") : value);
        }
        return entries;
    }

    /// <summary>Replaces the profile with a backup. An invalid backup changes nothing.</summary>
    public bool TryRestore(string json)
    {
        Log.Info("RestoreFromJson json: '" + StringUtils.First100Chars(json) + "'");
        try
        {
            var entries = BackupReader.Read(json);
            var length = JsonSerializer.Serialize(entries).Length; // without what the game doesn't read
            if (length > MaxLength || !BackupReader.IsValid(entries))
            {
                Log.Warn("RestoreFromJson failed - json is NOT valid.");
                return false;
            }
            Log.Info("RestoreFromJson json is valid restoring..");
            Replace(entries);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"cannot restore json User:{profile.PlayerName} Exception:{error}{StringUtils.FirstNchars(json, 10)}");
            return false;
        }
    }

    /// <summary>Replaces the entries that the backup contains, and all vehicles. Purchases that the backup doesn't know are added again.</summary>
    private void Replace(OrderedDictionary<string, string> entries)
    {
        var previousOrderIds = profile.CreditedOrderIds;
        profile.CreditedOrderIds = ""; // an old backup may have no entry for them
        profile.OwnedVehicles.Clear();
        Write(entries);
        // The profile still has old entries that the backup doesn't contain. If it's too long for a server with them, drop them.
        var isTooLong = _store.GetJsonLength() > MaxLength;
        if (isTooLong)
        {
            _store.Clear();
            Write(entries);
        }
        new StoreOrders(new UserManager(profile)).GrantMissing(previousOrderIds, profile.CreditedOrderIds);
        _store.SkipSaveDelay();
        _store.Save();
    }

    private void Write(OrderedDictionary<string, string> entries)
    {
        foreach (var (key, value) in entries)
        {
            _store.WriteString(key, key switch
            {
                // Other servers may only know the names in the profile.
                Keys.ChangingDevices => $"{profile.IncludedDevices.Names} {value}",
                Keys.Friends => StoredContacts.LimitFriends(value),
                Keys.BlockedPlayers => StoredContacts.LimitBlockedPlayers(value),
                _ => value,
            });
        }
    }
}
