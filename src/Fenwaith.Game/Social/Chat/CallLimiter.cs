namespace Fenwaith.Game;

/// <summary>
/// Limits how often remote calls from other players make this client send requests to the server. A single call can reach thousands of
/// clients. The first few requests of a kind are sent immediately, and further ones only at intervals.
/// </summary>
internal static class CallLimiter
{
    private const int MaxBurst = 4, MaxCallers = 50;

    private static readonly Dictionary<(string What, string Caller), CallLimit> _limits = [];
    private static readonly List<CallLimit> _waitingLimits = [];

    static CallLimiter() => UserAccount.RegisterReset(_limits.Clear);

    /// <summary>
    /// Sends a request now, if the rate limit allows it. Otherwise sends it later, once for all calls that have arrived by then.
    /// </summary>
    /// <param name="caller">Nick of the player who sent the call, if there is a separate limit for each caller.</param>
    /// <param name="seconds">Minimum interval between requests, once the first few have been sent.</param>
    public static void Run(string what, double seconds, Action run, string caller = "")
    {
        if (FindLimit(what, caller, seconds) is not { } errand) return;
        errand.PendingAction = run;
        errand.RunIfDue();
    }

    /// <summary>Sends a request now, if the rate limit allows it. Otherwise skips it, because it would be pointless later.</summary>
    public static void RunNowOrSkip(string what, double seconds, Action run, string caller)
    {
        if (FindLimit(what, caller, seconds)?.TryUseSlot() == true) run();
    }

    internal static void Frame()
    {
        _waitingLimits.Clear();
        foreach (var errand in _limits.Values)
            if (errand.PendingAction != null) _waitingLimits.Add(errand);
        foreach (var errand in _waitingLimits) errand.RunIfDue(); // a separate loop, because running a request may add new limits
    }

    private static CallLimit? FindLimit(string what, string caller, double seconds)
    {
        if (_limits.TryGetValue((what, caller), out var errand)) return errand;
        if (caller != "" && _limits.Count >= MaxCallers)
        {
            foreach (var (key, old) in _limits)
                if (old.CanBeRemoved) _limits.Remove(key);
            if (_limits.Count >= MaxCallers) return null;
        }
        return _limits[(what, caller)] = new(seconds);
    }

    private sealed class CallLimit(double seconds)
    {
        private double _usedUntil = double.NegativeInfinity;

        public Action? PendingAction { get; set; }

        public bool CanBeRemoved => PendingAction == null && _usedUntil <= Clock.Now - MaxBurst * seconds;

        public bool TryUseSlot()
        {
            var until = Math.Max(_usedUntil, Clock.Now - MaxBurst * seconds) + seconds;
            if (until > Clock.Now) return false;
            _usedUntil = until;
            return true;
        }

        public void RunIfDue()
        {
            if (PendingAction is not { } run || !TryUseSlot()) return;
            PendingAction = null;
            run();
        }
    }
}
