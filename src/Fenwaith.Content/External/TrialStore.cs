using System.Text;

namespace Fenwaith.Content;

/// <summary>Stands in for a real store. It takes no money, and says so before each purchase.</summary>
public sealed class TrialStore : IStore
{
    private const string RecordFileName = "trial-store";

    /// <summary>Examples of prices, like those that a real store would show.</summary>
    private static readonly Dictionary<Sku, string> _prices = new()
    {
        [Sku.gold2800] = "4.99 €",
        [Sku.gold7000] = "9.99 €",
        [Sku.gold15000] = "19.99 €",
        [Sku.gold36000] = "39.99 €",
        [Sku.gold78000] = "79.99 €",
        [Sku.elitedrone04gremlin] = "14.99 €",
        [Sku.elitedrone05raven] = "19.99 €",
        [Sku.elitedrone08firefly] = "29.99 €",
        [Sku.elitedrone09rapier] = "34.99 €",
        [Sku.bundlestarterpack] = "2.99 €",
        [Sku.bundleoperatorpack] = "24.99 €",
    };

    private readonly List<OrderEntry> _orders = [];
    private Action<StoreOrder>? _onDelivered;
    private Action<FailedPurchase>? _onFailed;

    public bool IsReady => _onDelivered != null;
    public bool CanRestore => true;

    public void Start(
        IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<FailedPurchase> failed)
    {
        _onDelivered = delivered;
        _onFailed = failed;
        _orders.Clear();
        foreach (var line in Encoding.UTF8.GetString(Files.Read(RecordFileName) ?? []).Split('\n'))
            if (OrderEntry.Parse(line) is { } entry) _orders.Add(entry);
        const string noError = "";
        ExternalServices.CallNextFrame(() => started(noError));
        DeliverOrders(static entry => !entry.IsFinished);
    }

    public string GetPriceText(string product) => Enum.TryParse<Sku>(product, out var sku) ? _prices.GetValueOrDefault(sku, "") : "";

    public void Buy(string product) => TrialWindows.ConfirmPurchase(GetPriceText(product), isAccepted =>
    {
        if (!isAccepted)
        {
            _onFailed!(FailedPurchase.Cancelled(product));
            return;
        }
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), product);
        _orders.Add(new(order, IsFinished: false));
        SaveOrders();
        ExternalServices.CallNextFrame(() => _onDelivered!(order));
    });

    public void Finish(StoreOrder order)
    {
        _orders.RemoveAll(entry => entry.Order == order);
        var isPermanent = Products.All.Any(product => product.Id == order.Product && product.Goods.Vehicle != null);
        if (isPermanent) _orders.Add(new(order, IsFinished: true));
        SaveOrders();
    }

    public void Restore(Action<bool> finished)
    {
        DeliverOrders(static entry => entry.IsFinished);
        ExternalServices.CallNextFrame(() => finished(true));
    }

    private void DeliverOrders(Predicate<OrderEntry> filter)
    {
        foreach (var entry in _orders.FindAll(filter)) ExternalServices.CallNextFrame(() => _onDelivered!(entry.Order));
    }

    private void SaveOrders() => Files.Write(RecordFileName, Encoding.UTF8.GetBytes(string.Join('\n', _orders)));

    /// <summary>A line of the saved record: the order's id, the product and, if the order is finished, one more word.</summary>
    private readonly record struct OrderEntry(StoreOrder Order, bool IsFinished)
    {
        public override string ToString() => $"{Order.Id} {Order.Product}{(IsFinished ? " finished" : "")}";

        public static OrderEntry? Parse(string line) => line.Split(' ') is [var id, var product, .. var remainingWords]
            ? new(new(id, product), IsFinished: remainingWords.Length > 0)
            : null;
    }
}
