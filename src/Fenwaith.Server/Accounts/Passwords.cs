using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Identity;

namespace Fenwaith.Server;

/// <summary>Makes prints of passwords, which nobody can turn back. Each costs a core some hundredths of a second on purpose, so only some are made at a time.</summary>
internal static class Passwords
{
    private static readonly PasswordHasher<Account> _hasher = new();
    private static readonly int _atOnce = Math.Max(1, Environment.ProcessorCount / 2);
    private static readonly Account _anybody = new();

    /// <summary>Each house waits in a line of its own and only its first ones in the common one, so a thousand guesses of one keep nobody else waiting. Alone it has all turns.</summary>
    private static readonly PartitionedRateLimiter<IPAddress> _turns = PartitionedRateLimiter.CreateChained(Line(Tries.HouseOf), Line(static _ => IPAddress.Any));

    /// <param name="from">Who wants it.</param>
    public static Task<string> Print(string password, IPAddress from) => InTurn(from, () => _hasher.HashPassword(_anybody, password));

    public static Task<bool> Holds(string print, string password, IPAddress from) =>
        InTurn(from, () => print != "" && _hasher.VerifyHashedPassword(_anybody, print, password) != PasswordVerificationResult.Failed);

    private static async Task<T> InTurn<T>(IPAddress from, Func<T> work)
    {
        using var turn = await _turns.AcquireAsync(from);
        return await Task.Run(work);
    }

    private static PartitionedRateLimiter<IPAddress> Line(Func<IPAddress, IPAddress> lineOf) => PartitionedRateLimiter.Create<IPAddress, IPAddress>(from =>
        RateLimitPartition.GetConcurrencyLimiter(lineOf(from), static _ => new() { PermitLimit = _atOnce, QueueLimit = int.MaxValue }));
}
