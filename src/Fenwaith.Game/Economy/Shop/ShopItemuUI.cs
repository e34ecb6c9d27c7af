namespace Fenwaith.Game;

/// <summary>A tile of the shop.</summary>
public sealed class ShopItemuUI
{
    public required Product Product { get; init; }

    /// <summary>Written by the store; null for what has its price in gold.</summary>
    public required Label? Price { get; init; }

    public required Node NonPurchased { get; init; }

    /// <summary>In the place of the price, on a vehicle that the player has.</summary>
    public required Node Purchased { get; init; }

    private bool IsPurchased => Product.Goods.Vehicle is { } vehicle && TankUpgrades.IsTankPurchased(vehicle.GetTankID());

    public void Setup()
    {
        (NonPurchased.IsOn, Purchased.IsOn) = (!IsPurchased, IsPurchased);
        if (Price != null) Price.Text = Outside.Store.PriceText(Product.Id) is { Length: > 0 } price ? price : "\u2013";
    }

    public void OnClickButton()
    {
        if (!IsPurchased) IAPManager.BuyProductByProductId(Product);
    }
}
