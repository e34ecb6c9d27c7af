namespace Fenwaith.Content;

/// <summary>The pictures and texts on the shop's tiles, which show what the player gets.</summary>
internal static class ProductPictures
{
    /// <summary>The piles of icons on the tiles: the number of icons in each layer, from the bottom up.</summary>
    private static readonly int[][] _piles = [[1], [2], [2, 1], [3, 2], [3, 2, 1], [4, 3, 2]];

    /// <param name="index">Position of the product on its tab. Later products have larger piles.</param>
    public static Node[] Build(Product product, int index, float width)
    {
        var goods = product.Goods;
        if (goods.Vehicle is { } vehicle)
            return [VehicleViews.BuildImage(vehicle, width: 324), Layout.Space(), VehicleViews.BuildName(vehicle, Theme.LeadFontSize)];
        if (product.Page == ShopTab.Bundles) return BuildBundle(goods, index);

        var (icon, color, amount, unitText) = goods switch
        {
            { Gold: > 0 } => (IconSet.Gold, Theme.Gold, goods.Gold, UiText.GoldUnit),
            { Coins: > 0 } => (IconSet.Coin, Theme.Coin, goods.Coins, UiText.CoinsUnit),
            _ => (IconSet.Diamond, Theme.Premium, goods.PremiumBattles, UiText.PremiumBattlesUnit),
        };
        const float minWidthOfLargeTiles = 250;
        var fontSize = width > minWidthOfLargeTiles ? Theme.HeadFontSize : Theme.TitleFontSize;
        return
        [
            BuildPile(icon, color, index),
            Layout.Space(),
            Layout.BuildValue(NumberFormatter.FormatGrouped(amount), fontSize, weight: FontWeight.Bold, alignment: Alignment.Centre),
            Layout.Text(unitText, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre),
        ];
    }

    /// <summary>The contents of a tile that offers a pack of coins and premium battles.</summary>
    /// <param name="index">0 for the smaller pack, and 1 for the larger one, which has larger piles.</param>
    private static Node[] BuildBundle(Goods goods, int index) =>
    [
        Layout.Row().Gap(0).WithChildren(
            BuildPile(IconSet.Coin, Theme.Coin, pileIndex: 2 * index + 1),
            BuildPile(IconSet.Diamond, Theme.Premium, pileIndex: 2 * index)),
        Layout.Space(),
        Layout.Text(
            index == 0 ? UiText.StarterPack : UiText.OperatorPack, Theme.TitleFontSize,
            weight: FontWeight.Bold, alignment: Alignment.Centre),
        Layout.Row().Gap(9).WithChildren(
            Prices.BuildMoney(goods.Coins),
            Layout.BuildValue("+", color: Theme.MutedText),
            Icons.BuildIcon(IconSet.Diamond, 20, Theme.Premium),
            Layout.BuildValue(NumberFormatter.FormatGrouped(goods.PremiumBattles)),
            Layout.Text(UiText.PremiumBattlesUnit, Theme.SmallFontSize, Theme.MutedText)),
    ];

    /// <param name="pileIndex">Index of the pile in <see cref="_piles"/>.</param>
    private static Node BuildPile(VectorIcon icon, Color color, int pileIndex)
    {
        const float width = 200, height = 170, largeIconSize = 84, smallIconSize = 68;
        const float columnSpacing = 0.83f; // relative to the size of the icons, which overlap
        var pile = new Node("Pile", size: new(width, height)).Size(width, height);
        var layers = _piles[pileIndex];
        var iconSize = layers[0] < 4 ? largeIconSize : smallIconSize; // so that four of them fit
        for (var layer = 0; layer < layers.Length; layer++)
        {
            var iconCount = layers[layer];
            var y = (layer - (layers.Length - 1) / 2f) * iconSize / 2;
            for (var i = 0; i < iconCount; i++)
            {
                var x = (i - (iconCount - 1) / 2f) * iconSize * columnSpacing;
                pile.Add(new Node("Piece", position: new(x, y, 0), size: new(iconSize)) { new Icon { Shape = icon, Color = color } });
            }
        }
        return pile;
    }
}
