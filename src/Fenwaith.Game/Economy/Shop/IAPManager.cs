namespace Fenwaith.Game;

/// <summary>
/// Handles purchases in the shop. Packs that cost gold are paid from the player's balance, and everything else is bought through the store.
/// Orders from the store are accepted in every scene, and each is granted exactly once.
/// </summary>
/// <remarks>
/// Each order is granted and recorded in the profile in the same frame, so that both are saved together. After that, the order is marked as
/// finished. Until then, the store keeps delivering it.
/// </remarks>
public static class IAPManager
{
    /// <summary>
    /// Maximum number of orders to restore. A genuine backup never lacks this many, but a malicious server could send an endless list.
    /// </summary>
    private const int MaxRestoredOrders = 500;

    private static bool _isStarted;

    static IAPManager() => GameHost.GameStarting += static () => _isStarted = false;

    /// <summary>Connects to the store. Every scene with a shop calls this, so a failed attempt is repeated.</summary>
    public static void InitializePurchasing()
    {
        if (_isStarted) return;
        _isStarted = true;
        ExternalServices.Store.Start([.. Products.StoreProducts.Select(static product => product.Id)], Started, HandleOrder, HandleFailure);
    }

    private static void Started(string error)
    {
        _isStarted = error == "";
        if (error == "") Log.Info("OnInitialized: PASS");
        else Log.Warn("OnInitializeFailed InitializationFailureReason:" + error);
        ShopPanelController.Instance?.Refresh();
    }

    // ---- purchases started by the player ----

    /// <summary>Buys a product by its ID. Tells the player if the product is no longer sold.</summary>
    public static void BuyProductByProductId(Sku sku)
    {
        var unsoldProduct = new Product(sku, ShoppingEnum.Bundles, default);
        BuyProductByProductId(Products.All.FirstOrDefault(product => product.Sku == sku) ?? unsoldProduct);
    }

    public static void BuyProductByProductId(Product product)
    {
        if (product.Golds > 0) ExchangeGold(product.Golds, product.Goods, product.Id);
        else if (!ExternalServices.Store.IsReady) ReportFailure("BuyProductID FAIL. Not initialized.");
        else if (ExternalServices.Store.GetPriceText(product.Id) == "")
            ReportFailure("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase: "
                + product.Id);
        else
        {
            Log.Info($"Purchasing product asynchronously: '{product.Id}'");
            BackEndManager.Instance?.Wallet.ReportShopping("Click buy " + product.Id);
            BackEndManager.Instance?.IsBuyProduct = true;
            ExternalServices.Store.Buy(product.Id);
        }
    }

    /// <summary>
    /// Exchanges all of the player's gold for coins after asking for confirmation. Gold received while the prompt is open isn't exchanged.
    /// </summary>
    public static void AskToExchangeAllGold()
    {
        var golds = UserManager.Instance.Golds;
        if (golds > 0) WindowManager.ShowWindowSystemMessage()?.ShowExchangeAll(GetCoinsForGold(golds), () => ExchangeGold(golds));
    }

    /// <summary>
    /// Asks the store for permanent purchases from the past, such as vehicles, because the player may have made them with another profile.
    /// </summary>
    public static void RestorePurchases()
    {
        if (!ExternalServices.Store.IsReady) ReportFailure("RestorePurchases FAIL. Not initialized.");
        else if (!ExternalServices.Store.CanRestore)
            ReportFailure($"RestorePurchases FAIL. Not supported on this platform. Current = {ExternalServices.Store.GetType().Name}");
        else
        {
            var previousOrders = UserSettings.Instance.ValidOrders;
            ExternalServices.Store.Restore(hasSucceeded =>
            {
                Log.Info($"RestorePurchases continuing: {hasSucceeded}. If no further messages, no purchases available to restore.");
                if (!hasSucceeded) ReportFailure("RestorePurchases FAIL. The store gave no answer.");
                else if (UserSettings.Instance.ValidOrders == previousOrders)
                    WindowManager.ShowWindowSystemMessage()?.ShowNothingToRestore();
            });
        }
    }

    /// <summary>Number of coins that the player gets for an amount of gold. Packs of coins have their own prices.</summary>
    public static int GetCoinsForGold(int golds) => (int)Math.Min((long)golds * StaticIdentifiers.COEF_FOR_COINS, int.MaxValue);

    public static void ExchangeGold(int golds) => ExchangeGold(golds, new(Coins: GetCoinsForGold(golds)), "coins for all gold");

    private static void ExchangeGold(int golds, Goods goods, string productName)
    {
        if (!UserManager.Instance.SubGolds(golds, addPurchase: goods.AddToProfile))
        {
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughGold();
            return;
        }
        BackEndManager.Instance?.Wallet.ReportShopping("Click buy " + productName);
        ShowConfirmation(goods);
    }

    // ---- responses from the store ----

    private static void HandleOrder(StoreOrder order)
    {
        BackEndManager.Instance?.IsBuyProduct = false;
        if (GrantOrder(GetOrderKey(order)) is { } goods) ShowConfirmation(goods);
        else if (!IsGranted(order))
        {
            Log.Error($"Order {order.Id} is for \"{order.Product}\", which this version doesn't know. "
                + "The store keeps the order for a version that does.");
            return;
        }
        UserSettings.Instance.daoManager.SavePreferencNow(onSaved: () => ExternalServices.Store.Finish(order));
    }

    private static void HandleFailure(string product, string reason)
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

    private static void ShowConfirmation(Goods goods)
    {
        BackEndManager.Instance?.Profiles.Backup();
        PanelCoinsPurchasedDynauUI.Show(UiText.ThankYou, UiText.PurchaseComplete, goods);
    }

    // ---- granting each order only once ----

    private static string GetOrderKey(StoreOrder order) => $"{order.Product}:{order.Id}";
    private static bool IsGranted(StoreOrder order) => UserManager.Instance.IsValidOrder(GetOrderKey(order));

    /// <returns>What the player has received. Null if the order was already granted or the product is unknown.</returns>
    private static Goods? GrantOrder(string orderKey)
    {
        var product = Products.All.FirstOrDefault(product => orderKey.StartsWith(product.Id + ':', StringComparison.Ordinal));
        if (product == null || !UserManager.Instance.RememberValidOrder(orderKey)) return null;
        Log.Info("Purchase ok, " + product.Id);
        product.StoreGoods.AddToProfile();
        return product.StoreGoods;
    }

    /// <summary>Grants purchases again after the profile has been replaced with a backup that lacks the newest orders.</summary>
    /// <param name="orderList">The orders in the replaced profile.</param>
    internal static void GrantMissingOrders(string orderList)
    {
        var missingOrderKeys = SplitOrderKeys(orderList).Except(SplitOrderKeys(UserSettings.Instance.ValidOrders));
        foreach (var orderKey in missingOrderKeys.TakeLast(MaxRestoredOrders)) GrantOrder(orderKey);

        static List<string> SplitOrderKeys(string orderList) => StringUtils.ToListByComma(orderList, StringSplitOptions.RemoveEmptyEntries);
    }
}
