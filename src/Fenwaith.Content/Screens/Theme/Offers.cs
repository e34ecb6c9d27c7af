namespace Fenwaith.Content;

/// <summary>Creates prices, buy buttons, and the display of the player's coins and gold.</summary>
public static class Offers
{
    private const float IconSize = 23;

    /// <summary>The bottom of a side panel: a buy button with the price, or the reason why the player can't buy the item.</summary>
    public static Node BuyPanel(out Offer offer)
    {
        Offer made = null!;
        var cost = Kit.Row().Gap(8).Pad(18, 0).Height(40).Named("Cost").And(
            Kit.Text(Words.Price, color: Theme.Soft),
            Kit.Space(),
            Parts.Coin(IconSize).As(out var fullCoin),
            Parts.Gold(IconSize).As(out var fullGold),
            Kit.Text(out var full, weight: FontWeight.SemiBold));
        var price = PriceTag(
            Parts.Coin(IconSize).As(out var coin),
            Parts.Gold(IconSize).As(out var gold),
            Kit.Text(out var amount, weight: FontWeight.SemiBold));
        var tag = Kit.Row(Kit.Space(), price).Grow().Named("Tag");
        var what = new Label();
        var button = Buttons.Main(Phrase.Untranslated(""), () => made.Press(), label: what).And(tag)
            .EnabledOnceSeen().Named("Offer");
        var refusal = Kit.Row().Gap(14).Pad(22, 0).Height(Buttons.MainHeight).Sunken(12).Named("Refusal").And(
            Parts.Icon(IconSet.Lock, 24, Theme.Soft),
            Kit.Lines(out var reason, Theme.Body, Theme.Soft, side: -1).Grow());
        made = offer = new()
        {
            Button = button,
            ActionLabel = what,
            Tag = tag,
            Price = amount,
            CoinIcon = coin,
            GoldIcon = gold,
            FullPriceRow = cost,
            FullPrice = full,
            FullPriceCoinIcon = fullCoin,
            FullPriceGoldIcon = fullGold,
            Refusal = refusal,
            Reason = reason,
        };
        return Kit.Column(cost, button, refusal).Gap(0).With(made).Named("Foot");
    }

    /// <summary>
    /// A price on a filled button. It has a dark background, because the button's colour is too similar to that of coins and gold.
    /// </summary>
    public static Node PriceTag(params ReadOnlySpan<Node> parts) =>
        Kit.Row(parts).Gap(8).Pad(14, 0).Pill(40, Theme.OnAction.Fade(0.86f));

    /// <summary>The player's coins and gold, in the upper right corner of each page where they can be spent.</summary>
    public static Node Wallet()
    {
        var purses = Balances(out var coins, out var golds).PinCorner(1, 1);
        return purses.With(new WalletView { CoinsLabel = coins, GoldsLabel = golds }).Named("Wallet");
    }

    /// <summary>Coins and gold, each with a button to get more.</summary>
    public static Node Balances(out Label coins, out Label golds) => Kit.Row().Gap(12).And(
        Balance(Parts.Coin(IconSize), ShoppingEnum.Coins, out coins),
        Balance(Parts.Gold(IconSize), ShoppingEnum.Golds, out golds).And(Glow()));

    /// <summary>A ring around the player's gold. It pulses while the shop offers to exchange gold for coins.</summary>
    private static Node Glow()
    {
        const float seconds = 1.4f;
        var ring = new RoundBox { Color = Color.Clear, Radius = 26, LineWidth = Theme.SelectionLineWidth };
        var motions = new Animator
        {
            { FramePanel.STATE_NAME, 1, new(seconds, (_, share) => Show(MathF.Sin(share * MathF.PI)), Loops: true) },
            { FramePanel.STATE_NAME, 0, new(0, (_, _) => Show(0)) },
        };
        return Frames.Stretched("Glow", ring).With(motions, new GoldIndicatorController { animators = [motions] });

        void Show(float strength) => ring.BorderColor = ring.LineBottom = Theme.Gold.Fade(strength);
    }

    private static Node Balance(Node sign, ShoppingEnum page, out Label amount)
    {
        var more = Kit.Middle(32, Parts.Icon(IconSet.Plus, 18))
            .With(new RoundBox { Radius = 16, Color = Color.White.Fade(0.14f) });
        return Kit.Row(sign, Kit.Text(out amount, weight: FontWeight.SemiBold), more)
            .Gap(12).Pad(14, 0).Height(Dialogs.HeaderHeight)
            .Clickable(() => ShopPanelController.Instance?.Open(page), Frames.Panel(radius: 26)).Named($"More{page}");
    }
}
