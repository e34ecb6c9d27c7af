namespace Fenwaith.Content;

/// <summary>The shop, with five pages of tiles. Each tile offers one product, and a click anywhere on the tile buys it.</summary>
public static class ShopScreen
{
    private const float TileHeight = 560, PriceWidth = 200;

    /// <summary>Number of icons in each layer of the piles on the tiles, from the bottom up. Larger packs have larger piles.</summary>
    private static readonly int[][] _pileLayers = [[1], [2], [2, 1], [3, 2], [3, 2, 1], [4, 3, 2]];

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
                var (tile, item) = CreateTile(product, tiles.ChildCount, tileWidth);
                tiles.Add(tile);
                items.Add(item);
            }
            tabContents[tab] = tiles;
        }
        var exchangeCoinsLabel = Frames.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.Bold);
        var exchangeGoldLabels = CreateGoldLabels();
        var exchangeTile = BuildExchangeTile(exchangeCoinsLabel, exchangeGoldLabels);
        tabContents[ShoppingEnum.Coins].Add(exchangeTile);
        tabContents[ShoppingEnum.PremiumAccount].Add(Layout.Row(Layout.Text(UiText.PremiumDescription, color: Theme.MutedText))
            .Pin(0.5f, 1, 0, -50));
        var shop = new ShopPanelController
        {
            Slide = new(),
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
            Dialogs.BuildPageHeader(UiText.Shop, shop.GoBack),
            PurchaseElements.BuildWallet(),
            tabs.Pin(0.5f, 1, 0, 128),
            shop.RestoreButton.Pin(0.5f, 0.5f, 0, -407),
            .. tabContents.Values,
        ]);
    }

    /// <summary>The tile that exchanges all of the player's gold for coins.</summary>
    private static Node BuildExchangeTile(Label coinsLabel, Label[] goldLabels)
    {
        var button = new Button { Clicked = GoldExchange.AskToExchangeAll };
        return BuildTile(button, 243, BuildGoldPrice(button, goldLabels),
            Layout.CentreInSquare(170, UiElements.BuildIcon(IconSet.Refill, 100, Theme.MutedText)),
            Layout.Space(),
            Layout.Text(coinsLabel),
            Layout.Text(UiText.CoinsForAllGold, Theme.SmallFontSize, Theme.MutedText, alignment: 0)).Named("Exchange");
    }

    private static (Node Tile, ShopItemuUI Item) CreateTile(Product product, int index, float width)
    {
        var button = new Button();
        var goldLabels = CreateGoldLabels();
        var moneyLabel = product.Golds > 0 ? null : Frames.CreateLabel("", weight: FontWeight.SemiBold);
        var regularPrice = product.Page == ShoppingEnum.PremiumAccount ? BuildRegularPrice(product.Golds) : null;
        var item = new ShopItemuUI
        {
            Product = product,
            skuDiscount = regularPrice == null ? null : product.DiscountedProduct,
            Price = moneyLabel,
            GoldPriceLabels = goldLabels,
            normalPrice = regularPrice,
            NotPurchasedPanel = moneyLabel == null ? BuildGoldPrice(button, goldLabels) : BuildMoneyPrice(button, moneyLabel),
            PurchasedPanel = Layout.Row(UiElements.BuildChip(UiText.Owned, Theme.SuccessColor, IconSet.Check)).Align(0).Height(58),
        };
        button.Clicked = item.OnClickButton;
        var contents = BuildGoods(product, index, width);
        if (regularPrice != null) contents = [.. contents, regularPrice];
        var tile = BuildTile(button, width, item.NotPurchasedPanel, contents);
        if (product.Goods.Vehicle != null) AddRefusalSound(tile, item);
        return (tile.WithChildren(item.PurchasedPanel).Named(product.Id), item);
    }

    /// <summary>Adds a sound for clicks on a vehicle that the player owns already.</summary>
    private static void AddRefusalSound(Node tile, ShopItemuUI item)
    {
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/negative") };
        var refusalSound = new SwipeAudioController { Item = item, NegativeAudio = speaker };
        tile.Get<Button>()!.Clicked += refusalSound.PlayAudio;
        tile.With(speaker, refusalSound);
    }

    /// <summary>The regular price, crossed out beside the reduced price.</summary>
    private static Node BuildRegularPrice(int amount)
    {
        var line = new Node("Line", size: new(0, 2)) { new RoundedPanel { Radius = 1, Color = Theme.MutedText } };
        return Layout.Row(UiElements.BuildPrice(amount, isGold: true, Theme.SmallFontSize, Theme.MutedText), line.StretchAcross(-6))
            .Named("UsualPrice");
    }

    // ---- contents of a tile: a picture and text ----

    private static Node[] BuildGoods(Product product, int index, float width)
    {
        var goods = product.Goods;
        if (goods.Vehicle is { } vehicle)
            return [UiElements.BuildVehicleImage(vehicle, 324), Layout.Space(), UiElements.BuildVehicleName(vehicle, Theme.LeadFontSize)];
        if (product.Page == ShoppingEnum.Bundles) return BuildBundle(goods, index);
        var (icon, color, amount, unitText) = goods switch
        {
            { Golds: > 0 } => (IconSet.Gold, Theme.Gold, goods.Golds, UiText.GoldUnit),
            { Coins: > 0 } => (IconSet.Coin, Theme.Coin, goods.Coins, UiText.CoinsUnit),
            _ => (IconSet.Diamond, Theme.Premium, goods.PremiumBattles, UiText.PremiumBattlesUnit),
        };
        var fontSize = width > 250 ? Theme.HeadFontSize : Theme.TitleFontSize;
        return
        [
            BuildPile(icon, color, index),
            Layout.Space(),
            Layout.BuildValue(NumberFormatter.FormatGrouped(amount), fontSize, weight: FontWeight.Bold, alignment: 0),
            Layout.Text(unitText, Theme.SmallFontSize, Theme.MutedText, alignment: 0),
        ];
    }

    /// <summary>The contents of a tile that offers a pack of coins and premium battles.</summary>
    private static Node[] BuildBundle(Goods goods, int index) =>
    [
        Layout.Row(BuildPile(IconSet.Coin, Theme.Coin, 1 + 2 * index), BuildPile(IconSet.Diamond, Theme.Premium, 2 * index)).Gap(0),
        Layout.Space(),
        Layout.Text(index == 0 ? UiText.StarterPack : UiText.OperatorPack, Theme.TitleFontSize, weight: FontWeight.Bold, alignment: 0),
        Layout.Row().Gap(9).WithChildren(
            UiElements.BuildMoney(goods.Coins),
            Layout.BuildValue("+", color: Theme.MutedText),
            UiElements.BuildIcon(IconSet.Diamond, 20, Theme.Premium),
            Layout.BuildValue(NumberFormatter.FormatGrouped(goods.PremiumBattles)),
            Layout.Text(UiText.PremiumBattlesUnit, Theme.SmallFontSize, Theme.MutedText)),
    ];

    private static Node BuildPile(VectorIcon icon, Color color, int pileIndex)
    {
        var pile = new Node("Pile", size: new(200, 170)).Size(200, 170);
        var layers = _pileLayers[pileIndex];
        var iconSize = layers[0] < 4 ? 84 : 68;
        for (var layer = 0; layer < layers.Length; layer++)
            for (var i = 0; i < layers[layer]; i++)
            {
                var x = (i - (layers[layer] - 1) / 2f) * iconSize * 0.83f;
                var y = (layer - (layers.Length - 1) / 2f) * iconSize / 2;
                pile.Add(new Node("Piece", position: new(x, y, 0), size: new(iconSize)) { new Icon { Shape = icon, Color = color } });
            }
        return pile;
    }

    // ---- appearance of a tile ----

    private static Node BuildTile(Button button, float width, Node priceNode, params ReadOnlySpan<Node> contents)
    {
        var outline = UiElements.BuildSelectionOutline();
        return Layout.Column(Layout.Space()).Gap(6).CrossAlign(0).Pad(18, 20).Width(width).Height(TileHeight)
            .MakeClickable(button, Frames.CreatePanel())
            .WithChildren(contents)
            .WithChildren(Layout.Space(10), priceNode, outline)
            .With(new HoverVisibility { Button = button, ShownOnHover = [outline] })
            .BlockEarlyClicks(priceNode);
    }

    private static Node BuildMoneyPrice(Button tile, Label priceLabel) => BuildPrice(tile, priceLabel, Layout.Text(priceLabel));

    /// <summary>Creates two labels for the same price: one for a tile in its normal state, and one for a tile under the pointer.</summary>
    private static Label[] CreateGoldLabels() =>
        [Frames.CreateLabel("", weight: FontWeight.SemiBold), Frames.CreateLabel("", weight: FontWeight.SemiBold)];

    /// <summary>
    /// A price in gold. While the pointer is over the tile, the price has a dark background, because the golden icon would hardly stand out
    /// against the filled button.
    /// </summary>
    private static Node BuildGoldPrice(Button tile, params ReadOnlySpan<Label> labels)
    {
        var normalPrice = Layout.Row(UiElements.BuildGold(23), Layout.Text(labels[0])).Gap(8);
        var hoveredPrice = PurchaseElements.BuildPriceTag(UiElements.BuildGold(23), Layout.Text(labels[1]));
        return BuildPrice(tile, new(), normalPrice, hoveredPrice)
            .With(new HoverVisibility { Button = tile, ShownOnHover = [hoveredPrice], HiddenOnHover = [normalPrice] });
    }

    /// <summary>The price of a tile. It looks like a button, and is filled while the pointer is over the tile.</summary>
    private static Node BuildPrice(Button tile, Label label, params ReadOnlySpan<Node> children)
    {
        var background = new RoundedPanel { Radius = 10, ShadowBlur = 11, ShadowOffset = 4 };
        var appearance = new ButtonAppearance { Button = tile, Background = background, Label = label, IsPrimaryOnHover = true };
        return Layout.Row(Frames.CreateStretchedNode("Face", background)).Align(0).Size(PriceWidth, 58).With(appearance)
            .WithChildren(children)
            .Named("Price");
    }
}
