namespace Fenwaith.Content;

/// <summary>The shop, with five pages of tiles.</summary>
public static class ShopScreen
{
    private const float ExchangeTileWidth = 243;

    /// <summary>The tabs of the shop, each with the width of its tiles.</summary>
    private static readonly (ShoppingEnum Tab, Phrase Name, float TileWidth)[] _tabs =
    [
        (ShoppingEnum.Golds,          UiText.Gold,          292),
        (ShoppingEnum.Coins,          UiText.Coins,         243),
        (ShoppingEnum.PremiumAccount, UiText.Premium,       243),
        (ShoppingEnum.AceTank,        UiText.EliteVehicles, 366),
        (ShoppingEnum.Bundles,        UiText.Bundles,       460),
    ];

    /// <param name="overlayOpacity">Opacity of the dark overlay behind the page. It has to be higher if there are panels behind the
    /// page.</param>
    public static Node Build(float overlayOpacity = 0.78f)
    {
        var tabs = InputControls.BuildTabs(
            0, static index => ShopPanelController.Instance?.SelectTab(_tabs[index].Tab), [.. _tabs.Select(static row => row.Name)]);
        var items = _tabs.ToDictionary(static row => row.Tab, static row => CreateItems(row.Tab, row.TileWidth));
        var tabContents = items.ToDictionary(static row => row.Key, static row => BuildTabContent(row.Key, row.Value));
        var exchangeTile = CreateExchangeTile();
        tabContents[ShoppingEnum.Coins].Add(exchangeTile.Node);
        tabContents[ShoppingEnum.PremiumAccount].Add(Layout.Row(Layout.Text(UiText.PremiumDescription, color: Theme.MutedText))
            .Pin(PinPoint.Top, insetY: -50));
        var shop = new ShopPanelController
        {
            Slide = new(),
            Profile = UserSettings.Instance,
            Wallet = UserManager.Instance.Wallet,
            Store = ExternalServices.Store,
            Checkout = Checkout.Instance,
            HighlightGold = GoldIndicatorController.SetHighlighted,
            TabContents = tabContents,
            ShopItems = [.. items.Values.SelectMany(static row => row).Select(static row => row.Item)],
            HighlightTab = tab => tabs.Get<SingleChoice>()!.Show(Array.FindIndex(_tabs, row => row.Tab == tab)),
            ExchangeButton = exchangeTile,
            RestoreButton = Buttons.BuildSecondaryButton(UiText.RestorePurchases, Checkout.Instance.RestorePurchases,
                height: Buttons.RowButtonHeight),
        };
        return Pages.BuildFadingPage("ShoppingPanel", shop, overlayOpacity,
        [
            Pages.BuildHeader(UiText.Shop, shop.GoBack),
            WalletDisplay.Build(),
            tabs.Pin(PinPoint.Top, insetY: 128),
            shop.RestoreButton.Pin(PinPoint.Centre, insetY: -407),
            .. tabContents.Values,
        ]);
    }

    private static (Node Tile, ShopTile Item)[] CreateItems(ShoppingEnum tab, float tileWidth) =>
        [.. Products.GetProducts(tab).Select((product, index) => ShopTiles.Create(product, index, tileWidth))];

    private static Node BuildTabContent(ShoppingEnum tab, (Node Tile, ShopTile Item)[] items) =>
        Layout.Row([.. items.Select(static item => item.Tile)]).Gap(16).Pin(PinPoint.Centre, insetY: -86).Named(tab.ToString());

    /// <summary>The tile that exchanges all of the player's gold for coins.</summary>
    private static ExchangeTile CreateExchangeTile()
    {
        var button = new Button { Clicked = Checkout.Instance.AskToExchangeAllGold };
        var price = ShopTiles.CreateGoldPrice(button);
        var coinsLabel = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.Bold);
        var tile = ShopTiles.Build(button, ExchangeTileWidth, price.Node,
            Layout.CentreInSquare(170, Icons.BuildIcon(IconSet.Refill, 100, Theme.MutedText)),
            Layout.Space(),
            Layout.Text(coinsLabel),
            Layout.Text(UiText.CoinsForAllGold, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre));
        return new() { Node = tile.Named("Exchange"), CoinsLabel = coinsLabel, Price = price };
    }
}
