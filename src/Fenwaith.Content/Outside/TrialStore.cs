using System.Text;

namespace Fenwaith.Content;

/// <summary>
/// Stands for a store as long as the game has none. It keeps a book of its own, as a real one does, but takes no money, and tells the player
/// so before each purchase.
/// </summary>
public sealed class TrialStore : IStore
{
    private const string BookName = "trial-store";

    /// <summary>What a real store might ask.</summary>
    private static readonly Dictionary<Sku, string> _prices = new()
    {
        [Sku.gold2800] = "4.99 €", [Sku.gold7000] = "9.99 €", [Sku.gold15000] = "19.99 €", [Sku.gold36000] = "39.99 €", [Sku.gold78000] = "79.99 €",
        [Sku.elitedrone04gremlin] = "14.99 €", [Sku.elitedrone05raven] = "19.99 €", [Sku.elitedrone08firefly] = "29.99 €", [Sku.elitedrone09rapier] = "34.99 €",
        [Sku.bundlestarterpack] = "2.99 €", [Sku.bundleoperatorpack] = "24.99 €",
    };

    private List<StoreOrder> _unfinished = [];
    private Action<StoreOrder>? _delivered;
    private Action<string, string>? _failed;

    public bool IsReady => _delivered != null;

    public void Start(IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed)
    {
        (_delivered, _failed) = (delivered, failed);
        var lines = Encoding.UTF8.GetString(Files.Read(BookName) ?? []).Split('\n').Select(static line => line.Split(' '));
        _unfinished = [.. lines.Where(static line => line.Length == 2).Select(static line => new StoreOrder(line[0], line[1]))];
        Outside.Answer(() => started(""));
        foreach (var order in _unfinished.ToArray()) Outside.Answer(() => delivered(order));
    }

    public string PriceText(string product) => Enum.TryParse<Sku>(product, out var sku) ? _prices.GetValueOrDefault(sku, "") : "";

    public void Buy(string product) => TrialWindows.Ask(PriceText(product), isTaken =>
    {
        if (!isTaken)
        {
            _failed!(product, IStore.Cancelled);
            return;
        }
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), product);
        _unfinished.Add(order);
        WriteBook();
        Outside.Answer(() => _delivered!(order));
    });

    public void Finish(StoreOrder order)
    {
        _unfinished.Remove(order);
        WriteBook();
    }

    private void WriteBook() => Files.Write(BookName, Encoding.UTF8.GetBytes(string.Join('\n', _unfinished.Select(static order => $"{order.Id} {order.Product}"))));
}
