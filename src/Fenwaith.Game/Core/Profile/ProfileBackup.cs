using System.Text.Json;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Creates backups of the player's profile for the server, and restores them.</summary>
internal sealed class ProfileBackup(UserSettings profile)
{
    /// <summary>Maximum length of a restored profile, as JSON. Leaves room to grow up to the server's limit.</summary>
    private const int MaxLength = Endpoints.MaxProfileLength * 4 / 5;

    private readonly ProfileStore _store = profile.Store;

    /// <summary>Creates a backup of the general entries, and of those for all owned vehicles and weapons.</summary>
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
            var usedLength = JsonSerializer.Serialize(entries).Length; // without the values that the game ignores
            if (usedLength > MaxLength || !BackupReader.IsValid(entries))
            {
                Log.Warn("RestoreFromJson failed - json is NOT valid.");
                return false;
            }

            Log.Info("RestoreFromJson json is valid restoring..");
            ReplaceProfile(entries);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"cannot restore json User:{profile.PlayerName} Exception:{error}{StringUtils.FirstNchars(json, 10)}");
            return false;
        }
    }

    /// <summary>Replaces all vehicles and the backup's other entries. Adds purchases again that it lacks.</summary>
    private void ReplaceProfile(OrderedDictionary<string, string> entries)
    {
        var previousOrderIds = profile.CreditedOrderIds;
        profile.CreditedOrderIds = ""; // an old backup may have no entry for them
        profile.OwnedVehicles.Clear();
        WriteEntries(entries);

        // The profile still has old entries that the backup doesn't contain. Drop them if it's too long with them.
        var isTooLong = _store.GetJsonLength() > MaxLength;
        if (isTooLong)
        {
            _store.Clear();
            WriteEntries(entries);
        }

        new StoreOrders(new UserManager(profile)).GrantMissing(previousOrderIds, profile.CreditedOrderIds);
        _store.SkipSaveDelay();
        _store.Save();
    }

    private void WriteEntries(OrderedDictionary<string, string> entries)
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
