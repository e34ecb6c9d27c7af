namespace Fenwaith.Game;

/// <summary>Whether and how the player can get a vehicle.</summary>
public enum VehicleAvailability { Selected, Owned, SoldForRealMoney, AfterPreviousVehicle, SoldForCoins }

/// <summary>Sells vehicles and cannons for coins. Each purchase is checked again when it's made.</summary>
public sealed class GarageShop(UserSettings profile, Wallet wallet, HangarGarages garages)
{
    public event Action? Sold;

    public VehicleAvailability GetAvailability(int tankId)
    {
        if (profile.OwnedVehicles.Contains(tankId))
            return tankId == profile.SelectedTankId ? VehicleAvailability.Selected : VehicleAvailability.Owned;
        if (Tanks.Get(tankId).IsElite) return VehicleAvailability.SoldForRealMoney;
        return IsPreviousVehicleOwned(tankId) ? VehicleAvailability.SoldForCoins : VehicleAvailability.AfterPreviousVehicle;
    }

    /// <summary>Whether the player owns the previous vehicle, which they have to buy first. Also true for the first vehicle.</summary>
    public bool IsPreviousVehicleOwned(int tankId)
    {
        if (garages.FindVehicle(tankId) is not { } place) return false;
        return place.Index == 0 || profile.OwnedVehicles.Contains(place.Garage.Places[place.Index - 1].VehicleId);
    }

    public static int GetPrice(int tankId) => VehiclePrices.GetPrice(Tanks.GetTier(tankId));

    public bool CanBuyTank(int tankId) =>
        GetAvailability(tankId) == VehicleAvailability.SoldForCoins && wallet.Coins >= GetPrice(tankId);

    public bool TryBuyTank(int tankId)
    {
        if (!CanBuyTank(tankId) || !wallet.TryPayCoins(GetPrice(tankId))) return false;
        profile.OwnedVehicles.Add(tankId);
        Sold?.Invoke();
        return true;
    }

    public bool TryBuyWeapon(int weaponId)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (weapon.IsWeaponPurchased() || Weapons.Get(weaponId).IsElite) return false;
        if (!wallet.TryPayCoins(weapon.WeaponPriceCoins)) return false;
        profile.OwnedWeapons.Add(weaponId);
        Sold?.Invoke();
        return true;
    }
}
