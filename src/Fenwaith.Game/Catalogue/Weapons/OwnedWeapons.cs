namespace Fenwaith.Game;

/// <summary>The cannons and rocket launchers that the player owns, as stored in their profile.</summary>
public sealed class OwnedWeapons
{
    private readonly ProfileStore _store;
    private readonly ItemReports _reports;

    internal OwnedWeapons(ProfileStore store, ItemReports reports) => (_store, _reports) = (store, reports);

    public int Count => Weapons.All.Count(weapon => Contains(weapon.Id));
    public List<int> GetIds() => [.. Weapons.All.Select(static weapon => weapon.Id).Where(Contains)];
    public bool Contains(int weaponId) => _store.ReadBool(WeaponKeys.GetOwnedKey(weaponId), defaultValue: false);

    /// <summary>Gives a weapon to the player. The caller has to charge the price first.</summary>
    public void Add(int weaponId)
    {
        MarkAsOwned(weaponId);
        _reports.OnWeaponBought(weaponId);
    }

    /// <summary>Gives a weapon to the player, unless they already have it.</summary>
    /// <returns>Whether the weapon is new to the player.</returns>
    public bool TryAdd(int weaponId, bool isFullyUpgraded)
    {
        // Repairs the weapon's entries in the profile, even if it is already owned.
        var upgrades = new WeaponUpgrades(weaponId, _store);
        if (Contains(weaponId)) return false;
        Add(weaponId);
        if (isFullyUpgraded)
        {
            upgrades.Upgrade.Level = UpgradePrices.MaxLevel;
            _reports.OnWeaponChanged(weaponId);
        }
        return true;
    }

    /// <summary>Marks a weapon as owned, without reporting it to the server.</summary>
    public void MarkAsOwned(int weaponId) => _store.WriteBool(WeaponKeys.GetOwnedKey(weaponId), value: true);

    /// <summary>Stats of a weapon with the player's upgrades, but without boosters.</summary>
    public WeaponSettings GetSettings(int weaponId)
    {
        var level = new WeaponUpgrades(weaponId, _store).Upgrade.Level;
        return Weapons.Get(weaponId).GetSettings(level);
    }

    /// <summary>Stats of a weapon as shown in the garage. A weapon that comes with all upgrades is shown fully upgraded.</summary>
    public WeaponSettings GetShownSettings(int weaponId) =>
        ComesFullyUpgraded(weaponId) ? Weapons.Get(weaponId).GetSettings(UpgradePrices.MaxLevel) : GetSettings(weaponId);

    /// <summary>Whether the player will get this weapon with all upgrades. False for weapons that they already own.</summary>
    public bool ComesFullyUpgraded(int weaponId) => Weapons.Get(weaponId).IsElite && !Contains(weaponId);

    public void CompleteUpgrades()
    {
        foreach (var weaponId in GetIds())
        {
            if (!new WeaponUpgrades(weaponId, _store).Upgrade.TryComplete()) continue;
            _reports.OnWeaponChanged(weaponId);
            AchievementController.UpdateProgress(); // upgrades count towards achievements
        }
    }

    public int SumUpgradeLevels() => GetIds().Sum(weaponId => WeaponUpgrades.SumLevels(weaponId, _store));
}
