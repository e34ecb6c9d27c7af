namespace Fenwaith.Game;

/// <summary>Whether and how the player can get a vehicle.</summary>
public enum VehicleAvailability { Owned, SoldForRealMoney, AfterPreviousVehicle, SoldForCoins }

/// <summary>
/// Sells vehicles and cannons for coins. Every purchase is checked again at the moment it's made, so that nothing is sold twice, too early,
/// or without enough coins.
/// </summary>
public static class GarageShop
{
    public static VehicleAvailability GetAvailability(int tankId)
    {
        if (UserSettings.Instance.OwnedVehicles.Contains(tankId)) return VehicleAvailability.Owned;
        if (Tanks.Get(tankId).IsAceTank) return VehicleAvailability.SoldForRealMoney;
        var isPreviousMissing = CameraMovementPaths.Instance?.IsPreviousTankPurchased(tankId) == false;
        return isPreviousMissing ? VehicleAvailability.AfterPreviousVehicle : VehicleAvailability.SoldForCoins;
    }

    /// <summary>Returns the price of a vehicle in coins.</summary>
    public static int GetPrice(int tankId) => VehiclePrices.GetPrice(Tanks.GetTier(tankId));

    /// <summary>
    /// Whether the player can buy the vehicle now. It has to be sold for coins, the player has to own the previous vehicle in its row, and
    /// they need enough coins.
    /// </summary>
    public static bool CanBuyTank(int tankId) => GetAvailability(tankId) == VehicleAvailability.SoldForCoins
        && UserManager.Instance.Wallet.Coins >= GetPrice(tankId);

    public static bool TryBuyTank(int tankId)
    {
        if (!CanBuyTank(tankId) || !UserManager.Instance.Wallet.TryPayCoins(GetPrice(tankId))) return false;
        UserSettings.Instance.OwnedVehicles.Add(tankId);
        MenuManager.Instance?.PlayAudioCashRegen();
        return true;
    }

    public static bool TryBuyWeapon(int weaponId)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (weapon.IsWeaponPurchased() || Weapons.Get(weaponId).IsAceTank) return false;
        if (!UserManager.Instance.Wallet.TryPayCoins(weapon.WeaponPriceCoins)) return false;
        UserSettings.Instance.OwnedWeapons.Add(weaponId);
        MenuManager.Instance?.PlayAudioCashRegen();
        return true;
    }
}
