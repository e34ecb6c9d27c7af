namespace Fenwaith.Game;

public enum ShopItemState { normal, discount, purchased }

/// <summary>Tile that shows a product in the shop.</summary>
public sealed class ShopItemuUI
{
    public required Product Product { get; init; }

    /// <summary>The discounted version of the product. Null if the product is never discounted.</summary>
    public Product? skuDiscount { get; init; }

    public required PriceView Price { get; init; }

    /// <summary>The regular price, crossed out above the reduced one.</summary>
    public Node? normalPrice { get; init; }

    /// <summary>Shown instead of the price if the player already owns the vehicle.</summary>
    public required Node PurchasedPanel { get; init; }

    public ShopItemState state { get; private set; }

    private Product CurrentProduct => state == ShopItemState.discount ? skuDiscount! : Product;

    /// <param name="requestedState">Normal or discount. Products that are never discounted ignore it.</param>
    public void Setup(ShopItemState requestedState, OwnedVehicles vehicles, IStore store)
    {
        var isPurchased = Product.IsOwned(vehicles);
        state = skuDiscount == null ? ShopItemState.normal : requestedState;
        if (isPurchased) state = ShopItemState.purchased;
        Price.Node.IsOn = !isPurchased;
        PurchasedPanel.IsOn = isPurchased;
        normalPrice?.IsOn = state == ShopItemState.discount;
        Price.Show(CurrentProduct, store);
    }

    public void OnClickButton()
    {
        if (state != ShopItemState.purchased) IAPManager.BuyProductByProductId(CurrentProduct);
    }
}
