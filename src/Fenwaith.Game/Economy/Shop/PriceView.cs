namespace Fenwaith.Game;

/// <summary>The price on a tile of the shop.</summary>
public abstract class PriceView
{
    public required Node Node { get; init; }

    public abstract void Show(Product product, IStore store);
}

/// <summary>A price in gold. There is one label for each state of the tile, and all show the same amount.</summary>
public sealed class GoldPriceView : PriceView
{
    public required IReadOnlyList<Label> Labels { get; init; }

    public override void Show(Product product, IStore store) => Show(product.Golds);

    public void Show(int gold)
    {
        foreach (var label in Labels) label.Text = NumberFormatter.FormatPrice(gold);
    }
}

/// <summary>A price in real money, which the store gives together with its currency.</summary>
public sealed class MoneyPriceView : PriceView
{
    public required Label Label { get; init; }

    public override void Show(Product product, IStore store) =>
        Label.Text = store.GetPriceText(product.Id) is { Length: > 0 } price ? price : "\u2013";
}
