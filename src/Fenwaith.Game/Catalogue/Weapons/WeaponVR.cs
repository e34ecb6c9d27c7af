namespace Fenwaith.Game;

/// <summary>Rating of a weapon, with and without upgrades. All values are 0 if there is no weapon.</summary>
public sealed class WeaponVR : UpgradeRating
{
    private const int NoWeapon = -1;

    public WeaponVR(int weaponID)
    {
        if (weaponID == NoWeapon) return;
        var upgradesDone = new WeaponUpgrades(weaponID).TotalPurchasedUpgrades;
        Rate(WeaponManager.Instance.GetWeapon(weaponID).MinVR, WeaponUpgradeManager.TotalPossibleUpgrades, upgradesDone);
    }
}
