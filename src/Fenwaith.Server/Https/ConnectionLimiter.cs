using System.Threading.RateLimiting;

namespace Fenwaith.Server;

/// <summary>Limits how many connections the server accepts, altogether and from a single network.</summary>
internal sealed class ConnectionLimiter : IDisposable
{
    private const int ReservedFileCount = 500; // without free files, .NET ends the process

    /// <summary>Maximum number of connections, because even idle ones use memory. A single network can have half of them.</summary>
    public static readonly int MaxConnections = Math.Clamp(GetMaxOpenFiles() - ReservedFileCount, 100, 20_000);

    private readonly PartitionedRateLimiter<IPAddress> _limiter = PartitionedRateLimiter.Create<IPAddress, IPAddress>(static address =>
        RateLimitPartition.GetConcurrencyLimiter(
            GuessLimiter.GetNetwork(address), static _ => new() { PermitLimit = MaxConnections / 2 }));

    /// <summary>Reserves a connection for an IP address. Dispose the result when the connection ends.</summary>
    public RateLimitLease Acquire(IPAddress address) => _limiter.AttemptAcquire(address);

    public void Dispose() => _limiter.Dispose();

    /// <summary>Returns how many files this process can have open. Only on Linux, the limit may be low.</summary>
    private static int GetMaxOpenFiles()
    {
        const string limitsFile = "/proc/self/limits";
        const string limitName = "Max open files";
        var rows = File.Exists(limitsFile) ? File.ReadLines(limitsFile) : [];
        // The row looks like this: "Max open files            1024                 524288               files"
        var row = rows.FirstOrDefault(static line => line.StartsWith(limitName, StringComparison.Ordinal));
        var number = row?[limitName.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0];
        return int.TryParse(number, CultureInfo.InvariantCulture, out var maxFiles) ? maxFiles : 10_000;
    }
}
