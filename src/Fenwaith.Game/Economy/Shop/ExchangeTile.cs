namespace Fenwaith.Game;

/// <summary>The tile that exchanges all of the player's gold for coins. Hidden while they have none.</summary>
public sealed class ExchangeTile
{
    public required Node Node { get; init; }
    public required Label CoinsLabel { get; init; }
    public required GoldPriceView Price { get; init; }

    public void Show(int gold)
    {
        Node.IsOn = gold > 0;
        CoinsLabel.Text = NumberFormatter.FormatGrouped(Products.GetCoinsForGold(gold));
        Price.Show(gold);
    }
}
