namespace Fenwaith.Game;

/// <summary>
/// The bottom part of a garage page. It shows what the player can do with the displayed item and what it costs, or why they can't do it.
/// </summary>
public sealed class Offer : Component
{
    public required Node Button { get; init; }
    public required Label ActionLabel { get; init; }

    /// <summary>Shows the price and the icon of its currency.</summary>
    public required Node Tag { get; init; }
    public required Label Price { get; init; }
    public required Node CoinIcon { get; init; }
    public required Node GoldIcon { get; init; }

    /// <summary>
    /// The full price of the item, above the button. It's only shown if the player can't afford the item and the button opens the shop.
    /// </summary>
    public required Node FullPriceRow { get; init; }
    public required Label FullPrice { get; init; }
    public required Node FullPriceCoinIcon { get; init; }
    public required Node FullPriceGoldIcon { get; init; }

    /// <summary>The reason why the player can't do anything with the item. It's shown instead of the button.</summary>
    public required Node Refusal { get; init; }
    public required Label Reason { get; init; }

    private Action? _action;

    public void Press() => _action?.Invoke();

    /// <param name="price">The price in real money, or an empty text if there is none.</param>
    public void ShowAction(string what, Action act, string price = "")
    {
        Show(what, act, price);
        Tag.IsOn = price != "";
        CoinIcon.IsOn = false;
        GoldIcon.IsOn = false;
    }

    /// <summary>Offers an item for coins. If the player has too few, the button opens the shop instead.</summary>
    public void ShowPrice(string what, int coins, Action buy) =>
        ShowPrice(what, coins, buy, UserManager.Instance.Coins, isGold: false);

    /// <summary>Offers an item for gold. If the player has too little, the button opens the shop instead.</summary>
    public void ShowGoldPrice(string what, int golds, Action buy) =>
        ShowPrice(what, golds, buy, UserManager.Instance.Golds, isGold: true);

    private void ShowPrice(string what, int price, Action buy, int purse, bool isGold)
    {
        if (purse >= price)
        {
            Show(what, buy, StringUtils.ToMoney(price), isGold);
            return;
        }
        var page = isGold ? ShoppingEnum.Golds : ShoppingEnum.Coins;
        var missing = Words.Missing.With(StringUtils.ToMoney(price - purse));
        Show(Words.TopUp, () => ShopPanelController.Instance?.Open(page), missing, isGold);
        FullPriceRow.IsOn = true;
        FullPrice.Text = StringUtils.ToMoney(price);
        FullPriceCoinIcon.IsOn = !isGold;
        FullPriceGoldIcon.IsOn = isGold;
    }

    public void ShowRefusal(string reason)
    {
        _action = null;
        Reason.Text = reason;
        Node.IsOn = true;
        Button.IsOn = false;
        FullPriceRow.IsOn = false;
        Refusal.IsOn = true;
    }

    /// <summary>Hides the offer, so that the rest of the panel can use the space.</summary>
    public void Hide()
    {
        _action = null;
        Node.IsOn = false;
    }

    private void Show(string what, Action act, string price = "", bool isGold = false)
    {
        _action = act;
        ActionLabel.Text = what;
        Price.Text = price;
        Node.IsOn = true;
        Button.IsOn = true;
        FullPriceRow.IsOn = false;
        Refusal.IsOn = false;
        Tag.IsOn = true;
        CoinIcon.IsOn = !isGold;
        GoldIcon.IsOn = isGold;
    }
}
