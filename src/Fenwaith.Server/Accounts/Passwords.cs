using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Identity;

namespace Fenwaith.Server;

/// <summary>
/// Hashes and verifies passwords. This is deliberately slow (tens of milliseconds of CPU time), so only a few run at once.
/// </summary>
internal static class Passwords
{
    private static readonly PasswordHasher<Account> _hasher = new();
    private static readonly Account _dummy = new();
    private static readonly ConcurrencyLimiterOptions _queueOptions = new()
    {
        PermitLimit = Math.Max(1, Environment.ProcessorCount / 2),
        QueueLimit = int.MaxValue,
    };

    /// <summary>
    /// Limits how many requests from one network can be in the shared queue, so that a thousand guesses from there don't delay anybody
    /// else. If nobody else is waiting, the network can use the whole capacity.
    /// </summary>
    private static readonly PartitionedRateLimiter<IPAddress> _networks =
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(static from =>
            RateLimitPartition.GetConcurrencyLimiter(GuessLimiter.GetNetwork(from), static _ => _queueOptions));
    private static readonly ConcurrencyLimiter _queue = new(_queueOptions);

    /// <param name="from">The client's IP address.</param>
    public static Task<string> Hash(string password, IPAddress from) =>
        RunQueued(from, () => _hasher.HashPassword(_dummy, password));

    public static Task<bool> Verify(string print, string password, IPAddress from) =>
        RunQueued(from, () => print != ""
            && _hasher.VerifyHashedPassword(_dummy, print, password) != PasswordVerificationResult.Failed);

    private static async Task<T> RunQueued<T>(IPAddress from, Func<T> work)
    {
        using var first = await _networks.AcquireAsync(from);
        using var turn = await _queue.AcquireAsync();
        return await Task.Run(work);
    }
}
