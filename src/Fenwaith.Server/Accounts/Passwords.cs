using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Identity;

namespace Fenwaith.Server;

/// <summary>
/// Makes prints of passwords, which nobody can turn back. Each costs a core some hundredths of a second on purpose,
/// so only some are made at a time.
/// </summary>
internal static class Passwords
{
    private static readonly PasswordHasher<Account> _hasher = new();
    private static readonly Account _anybody = new();
    private static readonly ConcurrencyLimiterOptions _line = new()
    {
        PermitLimit = Math.Max(1, Environment.ProcessorCount / 2),
        QueueLimit = int.MaxValue,
    };

    /// <summary>
    /// Only the first ones of each house wait in the common line,
    /// so a thousand guesses from one keep nobody else waiting. Alone it has all turns.
    /// </summary>
    private static readonly PartitionedRateLimiter<IPAddress> _houses = PartitionedRateLimiter.Create<IPAddress, IPAddress>(static from =>
        RateLimitPartition.GetConcurrencyLimiter(Tries.HouseOf(from), static _ => _line));
    private static readonly ConcurrencyLimiter _turns = new(_line);

    /// <param name="from">Who wants it.</param>
    public static Task<string> Print(string password, IPAddress from) => InTurn(from, () => _hasher.HashPassword(_anybody, password));

    public static Task<bool> Holds(string print, string password, IPAddress from) =>
        InTurn(from, () => print != "" && _hasher.VerifyHashedPassword(_anybody, print, password) != PasswordVerificationResult.Failed);

    private static async Task<T> InTurn<T>(IPAddress from, Func<T> work)
    {
        using var first = await _houses.AcquireAsync(from);
        using var turn = await _turns.AcquireAsync();
        return await Task.Run(work);
    }
}
