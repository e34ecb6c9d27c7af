namespace Fenwaith.Content;

/// <summary>The panel at the top of the main menu, with the player, their money and the menu button.</summary>
internal static class TopPanel
{
    private const float PlayerPadding = 10;

    public static Node Build()
    {
        var progressBar = new RoundedPanel { Radius = 3.5f, Color = Theme.PrimaryColor };
        var stars = RankBadges.CreateStars();
        var panel = new TopPanelController
        {
            Slide = new(),
            Name = new()
            {
                NameLabel = Labels.CreateLabel("", Theme.LeadFontSize, Theme.TextColor, Alignment.Start, FontWeight.SemiBold, hasOutline: true),
            },
            CoinsLabel = WalletDisplay.CreateBalanceLabel(),
            GoldsLabel = WalletDisplay.CreateBalanceLabel(),
            RankView = RankBadges.CreateBadge(70, progressBar, stars.BrightStars),
            PremiumIndicator = new() { CountLabel = new() },
        };
        return new Node("TopPanel").PinToEdge(isTop: true).Height(120).SlideFrom(SlideAnimations.AboveScreen, panel.Slide).With(panel)
            .WithChildren(
                BuildPlayer(panel, stars.Node, progressBar),
                WalletDisplay.BuildBalances(panel.CoinsLabel, panel.GoldsLabel).PinToCorner(1, 1).Named("Money").WithChildren(
                    Buttons.BuildSecondaryButton(UiText.Shop, OpenShop, IconSet.Shop, Pages.HeaderHeight),
                    Buttons.BuildIconButton("MenuButton", IconSet.Menu, TopPanelController.OnClickMenu, Pages.HeaderHeight)),
                BuildServerNotice());

        static void OpenShop() => ShopPanelController.Instance?.Open(ShoppingEnum.Golds);
    }

    /// <summary>The player's rank, name and premium battles. A click opens the statistics.</summary>
    private static Node BuildPlayer(TopPanelController panel, Node stars, RoundedPanel progressBar)
    {
        var player = Layout.Row().Gap(18).Pad(PlayerPadding).Named("Player").WithChildren(
            panel.RankView.Node.WithChildren(HelpHand.BuildStatisticsHint()),
            Layout.Column().Gap(8).CrossAlign(Alignment.Start).WithChildren(
                Layout.Row(
                    Layout.Text(panel.Name.NameLabel).With(panel.Name).Named("PlayerName"),
                    Badges.BuildChip(panel.PremiumIndicator.CountLabel, Theme.Premium, IconSet.Diamond).With(panel.PremiumIndicator)
                        .Named("Premium")).Gap(14),
                Layout.Row(stars, BuildProgressBar(progressBar).Width(150)).Gap(14)));
        player.Pin(0, 1, Theme.ScreenMargin - PlayerPadding, 24 - PlayerPadding);
        return player.MakeClickable(TopPanelController.OnClickRank, Frames.CreateHoverBackground(Theme.Radius));
    }

    /// <summary>A notice at the top of the screen. It is shown while there is a problem, for example with the server.</summary>
    private static Node BuildServerNotice()
    {
        var notice = CreateServerNotice();
        notice.MessageNode.Height(40).With(Frames.CreatePanel(radius: 20)).Pin(0.5f, 1, 0, 104);
        return new Node("ServerNotice") { notice }.Fill().WithChildren(notice.MessageNode);
    }

    /// <returns>The component that shows and hides the notice. It has to be on a node that stays active.</returns>
    public static ServerNotice CreateServerNotice()
    {
        var text = Labels.CreateLabel(UiText.ServerUnreachable, Theme.SmallFontSize, alignment: Alignment.Start);
        var line = Layout.Row(Icons.BuildIcon(IconSet.Warning, 20, Theme.PrimaryColor), Layout.Text(text)).Gap(12).Pad(18, 0);
        line.IsOn = false;
        return new() { MessageNode = line, Text = text };
    }

    /// <summary>A thin bar that shows the progress towards a level.</summary>
    public static Node BuildProgressBar(RoundedPanel valueBar) =>
        new Node("Bar") { Frames.CreateSunkenBackground(3.5f), Layout.CreateStretchedNode("Value", valueBar) }.Height(7);
}
