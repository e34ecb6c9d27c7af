using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A store whose orders outlive the games that sell through it. It delivers each order twice, and again after a restart.</summary>
internal sealed class Till : IStore
{
    private Action<StoreOrder>? _delivered;
    private Action<string, string>? _failed;
    private readonly List<StoreOrder> _all = [];
    private int _sold;

    public List<StoreOrder> Unfinished { get; } = [];

    /// <summary>Everything that players have paid for.</summary>
    public Goods Sold { get; private set; }
    public string Refusal { get; set; } = "";
    public bool CanRestore => true;
    public bool IsReady => _delivered != null;

    public void Start(IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed)
    {
        (_delivered, _failed) = (delivered, failed);
        foreach (var order in Unfinished) Deliver(order);
    }

    public string PriceText(string product) => Products.All.Any(one => one.Id == product) ? "5 €" : "";

    public void Buy(string product)
    {
        if (Refusal != "")
        {
            Outside.Answer(() => _failed!(product, Refusal));
            return;
        }
        var order = new StoreOrder($"{++_sold}", product);
        Sold += Products.All.First(one => one.Id == product).Goods;
        Unfinished.Add(order);
        _all.Add(order);
        Deliver(order);
    }

    public void Finish(StoreOrder order) => Unfinished.Remove(order);

    public void Restore(Action<bool> done)
    {
        foreach (var order in _all) Deliver(order);
        Outside.Answer(() => done(true));
    }

    private void Deliver(StoreOrder order)
    {
        Outside.Answer(() => _delivered!(order));
        Outside.Answer(() => _delivered!(order));
    }
}
