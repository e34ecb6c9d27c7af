namespace Fenwaith.Game;

/// <summary>
/// What this game asks the server because other players' games call. One call reaches thousands of games,
/// so however often somebody calls, each of them asks the same thing a few times at once and then only now and then.
/// </summary>
internal static class Errands
{
    private const int AtOnce = 4, MostOfCallers = 50;

    private static readonly Dictionary<(string What, string Caller), Errand> _errands = [];
    private static readonly List<Errand> _awaited = [];

    static Errands() => UserAccount.WhenPlayerLeaves(_errands.Clear);

    /// <summary>Does it now or, when that would be too often, once for all who want it meanwhile.</summary>
    /// <param name="caller">Whom alone it concerns.</param>
    /// <param name="seconds">From one to the next, when the first few are used up.</param>
    public static void Run(string what, double seconds, Action run, string caller = "")
    {
        if (Find(what, caller, seconds) is not { } errand) return;
        errand.Awaited = run;
        errand.GoOn();
    }

    /// <summary>The same for what would come too late later.</summary>
    public static void RunNowOrNever(string what, double seconds, Action run, string caller)
    {
        if (Find(what, caller, seconds)?.IsDue() == true) run();
    }

    internal static void Frame()
    {
        _awaited.Clear();
        foreach (var errand in _errands.Values)
            if (errand.Awaited != null) _awaited.Add(errand);
        foreach (var errand in _awaited) errand.GoOn(); // what it does may bring new ones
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
