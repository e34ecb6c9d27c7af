namespace Fenwaith.Game;

/// <summary>What to send again if a request gets lost. If there are several, the ones with the lowest value come first.</summary>
[Flags]
public enum RetryableRequest
{
    None = 0,
    Comparison = 1, // of the profile with the server's copy
    Purchase = 2, Statistic = 4, Upgrade = 8, Account = 16, // instead of any of these, the whole profile is uploaded
    Options = 32, // the player's settings
    WarResult = 64, // the result of a clan war
}

/// <summary>Data that still has to be sent. Kept when the scene changes, which cancels all requests.</summary>
internal sealed class UnsentData
{
    public const double ResendDelaySeconds = 5;

    /// <summary>The profile's change counter when it was last uploaded. Null if it has to be uploaded in any case.</summary>
    private long? _uploadedChangeCount;

    private double _nextRetryTime;

    /// <summary>Orders without a reply. Until they are settled, the profile is neither compared nor uploaded automatically.</summary>
    public List<PendingOrder> PendingOrders { get; } = [];

    /// <summary>Whether the server may be processing an order. Orders from before a restart only count once they are looked up.</summary>
    public bool IsOrderSent => PendingOrders.Exists(static pending => pending.LatestRequest != null);

    public bool HasPendingOrder(Endpoint endpoint)
    {
        foreach (var pending in PendingOrders) // asked in every frame, so this creates no lambda
            if (pending.Order.Endpoint == endpoint) return true;
        return false;
    }

    /// <summary>Whether the profile has changed since the server last accepted it. If so, it's uploaded at the next opportunity.</summary>
    public bool IsProfileUnsent(long changeCount) => changeCount != _uploadedChangeCount;

    public void MarkProfileSent(long changeCount) => _uploadedChangeCount = changeCount;
    public void MarkProfileUnsent() => _uploadedChangeCount = null;

    /// <summary>Requests that got lost, or whose data changed while they were being sent. They are retried one by one.</summary>
    public RetryableRequest LostRequests { get; private set; }

    public void AddLostRequest(RetryableRequest request) => LostRequests |= request;

    /// <summary>Returns the next request to retry, at most one every few seconds, so that the server isn't flooded.</summary>
    public RetryableRequest TakeNextRetry()
    {
        if (LostRequests == RetryableRequest.None || Clock.Now < _nextRetryTime) return RetryableRequest.None;
        _nextRetryTime = Clock.Now + ResendDelaySeconds;

        var nextRequest = Enum.GetValues<RetryableRequest>()
            .First(request => request != RetryableRequest.None && LostRequests.HasFlag(request));
        LostRequests &= ~nextRequest;
        return nextRequest;
    }

    /// <summary>Called after each sign-in, which may be to another account. That isn't possible while an order is pending.</summary>
    public void Reset()
    {
        LostRequests = RetryableRequest.None;
        MarkProfileUnsent();
    }
}
