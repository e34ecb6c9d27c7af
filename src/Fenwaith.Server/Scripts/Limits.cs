using System.Net;
using System.Threading.RateLimiting;
using Fenwaith.Net;
using static Fenwaith.Net.Scripts;

namespace Fenwaith.Server;

/// <summary>
/// How often one address or one account gets an answer. What honest players do at their busiest stays far below it, a school that plays behind
/// one address too; who asks more often is told to ask again later, before his request costs anything.
/// </summary>
internal sealed class Limits : IDisposable
{
    private static readonly Limit _usual = new(AtOnce: 300, ASecond: 30), _searches = new(AtOnce: 30, ASecond: 2), _words = new(AtOnce: 40, ASecond: 1);

    /// <summary>Scripts that make the server look through much, or others read much.</summary>
    private static readonly Dictionary<Script, Limit> _ofAccounts = new()
    {
        [FindUser] = _searches, [FindClan] = _searches, [FindClanForWar] = _searches, [GetLadderBoard] = _searches, [GetClanLadderBoard] = _searches,
        [GetUserMessage] = _searches, [GetCustomUserMessage] = _searches,
        [AddGlobalChat] = _words, [AddPrivateChat] = _words, [AddPlatoonChat] = _words, [AddClanChat] = _words, [AddClanWarChat] = _words, [PostUserMessage] = _words,
    };

    /// <summary>Scripts that anybody may send, and that leave something behind. Guesses are counted by <see cref="Tries"/>.</summary>
    private static readonly Dictionary<Script, Limit> _ofAddresses = new()
    {
        [CreateAccount] = new(AtOnce: 400, ASecond: 1), [Analytics] = new(AtOnce: 400, ASecond: 5), [LogDebugNet] = new(AtOnce: 400, ASecond: 5),
    };

    private readonly PartitionedRateLimiter<Caller> _callers = PartitionedRateLimiter.Create<Caller, Caller>(static caller =>
        RateLimitPartition.GetTokenBucketLimiter(caller, static caller => new()
        {
            TokenLimit = caller.Limit.AtOnce, TokensPerPeriod = caller.Limit.ASecond, ReplenishmentPeriod = TimeSpan.FromSeconds(1), AutoReplenishment = false,
        }));

    /// <summary>Before anybody knows who sends it.</summary>
    public bool Allows(Script script, IPAddress from) => !_ofAddresses.TryGetValue(script, out var limit) || Takes(new(limit, Tries.HouseOf(from), Account: 0));

    public bool Allows(Script script, Account sender) => Takes(new(_ofAccounts.GetValueOrDefault(script, _usual), Address: null, sender.Id));

    private bool Takes(Caller caller)
    {
        using var lease = _callers.AttemptAcquire(caller);
        return lease.IsAcquired;
    }

    public void Dispose() => _callers.Dispose();

    /// <summary>Scripts with the same one share it.</summary>
    private sealed record Limit(int AtOnce, int ASecond);

    private readonly record struct Caller(Limit Limit, IPAddress? Address, long Account);
}
