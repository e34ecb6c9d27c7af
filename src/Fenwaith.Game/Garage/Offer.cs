namespace Fenwaith.Game;

/// <summary>
/// The foot of a garage's panel: the one thing that the player can do with what he looks at, with its price, or why he can't.
/// </summary>
public sealed class Offer : Component
{
    public required Node Button { get; init; }
    public required Label What { get; init; }

    /// <summary>The price with its money.</summary>
    public required Node Tag { get; init; }
    public required Label Price { get; init; }
    public required Node CoinSign { get; init; }
    public required Node GoldSign { get; init; }

    /// <summary>Over the button, when it leads to the money that is missing: what the thing costs.</summary>
    public required Node Cost { get; init; }
    public required Label FullPrice { get; init; }
    public required Node FullCoinSign { get; init; }
    public required Node FullGoldSign { get; init; }

    /// <summary>Takes the button's place.</summary>
    public required Node Refusal { get; init; }
    public required Label Reason { get; init; }

    private Action? _act;

    public void Press() => _act?.Invoke();

    /// <param name="price">In money; none for what costs nothing.</param>
    public void Make(string what, Action act, string price = "")
    {
        Show(what, act, price);
        Tag.IsOn = price != "";
        CoinSign.IsOn = false;
        GoldSign.IsOn = false;
    }

    /// <summary>For coins. Whoever has too few is led to those that are missing.</summary>
    public void Sell(string what, int coins, Action buy) => Sell(what, coins, buy, UserManager.Instance.Coins, isGold: false);

    /// <summary>The same for gold.</summary>
    public void SellForGold(string what, int golds, Action buy) => Sell(what, golds, buy, UserManager.Instance.Golds, isGold: true);

    private void Sell(string what, int price, Action buy, int purse, bool isGold)
    {
        if (purse >= price)
        {
            Show(what, buy, StringUtils.ToMoney(price), isGold);
            return;
        }
        var page = isGold ? ShoppingEnum.Golds : ShoppingEnum.Coins;
        var missing = Words.Missing.With(StringUtils.ToMoney(price - purse));
        Show(Words.GetMissing, () => ShopPanelController.Instance?.Open(page), missing, isGold);
        Cost.IsOn = true;
        FullPrice.Text = StringUtils.ToMoney(price);
        FullCoinSign.IsOn = !isGold;
        FullGoldSign.IsOn = isGold;
    }

    public void Refuse(string reason)
    {
        _act = null;
        Reason.Text = reason;
        Node.IsOn = true;
        Button.IsOn = false;
        Cost.IsOn = false;
        Refusal.IsOn = true;
    }

    /// <summary>There is nothing to do: its neighbours take its room.</summary>
    public void Hide()
    {
        _act = null;
        Node.IsOn = false;
    }

    private void Show(string what, Action act, string price = "", bool isGold = false)
    {
        _act = act;
        What.Text = what;
        Price.Text = price;
        Node.IsOn = true;
        Button.IsOn = true;
        Cost.IsOn = false;
        Refusal.IsOn = false;
        Tag.IsOn = true;
        CoinSign.IsOn = !isGold;
        GoldSign.IsOn = isGold;
    }
}
