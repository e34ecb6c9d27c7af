using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A store that remembers its orders when the game ends. It delivers each order twice, and again after a restart.</summary>
internal sealed class RepeatingStore : IStore
{
    private Action<StoreOrder>? _delivered;
    private Action<string, string>? _failed;
    private readonly List<StoreOrder> _orders = [];
    private int _sold;

    public List<StoreOrder> Unfinished { get; } = [];

    /// <summary>All goods that players have paid for.</summary>
    public Goods SoldGoods { get; private set; }
    public string Refusal { get; set; } = "";
    public bool CanRestore => true;
    public bool IsReady => _delivered != null;

    public void Start(
        IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed)
    {
        (_delivered, _failed) = (delivered, failed);
        foreach (var order in Unfinished) Deliver(order);
    }

    public string PriceText(string product) => Products.All.Any(one => one.Id == product) ? "5 €" : "";

    public void Buy(string product)
    {
        if (Refusal != "")
        {
            ExternalServices.CallNextFrame(() => _failed!(product, Refusal));
            return;
        }
        var order = new StoreOrder($"{++_sold}", product);
        SoldGoods += Products.All.First(one => one.Id == product).Goods;
        Unfinished.Add(order);
        _orders.Add(order);
        Deliver(order);
    }

    public void Finish(StoreOrder order) => Unfinished.Remove(order);

    public void Restore(Action<bool> done)
    {
        foreach (var order in _orders) Deliver(order);
        ExternalServices.CallNextFrame(() => done(true));
    }

    private void Deliver(StoreOrder order)
    {
        ExternalServices.CallNextFrame(() => _delivered!(order));
        ExternalServices.CallNextFrame(() => _delivered!(order));
    }
}
