namespace Fenwaith.Content;

/// <summary>Creates prices, buy buttons, and the display of the player's coins and gold.</summary>
public static class PurchaseElements
{
    private const float IconSize = 23;

    /// <summary>The bottom of a side panel: a buy button with the price, or the reason why the player can't buy the item.</summary>
    public static GarageOffer CreateOffer()
    {
        var actionLabel = new Label();
        var offer = new GarageOffer
        {
            Button = Buttons.BuildPrimaryButton(Phrase.FromText(""), label: actionLabel).Named("Offer"),
            ActionLabel = actionLabel,
            Price = CreatePriceTag(Layout.Row().Grow().Named("Tag")),
            FullPrice = CreatePriceTag(Layout.Row().Gap(8).Pad(18, 0).Height(40).Named("Cost")),
            RefusalMessage = Layout.Row().Gap(14).Pad(22, 0).Height(Buttons.PrimaryButtonHeight).WithSunkenBackground(12).Named("Refusal"),
            Reason = Frames.CreateLabel("", Theme.BodyFontSize, Theme.MutedText, alignment: -1).WithWrapping(),
        };
        return offer.PlaceOn(Layout.Column().Gap(0).Named("Foot").WithChildren(
            offer.FullPrice.Row.WithChildren(
                Layout.Text(UiText.Price, color: Theme.MutedText),
                Layout.Space(),
                offer.FullPrice.CoinIcon,
                offer.FullPrice.GoldIcon,
                Layout.Text(offer.FullPrice.Amount)),
            offer.Button.WhenClicked(offer.Press).BlockEarlyClicks().WithChildren(
                offer.Price.Row.WithChildren(
                    Layout.Space(),
                    BuildPriceTag(offer.Price.CoinIcon, offer.Price.GoldIcon, Layout.Text(offer.Price.Amount)))),
            offer.RefusalMessage.WithChildren(
                UiElements.BuildIcon(IconSet.Lock, 24, Theme.MutedText),
                Layout.Text(offer.Reason).Grow())));
    }

    private static PriceTag CreatePriceTag(Node row) => new()
    {
        Row = row,
        Amount = Frames.CreateLabel("", weight: FontWeight.SemiBold),
        CoinIcon = UiElements.BuildCoins(IconSize),
        GoldIcon = UiElements.BuildGold(IconSize),
    };

    /// <summary>
    /// A price on a filled button. It has a dark background, because the button's colour is too similar to that of coins and gold.
    /// </summary>
    public static Node BuildPriceTag(params ReadOnlySpan<Node> children) =>
        Layout.Row(children).Gap(8).Pad(14, 0).WithPillShape(40, Theme.PrimaryTextColor.Fade(0.86f));

    /// <summary>The player's coins and gold, in the upper right corner of each page where they can be spent.</summary>
    public static Node BuildWallet()
    {
        var wallet = new WalletView { CoinsLabel = CreateBalanceLabel(), GoldsLabel = CreateBalanceLabel() };
        return BuildBalances(wallet.CoinsLabel, wallet.GoldsLabel).PinToCorner(1, 1).With(wallet).Named("Wallet");
    }

    public static Label CreateBalanceLabel() => Frames.CreateLabel("", weight: FontWeight.SemiBold);

    /// <summary>Coins and gold, each with a button to get more.</summary>
    public static Node BuildBalances(Label coinsLabel, Label goldLabel) => Layout.Row().Gap(12).WithChildren(
        BuildBalance(UiElements.BuildCoins(IconSize), ShoppingEnum.Coins, coinsLabel),
        BuildBalance(UiElements.BuildGold(IconSize), ShoppingEnum.Golds, goldLabel).WithChildren(BuildGlow()));

    /// <summary>A ring around the player's gold. It pulses while the shop offers to exchange gold for coins.</summary>
    private static Node BuildGlow()
    {
        const float pulseSeconds = 1.4f;
        var ring = new RoundedPanel { Color = Color.Clear, Radius = 26, BorderWidth = Theme.SelectionBorderWidth };
        var animator = new Animator
        {
            { FramePanel.STATE_NAME, 1, new(pulseSeconds, (_, progress) => SetOpacity(MathF.Sin(progress * MathF.PI)), Loops: true) },
            { FramePanel.STATE_NAME, 0, new(0, (_, _) => SetOpacity(0)) },
        };
        return Frames.CreateStretchedNode("Glow", ring).With(animator, new GoldIndicatorController { animators = [animator] });

        void SetOpacity(float opacity) => ring.BorderColor = ring.BorderBottomColor = Theme.Gold.Fade(opacity);
    }

    private static Node BuildBalance(Node currencyIcon, ShoppingEnum shopPage, Label amountLabel)
    {
        var plusIcon = Layout.CentreInSquare(32, UiElements.BuildIcon(IconSet.Plus, 18))
            .With(new RoundedPanel { Radius = 16, Color = Color.White.Fade(0.14f) });
        return Layout.Row(currencyIcon, Layout.Text(amountLabel), plusIcon)
            .Gap(12).Pad(14, 0).Height(Dialogs.HeaderHeight)
            .MakeClickable(() => ShopPanelController.Instance?.Open(shopPage), Frames.CreatePanel(radius: 26)).Named($"More{shopPage}");
    }
}
