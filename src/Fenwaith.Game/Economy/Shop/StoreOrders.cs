namespace Fenwaith.Game;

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
