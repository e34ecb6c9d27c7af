namespace Fenwaith.Game;

/// <summary>Rating of a weapon, with and without upgrades. All values are 0 if there is no weapon.</summary>
public sealed class WeaponVR : UpgradeRating
{
    private const int NoWeaponId = -1;

    public WeaponVR(int weaponID)
    {
        if (weaponID == NoWeaponId) return;
        var upgradesDone = new WeaponUpgrades(weaponID).TotalPurchasedUpgrades;
        Rate(Weapons.Get(weaponID).MinVR, WeaponUpgradeManager.TotalPossibleUpgrades, upgradesDone);
    }
}
