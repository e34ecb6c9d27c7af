using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Counts how often somebody at an address was wrong about one thing: an account's password, or a host's key.
/// The first tries are free, then each has to wait longer. Many addresses together don't get far either;
/// but each has a try that is free, so they keep no owner out.
/// </summary>
public sealed class Tries(TimeProvider time)
{
    private const int MostKept = 100_000;

    /// <summary>After that many tries from all addresses, each address has a single free one.</summary>
    private const int MostFree = 40;

    private static readonly TimeSpan _memory = TimeSpan.FromHours(1);

    private readonly Dictionary<(string About, IPAddress From), (int Count, long Last)> _tries = [];
    private readonly Lock _turn = new();

    public int FreeTries { get; init; } = 5;

    /// <summary>Doubled with each further try, up to the longest.</summary>
    public TimeSpan FirstWait { get; init; } = TimeSpan.FromSeconds(3);
    public TimeSpan LongestWait { get; init; } = TimeSpan.FromMinutes(1);

    /// <summary>Counts a try before anybody looks whether it is right, so that a thousand at once are no way round.</summary>
    public bool MayTry(string about, IPAddress from)
    {
        var now = time.GetTimestamp(); // somebody may set the calendar back
        var (here, everywhere) = ((about, HouseOf(from)), (about, IPAddress.Any));
        lock (_turn)
        {
            var (count, last) = Known(here, now);
            var (all, _) = Known(everywhere, now);
            var paid = count - (all < MostFree ? FreeTries : 1);
            if (paid >= 0 && time.GetElapsedTime(last, now) < WaitAfter(paid)) return false;
            if (_tries.Count >= MostKept) ForgetOld(now);
            _tries[here] = (count + 1, now);
            _tries[everywhere] = (all + 1, now);
            return true;
        }
    }

    /// <param name="paid">Tries beyond the free ones.</param>
    private TimeSpan WaitAfter(int paid) =>
        TimeSpan.FromSeconds(Math.Min(FirstWait.TotalSeconds * Math.Pow(2, paid), LongestWait.TotalSeconds));

    /// <summary>It was right.</summary>
    public void Forgive(string about, IPAddress from)
    {
        lock (_turn)
        {
            if (!_tries.Remove((about, HouseOf(from)), out var here) || !_tries.TryGetValue((about, IPAddress.Any), out var all)) return;
            _tries[(about, IPAddress.Any)] = all with { Count = all.Count - here.Count };
        }
    }

    /// <summary>Whoever has one address of the new kind has all that begin like it.</summary>
    public static IPAddress HouseOf(IPAddress from)
    {
        if (from.AddressFamily != AddressFamily.InterNetworkV6) return from;
        if (from.IsIPv4MappedToIPv6) return from.MapToIPv4();
        var address = from.GetAddressBytes();
        address.AsSpan(address.Length / 2).Clear();
        return new(address);
    }

    private (int Count, long Last) Known((string, IPAddress) key, long now) =>
        _tries.TryGetValue(key, out var known) && time.GetElapsedTime(known.Last, now) <= _memory ? known : default;

    private void ForgetOld(long now)
    {
        foreach (var (key, (_, last)) in _tries)
            if (time.GetElapsedTime(last, now) > _memory) _tries.Remove(key);
        if (_tries.Count >= MostKept) _tries.Clear(); // so many addresses at once can't be held back anyway
    }
}
