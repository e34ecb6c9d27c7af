namespace Fenwaith.Game;

/// <summary>
/// Sells vehicles and cannons for coins, and mounts cannons. Every purchase is checked again at the moment it's made, so that nothing is
/// sold twice, too early, or without enough coins.
/// </summary>
public static class GarageShop
{
    /// <summary>Whether and how the player can get a vehicle.</summary>
    private enum Availability { Owned, SoldForRealMoney, AfterPreviousVehicle, SoldForCoins }

    private const int NoWeaponId = -1;

    /// <summary>Shows whether the player can select or buy a vehicle. Hides the offer if the vehicle is already selected.</summary>
    public static void ShowTankOffer(int tankId, GarageOffer offer, Action onSelect, Action onBuy)
    {
        var vehicle = new TankUpgrades(tankId);
        switch (GetAvailability(vehicle))
        {
            case Availability.Owned when tankId == UserSettings.Instance.SelectedTankId:
                offer.Hide();
                break;
            case Availability.Owned:
                offer.ShowAction(UiText.SelectForBattle, onSelect);
                break;
            case Availability.SoldForRealMoney:
                ShowEliteOffer(offer, Products.All.FirstOrDefault(product => product.Goods.Vehicle?.GetTankID() == tankId));
                break;
            case Availability.AfterPreviousVehicle:
                offer.ShowRefusal(UiText.BuyPreviousFirst);
                break;
            case Availability.SoldForCoins:
                offer.ShowPrice(UiText.Buy, vehicle.TankPriceCoins, onBuy);
                break;
        }
    }

    private static Availability GetAvailability(TankUpgrades vehicle)
    {
        if (vehicle.IsTankPurchased()) return Availability.Owned;
        if (Tanks.Get(vehicle.tankId).IsAceTank) return Availability.SoldForRealMoney;
        var isPreviousMissing = CameraMovementPaths.Instance?.IsPreviousTankPurchased(vehicle.tankId) == false;
        return isPreviousMissing ? Availability.AfterPreviousVehicle : Availability.SoldForCoins;
    }

    /// <summary>Shows whether the player can mount or buy a cannon. Hides the offer if the cannon is already mounted.</summary>
    public static void ShowWeaponOffer(int weaponId, GarageOffer offer, Action onMount, Action onBuy)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (!weapon.IsWeaponPurchased())
        {
            if (Weapons.Get(weaponId).IsAceTank) ShowEliteOffer(offer);
            else offer.ShowPrice(UiText.Buy, weapon.WeaponPriceCoins, onBuy);
        }
        else if (IsEquipped(weaponId)) offer.Hide();
        else offer.ShowAction(UiText.Mount, onMount);
    }

    /// <summary>Shows a button that opens the shop, because elite items cost real money.</summary>
    private static void ShowEliteOffer(GarageOffer offer, Product? product = null)
    {
        var price = product == null ? "" : ExternalServices.Store.GetPriceText(product.Id);
        offer.ShowAction(UiText.GoToShop, static () => ShopPanelController.Instance?.Open(ShoppingEnum.AceTank), price);
    }

    /// <summary>Whether the cannon is mounted on the selected vehicle.</summary>
    public static bool IsEquipped(int weaponId) => new TankUpgrades(UserSettings.Instance.SelectedTankId).WeaponPrimaryID == weaponId;

    /// <summary>
    /// Whether the player can buy the vehicle now. It has to be sold for coins, the player has to own the previous vehicle in its row, and
    /// they need enough coins.
    /// </summary>
    public static bool CanBuyTank(int tankId)
    {
        var vehicle = new TankUpgrades(tankId);
        return GetAvailability(vehicle) == Availability.SoldForCoins && UserManager.Instance.Coins >= vehicle.TankPriceCoins;
    }

    public static bool TryBuyTank(int tankId)
    {
        var vehicle = new TankUpgrades(tankId);
        if (!CanBuyTank(tankId) || !UserManager.Instance.SubCoins(vehicle.TankPriceCoins)) return false;
        UserSettings.Instance.OwnedVehicles.Add(tankId);
        MenuManager.Instance?.PlayAudioCashRegen();
        return true;
    }

    public static bool TryBuyWeapon(int weaponId)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (weapon.IsWeaponPurchased() || Weapons.Get(weaponId).IsAceTank) return false;
        if (!UserManager.Instance.SubCoins(weapon.WeaponPriceCoins)) return false;
        UserSettings.Instance.OwnedWeapons.Add(weaponId);
        MenuManager.Instance?.PlayAudioCashRegen();
        return true;
    }

    /// <summary>Mounts a cannon on the selected vehicle. If the cannon is on another vehicle, the player has to confirm first.</summary>
    /// <param name="onMounted">Called after the cannon has been mounted.</param>
    public static void Equip(int weaponId, Action onMounted)
    {
        var selectedTankId = UserSettings.Instance.SelectedTankId;
        var ownedTankIds = UserSettings.Instance.OwnedVehicles.GetIds();
        var carrierTankId = ownedTankIds.Find(tankId => tankId != selectedTankId && new TankUpgrades(tankId).WeaponPrimaryID == weaponId);
        if (carrierTankId == 0) Mount();
        else WindowManager.ShowWindowSystemMessage()?.ShowRemoveWeaponFromOtherDrones(carrierTankId, Mount);

        void Mount()
        {
            if (carrierTankId != 0) SetCannon(carrierTankId, NoWeaponId);
            SetCannon(selectedTankId, weaponId);
            onMounted();
        }
    }

    /// <summary>Removes the cannon from the selected vehicle.</summary>
    public static void Unequip() => SetCannon(UserSettings.Instance.SelectedTankId, NoWeaponId);

    private static void SetCannon(int tankId, int weaponId)
    {
        new TankUpgrades(tankId).WeaponPrimaryID = weaponId;
        BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(tankId);
    }
}
