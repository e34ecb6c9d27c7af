using System.Net.Sockets;

namespace Fenwaith.Net;

/// <summary>
/// Limits how often an IP address can guess a secret, such as an account's password or the key of bot hosts. After a
/// few free attempts, each further one requires a longer wait. During an attack from many addresses, each address has
/// only one free attempt, which is enough for the owner to sign in.
/// </summary>
/// <remarks>A "subject" is what is guessed: the account's name, or a fixed text for the key of bot hosts.</remarks>
public sealed class GuessLimiter(TimeProvider timeProvider)
{
    private const int MaxEntries = 100_000;

    /// <summary>After this many attempts from all addresses together, each address has only one free attempt.</summary>
    private const int AttackThreshold = 40;

    private static readonly TimeSpan _attemptLifetime = TimeSpan.FromHours(1);

    /// <summary>Stands for all networks together, where the attempts from all of them are counted.</summary>
    private static readonly IPAddress _allNetworks = IPAddress.Any;

    private readonly Dictionary<(string Subject, IPAddress Network), (int Count, long LastTimestamp)> _attempts = [];
    private readonly Lock _lock = new();

    public int FreeAttempts { get; init; } = 5;

    /// <summary>The wait after the free attempts. It doubles each time, up to <see cref="MaxWait"/>.</summary>
    public TimeSpan FirstWait { get; init; } = TimeSpan.FromSeconds(3);
    public TimeSpan MaxWait { get; init; } = TimeSpan.FromMinutes(1);

    /// <summary>Whether this address may try now. Simultaneous attempts can't bypass the limit.</summary>
    public bool TryStartAttempt(string subject, IPAddress address)
    {
        var now = timeProvider.GetTimestamp(); // not the system clock, which may be set back
        var (networkKey, sharedKey) = ((subject, GetNetwork(address)), (subject, _allNetworks));
        lock (_lock)
        {
            var (count, lastTimestamp) = GetAttempts(networkKey, now);
            var (sharedCount, _) = GetAttempts(sharedKey, now);
            var freeAttempts = sharedCount < AttackThreshold ? FreeAttempts : 1;
            var isFree = count < freeAttempts;
            var elapsedTime = timeProvider.GetElapsedTime(lastTimestamp, now);
            if (!isFree && elapsedTime < GetWait(count - freeAttempts)) return false;

            if (_attempts.Count >= MaxEntries) RemoveOldEntries(now);
            _attempts[networkKey] = (count + 1, now);
            _attempts[sharedKey] = (sharedCount + 1, now);
            return true;
        }
    }

    /// <summary>Forgets an address's attempts after a successful one.</summary>
    public void Reset(string subject, IPAddress address)
    {
        lock (_lock)
        {
            if (!_attempts.Remove((subject, GetNetwork(address)), out var networkAttempts)) return;
            var sharedKey = (subject, _allNetworks);
            if (_attempts.TryGetValue(sharedKey, out var sharedAttempts))
                _attempts[sharedKey] = sharedAttempts with { Count = sharedAttempts.Count - networkAttempts.Count };
        }
    }

    /// <summary>The part of an address that belongs to one customer. With IPv6, that is usually a whole /64.</summary>
    public static IPAddress GetNetwork(IPAddress ipAddress)
    {
        if (ipAddress.AddressFamily != AddressFamily.InterNetworkV6) return ipAddress;
        if (ipAddress.IsIPv4MappedToIPv6) return ipAddress.MapToIPv4();
        var networkBytes = ipAddress.GetAddressBytes();
        networkBytes.AsSpan(networkBytes.Length / 2).Clear();
        return new(networkBytes);
    }

    private TimeSpan GetWait(int extraAttempts) =>
        TimeSpan.FromSeconds(Math.Min(FirstWait.TotalSeconds * Math.Pow(2, extraAttempts), MaxWait.TotalSeconds));

    /// <returns>The number of attempts and the time of the last one; zeros if that was too long ago.</returns>
    private (int Count, long LastTimestamp) GetAttempts((string, IPAddress) key, long now)
    {
        if (!_attempts.TryGetValue(key, out var attempts)) return default;
        var hasExpired = timeProvider.GetElapsedTime(attempts.LastTimestamp, now) > _attemptLifetime;
        return hasExpired ? default : attempts;
    }

    private void RemoveOldEntries(long now)
    {
        foreach (var (key, (_, lastTimestamp)) in _attempts)
            if (timeProvider.GetElapsedTime(lastTimestamp, now) > _attemptLifetime) _attempts.Remove(key);
        if (_attempts.Count >= MaxEntries) _attempts.Clear(); // too many addresses to keep track of
    }
}
