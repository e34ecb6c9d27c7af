namespace Fenwaith.Game;

/// <summary>
/// Rate limit for requests to the server that are caused by other players' calls. One call can reach thousands of games, so each game sends
/// the same request a few times at once and after that only at intervals.
/// </summary>
internal static class Errands
{
    private const int AtOnce = 4, MostOfCallers = 50;

    private static readonly Dictionary<(string What, string Caller), Errand> _errands = [];
    private static readonly List<Errand> _awaited = [];

    static Errands() => UserAccount.WhenPlayerLeaves(_errands.Clear);

    /// <summary>Runs a request now or, if that exceeds the limit, later: once for all calls that have come by then.</summary>
    /// <param name="caller">The caller's nick, if each caller has a limit of their own.</param>
    /// <param name="seconds">Interval between requests once the first few are used up.</param>
    public static void Run(string what, double seconds, Action run, string caller = "")
    {
        if (Find(what, caller, seconds) is not { } errand) return;
        errand.Awaited = run;
        errand.GoOn();
    }

    /// <summary>Like <see cref="Run"/>, but skips the request if it can't run now, because it would be pointless later.</summary>
    public static void RunNowOrNever(string what, double seconds, Action run, string caller)
    {
        if (Find(what, caller, seconds)?.IsDue() == true) run();
    }

    internal static void Frame()
    {
        _awaited.Clear();
        foreach (var errand in _errands.Values)
            if (errand.Awaited != null) _awaited.Add(errand);
        foreach (var errand in _awaited) errand.GoOn(); // may add errands, so it can't run inside the loop above
    }

    private static Errand? Find(string what, string caller, double seconds)
    {
        if (_errands.TryGetValue((what, caller), out var errand)) return errand;
        if (caller != "" && _errands.Count >= MostOfCallers)
        {
            foreach (var (key, old) in _errands)
                if (old.MayBeForgotten) _errands.Remove(key);
            if (_errands.Count >= MostOfCallers) return null;
        }
        return _errands[(what, caller)] = new(seconds);
    }

    private sealed class Errand(double seconds)
    {
        private double _usedUntil = double.NegativeInfinity;

        public Action? Awaited { get; set; }

        public bool MayBeForgotten => Awaited == null && _usedUntil <= Clock.Now - AtOnce * seconds;

        public bool IsDue()
        {
            var until = Math.Max(_usedUntil, Clock.Now - AtOnce * seconds) + seconds;
            if (until > Clock.Now) return false;
            _usedUntil = until;
            return true;
        }

        public void GoOn()
        {
            if (Awaited is not { } run || !IsDue()) return;
            Awaited = null;
            run();
        }
    }
}
