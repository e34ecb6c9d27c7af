using System.Net;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Counts how often somebody at an address was wrong about one thing: an account's password, or a host's key. The first tries are free, then
/// each has to wait. Nobody waits for what was tried at other addresses, so guesses keep no owner out.
/// </summary>
public sealed class Tries(TimeProvider time)
{
    private const int MostKept = 100_000;

    private static readonly TimeSpan _quickWait = TimeSpan.FromSeconds(3), _memory = TimeSpan.FromHours(1);

    private readonly Dictionary<(string About, IPAddress From), (int Count, DateTimeOffset Last)> _tries = [];
    private readonly Lock _turn = new();

    public int FreeTries { get; init; } = 5;

    /// <summary>After that many, each has to wait for <see cref="SlowWait"/>.</summary>
    public int QuickTries { get; init; } = 40;
    public TimeSpan SlowWait { get; init; } = TimeSpan.FromMinutes(1);

    /// <summary>Counts a try before anybody looks whether it is right, so that a thousand at once are no way round.</summary>
    public bool MayTry(string about, IPAddress from)
    {
        var now = time.GetUtcNow();
        lock (_turn)
        {
            var (count, last) = _tries.GetValueOrDefault((about, from));
            if (now - last > _memory) count = 0;
            if (now - last < (count < FreeTries ? TimeSpan.Zero : count < QuickTries ? _quickWait : SlowWait)) return false;
            if (_tries.Count >= MostKept) ForgetOld(now);
            _tries[(about, from)] = (count + 1, now);
            return true;
        }
    }

    /// <summary>It was right.</summary>
    public void Forgive(string about, IPAddress from)
    {
        lock (_turn) _tries.Remove((about, from));
    }

    private void ForgetOld(DateTimeOffset now)
    {
        foreach (var (key, (_, last)) in _tries)
            if (now - last > _memory) _tries.Remove(key);
        if (_tries.Count >= MostKept) _tries.Clear(); // so many addresses at once can't be held back anyway
    }
}
