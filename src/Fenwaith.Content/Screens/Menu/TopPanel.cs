namespace Fenwaith.Content;

/// <summary>The panel at the top of the main menu, with the player, their money and the menu button.</summary>
internal static class TopPanel
{
    private const float PlayerPadding = 10; // makes the area larger in which a click opens the statistics

    public static Node Build()
    {
        var (coinsLabel, goldLabel) = (WalletDisplay.CreateBalanceLabel(), WalletDisplay.CreateBalanceLabel());
        var nameLabel = Labels.CreateLabel("", Theme.LeadFontSize, Theme.TextColor, Alignment.Start, FontWeight.SemiBold, hasOutline: true);
        var progressBar = new RoundedPanel { Radius = 3.5f, Color = Theme.PrimaryColor };
        var stars = StarRow.Create();
        var panel = new TopPanelController
        {
            Name = new() { NameLabel = nameLabel },
            CoinsLabel = coinsLabel,
            GoldsLabel = goldLabel,
            RankView = RankBadges.CreateBadge(size: 70, progressBar, stars.BrightStars),
            PremiumIndicator = new() { CountLabel = new() },
        };
        var progress = Layout.Row(stars.Node, ProgressBars.BuildSmallBar(progressBar).Width(150)).Gap(14);
        return new Node("TopPanel").PinToEdge(isTop: true).Height(120).SlideFrom(SlideAnimations.AboveScreen, panel.Slide).With(panel)
            .WithChildren(BuildPlayer(panel, progress), BuildMoney(coinsLabel, goldLabel), ServerNotices.BuildForMenu());
    }

    /// <summary>The player's rank, name and premium account. A click opens the statistics.</summary>
    private static Node BuildPlayer(TopPanelController panel, Node progress)
    {
        var rank = panel.RankView.Node.WithChildren(HelpHand.BuildStatisticsHint());
        var name = Layout.Text(panel.Name.NameLabel).With(panel.Name).Named("PlayerName");
        var premium = Badges.BuildChip(panel.PremiumIndicator.CountLabel, Theme.Premium, IconSet.Diamond).With(panel.PremiumIndicator);
        var texts = Layout.Column(Layout.Row(name, premium.Named("Premium")).Gap(14), progress).Gap(8).CrossAlign(Alignment.Start);
        return Layout.Row(rank, texts).Gap(18).Pad(PlayerPadding).Named("Player")
            .Pin(PinPoint.TopLeft, insetX: Theme.ScreenMargin - PlayerPadding, insetY: 24 - PlayerPadding)
            .MakeClickable(TopPanelController.OnClickRank, Frames.CreateHoverBackground(Theme.Radius));
    }

    /// <summary>The player's coins and gold, with the buttons that open the shop and the menu.</summary>
    private static Node BuildMoney(Label coinsLabel, Label goldLabel)
    {
        return WalletDisplay.BuildBalances(coinsLabel, goldLabel).PinToCorner(PinPoint.TopRight).Named("Money").WithChildren(
            Buttons.BuildSecondaryButton(UiText.Shop, OpenShop, IconSet.Shop, Pages.HeaderHeight),
            Buttons.BuildIconButton("MenuButton", IconSet.Menu, TopPanelController.OnClickMenu, Pages.HeaderHeight));

        static void OpenShop() => ShopPage.Instance?.Open(ShopTab.Golds);
    }
}
