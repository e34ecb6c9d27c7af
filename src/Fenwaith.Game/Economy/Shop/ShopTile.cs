namespace Fenwaith.Game;

public enum ShopItemState { normal, discount, purchased }

/// <summary>Tile that shows a product in the shop.</summary>
public class ShopTile
{
    public required Action<Product> Buy { get; init; }

    public required Product Product { get; init; }
    public Product? DiscountedProduct { get; init; } // null if the product is never discounted
    public required PriceView Price { get; init; }
    public Node? RegularPrice { get; init; } // the regular price, crossed out above the reduced one
    public required Node PurchasedPanel { get; init; } // shown instead of the price if the player already owns the vehicle
    public ShopItemState State { get; private set; }

    private Product OfferedProduct => State == ShopItemState.discount ? DiscountedProduct! : Product;

    /// <param name="hasDiscount">Whether there is a discount at the moment. Products that are never discounted ignore it.</param>
    public void Show(bool hasDiscount, OwnedVehicles vehicles, IStore store)
    {
        State = GetState(hasDiscount, vehicles);
        var isPurchased = State == ShopItemState.purchased;
        Price.Node.IsOn = !isPurchased;
        PurchasedPanel.IsOn = isPurchased;
        RegularPrice?.IsOn = State == ShopItemState.discount;
        Price.Show(OfferedProduct, store);
    }

    private ShopItemState GetState(bool hasDiscount, OwnedVehicles vehicles)
    {
        if (Product.IsOwned(vehicles)) return ShopItemState.purchased;
        return hasDiscount && DiscountedProduct != null ? ShopItemState.discount : ShopItemState.normal;
    }

    /// <summary>Called when the player clicks the tile.</summary>
    public void OnClickButton()
    {
        if (State != ShopItemState.purchased) Buy(OfferedProduct);
    }
}

/// <summary>Plays an error sound when the player clicks a vehicle in the shop that they already own.</summary>
public class OwnedVehicleSound : Component
{
    public required ShopTile Item { get; init; }
    public required Speaker NegativeAudio { get; init; }

    /// <summary>Called when the player clicks the tile.</summary>
    public void PlayAudio()
    {
        if (Item.State == ShopItemState.purchased) NegativeAudio.PlayOnce(NegativeAudio.Sound);
    }
}

/// <summary>The price on a tile of the shop.</summary>
public abstract class PriceView
{
    public required Node Node { get; init; }

    public abstract void Show(Product product, IStore store);
}

/// <summary>A price in gold.</summary>
public sealed class GoldPriceView : PriceView
{
    /// <summary>All show the same price. The tile has another label while the pointer is over it.</summary>
    public required IReadOnlyList<Label> Labels { get; init; }

    public override void Show(Product product, IStore store) => Show(product.GoldPrice);

    public void Show(int gold)
    {
        foreach (var label in Labels) label.Text = NumberFormatter.FormatPrice(gold);
    }
}

/// <summary>A price in real money, which the store gives together with its currency.</summary>
public sealed class MoneyPriceView : PriceView
{
    private const string NoPriceText = "\u2013"; // a dash, until the store has answered

    public required Label Label { get; init; }

    public override void Show(Product product, IStore store) =>
        Label.Text = store.GetPriceText(product.Id) is { Length: > 0 } price ? price : NoPriceText;
}
