namespace Fenwaith.Game;

/// <summary>
/// Buys and restores products through the platform's store. The results are events rather than return values, because
/// the store can deliver an order at any time, even one from an earlier run of the game.
/// </summary>
internal sealed class StorePurchases(IStore store, UserManager player, UserSettings profile)
{
    private readonly StoreOrders _orders = new(player);
    private bool _isStartingOrStarted;

    public event Action? StoreAnswered; // it has started, or can't; either way, the shop has to show its prices again
    public event Action<Product>? PurchaseStarted;
    public event Action? PurchaseEnded; // the store has delivered an order or reported a failure
    public event Action<Goods>? GoodsReceived;
    public event Action? NothingRestored;

    // The player has cancelled a purchase, or something has failed. Both pass a text for the server's log.
    public event Action<string>? Cancelled;
    public event Action<string>? Failed;

    /// <summary>Connects to the store. A failed attempt can be repeated.</summary>
    public void Start()
    {
        if (_isStartingOrStarted) return;
        _isStartingOrStarted = true;
        string[] productIds = [.. Products.StoreProducts.Select(static product => product.Id)];
        store.Start(productIds, OnStarted, OnOrderDelivered, OnPurchaseFailed);
    }

    private void OnStarted(string error)
    {
        var hasStarted = error == "";
        _isStartingOrStarted = hasStarted;
        if (hasStarted) Log.Info("OnInitialized: PASS");
        else Log.Warn("OnInitializeFailed InitializationFailureReason:" + error);
        StoreAnswered?.Invoke();
    }

    public void Buy(Product product)
    {
        if (!store.IsReady) Fail("BuyProductID FAIL. Not initialized.");
        else if (store.GetPriceText(product.Id) == "")
            Fail("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase: " + product.Id);
        else
        {
            Log.Info($"Purchasing product asynchronously: '{product.Id}'");
            PurchaseStarted?.Invoke(product);
            store.Buy(product.Id);
        }
    }

    /// <summary>Restores permanent purchases, such as vehicles, that the player made with another profile.</summary>
    public void Restore()
    {
        var previousOrderIds = profile.CreditedOrderIds;
        if (!store.IsReady) Fail("RestorePurchases FAIL. Not initialized.");
        else if (!store.CanRestore)
            Fail($"RestorePurchases FAIL. Not supported on this platform. Current = {store.GetType().Name}");
        else store.Restore(hasSucceeded => OnRestored(hasSucceeded, previousOrderIds));
    }

    /// <summary>Called once the store has delivered all orders that it can restore.</summary>
    private void OnRestored(bool hasSucceeded, string previousOrderIds)
    {
        Log.Info($"RestorePurchases continuing: {hasSucceeded}. If no further messages, no purchases available to restore.");
        if (!hasSucceeded) Fail("RestorePurchases FAIL. The store gave no answer.");
        else if (profile.CreditedOrderIds == previousOrderIds) NothingRestored?.Invoke();
    }

    /// <summary>Grants an order, and finishes it once the profile is saved. Otherwise, it is delivered again.</summary>
    private void OnOrderDelivered(StoreOrder order)
    {
        PurchaseEnded?.Invoke();
        var newGoods = _orders.Grant(order);
        if (!_orders.IsGranted(order))
        {
            Log.Error($"Order {order.Id} is for \"{order.Product}\", which this version doesn't know. "
                + "The store keeps the order for a version that does.");
            return;
        }
        // The store may deliver an order again that was already granted.
        if (newGoods is { } goods) GoodsReceived?.Invoke(goods);
        profile.Store.Save(onSaved: () => store.Finish(order));
    }

    private void OnPurchaseFailed(FailedPurchase purchase)
    {
        PurchaseEnded?.Invoke();
        var report = $"OnPurchaseFailed: FAIL. Product: '{purchase.Product}', PurchaseFailureReason: {purchase.Reason}";
        if (purchase.IsCancelled) Cancelled?.Invoke(report);
        else Fail(report);
    }

    private void Fail(string report)
    {
        Log.Info(report);
        Failed?.Invoke(report);
    }
}
