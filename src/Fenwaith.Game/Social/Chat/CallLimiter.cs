namespace Fenwaith.Game;

/// <summary>
/// Rate limit for requests to the server that are triggered by other players' remote calls. One call can reach thousands of clients, so
/// each client sends the same request a few times immediately, and after that only at intervals.
/// </summary>
internal static class CallLimiter
{
    private const int MaxBurst = 4, MaxCallers = 50;

    private static readonly Dictionary<(string What, string Caller), CallLimit> _limits = [];
    private static readonly List<CallLimit> _waitingLimits = [];

    static CallLimiter() => UserAccount.RegisterReset(_limits.Clear);

    /// <summary>Runs a request now. If that would exceed the limit, runs it later, once for all calls that have arrived by then.</summary>
    /// <param name="caller">The caller's nick, if each caller has a limit of their own.</param>
    /// <param name="seconds">Interval between requests once the first few are used up.</param>
    public static void Run(string what, double seconds, Action run, string caller = "")
    {
        if (Find(what, caller, seconds) is not { } errand) return;
        errand.PendingAction = run;
        errand.RunIfDue();
    }

    /// <summary>Like <see cref="Run"/>, but skips the request if it can't run now, because it would be pointless later.</summary>
    public static void RunNowOrSkip(string what, double seconds, Action run, string caller)
    {
        if (Find(what, caller, seconds)?.TryUseSlot() == true) run();
    }

    internal static void Frame()
    {
        _waitingLimits.Clear();
        foreach (var errand in _limits.Values)
            if (errand.PendingAction != null) _waitingLimits.Add(errand);
        foreach (var errand in _waitingLimits) errand.RunIfDue(); // running a request may add limits, so it isn't done in the loop above
    }

    private static CallLimit? Find(string what, string caller, double seconds)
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
