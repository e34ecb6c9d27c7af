namespace Fenwaith.Content;

/// <summary>Creates prices, buy buttons, and the display of the player's coins and gold.</summary>
public static class PurchaseElements
{
    private const float IconSize = 23;

    /// <summary>The bottom of a side panel: a buy button with the price, or the reason why the player can't buy the item.</summary>
    public static Node BuildBuyPanel(out GarageOffer offer)
    {
        GarageOffer createdOffer = null!;
        var fullPriceRow = Layout.Row().Gap(8).Pad(18, 0).Height(40).Named("Cost").WithChildren(
            Layout.Text(UiText.Price, color: Theme.MutedText),
            Layout.Space(),
            UiElements.BuildCoins(IconSize).AssignTo(out var fullPriceCoin),
            UiElements.BuildGold(IconSize).AssignTo(out var fullPriceGold),
            Layout.Text(out var fullPriceLabel, weight: FontWeight.SemiBold));
        var priceTag = BuildPriceTag(
            UiElements.BuildCoins(IconSize).AssignTo(out var coinIcon),
            UiElements.BuildGold(IconSize).AssignTo(out var goldIcon),
            Layout.Text(out var priceLabel, weight: FontWeight.SemiBold));
        var tag = Layout.Row(Layout.Space(), priceTag).Grow().Named("Tag");
        var actionLabel = new Label();
        var button = Buttons.BuildPrimaryButton(Phrase.FromText(""), () => createdOffer.Press(), label: actionLabel).WithChildren(tag)
            .BlockEarlyClicks().Named("Offer");
        var refusalRow = Layout.Row().Gap(14).Pad(22, 0).Height(Buttons.PrimaryButtonHeight).WithSunkenBackground(12).Named("Refusal")
            .WithChildren(
                UiElements.BuildIcon(IconSet.Lock, 24, Theme.MutedText),
                Layout.BuildWrappedText(out var reasonLabel, Theme.BodyFontSize, Theme.MutedText, alignment: -1).Grow());
        createdOffer = offer = new()
        {
            Button = button,
            ActionLabel = actionLabel,
            Tag = tag,
            Price = priceLabel,
            CoinIcon = coinIcon,
            GoldIcon = goldIcon,
            FullPriceRow = fullPriceRow,
            FullPriceLabel = fullPriceLabel,
            FullPriceCoinIcon = fullPriceCoin,
            FullPriceGoldIcon = fullPriceGold,
            RefusalMessage = refusalRow,
            Reason = reasonLabel,
        };
        return Layout.Column(fullPriceRow, button, refusalRow).Gap(0).With(createdOffer).Named("Foot");
    }

    /// <summary>
    /// A price on a filled button. It has a dark background, because the button's colour is too similar to that of coins and gold.
    /// </summary>
    public static Node BuildPriceTag(params ReadOnlySpan<Node> children) =>
        Layout.Row(children).Gap(8).Pad(14, 0).WithPillShape(40, Theme.PrimaryTextColor.Fade(0.86f));

    /// <summary>The player's coins and gold, in the upper right corner of each page where they can be spent.</summary>
    public static Node BuildWallet()
    {
        var balances = BuildBalances(out var coinsLabel, out var goldLabel).PinToCorner(1, 1);
        return balances.With(new WalletView { CoinsLabel = coinsLabel, GoldsLabel = goldLabel }).Named("Wallet");
    }

    /// <summary>Coins and gold, each with a button to get more.</summary>
    public static Node BuildBalances(out Label coinsLabel, out Label goldLabel) => Layout.Row().Gap(12).WithChildren(
        BuildBalance(UiElements.BuildCoins(IconSize), ShoppingEnum.Coins, out coinsLabel),
        BuildBalance(UiElements.BuildGold(IconSize), ShoppingEnum.Golds, out goldLabel).WithChildren(BuildGlow()));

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

    private static Node BuildBalance(Node currencyIcon, ShoppingEnum shopPage, out Label amountLabel)
    {
        var plusIcon = Layout.CentreInSquare(32, UiElements.BuildIcon(IconSet.Plus, 18))
            .With(new RoundedPanel { Radius = 16, Color = Color.White.Fade(0.14f) });
        return Layout.Row(currencyIcon, Layout.Text(out amountLabel, weight: FontWeight.SemiBold), plusIcon)
            .Gap(12).Pad(14, 0).Height(Dialogs.HeaderHeight)
            .MakeClickable(() => ShopPanelController.Instance?.Open(shopPage), Frames.CreatePanel(radius: 26)).Named($"More{shopPage}");
    }
}
