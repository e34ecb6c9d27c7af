namespace Fenwaith.Game;

/// <summary>Grants each order from the store exactly once. The order and its goods are saved together.</summary>
internal sealed class StoreOrders(UserManager player)
{
    private const int MaxRestoredOrders = 500; // a malicious server could send an endless list

    public bool IsGranted(StoreOrder order) => player.Orders.Contains(GetCreditedId(order));

    /// <returns>What the player has received. Null if the order was already granted or the product is unknown.</returns>
    public Goods? Grant(StoreOrder order) => Grant(GetCreditedId(order));

    /// <summary>Grants purchases again after the profile has been replaced with a backup that lacks the newest orders.</summary>
    public void GrantMissing(string previousOrderIds, string restoredOrderIds)
    {
        var missingIds = CreditedOrders.Split(previousOrderIds).Except(CreditedOrders.Split(restoredOrderIds));
        foreach (var orderId in missingIds.TakeLast(MaxRestoredOrders)) Grant(orderId);
    }

    private Goods? Grant(string orderId)
    {
        var product = Products.All.FirstOrDefault(product => orderId.StartsWith(product.Id + ':', StringComparison.Ordinal));
        if (product == null || !player.Orders.TryAdd(orderId)) return null;
        Log.Info("Purchase ok, " + product.Id);
        player.AddGoods(product.StoreGoods);
        return product.StoreGoods;
    }

    /// <summary>Returns the ID under which the profile stores an order. It also tells the product.</summary>
    private static string GetCreditedId(StoreOrder order) => $"{order.Product}:{order.Id}";
}
