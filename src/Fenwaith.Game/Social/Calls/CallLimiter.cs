namespace Fenwaith.Game;

/// <summary>Limits how often lobby calls make this client send requests, because a single call can reach thousands of clients.</summary>
/// <param name="getTime">Returns the current time in seconds.</param>
public sealed class CallLimiter(Func<double> getTime)
{
    /// <summary>Maximum number of limits, so that many callers together can't send more requests than a few of them could.</summary>
    private const int MaxLimits = 50;

    /// <summary>The limit for each kind of request. Some kinds have a separate limit for each caller.</summary>
    private readonly Dictionary<(LimitedRequest Request, string CallerNick), RateLimit> _limits = [];
    private readonly List<RateLimit> _waitingLimits = []; // only used in Update, and kept so that it creates no objects

    /// <summary>Sends a request now or, if the rate limit forbids it, later: once for all calls that have arrived by then.</summary>
    /// <param name="callerNick">Nick of the player who sent the call, if there is a separate limit for each caller. Otherwise empty.</param>
    public void RunNowOrLater(LimitedRequest request, Action sendRequest, string callerNick = "")
    {
        var limit = FindOrAddLimit(request, callerNick);
        if (limit == null) return;
        limit.PendingRequest = sendRequest;
        limit.RunIfDue(getTime());
    }

    /// <summary>Sends a request now, if the rate limit allows it. Otherwise skips it, because it would be pointless later.</summary>
    public void RunNowOrSkip(LimitedRequest request, Action sendRequest, string callerNick)
    {
        var limit = FindOrAddLimit(request, callerNick);
        if (limit != null && limit.TryUseSlot(getTime())) sendRequest();
    }

    /// <summary>Sends the requests that have had to wait. Called in each frame.</summary>
    public void Update()
    {
        _waitingLimits.Clear();
        foreach (var limit in _limits.Values)
            if (limit.PendingRequest != null) _waitingLimits.Add(limit);
        // Requests can change _limits, so they can't run in the loop above.
        foreach (var limit in _waitingLimits) limit.RunIfDue(getTime());
    }

    public void Clear() => _limits.Clear();

    /// <summary>Returns the limit for a request, or null if too many players are calling at the moment.</summary>
    private RateLimit? FindOrAddLimit(LimitedRequest request, string callerNick)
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

    /// <summary>
    /// Each interval adds a slot for one request, and a few unused slots are kept. With an interval of 30 seconds, four requests can be sent
    /// at once after two quiet minutes, and then one every 30 seconds.
    /// </summary>
    private sealed class RateLimit(double intervalSeconds)
    {
        private const int MaxUnusedSlots = 4;

        private double _lastUsedSlotTime = double.NegativeInfinity;

        public Action? PendingRequest { get; set; }

        /// <summary>Whether a new limit would allow just as many requests as this one.</summary>
        public bool IsUnused(double time) => PendingRequest == null && _lastUsedSlotTime <= GetOldestSlotTime(time);

        public bool TryUseSlot(double time)
        {
            var nextSlotTime = Math.Max(_lastUsedSlotTime, GetOldestSlotTime(time)) + intervalSeconds;
            if (nextSlotTime > time) return false;
            _lastUsedSlotTime = nextSlotTime;
            return true;
        }

        public void RunIfDue(double time)
        {
            if (PendingRequest is not { } sendRequest || !TryUseSlot(time)) return;
            PendingRequest = null;
            sendRequest();
        }

        /// <summary>Slots from before this time have expired.</summary>
        private double GetOldestSlotTime(double time) => time - MaxUnusedSlots * intervalSeconds;
    }
}
