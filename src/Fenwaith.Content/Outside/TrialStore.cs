using System.Text;

namespace Fenwaith.Content;

/// <summary>
/// Stands in for a real store until the game has one. Like a real store, it keeps its own record of purchases. It takes no money, and tells
/// the player so before each purchase.
/// </summary>
public sealed class TrialStore : IStore
{
    private const string RecordFile = "trial-store";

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

    /// <summary>The store's record of permanent purchases and of orders that aren't finished yet.</summary>
    private readonly List<Entry> _orders = [];
    private Action<StoreOrder>? _delivered;
    private Action<string, string>? _failed;

    public bool IsReady => _delivered != null;
    public bool CanRestore => true;

    public void Start(IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed)
    {
        _delivered = delivered;
        _failed = failed;
        _orders.Clear();
        foreach (var orderLine in Encoding.UTF8.GetString(Files.Read(RecordFile) ?? []).Split('\n'))
            if (orderLine.Split(' ') is [var id, var product, .. var remainingFields])
                _orders.Add(new(new(id, product), IsFinished: remainingFields.Length > 0));
        ExternalServices.CallNextFrame(() => started(""));
        Deliver(static entry => !entry.IsFinished);
    }

    public string PriceText(string product) => Enum.TryParse<Sku>(product, out var sku) ? _prices.GetValueOrDefault(sku, "") : "";

    public void Buy(string product) => TrialWindows.ConfirmPurchase(PriceText(product), isAccepted =>
    {
        if (!isAccepted)
        {
            _failed!(product, IStore.CancelledReason);
            return;
        }
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), product);
        _orders.Add(new(order, IsFinished: false));
        SaveOrders();
        ExternalServices.CallNextFrame(() => _delivered!(order));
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
        Deliver(static entry => entry.IsFinished);
        ExternalServices.CallNextFrame(() => finished(true));
    }

    private void Deliver(Predicate<Entry> filter)
    {
        foreach (var entry in _orders.FindAll(filter)) ExternalServices.CallNextFrame(() => _delivered!(entry.Order));
    }

    private void SaveOrders() => Files.Write(RecordFile, Encoding.UTF8.GetBytes(string.Join('\n', _orders)));

    private readonly record struct Entry(StoreOrder Order, bool IsFinished)
    {
        /// <summary>Returns the line for this entry in the saved record.</summary>
        public override string ToString() => $"{Order.Id} {Order.Product}{(IsFinished ? " finished" : "")}";
    }
}
