namespace Fenwaith.Content;

/// <summary>What a page of the garage sells or gives, and the purse beside it.</summary>
public static class Offers
{
    /// <summary>The foot of a panel: the filled button with its price, or the reason in its place.</summary>
    public static Node Foot(out Offer offer)
    {
        var (what, price, reason) = (new Label(), Frames.Text("", Theme.Body, weight: FontWeight.SemiBold), Frames.Text("", Theme.Body, Theme.Soft, side: -1).Wrapped());
        var (coin, gold) = (Parts.Sign(Signs.Coin, 23, Theme.Coin), Parts.Sign(Signs.Gold, 23, Theme.Gold));
        var tag = Kit.Row(Kit.Space(), Kit.Row(coin, gold, Kit.Text(price)).Gap(8).Pad(14, 0).High(40).With(new Plate { Radius = 20, Color = Theme.OnAction.Fade(0.86f) })).Grow().Named("Tag");
        var full = Frames.Text("", Theme.Body, weight: FontWeight.SemiBold);
        var (fullCoin, fullGold) = (Parts.Sign(Signs.Coin, 23, Theme.Coin), Parts.Sign(Signs.Gold, 23, Theme.Gold));
        var cost = Kit.Row(Kit.Text(Words.Price, color: Theme.Soft), Kit.Space(), fullCoin, fullGold, Kit.Text(full)).Gap(8).Pad(18, 0).High(40).Named("Cost");
        Offer made = null!;
        var button = Buttons.Main(Phrase.Same(""), () => made.Press(), label: what).And(tag).WhenSeen().Named("Offer");
        var refusal = Kit.Row(Parts.Sign(Signs.Lock, 24, Theme.Soft), Kit.Text(reason).Grow()).Gap(14).Pad(22, 0).High(Buttons.MainHeight).Sunken(12).Named("Refusal");
        made = offer = new()
        {
            Button = button, What = what, Tag = tag, Price = price, CoinSign = coin, GoldSign = gold, Cost = cost, FullPrice = full, FullCoinSign = fullCoin, FullGoldSign = fullGold,
            Refusal = refusal, Reason = reason,
        };
        return Kit.Column(cost, button, refusal).Gap(0).With(made).Named("Foot");
    }

    /// <summary>High right on each page on which money is spent.</summary>
    public static Node Wallet()
    {
        var purses = Purses(out var coins, out var golds);
        return purses.With(new WalletView { CoinsLabel = coins, GoldsLabel = golds }).Named("Wallet");
    }

    /// <summary>Coins and gold, each with the way to more.</summary>
    public static Node Purses(out Label coins, out Label golds)
    {
        (coins, golds) = (Frames.Text("", Theme.Body, weight: FontWeight.SemiBold), Frames.Text("", Theme.Body, weight: FontWeight.SemiBold));
        return Kit.Row(Purse(coins, Signs.Coin, Theme.Coin, ShoppingEnum.Coins), Purse(golds, Signs.Gold, Theme.Gold, ShoppingEnum.Golds).And(Glow())).Gap(12);
    }

    /// <summary>A ring that swells and fades as long as it is lit.</summary>
    private static Node Glow()
    {
        const float seconds = 1.4f;
        var ring = new Plate { Color = Color.Clear, Radius = 26, LineWidth = Theme.ChosenLine };
        var motions = new Motions { { FramePanel.STATE_NAME, 1, new(seconds, (_, share) => Show(MathF.Sin(share * MathF.PI)), Loops: true) }, { FramePanel.STATE_NAME, 0, new(0, (_, _) => Show(0)) } };
        return Frames.Stretched("Glow", ring).With(motions, new GoldIndicatorController { animators = [motions] });

        void Show(float strength) => ring.Line = ring.LineBottom = Theme.Gold.Fade(strength);
    }

    private static Node Purse(Label amount, Sketch sign, Color color, ShoppingEnum page) =>
        Kit.Row(Parts.Sign(sign, 23, color), Kit.Text(amount), Kit.Middle(32, Parts.Sign(Signs.Plus, 18)).With(new Plate { Radius = 16, Color = Color.White.Fade(0.14f) }))
            .Gap(12).Pad(14, 0).High(Dialogs.HeadHeight).Press(() => ShopPanelController.Instance?.Open(page), Frames.Panel(radius: 26)).Named($"More{page}");
}
