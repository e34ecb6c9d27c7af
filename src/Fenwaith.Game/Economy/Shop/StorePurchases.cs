namespace Fenwaith.Game;

/// <summary>Buys and restores products through the store. Raises events, because it can deliver orders at any time.</summary>
internal sealed class StorePurchases(IStore store, UserManager player, UserSettings profile)
{
    private readonly StoreOrders _orders = new(player);
    private bool _isStartingOrStarted;

    /// <summary>The store has answered, so its prices may have changed.</summary>
    public event Action? StoreStarted;
    public event Action<Product>? PurchaseStarted;

    /// <summary>The store has delivered an order or reported a failure, so no purchase is open any more.</summary>
    public event Action? PurchaseEnded;
    public event Action<Goods>? GoodsReceived;
    public event Action? NothingRestored;

    /// <summary>Something has failed. Passes a text for the server's log, and whether the player has cancelled it.</summary>
    public event Action<string, bool>? Failed;

    /// <summary>Connects to the store. A failed attempt can be repeated.</summary>
    public void Start()
    {
        if (_isStartingOrStarted) return;
        _isStartingOrStarted = true;
        store.Start([.. Products.StoreProducts.Select(static product => product.Id)], OnStarted, OnOrderDelivered, OnPurchaseFailed);
    }

    private void OnStarted(string error)
    {
        _isStartingOrStarted = error == "";
        if (error == "") Log.Info("OnInitialized: PASS");
        else Log.Warn("OnInitializeFailed InitializationFailureReason:" + error);
        StoreStarted?.Invoke();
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

    /// <summary>Asks the store for permanent purchases, such as vehicles, that the player has made with another profile.</summary>
    public void Restore()
    {
        if (!store.IsReady) Fail("RestorePurchases FAIL. Not initialized.");
        else if (!store.CanRestore) Fail($"RestorePurchases FAIL. Not supported on this platform. Current = {store.GetType().Name}");
        else
        {
            var previousOrders = profile.CreditedOrderIds;
            store.Restore(hasSucceeded => OnRestored(hasSucceeded, previousOrders));
        }
    }

    private void OnRestored(bool hasSucceeded, string previousOrders)
    {
        Log.Info($"RestorePurchases continuing: {hasSucceeded}. If no further messages, no purchases available to restore.");
        if (!hasSucceeded) Fail("RestorePurchases FAIL. The store gave no answer.");
        else if (profile.CreditedOrderIds == previousOrders) NothingRestored?.Invoke();
    }

    /// <summary>Grants an order, and marks it as finished once the profile is saved. Until then, the store delivers it again.</summary>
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
        if (newGoods is { } goods) GoodsReceived?.Invoke(goods); // the store may deliver an order again that was already granted
        profile.Store.Save(onSaved: () => store.Finish(order));
    }

    private void OnPurchaseFailed(FailedPurchase purchase)
    {
        PurchaseEnded?.Invoke();
        Fail($"OnPurchaseFailed: FAIL. Product: '{purchase.Product}', PurchaseFailureReason: {purchase.Reason}", purchase.IsCancelled);
    }

    private void Fail(string report, bool isCancelled = false)
    {
        if (!isCancelled) Log.Info(report);
        Failed?.Invoke(report, isCancelled);
    }
}

/// <summary>Grants each order from the store exactly once. The order and its goods are saved together.</summary>
internal sealed class StoreOrders(UserManager player)
{
    /// <summary>A genuine backup never lacks this many orders, but a malicious server could send an endless list.</summary>
    private const int MaxRestoredOrders = 500;

    public bool IsGranted(StoreOrder order) => player.Orders.Contains(GetKey(order));

    /// <returns>What the player has received. Null if the order was already granted or the product is unknown.</returns>
    public Goods? Grant(StoreOrder order) => Grant(GetKey(order));

    /// <summary>Grants purchases again after the profile has been replaced with a backup that lacks the newest orders.</summary>
    /// <param name="previousOrders">The orders in the replaced profile.</param>
    /// <param name="restoredOrders">The orders in the backup.</param>
    public void GrantMissing(string previousOrders, string restoredOrders)
    {
        var missingOrderKeys = CreditedOrders.Split(previousOrders).Except(CreditedOrders.Split(restoredOrders));
        foreach (var orderKey in missingOrderKeys.TakeLast(MaxRestoredOrders)) Grant(orderKey);
    }

    private Goods? Grant(string orderKey)
    {
        var product = Products.All.FirstOrDefault(product => orderKey.StartsWith(product.Id + ':', StringComparison.Ordinal));
        if (product == null || !player.Orders.TryAdd(orderKey)) return null;
        Log.Info("Purchase ok, " + product.Id);
        player.AddGoods(product.StoreGoods);
        return product.StoreGoods;
    }

    private static string GetKey(StoreOrder order) => $"{order.Product}:{order.Id}";
}
