namespace Fenwaith.Game;

/// <summary>Offers to select, mount or buy a vehicle or cannon. Hides the offer if the item is already in use.</summary>
public static class GarageOffers
{
    public static void ShowVehicle(this GarageOffer offer, GarageShop shop, int tankId, Action onSelect, Action onBuy)
    {
        switch (shop.GetAvailability(tankId))
        {
            case VehicleAvailability.Selected:
                offer.Hide();
                break;
            case VehicleAvailability.Owned:
                offer.ShowAction(UiText.SelectForBattle, onSelect);
                break;
            case VehicleAvailability.SoldForRealMoney:
                var product = Products.All.FirstOrDefault(product => product.Goods.Vehicle?.Id == tankId);
                ShowEliteItem(offer, product == null ? "" : ExternalServices.Store.GetPriceText(product.Id));
                break;
            case VehicleAvailability.AfterPreviousVehicle:
                offer.ShowRefusal(UiText.BuyPreviousFirst);
                break;
            case VehicleAvailability.SoldForCoins:
                offer.ShowCoinPrice(UiText.Buy, GarageShop.GetPrice(tankId), onBuy);
                break;
        }
    }

    public static void ShowCannon(this GarageOffer offer, int weaponId, Action onMount, Action onBuy)
    {
        var weapon = new WeaponUpgrades(weaponId);
        var isOwned = weapon.IsWeaponPurchased();
        if (!isOwned && Weapons.Get(weaponId).IsElite) ShowEliteItem(offer);
        else if (!isOwned) offer.ShowCoinPrice(UiText.Buy, weapon.WeaponPriceCoins, onBuy);
        else if (CannonMount.OfSelectedVehicle.Holds(weaponId)) offer.Hide();
        else offer.ShowAction(UiText.Mount, onMount);
    }

    /// <summary>Shows a button that opens the shop, because elite items cost real money.</summary>
    private static void ShowEliteItem(GarageOffer offer, string price = "") =>
        offer.ShowAction(UiText.GoToShop, () => offer.OpenShop(ShoppingEnum.AceTank), price);
}
