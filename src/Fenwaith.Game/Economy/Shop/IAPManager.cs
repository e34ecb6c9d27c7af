namespace Fenwaith.Game;

/// <summary>
/// The one connection between the game and the store. It outlives the scenes, because the store can deliver an order at any time. Shows the
/// player what happened to their purchases, and informs the server.
/// </summary>
public static class IAPManager
{
    private static StorePurchases? _purchases;

    static IAPManager() => GameHost.GameStarting += static () => _purchases = null;

    private static StorePurchases Purchases => _purchases ??= ConnectToStore();

    private static StorePurchases ConnectToStore()
    {
        var purchases = new StorePurchases(ExternalServices.Store, UserManager.Instance, UserSettings.Instance);
        purchases.StoreStarted += static () => ShopPanelController.Instance?.Refresh();
        purchases.PurchaseStarted += static product =>
        {
            Report("Click buy " + product.Id);
            BackEndManager.Instance?.IsPurchaseOpen = true;
        };
        purchases.PurchaseEnded += static () => BackEndManager.Instance?.IsPurchaseOpen = false;
        purchases.GoodsReceived += static goods =>
        {
            BackEndManager.Instance?.Profiles.Backup();
            PanelCoinsPurchasedDynauUI.ShowPurchase(goods);
        };
        purchases.NothingRestored += static () => WindowManager.ShowWindowSystemMessage()?.ShowNothingToRestore();
        purchases.Cancelled += Report;
        purchases.Failed += static report =>
        {
            Report(report);
            WindowManager.ShowWindowSystemMessage()?.ShowPurchaseFailed();
        };
        return purchases;
    }

    private static void Report(string text) => BackEndManager.Instance?.Wallet.ReportShopping(text);

    /// <summary>Connects to the store. Every scene with a shop calls this, so a failed attempt is repeated.</summary>
    public static void InitializePurchasing() => Purchases.Start();
    public static void RestorePurchases() => Purchases.Restore();

    /// <summary>Buys a product by its ID. Tells the player if the product is no longer sold.</summary>
    public static void BuyProductByProductId(Sku sku)
    {
        var unsoldProduct = new Product(sku, ShoppingEnum.Bundles, default);
        BuyProductByProductId(Products.All.FirstOrDefault(product => product.Sku == sku) ?? unsoldProduct);
    }

    /// <summary>Buys a product from the store, or for gold if it has a price in gold.</summary>
    public static void BuyProductByProductId(Product product)
    {
        if (product.Golds > 0) GoldExchange.Buy(product.Golds, product.Goods, product.Id);
        else Purchases.Buy(product);
    }
}

/// <summary>Sells coins and premium battles for the player's gold.</summary>
public static class GoldExchange
{
    /// <summary>Returns the number of coins that the player gets for an amount of gold. Packs of coins have their own prices.</summary>
    public static int GetCoins(int golds) => (int)Math.Min((long)golds * StaticIdentifiers.COEF_FOR_COINS, int.MaxValue);

    /// <summary>Exchanges all of the player's gold after a confirmation. Gold received in the meantime isn't exchanged.</summary>
    public static void AskToExchangeAll()
    {
        var golds = UserManager.Instance.Wallet.Gold;
        if (golds > 0) WindowManager.ShowWindowSystemMessage()?.ShowExchangeAll(GetCoins(golds), () => BuyCoins(golds));
    }

    public static void BuyCoins(int golds) => Buy(golds, new(Coins: GetCoins(golds)), "coins for all gold");

    /// <summary>Adds the goods to the profile if the player has enough gold.</summary>
    public static void Buy(int golds, Goods goods, string productName)
    {
        var player = UserManager.Instance;
        if (!player.Wallet.TryPayGold(golds, addPurchase: () => player.AddGoods(goods)))
        {
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughGold();
            return;
        }
        BackEndManager.Instance?.Wallet.ReportShopping("Click buy " + productName);
        BackEndManager.Instance?.Profiles.Backup();
        PanelCoinsPurchasedDynauUI.ShowPurchase(goods);
    }
}
