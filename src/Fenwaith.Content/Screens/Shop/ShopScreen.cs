namespace Fenwaith.Content;

/// <summary>The shop. Each of its tabs shows a row of tiles, and each tile offers a product.</summary>
public static class ShopScreen
{
    private const float CoinsTileWidth = 243; // also of the tile that exchanges gold for coins

    private static readonly (ShopTab Id, Phrase Name, float TileWidth)[] _tabs =
    [
        (ShopTab.Golds,          UiText.Gold,          292),
        (ShopTab.Coins,          UiText.Coins,         CoinsTileWidth),
        (ShopTab.PremiumAccount, UiText.Premium,       243),
        (ShopTab.AceTank,        UiText.EliteVehicles, 366),
        (ShopTab.Bundles,        UiText.Bundles,       460),
    ];

    /// <param name="overlayOpacity">Opacity of the dark overlay behind the page. It has to be higher in front of panels.</param>
    public static Node Build(UserSettings profile, Wallet wallet, Checkout checkout, float overlayOpacity = 0.78f)
    {
        var tilesByTab = _tabs.ToDictionary(static tab => tab.Id, tab => CreateTiles(tab.Id, tab.TileWidth, checkout));
        var tabContents = tilesByTab.ToDictionary(static tab => tab.Key, static tab => BuildTabContent(tab.Key, tab.Value));
        var exchangeTile = CreateExchangeTile(checkout);
        tabContents[ShopTab.Coins].Add(exchangeTile.Node);
        tabContents[ShopTab.PremiumAccount].Add(Layout.Row(Layout.Text(UiText.PremiumDescription, color: Theme.MutedText))
            .Pin(PinPoint.Top, insetY: -50));

        var shop = new ShopPage
        {
            Profile = profile,
            Wallet = wallet,
            Store = ExternalServices.Store,
            Checkout = checkout,
            HighlightGold = GoldIndicatorController.SetHighlighted,
            TabContents = tabContents,
            ProductTiles = [.. tilesByTab.Values.SelectMany(static tiles => tiles).Select(static tile => tile.Tile)],
            ExchangeTile = exchangeTile,
            RestoreButton = Buttons.BuildSecondaryButton(UiText.RestorePurchases, checkout.RestorePurchases,
                height: Buttons.RowButtonHeight),
        };
        var tabButtons = InputControls.BuildTabs(0, index => shop.SelectTab(_tabs[index].Id), [.. _tabs.Select(static tab => tab.Name)]);
        shop.TabSelected += id => tabButtons.Get<SingleChoice>()!.Show(Array.FindIndex(_tabs, tab => tab.Id == id));

        return Pages.BuildFadingPage("ShoppingPanel", shop, overlayOpacity,
        [
            Pages.BuildHeader(UiText.Shop, shop.GoBack),
            WalletDisplay.Build(),
            tabButtons.Pin(PinPoint.Top, insetY: 128),
            shop.RestoreButton.Pin(PinPoint.Centre, insetY: -407),
            .. tabContents.Values,
        ]);
    }

    private static (Node Node, ShopTile Tile)[] CreateTiles(ShopTab tab, float tileWidth, Checkout checkout) =>
        [.. Products.GetProducts(tab).Select((product, index) => ShopTiles.Create(product, index, tileWidth, checkout))];

    private static Node BuildTabContent(ShopTab tab, (Node Node, ShopTile Tile)[] tiles) =>
        Layout.Row([.. tiles.Select(static tile => tile.Node)]).Gap(16).Pin(PinPoint.Centre, insetY: -86).Named(tab.ToString());

    /// <summary>The tile that exchanges all of the player's gold for coins.</summary>
    private static ExchangeTile CreateExchangeTile(Checkout checkout)
    {
        var button = new Button { Clicked = checkout.AskToExchangeAllGold };
        var price = TilePrices.CreateGoldPrice(button);
        var coinsLabel = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.Bold);
        var tile = ShopTiles.BuildTile(button, CoinsTileWidth, price.Node,
            Layout.CentreInSquare(170, Icons.BuildIcon(IconSet.Refill, 100, Theme.MutedText)),
            Layout.Space(),
            Layout.Text(coinsLabel),
            Layout.Text(UiText.CoinsForAllGold, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre));
        return new() { Node = tile.Named("Exchange"), CoinsLabel = coinsLabel, Price = price };
    }
}
