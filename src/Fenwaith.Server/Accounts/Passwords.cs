using System.Threading;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Identity;

namespace Fenwaith.Server;

/// <summary>Makes prints of passwords, which nobody can turn back. Each costs a core some hundredths of a second on purpose, so only some are made at a time.</summary>
internal static class Passwords
{
    private static readonly PasswordHasher<Account> _hasher = new();
    private static readonly SemaphoreSlim _turns = new(Math.Max(1, Environment.ProcessorCount / 2));
    private static readonly Account _anybody = new();

    public static Task<string> Print(string password) => InTurn(() => _hasher.HashPassword(_anybody, password));

    public static Task<bool> Holds(string print, string password) =>
        InTurn(() => print != "" && _hasher.VerifyHashedPassword(_anybody, print, password) != PasswordVerificationResult.Failed);

    private static async Task<T> InTurn<T>(Func<T> work)
    {
        await _turns.WaitAsync();
        try { return await Task.Run(work); }
        finally { _turns.Release(); }
    }
}
