namespace Fenwaith.Game;

/// <summary>
/// Limits how often remote calls from other players make this client send requests to the server. A single call can reach thousands of
/// clients. The first few requests of a kind are sent immediately, and further ones only at intervals.
/// </summary>
internal static class CallLimiter
{
    private const int MaxBurst = 4, MaxCallers = 50;

    private static readonly Dictionary<(string RequestKey, string CallerNick), CallLimit> _limits = [];
    private static readonly List<CallLimit> _waitingLimits = [];

    static CallLimiter() => UserAccount.RegisterPlayerDataReset(_limits.Clear);

    /// <summary>
    /// Sends a request now, if the rate limit allows it. Otherwise sends it later, once for all calls that have arrived by then.
    /// </summary>
    /// <param name="callerNick">Nick of the player who sent the call, if there is a separate limit for each caller.</param>
    /// <param name="intervalSeconds">Minimum interval between requests, once the first few have been sent.</param>
    public static void Run(string requestKey, double intervalSeconds, Action sendRequest, string callerNick = "")
    {
        if (FindLimit(requestKey, callerNick, intervalSeconds) is not { } limit) return;
        limit.PendingRequest = sendRequest;
        limit.RunIfDue();
    }

    /// <summary>Sends a request now, if the rate limit allows it. Otherwise skips it, because it would be pointless later.</summary>
    public static void RunNowOrSkip(string requestKey, double intervalSeconds, Action sendRequest, string callerNick)
    {
        if (FindLimit(requestKey, callerNick, intervalSeconds)?.TryUseSlot() == true) sendRequest();
    }

    internal static void Update()
    {
        _waitingLimits.Clear();
        foreach (var limit in _limits.Values)
            if (limit.PendingRequest != null) _waitingLimits.Add(limit);
        foreach (var limit in _waitingLimits) limit.RunIfDue(); // requests can change _limits, so they can't run in the loop above
    }

    private static CallLimit? FindLimit(string requestKey, string callerNick, double intervalSeconds)
    {
        if (_limits.TryGetValue((requestKey, callerNick), out var limit)) return limit;
        if (callerNick != "" && _limits.Count >= MaxCallers)
        {
            foreach (var (key, oldLimit) in _limits)
                if (oldLimit.CanBeRemoved) _limits.Remove(key);
            if (_limits.Count >= MaxCallers) return null;
        }
        return _limits[(requestKey, callerNick)] = new(intervalSeconds);
    }

    private sealed class CallLimit(double intervalSeconds)
    {
        private double _lastUsedSlotTime = double.NegativeInfinity;

        public Action? PendingRequest { get; set; }

        public bool CanBeRemoved => PendingRequest == null && _lastUsedSlotTime <= Clock.Now - MaxBurst * intervalSeconds;

        public bool TryUseSlot()
        {
            var slotTime = Math.Max(_lastUsedSlotTime, Clock.Now - MaxBurst * intervalSeconds) + intervalSeconds;
            if (slotTime > Clock.Now) return false;
            _lastUsedSlotTime = slotTime;
            return true;
        }

        public void RunIfDue()
        {
            if (PendingRequest is not { } sendRequest || !TryUseSlot()) return;
            PendingRequest = null;
            sendRequest();
        }
    }
}
