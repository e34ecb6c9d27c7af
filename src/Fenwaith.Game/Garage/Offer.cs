namespace Fenwaith.Game;

/// <summary>The foot of a garage's panel: the one thing that the player can do with what he looks at, with its price, or why he can't.</summary>
public sealed class Offer : Component
{
    public required Node Button { get; init; }
    public required Label What { get; init; }

    /// <summary>The price with its money.</summary>
    public required Node Tag { get; init; }
    public required Label Price { get; init; }
    public required Node CoinSign { get; init; }
    public required Node GoldSign { get; init; }

    /// <summary>Takes the button's place.</summary>
    public required Node Refusal { get; init; }
    public required Label Reason { get; init; }

    private Action? _act;

    public void Press() => _act?.Invoke();

    public void Make(string what, Action act)
    {
        Show(what, act);
        Tag.IsOn = false;
    }

    /// <summary>For coins. What they don't suffice for is not offered.</summary>
    public void Sell(string what, int coins, Action buy)
    {
        if (UserManager.Instance.Coins is var purse && purse < coins) Refuse(Words.CoinsMissing.With(NumberFormatter.Grouped(coins - purse)));
        else Show(what, buy, NumberFormatter.Grouped(coins));
    }

    /// <inheritdoc cref="Sell"/>
    public void SellForGold(string what, int golds, Action buy)
    {
        if (UserManager.Instance.Golds is var purse && purse < golds) Refuse(Words.GoldMissing.With(NumberFormatter.Grouped(golds - purse)));
        else Show(what, buy, NumberFormatter.Grouped(golds), isGold: true);
    }

    public void Refuse(string reason)
    {
        (_act, Reason.Text) = (null, reason);
        (Button.IsOn, Refusal.IsOn) = (false, true);
    }

    /// <summary>There is nothing to do.</summary>
    public void Hide() => (_act, Button.IsOn, Refusal.IsOn) = (null, false, false);

    private void Show(string what, Action act, string price = "", bool isGold = false)
    {
        (_act, What.Text, Price.Text) = (act, what, price);
        (Button.IsOn, Refusal.IsOn, Tag.IsOn, CoinSign.IsOn, GoldSign.IsOn) = (true, false, true, !isGold, isGold);
    }
}
