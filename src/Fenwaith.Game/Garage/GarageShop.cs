namespace Fenwaith.Game;

/// <summary>
/// Sells vehicles and cannons for coins, and mounts cannons. Each sale is judged here when it is made, so that nothing is sold twice, too
/// early or on credit.
/// </summary>
public static class GarageShop
{
    private const int NoWeapon = -1;

    /// <summary>Offers what the player can do with a vehicle: nothing with the one that he already drives.</summary>
    public static void PresentTank(int tankId, Offer offer, Action select, Action buy)
    {
        var vehicle = new TankUpgrades(tankId);
        if (IsDriven(tankId)) offer.Hide();
        else if (vehicle.IsTankPurchased()) offer.Make(Words.SelectForBattle, select);
        else if (TankManager.Instance.GetTank(tankId).IsAceTank)
        {
            var sold = Products.All.FirstOrDefault(product => product.Goods.Vehicle?.GetTankID() == tankId);
            PresentElite(offer, sold);
        }
        else if (CameraMovementPaths.Instance?.IsPreviousTankPurchased(tankId) == false) offer.Refuse(Words.BuyOneBefore);
        else offer.Sell(Words.Buy, vehicle.TankPriceCoins, buy);
    }

    /// <summary>Offers what the player can do with a cannon.</summary>
    public static void PresentWeapon(int weaponId, Offer offer, Action equip, Action buy)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (!weapon.IsWeaponPurchased())
        {
            if (WeaponManager.Instance.GetWeapon(weaponId).IsAceTank) PresentElite(offer);
            else offer.Sell(Words.Buy, weapon.WeaponPriceCoins, buy);
        }
        else if (IsEquipped(weaponId)) offer.Hide();
        else offer.Make(Words.Mount, equip);
    }

    /// <summary>Sold for money, in the shop.</summary>
    private static void PresentElite(Offer offer, Product? product = null)
    {
        var price = product == null ? "" : Outside.Store.PriceText(product.Id);
        offer.Make(Words.EliteInShop, static () => ShopPanelController.Instance?.Open(ShoppingEnum.AceTank), price);
    }

    /// <summary>Whether the player has it and takes it into the next battle.</summary>
    public static bool IsDriven(int tankId) => tankId == UserSettings.Instance.SelectedTankId && TankUpgrades.IsTankPurchased(tankId);

    /// <summary>On the chosen vehicle.</summary>
    public static bool IsEquipped(int weaponId) => new TankUpgrades(UserSettings.Instance.SelectedTankId).WeaponPrimaryID == weaponId;

    /// <summary>For coins, and the player has enough.</summary>
    public static bool CanBuyTank(int tankId)
    {
        var vehicle = new TankUpgrades(tankId);
        if (vehicle.IsTankPurchased() || TankManager.Instance.GetTank(tankId).IsAceTank) return false;
        if (CameraMovementPaths.Instance?.IsPreviousTankPurchased(tankId) == false) return false;
        return UserManager.Instance.Coins >= vehicle.TankPriceCoins;
    }

    public static bool TryBuyTank(int tankId)
    {
        var vehicle = new TankUpgrades(tankId);
        if (!CanBuyTank(tankId) || !UserManager.Instance.SubCoins(vehicle.TankPriceCoins)) return false;
        vehicle.PurchaseTank();
        MenuManager.Instance?.PlayAudioCashRegen();
        return true;
    }

    public static bool TryBuyWeapon(int weaponId)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (weapon.IsWeaponPurchased() || WeaponManager.Instance.GetWeapon(weaponId).IsAceTank) return false;
        if (!UserManager.Instance.SubCoins(weapon.WeaponPriceCoins)) return false;
        weapon.PurchaseWeapon();
        MenuManager.Instance?.PlayAudioCashRegen();
        return true;
    }

    /// <summary>Mounts a cannon on the chosen vehicle. When another one carries it, the player is asked first.</summary>
    /// <param name="then">When it is mounted.</param>
    public static void Equip(int weaponId, Action then)
    {
        var chosen = UserSettings.Instance.SelectedTankId;
        var owned = TankManager.Instance.GetAllPurchasedTankIDs();
        var carrier = owned.Find(tankId => tankId != chosen && new TankUpgrades(tankId).WeaponPrimaryID == weaponId);
        if (carrier == 0) Mount();
        else WindowManager.ShowWindowSystemMessage()?.ShowRemoveWeaponFromOtherDrones(carrier, Mount);

        void Mount()
        {
            if (carrier != 0) SetCannon(carrier, NoWeapon);
            SetCannon(chosen, weaponId);
            then();
        }
    }

    /// <summary>The chosen vehicle stands without a cannon.</summary>
    public static void Unequip() => SetCannon(UserSettings.Instance.SelectedTankId, NoWeapon);

    private static void SetCannon(int tankId, int weaponId)
    {
        _ = new TankUpgrades(tankId) { WeaponPrimaryID = weaponId };
        BackEndManager.Instance?.UploadTankUpgrades(tankId);
    }
}
