namespace Fenwaith.Game;

/// <summary>The bottom of a garage page: what the player can do with the item and for what price, or why not.</summary>
public sealed class GarageOffer : Component
{
    public required Wallet Wallet { get; init; }
    public required Action<ShoppingEnum> OpenShop { get; init; }

    public required Node Button { get; init; }
    public required Label ActionLabel { get; init; }
    public required PriceTag Price { get; init; } // the price, or how much the player lacks

    /// <summary>The full price. Only shown if the player can't afford the item and the button opens the shop.</summary>
    public required PriceTag FullPrice { get; init; }

    /// <summary>Tells the player why they can't do anything with the item. It's shown instead of the button.</summary>
    public required Node RefusalMessage { get; init; }
    public required Label Reason { get; init; }

    private Action? _buttonAction;

    public void Press() => _buttonAction?.Invoke();

    /// <summary>Offers something that needs no coins or gold.</summary>
    /// <param name="moneyPrice">The price in real money, or an empty string if there is none.</param>
    public void ShowAction(string actionText, Action action, string moneyPrice = "")
    {
        ShowButton(actionText, action);
        Price.ShowMoney(moneyPrice);
    }

    /// <summary>Offers an item for coins. If the player has too few, the button opens the shop instead.</summary>
    public void ShowCoinPrice(string actionText, int coins, Action onBuy) =>
        ShowPrice(actionText, coins, onBuy, Wallet.Coins, isGold: false);

    /// <summary>Offers an item for gold. If the player has too little, the button opens the shop instead.</summary>
    public void ShowGoldPrice(string actionText, int gold, Action onBuy) =>
        ShowPrice(actionText, gold, onBuy, Wallet.Gold, isGold: true);

    private void ShowPrice(string actionText, int price, Action onBuy, int balance, bool isGold)
    {
        if (balance >= price)
        {
            ShowButton(actionText, onBuy);
            Price.ShowAmount(NumberFormatter.FormatPrice(price), isGold);
            return;
        }
        var shopPage = isGold ? ShoppingEnum.Golds : ShoppingEnum.Coins;
        ShowButton(UiText.TopUp, () => OpenShop(shopPage));
        Price.ShowAmount(UiText.MissingAmount.Format(NumberFormatter.FormatPrice(price - balance)), isGold);
        FullPrice.ShowAmount(NumberFormatter.FormatPrice(price), isGold);
    }

    public void ShowRefusal(string reason)
    {
        ShowParts(hasButton: false);
        _buttonAction = null;
        Reason.Text = reason;
    }

    public void Hide()
    {
        _buttonAction = null;
        Node.IsOn = false;
    }

    private void ShowButton(string actionText, Action action)
    {
        ShowParts(hasButton: true);
        _buttonAction = action;
        ActionLabel.Text = actionText;
    }

    private void ShowParts(bool hasButton)
    {
        Node.IsOn = true;
        Button.IsOn = hasButton;
        RefusalMessage.IsOn = !hasButton;
        FullPrice.Row.IsOn = false; // shown later, if the player can't afford the item
    }
}

public sealed class PriceTag
{
    public required Node Row { get; init; }
    public required Label Amount { get; init; }
    public required Node CoinIcon { get; init; }
    public required Node GoldIcon { get; init; }

    public void ShowAmount(string amount, bool isGold)
    {
        Row.IsOn = true;
        Amount.Text = amount;
        CoinIcon.IsOn = !isGold;
        GoldIcon.IsOn = isGold;
    }

    /// <summary>Shows a price in real money, which includes its currency. Without a price, hides the tag.</summary>
    public void ShowMoney(string price)
    {
        Row.IsOn = price != "";
        Amount.Text = price;
        CoinIcon.IsOn = false;
        GoldIcon.IsOn = false;
    }
}
