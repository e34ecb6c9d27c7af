namespace Fenwaith.Game;

/// <summary>
/// Buys products through the store, and those that cost gold from the player's balance. Orders from the store are accepted in every scene.
/// </summary>
public static class IAPManager
{
    private static bool _isStarted;

    static IAPManager() => GameHost.GameStarting += static () => _isStarted = false;

    private static IStore Store => ExternalServices.Store;

    /// <summary>Connects to the store. Every scene with a shop calls this, so a failed attempt is repeated.</summary>
    public static void InitializePurchasing()
    {
        if (_isStarted) return;
        _isStarted = true;
        Store.Start([.. Products.StoreProducts.Select(static product => product.Id)], OnStarted, OnOrderDelivered, OnPurchaseFailed);
    }

    private static void OnStarted(string error)
    {
        _isStarted = error == "";
        if (error == "") Log.Info("OnInitialized: PASS");
        else Log.Warn("OnInitializeFailed InitializationFailureReason:" + error);
        ShopPanelController.Instance?.Refresh();
    }

    /// <summary>Buys a product by its ID. Tells the player if the product is no longer sold.</summary>
    public static void BuyProductByProductId(Sku sku)
    {
        var unsoldProduct = new Product(sku, ShoppingEnum.Bundles, default);
        BuyProductByProductId(Products.All.FirstOrDefault(product => product.Sku == sku) ?? unsoldProduct);
    }

    public static void BuyProductByProductId(Product product)
    {
        if (product.Golds > 0) GoldExchange.Buy(product.Golds, product.Goods, product.Id);
        else if (!Store.IsReady) ReportFailure("BuyProductID FAIL. Not initialized.");
        else if (Store.GetPriceText(product.Id) == "")
            ReportFailure("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase: "
                + product.Id);
        else
        {
            Log.Info($"Purchasing product asynchronously: '{product.Id}'");
            BackEndManager.Instance?.Wallet.ReportShopping("Click buy " + product.Id);
            BackEndManager.Instance?.IsBuyProduct = true;
            Store.Buy(product.Id);
        }
    }

    /// <summary>
    /// Asks the store for permanent purchases from the past, such as vehicles, because the player may have made them with another profile.
    /// </summary>
    public static void RestorePurchases()
    {
        if (!Store.IsReady) ReportFailure("RestorePurchases FAIL. Not initialized.");
        else if (!Store.CanRestore)
            ReportFailure($"RestorePurchases FAIL. Not supported on this platform. Current = {Store.GetType().Name}");
        else
        {
            var previousOrders = UserSettings.Instance.ValidOrders;
            Store.Restore(hasSucceeded =>
            {
                Log.Info($"RestorePurchases continuing: {hasSucceeded}. If no further messages, no purchases available to restore.");
                if (!hasSucceeded) ReportFailure("RestorePurchases FAIL. The store gave no answer.");
                else if (UserSettings.Instance.ValidOrders == previousOrders)
                    WindowManager.ShowWindowSystemMessage()?.ShowNothingToRestore();
            });
        }
    }

    /// <summary>
    /// Grants an order and marks it as finished once the profile is saved. Until then, the store keeps delivering it.
    /// </summary>
    private static void OnOrderDelivered(StoreOrder order)
    {
        BackEndManager.Instance?.IsBuyProduct = false;
        var orders = new StoreOrders(UserManager.Instance);
        if (orders.Grant(order) is { } goods)
        {
            BackEndManager.Instance?.Profiles.Backup();
            PanelCoinsPurchasedDynauUI.ShowPurchase(goods);
        }
        else if (!orders.IsGranted(order))
        {
            Log.Error($"Order {order.Id} is for \"{order.Product}\", which this version doesn't know. "
                + "The store keeps the order for a version that does.");
            return;
        }
        UserSettings.Instance.daoManager.SavePreferencNow(onSaved: () => Store.Finish(order));
    }

    private static void OnPurchaseFailed(string product, string reason)
    {
        BackEndManager.Instance?.IsBuyProduct = false;
        var report = $"OnPurchaseFailed: FAIL. Product: '{product}', PurchaseFailureReason: {reason}";
        if (reason == IStore.CancelledReason) BackEndManager.Instance?.Wallet.ReportShopping(report);
        else ReportFailure(report);
    }

    private static void ReportFailure(string report)
    {
        Log.Info(report);
        BackEndManager.Instance?.Wallet.ReportShopping(report);
        WindowManager.ShowWindowSystemMessage()?.ShowPurchaseFailed();
    }
}
