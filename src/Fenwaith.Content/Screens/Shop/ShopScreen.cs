namespace Fenwaith.Content;

/// <summary>The shop, with five pages of tiles.</summary>
public static class ShopScreen
{
    /// <summary>The tabs of the shop, each with the width of its tiles.</summary>
    private static readonly (ShoppingEnum Tab, float TileWidth)[] _tabs =
    [
        (ShoppingEnum.Golds, 292),
        (ShoppingEnum.Coins, 243),
        (ShoppingEnum.PremiumAccount, 243),
        (ShoppingEnum.AceTank, 366),
        (ShoppingEnum.Bundles, 460),
    ];

    /// <param name="overlayOpacity">Opacity of the dark overlay behind the page. It has to be higher if there are panels behind the
    /// page.</param>
    public static Node Build(float overlayOpacity = 0.78f)
    {
        var tabs = InputControls.BuildTabs(0, static tab => ShopPanelController.Instance?.SelectTab((ShoppingEnum)tab),
            UiText.Gold, UiText.Coins, UiText.Premium, UiText.EliteVehicles, UiText.Bundles);
        var tabContents = new Dictionary<ShoppingEnum, Node>();
        List<ShopItemuUI> items = [];
        foreach (var (tab, tileWidth) in _tabs)
        {
            var tiles = Layout.Row().Gap(16).Pin(0.5f, 0.5f, 0, -86).Named(tab.ToString());
            foreach (var product in Products.GetProducts(tab))
            {
                var (tile, item) = ShopTiles.Create(product, tiles.ChildCount, tileWidth);
                tiles.Add(tile);
                items.Add(item);
            }
            tabContents[tab] = tiles;
        }
        var exchangeCoinsLabel = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.Bold);
        var exchangeGoldLabels = ShopTiles.CreateGoldLabels();
        var exchangeTile = BuildExchangeTile(exchangeCoinsLabel, exchangeGoldLabels);
        tabContents[ShoppingEnum.Coins].Add(exchangeTile);
        tabContents[ShoppingEnum.PremiumAccount].Add(Layout.Row(Layout.Text(UiText.PremiumDescription, color: Theme.MutedText))
            .Pin(0.5f, 1, 0, -50));
        var shop = new ShopPanelController
        {
            Slide = new(),
            Profile = UserSettings.Instance,
            Wallet = UserManager.Instance.Wallet,
            Store = ExternalServices.Store,
            HighlightGold = GoldIndicatorController.SetHighlighted,
            TabContents = tabContents,
            ShopItems = items,
            HighlightTab = tab => tabs.Get<SingleChoice>()!.Show((int)tab),
            ExchangeButton = exchangeTile,
            ExchangeCoinsLabel = exchangeCoinsLabel,
            ExchangeGoldLabels = exchangeGoldLabels,
            RestoreButton = Buttons.BuildSecondaryButton(UiText.RestorePurchases, IAPManager.RestorePurchases,
                height: Buttons.RowButtonHeight),
        };
        return Pages.BuildFadingPage("ShoppingPanel", shop, overlayOpacity,
        [
            Pages.BuildHeader(UiText.Shop, shop.GoBack),
            WalletDisplay.Build(),
            tabs.Pin(0.5f, 1, 0, 128),
            shop.RestoreButton.Pin(0.5f, 0.5f, 0, -407),
            .. tabContents.Values,
        ]);
    }

    /// <summary>The tile that exchanges all of the player's gold for coins.</summary>
    private static Node BuildExchangeTile(Label coinsLabel, Label[] goldLabels)
    {
        var button = new Button { Clicked = GoldExchange.AskToExchangeAll };
        return ShopTiles.Build(button, 243, ShopTiles.BuildGoldPrice(button, goldLabels),
            Layout.CentreInSquare(170, Icons.BuildIcon(IconSet.Refill, 100, Theme.MutedText)),
            Layout.Space(),
            Layout.Text(coinsLabel),
            Layout.Text(UiText.CoinsForAllGold, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre)).Named("Exchange");
    }
}
