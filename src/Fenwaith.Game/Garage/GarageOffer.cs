namespace Fenwaith.Game;

/// <summary>
/// The bottom part of a garage page. It shows what the player can do with the displayed item and what it costs, or why they can't do it.
/// </summary>
public sealed class GarageOffer : Component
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
    public required Label FullPriceLabel { get; init; }
    public required Node FullPriceCoinIcon { get; init; }
    public required Node FullPriceGoldIcon { get; init; }

    /// <summary>The reason why the player can't do anything with the item. It's shown instead of the button.</summary>
    public required Node RefusalMessage { get; init; }
    public required Label Reason { get; init; }

    private Action? _buttonAction;

    public void Press() => _buttonAction?.Invoke();

    /// <param name="price">The price in real money, or an empty string if there is none.</param>
    public void ShowAction(string actionText, Action action, string price = "")
    {
        Show(actionText, action, price);
        Tag.IsOn = price != "";
        CoinIcon.IsOn = false;
        GoldIcon.IsOn = false;
    }

    /// <summary>Offers an item for coins. If the player has too few, the button opens the shop instead.</summary>
    public void ShowPrice(string actionText, int coins, Action onBuy) =>
        ShowPrice(actionText, coins, onBuy, UserManager.Instance.Coins, isGold: false);

    /// <summary>Offers an item for gold. If the player has too little, the button opens the shop instead.</summary>
    public void ShowGoldPrice(string actionText, int gold, Action onBuy) =>
        ShowPrice(actionText, gold, onBuy, UserManager.Instance.Golds, isGold: true);

    private void ShowPrice(string actionText, int price, Action onBuy, int balance, bool isGold)
    {
        if (balance >= price)
        {
            Show(actionText, onBuy, NumberFormatter.FormatPrice(price), isGold);
            return;
        }
        var shopPage = isGold ? ShoppingEnum.Golds : ShoppingEnum.Coins;
        var missingAmount = UiText.MissingAmount.Format(NumberFormatter.FormatPrice(price - balance));
        Show(UiText.TopUp, () => ShopPanelController.Instance?.Open(shopPage), missingAmount, isGold);
        FullPriceRow.IsOn = true;
        FullPriceLabel.Text = NumberFormatter.FormatPrice(price);
        FullPriceCoinIcon.IsOn = !isGold;
        FullPriceGoldIcon.IsOn = isGold;
    }

    public void ShowRefusal(string reason)
    {
        _buttonAction = null;
        Reason.Text = reason;
        Node.IsOn = true;
        Button.IsOn = false;
        FullPriceRow.IsOn = false;
        RefusalMessage.IsOn = true;
    }

    /// <summary>Hides the offer, so that the rest of the panel can use the space.</summary>
    public void Hide()
    {
        _buttonAction = null;
        Node.IsOn = false;
    }

    private void Show(string actionText, Action action, string price = "", bool isGold = false)
    {
        _buttonAction = action;
        ActionLabel.Text = actionText;
        Price.Text = price;
        Node.IsOn = true;
        Button.IsOn = true;
        FullPriceRow.IsOn = false;
        RefusalMessage.IsOn = false;
        Tag.IsOn = true;
        CoinIcon.IsOn = !isGold;
        GoldIcon.IsOn = isGold;
    }
}
