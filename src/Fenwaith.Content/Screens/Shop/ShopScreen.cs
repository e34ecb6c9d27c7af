namespace Fenwaith.Content;

/// <summary>The shop, with five pages of tiles. Each tile offers one product, and a click anywhere on the tile buys it.</summary>
public static class ShopScreen
{
    private const float TileHeight = 560, PriceWidth = 200;

    /// <summary>Number of icons in each layer of the piles on the tiles, from the bottom up. Larger packs have larger piles.</summary>
    private static readonly int[][] _piles = [[1], [2], [2, 1], [3, 2], [3, 2, 1], [4, 3, 2]];

    /// <param name="dimness">Opacity of the dark overlay behind the page. It has to be higher if there are panels behind the
    /// page.</param>
    public static Node Build(float dimness = 0.78f)
    {
        ShopPanelController shop = null!;
        List<ShopItemuUI> items = [];
        var panes = new Dictionary<ShoppingEnum, Node>
        {
            [ShoppingEnum.Golds] = Tiles(ShoppingEnum.Golds, 292, items),
            [ShoppingEnum.Coins] = Tiles(ShoppingEnum.Coins, 243, items),
            [ShoppingEnum.PremiumAccount] = Tiles(ShoppingEnum.PremiumAccount, 243, items),
            [ShoppingEnum.AceTank] = Tiles(ShoppingEnum.AceTank, 366, items),
            [ShoppingEnum.Bundles] = Tiles(ShoppingEnum.Bundles, 460, items),
        };
        var golds = GoldPrice();
        var exchange = Tile(243, IAPManager.AskToExchangeAll, button => GoldPriceTag(button, golds),
            Kit.Middle(170, Parts.Icon(IconSet.Refill, 100, Theme.Soft)),
            Kit.Space(),
            Kit.Text(out var coins, Theme.Title, weight: FontWeight.Bold),
            Kit.Text(Words.ForAllGold, Theme.Small, Theme.Soft, side: 0));
        panes[ShoppingEnum.Coins].Add(exchange.Named("Exchange"));
        panes[ShoppingEnum.PremiumAccount].Add(Kit.Row(Kit.Text(Words.PremiumReason, color: Theme.Soft))
            .Pin(0.5f, 1, 0, -50));

        var tabs = Choices.Tabs(0, tab => shop.Select((ShoppingEnum)tab),
            Words.Gold, Words.Coins, Words.Premium, Words.EliteVehicles, Words.Bundles);
        var choice = tabs.Get<SingleChoice>()!;
        var restore = Buttons.Secondary(Words.RestorePurchases, IAPManager.RestorePurchases, height: Buttons.RowHeight);
        var page = Pages.Fading("ShoppingPanel", out var slide, dimness,
        [
            Dialogs.Header(Words.Shop, () => shop.GoBack()),
            Offers.Wallet(),
            tabs.Pin(0.5f, 1, 0, 128),
            restore.Pin(0.5f, 0.5f, 0, -407),
            .. panes.Values,
        ]);
        shop = new()
        {
            Slide = slide,
            Panes = panes,
            Items = items,
            ShowTab = tab => choice.Show((int)tab),
            ExchangeButton = exchange,
            ExchangeCoins = coins,
            ExchangeGolds = golds,
            RestoreButton = restore,
        };
        return page.With(shop);
    }

    private static Node Tiles(ShoppingEnum page, float width, List<ShopItemuUI> items)
    {
        var tiles = Kit.Row().Gap(16).Pin(0.5f, 0.5f, 0, -86).Named(page.ToString());
        foreach (var product in Products.GetProducts(page)) tiles.Add(Tile(product, tiles.ChildCount, width, items));
        return tiles;
    }

    private static Node Tile(Product product, int place, float width, List<ShopItemuUI> items)
    {
        ShopItemuUI item = null!;
        Node priced = null!;
        var golds = GoldPrice();
        var money = product.Golds > 0 ? null : Frames.Text("", weight: FontWeight.SemiBold);
        var usual = product.Page == ShoppingEnum.PremiumAccount ? UsualPrice(product.Golds) : null;
        var parts = Goods(product, place, width);
        if (usual != null) parts = [.. parts, usual];
        var tile = Tile(width, () => item.OnClickButton(), Price, parts);
        var owned = Kit.Row(Parts.Chip(Words.Owned, Theme.Good, IconSet.Check)).Align(0).Height(58);
        item = new()
        {
            Product = product,
            skuDiscount = usual == null ? null : product.Discounted,
            Price = money,
            GoldPrices = golds,
            normalPrice = usual,
            NonPurchased = priced,
            Purchased = owned,
        };
        items.Add(item);
        if (product.Goods.Vehicle != null) RefuseOnClick(tile, item);
        return tile.And(owned).Named(product.Id);

        Node Price(Button button) =>
            priced = money == null ? GoldPriceTag(button, golds) : MoneyPrice(button, money);
    }

    /// <summary>Adds a sound for clicks on a vehicle that the player owns already.</summary>
    private static void RefuseOnClick(Node tile, ShopItemuUI item)
    {
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/negative") };
        var refusal = new SwipeAudioController { Item = item, NegativeAudio = speaker };
        tile.Get<Button>()!.Clicked += refusal.PlayAudio;
        tile.With(speaker, refusal);
    }

    /// <summary>The regular price, crossed out beside the reduced price.</summary>
    private static Node UsualPrice(int golds)
    {
        var line = new Node("Line", size: new(0, 2)) { new RoundBox { Radius = 1, Color = Theme.Soft } };
        return Kit.Row(Parts.Price(golds, isGold: true, Theme.Small, Theme.Soft), line.PinAcross(-6)).Named("UsualPrice");
    }

    // ---- contents of a tile: a picture and text ----

    private static Node[] Goods(Product product, int place, float width)
    {
        var goods = product.Goods;
        if (goods.Vehicle is { } vehicle)
            return [Parts.VehiclePicture(vehicle, 324), Kit.Space(), Parts.VehicleName(vehicle, Theme.Lead)];
        if (product.Page == ShoppingEnum.Bundles) return Bundle(goods, place);
        var (sign, color, amount, what) = goods switch
        {
            { Golds: > 0 } => (IconSet.Gold, Theme.Gold, goods.Golds, Words.OfGold),
            { Coins: > 0 } => (IconSet.Coin, Theme.Coin, goods.Coins, Words.OfCoins),
            _ => (IconSet.Diamond, Theme.Premium, goods.PremiumBattles, Words.OfBattles),
        };
        var size = width > 250 ? Theme.Head : Theme.Title;
        return
        [
            Pile(sign, color, place),
            Kit.Space(),
            Kit.Value(NumberFormatter.FormatGrouped(amount), size, weight: FontWeight.Bold, side: 0),
            Kit.Text(what, Theme.Small, Theme.Soft, side: 0),
        ];
    }

    /// <summary>The contents of a tile that offers a pack of coins and premium battles.</summary>
    private static Node[] Bundle(Goods goods, int place) =>
    [
        Kit.Row(Pile(IconSet.Coin, Theme.Coin, 1 + 2 * place), Pile(IconSet.Diamond, Theme.Premium, 2 * place)).Gap(0),
        Kit.Space(),
        Kit.Text(place == 0 ? Words.StarterPack : Words.OperatorPack, Theme.Title, weight: FontWeight.Bold, side: 0),
        Kit.Row().Gap(9).And(
            Parts.Money(goods.Coins),
            Kit.Value("+", color: Theme.Soft),
            Parts.Icon(IconSet.Diamond, 20, Theme.Premium),
            Kit.Value(NumberFormatter.FormatGrouped(goods.PremiumBattles)),
            Kit.Text(Words.OfBattles, Theme.Small, Theme.Soft)),
    ];

    private static Node Pile(VectorIcon sign, Color color, int place)
    {
        var pile = new Node("Pile", size: new(200, 170)).Size(200, 170);
        var layers = _piles[place];
        var size = layers[0] < 4 ? 84 : 68;
        for (var layer = 0; layer < layers.Length; layer++)
            for (var i = 0; i < layers[layer]; i++)
            {
                var x = (i - (layers[layer] - 1) / 2f) * size * 0.83f;
                var y = (layer - (layers.Length - 1) / 2f) * size / 2;
                pile.Add(new Node("Piece", at: new(x, y, 0), size: new(size)) { new Icon { Shape = sign, Color = color } });
            }
        return pile;
    }

    // ---- appearance of a tile ----

    private static Node Tile(float width, Action clicked, Func<Button, Node> price, params ReadOnlySpan<Node> parts)
    {
        var tile = Kit.Column(Kit.Space()).Gap(6).CrossAlign(0).Pad(18, 20).Width(width).Height(TileHeight).Clickable(clicked);
        var button = tile.Get<Button>()!;
        var face = price(button);
        var line = Parts.Chosen();
        tile.And(parts).And(Kit.Space(10), face, line);
        return tile.With(new HoverParts { Button = button, ShownOnHover = [line] }).EnabledOnceSeen(face);
    }

    private static Node MoneyPrice(Button tile, Label price) => BuildPrice(tile, price, Kit.Text(price));

    /// <summary>
    /// Two labels for the same price: one for the normal state of a tile, and one for the time while the pointer is over it.
    /// </summary>
    private static Label[] GoldPrice() =>
        [Frames.Text("", weight: FontWeight.SemiBold), Frames.Text("", weight: FontWeight.SemiBold)];

    /// <summary>
    /// A price in gold. While the pointer is over the tile, the price has a dark background, because the golden icon would hardly stand out
    /// against the filled button.
    /// </summary>
    private static Node GoldPriceTag(Button tile, params ReadOnlySpan<Label> golds)
    {
        var plain = Kit.Row(Parts.Gold(23), Kit.Text(golds[0])).Gap(8);
        var tagged = Offers.PriceTag(Parts.Gold(23), Kit.Text(golds[1]));
        return BuildPrice(tile, new(), plain, tagged)
            .With(new HoverParts { Button = tile, ShownOnHover = [tagged], HiddenOnHover = [plain] });
    }

    /// <summary>The price of a tile. It looks like a button, and is filled while the pointer is over the tile.</summary>
    private static Node BuildPrice(Button tile, Label words, params ReadOnlySpan<Node> parts)
    {
        var face = new RoundBox { Radius = 10, ShadowBlur = 11, ShadowOffset = 4 };
        var look = new ButtonLook { Button = tile, Plate = face, Label = words, IsMainOnHover = true };
        return Kit.Row(Frames.Stretched("Face", face)).Align(0).Size(PriceWidth, 58).With(look).And(parts)
            .Named("Price");
    }
}
