using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A store that remembers its orders when the game ends. It delivers each order twice, and again after a restart.</summary>
internal sealed class RepeatingStore : IStore
{
    private Action<StoreOrder>? _onDelivered;
    private Action<FailedPurchase>? _onFailed;
    private readonly List<StoreOrder> _orders = [];
    private int _orderCount;

    public List<StoreOrder> UnfinishedOrders { get; } = [];

    /// <summary>All goods that players have paid for.</summary>
    public Goods SoldGoods { get; private set; }
    public string RefusalReason { get; set; } = "";
    public bool CanRestore => true;
    public bool IsReady => _onDelivered != null;

    public void Start(
        IReadOnlyList<string> products, Action<string> onStarted, Action<StoreOrder> onDelivered, Action<FailedPurchase> onFailed)
    {
        (_onDelivered, _onFailed) = (onDelivered, onFailed);
        foreach (var order in UnfinishedOrders) Deliver(order);
    }

    public string GetPriceText(string product) => Products.All.Any(item => item.Id == product) ? "5 €" : "";

    public void Buy(string product)
    {
        if (RefusalReason != "")
        {
            ExternalServices.CallNextFrame(() => _onFailed!(new(product, RefusalReason)));
            return;
        }
        var order = new StoreOrder($"{++_orderCount}", product);
        SoldGoods += Products.All.First(item => item.Id == product).Goods;
        UnfinishedOrders.Add(order);
        _orders.Add(order);
        Deliver(order);
    }

    public void Finish(StoreOrder order) => UnfinishedOrders.Remove(order);

    public void Restore(Action<bool> callback)
    {
        foreach (var order in _orders) Deliver(order);
        ExternalServices.CallNextFrame(() => callback(true));
    }

    private void Deliver(StoreOrder order)
    {
        ExternalServices.CallNextFrame(() => _onDelivered!(order));
        ExternalServices.CallNextFrame(() => _onDelivered!(order));
    }
}
