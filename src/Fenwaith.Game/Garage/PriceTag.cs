namespace Fenwaith.Game;

/// <summary>A price with the icon of its currency.</summary>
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
    public void ShowText(string price)
    {
        Row.IsOn = price != "";
        Amount.Text = price;
        CoinIcon.IsOn = false;
        GoldIcon.IsOn = false;
    }
}
