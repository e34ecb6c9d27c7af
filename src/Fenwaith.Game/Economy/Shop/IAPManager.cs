namespace Fenwaith.Game;

/// <summary>
/// Handles purchases in the shop. Packs that cost gold are paid from the player's balance, and everything else is bought through the store.
/// Orders from the store are accepted in every scene, and each is granted exactly once.
/// </summary>
/// <remarks>
/// An order is granted and recorded in the profile in the same frame, so both are saved in one write. Only then is the order marked as
/// finished. Until that has happened, the store keeps delivering it.
/// </remarks>
public static class IAPManager
{
    /// <summary>
    /// Maximum number of orders to restore, which is more than a server can have missed. A malicious server could invent any number of
    /// orders, and the more there are, the longer it takes to check each one.
    /// </summary>
    private const int MaxRestoredOrders = 500;

    private static bool _isStarted;

    static IAPManager() => GameHost.Starting += static () => _isStarted = false;

    /// <summary>Connects to the store. Every scene with a shop calls this, so a failed attempt is repeated.</summary>
    public static void InitializePurchasing()
    {
        if (_isStarted) return;
        _isStarted = true;
        ExternalServices.Store.Start([.. Products.InStore.Select(static product => product.Id)], Started, Deliver, HandleFailure);
    }

    private static void Started(string problem)
    {
        _isStarted = problem == "";
        if (problem == "") FWDebug.Log("OnInitialized: PASS");
        else FWDebug.LogWarning("OnInitializeFailed InitializationFailureReason:" + problem);
        ShopPanelController.Instance?.Refresh();
    }

    // ---- purchases started by the player ----

    /// <summary>Buys a product by its ID. Tells the player if the product is no longer sold.</summary>
    public static void BuyProductByProductId(Sku sku)
    {
        var unsold = new Product(sku, ShoppingEnum.Bundles, default);
        BuyProductByProductId(Products.All.FirstOrDefault(product => product.Sku == sku) ?? unsold);
    }

    public static void BuyProductByProductId(Product product)
    {
        if (product.Golds > 0) Exchange(product.Golds, product.Goods, product.Id);
        else if (!ExternalServices.Store.IsReady) ReportFailure("BuyProductID FAIL. Not initialized.");
        else if (ExternalServices.Store.PriceText(product.Id) == "")
            ReportFailure("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase: "
                + product.Id);
        else
        {
            FWDebug.Log($"Purchasing product asynchronously: '{product.Id}'");
            BackEndManager.Instance?.SaveShoppingEvent("Click buy " + product.Id);
            BackEndManager.Instance?.IsBuyProduct = true;
            ExternalServices.Store.Buy(product.Id);
        }
    }

    /// <summary>
    /// Exchanges all of the player's gold for coins after asking for confirmation. Gold received while the prompt is open isn't exchanged.
    /// </summary>
    public static void AskToExchangeAll()
    {
        var golds = UserManager.Instance.Golds;
        if (golds > 0) WindowManager.ShowWindowSystemMessage()?.ShowExchangeAll(CoinsFor(golds), () => Exchange(golds));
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
            var before = UserSettings.Instance.ValidOrders;
            ExternalServices.Store.Restore(hasLooked =>
            {
                FWDebug.Log($"RestorePurchases continuing: {hasLooked}. If no further messages, no purchases available to restore.");
                if (!hasLooked) ReportFailure("RestorePurchases FAIL. The store gave no answer.");
                else if (UserSettings.Instance.ValidOrders == before)
                    WindowManager.ShowWindowSystemMessage()?.ShowNothingToRestore();
            });
        }
    }

    /// <summary>Number of coins that the player gets for an amount of gold. Packs of coins have their own prices.</summary>
    public static int CoinsFor(int golds) => (int)Math.Min((long)golds * StaticIdentifiers.COEF_FOR_COINS, int.MaxValue);

    public static void Exchange(int golds) => Exchange(golds, new(Coins: CoinsFor(golds)), "coins for all gold");

    private static void Exchange(int golds, Goods goods, string what)
    {
        if (!UserManager.Instance.SubGolds(golds, buy: goods.Grant))
        {
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughGold();
            return;
        }
        BackEndManager.Instance?.SaveShoppingEvent("Click buy " + what);
        ShowConfirmation(goods);
    }

    // ---- responses from the store ----

    private static void Deliver(StoreOrder order)
    {
        BackEndManager.Instance?.IsBuyProduct = false;
        if (Grant(GetOrderNote(order)) is { } goods) ShowConfirmation(goods);
        else if (!IsGranted(order))
        {
            Log.Error($"Order {order.Id} is for \"{order.Product}\", which this version doesn't know. "
                + "The store keeps the order for a version that does.");
            return;
        }
        UserSettings.Instance.daoManager.SavePreferencNow(then: () => ExternalServices.Store.Finish(order));
    }

    private static void HandleFailure(string product, string reason)
    {
        BackEndManager.Instance?.IsBuyProduct = false;
        var report = $"OnPurchaseFailed: FAIL. Product: '{product}', PurchaseFailureReason: {reason}";
        if (reason == IStore.Cancelled) BackEndManager.Instance?.SaveShoppingEvent(report);
        else ReportFailure(report);
    }

    private static void ReportFailure(string report)
    {
        FWDebug.Log(report);
        BackEndManager.Instance?.SaveShoppingEvent(report);
        WindowManager.ShowWindowSystemMessage()?.ShowPurchaseFailed();
    }

    private static void ShowConfirmation(Goods goods)
    {
        BackEndManager.Instance?.BackupAccount();
        PanelCoinsPurchasedDynauUI.Show(Words.ThankYou, Words.PurchaseComplete, goods);
    }

    // ---- granting each order only once ----

    private static string GetOrderNote(StoreOrder order) => $"{order.Product}:{order.Id}";
    private static bool IsGranted(StoreOrder order) => UserManager.Instance.IsValidOrder(GetOrderNote(order));

    /// <returns>What the player has received. Null if the order was already granted or the product is unknown.</returns>
    private static Goods? Grant(string note)
    {
        var product = Products.All.FirstOrDefault(product => note.StartsWith(product.Id + ':', StringComparison.Ordinal));
        if (product == null || !UserManager.Instance.RememberValidOrder(note)) return null;
        FWDebug.Log("Purchase ok, " + product.Id);
        product.Delivery.Grant();
        return product.Delivery;
    }

    /// <summary>Grants purchases again after the profile has been replaced with a backup that lacks the newest orders.</summary>
    /// <param name="orders">The orders in the replaced profile.</param>
    internal static void GrantMissingOrders(string orders)
    {
        var newer = NotesIn(orders).Except(NotesIn(UserSettings.Instance.ValidOrders));
        foreach (var note in newer.TakeLast(MaxRestoredOrders)) Grant(note);

        static List<string> NotesIn(string orders) => StringUtils.ToListByComma(orders, StringSplitOptions.RemoveEmptyEntries);
    }
}
