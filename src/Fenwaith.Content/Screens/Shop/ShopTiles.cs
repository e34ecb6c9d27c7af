namespace Fenwaith.Content;

/// <summary>Builds the shop's tiles. A click anywhere on a tile buys its product.</summary>
internal static class ShopTiles
{
    private const float TileHeight = 560;

    /// <param name="index">Position of the product on its tab.</param>
    public static (Node Node, ShopTile Tile) Create(Product product, int index, float width, Checkout checkout)
    {
        var button = new Button();
        PriceView price = product.IsSoldForGold ? TilePrices.CreateGoldPrice(button) : TilePrices.CreateMoneyPrice(button);
        var canHaveDiscount = product.Page == ShopTab.PremiumAccount;
        var regularPrice = canHaveDiscount ? BuildRegularPrice(product.GoldPrice) : null;
        var tile = new ShopTile
        {
            Product = product,
            Buy = checkout.Buy,
            DiscountedProduct = canHaveDiscount ? product.DiscountedProduct : null,
            Price = price,
            RegularPrice = regularPrice,
            PurchasedPanel = Layout.Row(Badges.BuildChip(UiText.Owned, Theme.SuccessColor, IconSet.Check))
                .Align(Alignment.Centre).Height(TilePrices.Height),
        };
        button.Clicked += tile.OnClickButton;
        var contents = ProductPictures.Build(product, index, width);
        if (regularPrice != null) contents = [.. contents, regularPrice];
        var node = BuildTile(button, width, price.Node, contents);
        if (product.Goods.Vehicle != null) AddRefusalSound(node, tile);
        return (node.WithChildren(tile.PurchasedPanel).Named(product.Id), tile);
    }

    /// <summary>A tile with any contents, also for offers that aren't products.</summary>
    public static Node BuildTile(Button button, float width, Node priceNode, params ReadOnlySpan<Node> contents)
    {
        var outline = Frames.BuildSelectionOutline();
        return Layout.Column(Layout.Space()).Gap(6).CrossAlign(Alignment.Centre).Pad(18, 20)
            .Width(width).Height(TileHeight)
            .MakeClickable(button, Frames.CreatePanel())
            .WithChildren(contents).WithChildren(Layout.Space(10), priceNode, outline)
            .With(new HoverVisibility { Button = button, ShownOnHover = [outline] })
            .BlockEarlyClicks(dimmedNode: priceNode);
    }

    /// <summary>Adds a sound for clicks on a vehicle that the player owns already.</summary>
    private static void AddRefusalSound(Node node, ShopTile tile)
    {
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/negative") };
        var refusalSound = new OwnedVehicleSound { Item = tile, NegativeAudio = speaker };
        node.Get<Button>()!.Clicked += refusalSound.PlayAudio;
        node.With(speaker, refusalSound);
    }

    /// <summary>The regular price, crossed out beside the reduced price. Only shown while there is a discount.</summary>
    private static Node BuildRegularPrice(int amount)
    {
        var line = new Node("Line", size: new(0, 2)) { new RoundedPanel { Radius = 1, Color = Theme.MutedText } };
        return Layout.Row(Prices.BuildPrice(amount, isGold: true, Theme.SmallFontSize, Theme.MutedText), line.StretchAcross(-6))
            .Named("UsualPrice");
    }
}
