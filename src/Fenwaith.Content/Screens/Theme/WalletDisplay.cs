namespace Fenwaith.Content;

/// <summary>Builds the display of the player's coins and gold.</summary>
internal static class WalletDisplay
{
    private const float IconSize = 23;

    /// <summary>The player's coins and gold, in the upper right corner of each page where they can be spent.</summary>
    public static Node Build()
    {
        var wallet = new WalletView { CoinsLabel = CreateBalanceLabel(), GoldsLabel = CreateBalanceLabel() };
        return BuildBalances(wallet.CoinsLabel, wallet.GoldsLabel).PinToCorner(PinPoint.TopRight).With(wallet).Named("Wallet");
    }

    public static Label CreateBalanceLabel() => Labels.CreateLabel("", weight: FontWeight.SemiBold);

    public static Node BuildBalances(Label coinsLabel, Label goldLabel) => Layout.Row().Gap(12).WithChildren(
        BuildBalance(Prices.BuildCoinIcon(IconSize), ShopTab.Coins, coinsLabel),
        BuildBalance(Prices.BuildGoldIcon(IconSize), ShopTab.Golds, goldLabel).WithChildren(BuildGlow()));

    /// <summary>A ring around the player's gold. It pulses while the shop offers to exchange gold for coins.</summary>
    private static Node BuildGlow()
    {
        const float pulseSeconds = 1.4f;
        var ring = new RoundedPanel { Color = Color.Clear, Radius = 26, BorderWidth = Theme.SelectionBorderWidth };
        var animator = new Animator
        {
            { FramePanel.StateParameter, 1, new(pulseSeconds, (_, progress) => SetOpacity(MathF.Sin(progress * MathF.PI)), Loops: true) },
        }.WhenState(0, () => SetOpacity(0));
        return Layout.CreateStretchedNode("Glow", ring).With(animator, new GoldIndicatorController { animators = [animator] });

        void SetOpacity(float opacity) => ring.BorderColor = ring.BorderBottomColor = Theme.Gold.Fade(opacity);
    }

    private static Node BuildBalance(Node currencyIcon, ShopTab shopPage, Label amountLabel)
    {
        var plusIcon = Layout.CentreInSquare(32, Icons.BuildIcon(IconSet.Plus, 18))
            .With(new RoundedPanel { Radius = 16, Color = Color.White.Fade(0.14f) });
        return Layout.Row(currencyIcon, Layout.Text(amountLabel), plusIcon)
            .Gap(12).Pad(14, 0).Height(Pages.HeaderHeight)
            .MakeClickable(() => ShopPage.Instance?.Open(shopPage), Frames.CreatePanel(radius: 26)).Named($"More{shopPage}");
    }
}
