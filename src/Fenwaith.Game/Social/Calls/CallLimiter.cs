namespace Fenwaith.Game;

/// <summary>
/// Limits how often lobby calls from other players make this client send requests to the server. A single call can reach thousands of
/// clients. The first few requests of a kind are sent immediately, and further ones only at intervals.
/// </summary>
/// <param name="getTime">Returns the current time in seconds.</param>
public sealed class CallLimiter(Func<double> getTime)
{
    private const int MaxBurst = 4, MaxLimits = 50;

    private readonly Dictionary<(LimitedRequest Request, string CallerNick), TokenBucket> _limits = [];
    private readonly List<TokenBucket> _waitingLimits = []; // only used in Update, and kept so that it creates no objects

    /// <summary>Sends a request now or, if the rate limit forbids it, later: once for all calls that have arrived by then.</summary>
    /// <param name="callerNick">Nick of the player who sent the call, if there is a separate limit for each caller.</param>
    public void Run(LimitedRequest request, Action sendRequest, string callerNick = "")
    {
        if (FindLimit(request, callerNick) is not { } limit) return;
        limit.PendingRequest = sendRequest;
        limit.RunIfDue(getTime());
    }

    /// <summary>Sends a request now, if the rate limit allows it. Otherwise skips it, because it would be pointless later.</summary>
    public void RunNowOrSkip(LimitedRequest request, Action sendRequest, string callerNick)
    {
        if (FindLimit(request, callerNick)?.TryUseSlot(getTime()) == true) sendRequest();
    }

    /// <summary>Sends the requests that have had to wait. Called in each frame.</summary>
    public void Update()
    {
        _waitingLimits.Clear();
        foreach (var limit in _limits.Values)
            if (limit.PendingRequest != null) _waitingLimits.Add(limit);
        foreach (var limit in _waitingLimits) limit.RunIfDue(getTime()); // requests can change _limits, so they can't run in the loop above
    }

    public void Clear() => _limits.Clear();

    /// <summary>Returns the limit for a request, or null if too many players are calling at the moment.</summary>
    private TokenBucket? FindLimit(LimitedRequest request, string callerNick)
    {
        if (_limits.TryGetValue((request, callerNick), out var limit)) return limit;
        if (callerNick != "" && _limits.Count >= MaxLimits)
        {
            RemoveUnusedLimits();
            if (_limits.Count >= MaxLimits) return null;
        }
        return _limits[(request, callerNick)] = new(request.IntervalSeconds);
    }

    private void RemoveUnusedLimits()
    {
        foreach (var (key, limit) in _limits)
            if (limit.IsUnused(getTime())) _limits.Remove(key);
    }

    /// <summary>A token bucket: each interval adds a slot for one request, and up to <see cref="MaxBurst"/> unused ones are kept.</summary>
    private sealed class TokenBucket(double intervalSeconds)
    {
        private double _lastUsedSlotTime = double.NegativeInfinity;

        public Action? PendingRequest { get; set; }

        /// <summary>Whether a new limit would allow just as many requests as this one.</summary>
        public bool IsUnused(double time) => PendingRequest == null && _lastUsedSlotTime <= GetOldestValidTime(time);

        public bool TryUseSlot(double time)
        {
            var slotTime = Math.Max(_lastUsedSlotTime, GetOldestValidTime(time)) + intervalSeconds;
            if (slotTime > time) return false;
            _lastUsedSlotTime = slotTime;
            return true;
        }

        public void RunIfDue(double time)
        {
            if (PendingRequest is not { } sendRequest || !TryUseSlot(time)) return;
            PendingRequest = null;
            sendRequest();
        }

        /// <summary>Slots that were free before this time have expired, so that no more than a few requests are sent at once.</summary>
        private double GetOldestValidTime(double time) => time - MaxBurst * intervalSeconds;
    }
}
