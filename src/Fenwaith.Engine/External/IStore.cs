namespace Fenwaith.Engine;

/// <summary>A product that has been paid for.</summary>
/// <param name="Id">Unique id of this purchase.</param>
public readonly record struct StoreOrder(string Id, string Product);

public readonly record struct FailedPurchase(string Product, string Reason)
{
    private const string CancelledReason = "UserCancelled";

    /// <summary>Whether the player has changed their mind, so that nothing went wrong.</summary>
    public bool IsCancelled => Reason == CancelledReason;

    public static FailedPurchase Cancelled(string product) => new(product, CancelledReason);
}

/// <summary>Sells products for real money.</summary>
public interface IStore
{
    bool IsReady { get; }

    /// <summary>Whether the store can restore permanent purchases.</summary>
    bool CanRestore { get; }

    /// <param name="onStarted">Called with an error message, or with an empty string once the store is ready.</param>
    /// <param name="onDelivered">Called for each paid order, and again after each start until the order is finished.</param>
    void Start(
        IReadOnlyList<string> products, Action<string> onStarted, Action<StoreOrder> onDelivered, Action<FailedPurchase> onFailed);

    /// <summary>Returns the price with its currency, or an empty string if the product can't be bought.</summary>
    string GetPriceText(string product);
    void Buy(string product);

    /// <summary>Call this once the product has been saved for the player, or the order will be delivered again.</summary>
    void Finish(StoreOrder order);

    /// <summary>Delivers all permanent purchases again.</summary>
    /// <param name="callback">Called at the end, with false if the store couldn't be reached.</param>
    void Restore(Action<bool> callback);
}
