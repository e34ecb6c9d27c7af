using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Kinds of requests that can get lost. They are retried in this order.</summary>
[Flags]
public enum RetryableRequest
{
    None = 0, BestBackup = 1, Purchase = 2, Statistic = 4, Upgrade = 8, Account = 16, Setup = 32, WarResult = 64,
}

/// <summary>
/// Data that still has to be sent to the server. It's kept when the scene changes, because the end of a scene cancels its requests.
/// </summary>
internal sealed class UnsentData
{
    /// <summary>Time between two attempts to send lost data again.</summary>
    public const double ResendDelaySeconds = 5;

    private long _acceptedChangeCount;
    private double _nextRetryTime;

    /// <summary>
    /// Orders that the server hasn't replied to yet. It may already have deducted their price, so the profile is neither compared nor
    /// uploaded automatically until they are settled.
    /// </summary>
    public List<PendingOrder> PendingOrders { get; } = [];

    /// <summary>Whether an order of this kind is still pending. There can be only one of each kind at a time.</summary>
    public bool HasPendingOrder(Endpoint endpoint)
    {
        foreach (var pending in PendingOrders)
            if (pending.Order.Endpoint == endpoint) return true;
        return false;
    }

    /// <summary>Requests that got lost, or whose data changed while they were being sent. They are retried one by one.</summary>
    public RetryableRequest LostRequests { get; private set; }

    /// <summary>
    /// Whether the profile has changed since the server last accepted it. If so, it's uploaded after the next sign-in, in the next scene or
    /// when the game quits.
    /// </summary>
    /// <param name="changeCount">The profile's change counter.</param>
    public bool IsProfileUnsent(long changeCount) => changeCount != _acceptedChangeCount;

    /// <param name="changeCount">The profile's change counter at the time when the profile was sent.</param>
    public void MarkProfileSent(long changeCount) => _acceptedChangeCount = changeCount;

    public void Add(RetryableRequest lostRequest) => LostRequests |= lostRequest;

    /// <summary>
    /// Returns the next request to retry. Returns at most one every few seconds, so that a server that comes back online isn't flooded.
    /// </summary>
    public RetryableRequest TakeNextRetry()
    {
        if (LostRequests == RetryableRequest.None || Clock.Now < _nextRetryTime) return RetryableRequest.None;
        _nextRetryTime = Clock.Now + ResendDelaySeconds;
        var nextRequest = (RetryableRequest)((int)LostRequests & -(int)LostRequests);
        LostRequests &= ~nextRequest;
        return nextRequest;
    }

    /// <summary>Marks the profile as not uploaded, because the server now has a different one.</summary>
    public void MarkProfileUnsent() => _acceptedChangeCount = 0;

    /// <summary>
    /// Discards the lost requests and marks the profile as not uploaded. Called after each sign-in, because the player may have switched
    /// accounts.
    /// </summary>
    public void Reset()
    {
        LostRequests = RetryableRequest.None;
        MarkProfileUnsent();
    }
}
