using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Identity;

namespace Fenwaith.Server;

/// <summary>Hashes and verifies passwords. This is deliberately slow, so only a few operations run at once.</summary>
internal static class Passwords
{
    private static readonly PasswordHasher<Account> _hasher = new();
    private static readonly Account _dummyAccount = new();
    private static readonly ConcurrencyLimiterOptions _queueOptions = new()
    {
        PermitLimit = Math.Max(1, Environment.ProcessorCount / 2),
        QueueLimit = int.MaxValue,
    };

    /// <summary>Limits how much of the shared queue a network can use while others are waiting.</summary>
    private static readonly PartitionedRateLimiter<IPAddress> _networkLimiter =
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(static address =>
            RateLimitPartition.GetConcurrencyLimiter(GuessLimiter.GetNetwork(address), static _ => _queueOptions));
    private static readonly ConcurrencyLimiter _sharedLimiter = new(_queueOptions);

    /// <param name="address">The client's IP address.</param>
    public static Task<string> HashPassword(string password, IPAddress address) =>
        RunQueued(address, () => _hasher.HashPassword(_dummyAccount, password));

    public static Task<bool> VerifyPassword(string passwordHash, string password, IPAddress address) =>
        RunQueued(address, () => passwordHash != ""
            && _hasher.VerifyHashedPassword(_dummyAccount, passwordHash, password) != PasswordVerificationResult.Failed);

    private static async Task<T> RunQueued<T>(IPAddress address, Func<T> operation)
    {
        using var networkLease = await _networkLimiter.AcquireAsync(address);
        using var sharedLease = await _sharedLimiter.AcquireAsync();
        return await Task.Run(operation);
    }
}
