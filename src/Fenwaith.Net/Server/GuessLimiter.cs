using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Limits how often an IP address can guess a secret, such as an account's password or the key of bot hosts. After a few free attempts,
/// each further one requires a longer wait. During an attack from many addresses, each address has only one free attempt, which is enough
/// for the owner to sign in.
/// </summary>
public sealed class GuessLimiter(TimeProvider time)
{
    private const int MaxEntries = 100_000;

    /// <summary>After this many attempts from all addresses together, each address has only one free attempt.</summary>
    private const int SharedFreeTries = 40;

    private static readonly TimeSpan _forgetAfter = TimeSpan.FromHours(1);

    private readonly Dictionary<(string About, IPAddress From), (int Count, long Last)> _tries = [];
    private readonly Lock _lock = new();

    public int FreeTries { get; init; } = 5;

    /// <summary>The wait after the free attempts. It doubles with each further attempt, up to <see cref="LongestWait"/>.</summary>
    public TimeSpan FirstWait { get; init; } = TimeSpan.FromSeconds(3);
    public TimeSpan LongestWait { get; init; } = TimeSpan.FromMinutes(1);

    /// <summary>
    /// Whether this address may try now. The attempt counts immediately, so that many simultaneous ones can't bypass the limit.
    /// </summary>
    public bool MayTry(string about, IPAddress from)
    {
        var now = time.GetTimestamp(); // not the system clock, which may be set back
        var (here, everywhere) = ((about, GetNetwork(from)), (about, IPAddress.Any));
        lock (_lock)
        {
            var (count, last) = GetTries(here, now);
            var (all, _) = GetTries(everywhere, now);
            var paid = count - (all < SharedFreeTries ? FreeTries : 1);
            if (paid >= 0 && time.GetElapsedTime(last, now) < WaitAfter(paid)) return false;
            if (_tries.Count >= MaxEntries) RemoveOldEntries(now);
            _tries[here] = (count + 1, now);
            _tries[everywhere] = (all + 1, now);
            return true;
        }
    }

    /// <param name="paid">Attempts beyond the free ones.</param>
    private TimeSpan WaitAfter(int paid) =>
        TimeSpan.FromSeconds(Math.Min(FirstWait.TotalSeconds * Math.Pow(2, paid), LongestWait.TotalSeconds));

    /// <summary>Forgets an address's attempts after a successful one.</summary>
    public void Reset(string about, IPAddress from)
    {
        lock (_lock)
        {
            if (!_tries.Remove((about, GetNetwork(from)), out var here)
                || !_tries.TryGetValue((about, IPAddress.Any), out var all)) return;
            _tries[(about, IPAddress.Any)] = all with { Count = all.Count - here.Count };
        }
    }

    /// <summary>
    /// The part of an address that belongs to one customer. With IPv6 that is usually a whole /64, so only the first 64 bits count.
    /// </summary>
    public static IPAddress GetNetwork(IPAddress from)
    {
        if (from.AddressFamily != AddressFamily.InterNetworkV6) return from;
        if (from.IsIPv4MappedToIPv6) return from.MapToIPv4();
        var address = from.GetAddressBytes();
        address.AsSpan(address.Length / 2).Clear();
        return new(address);
    }

    private (int Count, long Last) GetTries((string, IPAddress) key, long now) =>
        _tries.TryGetValue(key, out var known) && time.GetElapsedTime(known.Last, now) <= _forgetAfter
            ? known : default;

    private void RemoveOldEntries(long now)
    {
        foreach (var (key, (_, last)) in _tries)
            if (time.GetElapsedTime(last, now) > _forgetAfter) _tries.Remove(key);
        if (_tries.Count >= MaxEntries) _tries.Clear(); // an attack from this many addresses can't be stopped anyway
    }
}
