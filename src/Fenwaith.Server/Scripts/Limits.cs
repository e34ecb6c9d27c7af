using System.IO;
using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using static Fenwaith.Net.Scripts;

namespace Fenwaith.Server;

/// <summary>
/// Limits how many connections an IP address can have, and how many requests an address or an account can send. Honest players always stay
/// far below the limits, and so does a school that plays behind one address. Clients beyond a limit are told to try again later, before
/// their requests cost anything.
/// </summary>
internal sealed class Limits : IDisposable
{
    private static readonly Limit _default = new(Burst: 300, PerSecond: 30);
    private static readonly Limit _searches = new(Burst: 30, PerSecond: 2);
    private static readonly Limit _messages = new(Burst: 40, PerSecond: 1);
    private static readonly Limit _permanent = new(Burst: 200, PerSecond: 0.02);

    /// <summary>
    /// Limits per account, for scripts that need expensive searches, whose messages many players read, or that store something permanently.
    /// </summary>
    private static readonly Dictionary<Script, Limit> _accountLimits = new()
    {
        [FindUser] = _searches, [FindClan] = _searches, [FindClanForWar] = _searches,
        [GetLadderBoard] = _searches, [GetClanLadderBoard] = _searches,
        [GetUserMessage] = _searches, [GetCustomUserMessage] = _searches, [GetNewNicks] = _searches,
        [AddGlobalChat] = _messages, [AddPrivateChat] = _messages, [AddPlatoonChat] = _messages,
        [AddClanChat] = _messages, [AddClanWarChat] = _messages, [PostUserMessage] = _messages,
        [ChangeNick] = _permanent, [PurchaseProduct] = _permanent,
        [LogIn] = new(Burst: 30, PerSecond: 1), // only sign-ins with a password or with the secret of a device that was signed out
    };

    /// <summary>
    /// Limits per network, for scripts that anybody can send and whose results are stored. Guesses are limited by <see
    /// cref="GuessLimiter"/>. A whole school may create accounts at once, but nobody may do so all day, because each account can have a
    /// long profile.
    /// </summary>
    private static readonly Dictionary<Script, Limit> _addressLimits = new()
    {
        [CreateAccount] = new(Burst: 1000, PerSecond: 0.1),
        [Analytics] = new(Burst: 400, PerSecond: 5),
        [LogDebugNet] = new(Burst: 400, PerSecond: 5),
        [ConfirmService] = new(Burst: 100, PerSecond: 5), // makes this server send a request to another one
    };

    /// <summary>
    /// How many open files the server needs besides its connections. If there are none left, the runtime ends the server, and with it all
    /// battles.
    /// </summary>
    private const int ReservedFiles = 500;

    /// <summary>
    /// The most connections of all clients together. Each network can have half of them. Even an idle connection costs some memory.
    /// </summary>
    public static readonly int MaxConnections = Math.Clamp(GetMaxOpenFiles() - ReservedFiles, 100, 20_000);

    private readonly PartitionedRateLimiter<IPAddress> _connections = CreateNetworkLimiter(new() { PermitLimit = MaxConnections / 2 });

    /// <summary>
    /// Limits how many changes can be in the database's queue at the same time: one per account, and ten per network. This way, hundreds of
    /// simultaneous requests from one attacker, even with many accounts, don't delay anybody else.
    /// </summary>
    private readonly PartitionedRateLimiter<long> _changes = CreateAccountLimiter(new() { PermitLimit = 1, QueueLimit = int.MaxValue });
    private readonly PartitionedRateLimiter<IPAddress> _networkChanges = CreateNetworkLimiter(new() { PermitLimit = 10, QueueLimit = int.MaxValue });

    private readonly PartitionedRateLimiter<Caller> _callers = PartitionedRateLimiter.Create<Caller, Caller>(static caller =>
        RateLimitPartition.GetTokenBucketLimiter(caller, static caller => new()
        {
            TokenLimit = caller.Limit.Burst,
            TokensPerPeriod = 1,
            ReplenishmentPeriod = TimeSpan.FromSeconds(1 / caller.Limit.PerSecond),
            AutoReplenishment = false,
        }));

    /// <summary>
    /// Limits how many profiles longer than <see cref="Form.MaxBytes"/> can be sent at the same time. Honest profiles have at most half
    /// that length.
    /// </summary>
    private readonly PartitionedRateLimiter<long> _longProfiles = CreateAccountLimiter(new() { PermitLimit = 4 });
    private readonly PartitionedRateLimiter<IPAddress> _networkLongProfiles = CreateNetworkLimiter(new() { PermitLimit = 20 });

    /// <summary>Checks the limit of an IP address, before the sender is known.</summary>
    public bool Allows(Script script, IPAddress from) =>
        !_addressLimits.TryGetValue(script, out var limit) || TryAcquire(new(limit, GuessLimiter.GetNetwork(from), Account: 0));

    /// <param name="from">Set if others can send the request in this account's name. Each network then has its own limit, so that attackers
    /// can't use up the owner's.</param>
    public bool Allows(Script script, Account sender, IPAddress? from = null) =>
        TryAcquire(new(_accountLimits.GetValueOrDefault(script, _default), from == null ? null : GuessLimiter.GetNetwork(from), sender.Id));

    private bool TryAcquire(Caller caller)
    {
        using var lease = _callers.AttemptAcquire(caller);
        return lease.IsAcquired;
    }

    public async Task<T> RunQueued<T>(Account sender, IPAddress from, Func<Task<T>> change)
    {
        using var own = await _changes.AcquireAsync(sender.Id);
        using var turn = await _networkChanges.AcquireAsync(from);
        return await change();
    }

    /// <summary>Reserves a connection for this address. Dispose the result when the connection ends.</summary>
    public RateLimitLease Connect(IPAddress from) => _connections.AttemptAcquire(from);

    /// <summary>
    /// Reserves a place for a long profile, which uses memory until its request has been handled. Otherwise, somebody could begin to send
    /// thousands of them, with any number of accounts, and never finish.
    /// </summary>
    public RateLimitLease AcquireLongProfile(Account sender) => _longProfiles.AttemptAcquire(sender.Id);
    public RateLimitLease AcquireLongProfile(IPAddress from) => _networkLongProfiles.AttemptAcquire(from);

    public void Dispose()
    {
        _changes.Dispose();
        _networkChanges.Dispose();
        _callers.Dispose();
        _connections.Dispose();
        _longProfiles.Dispose();
        _networkLongProfiles.Dispose();
    }

    /// <summary>
    /// Returns how many files this process may have open. Only Linux reports this limit, and only there is it sometimes low.
    /// </summary>
    private static int GetMaxOpenFiles()
    {
        const string limits = "/proc/self/limits", name = "Max open files";
        var rows = File.Exists(limits) ? File.ReadLines(limits) : [];
        var row = rows.FirstOrDefault(static line => line.StartsWith(name, StringComparison.Ordinal));
        var number = row?[name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0];
        return int.TryParse(number, CultureInfo.InvariantCulture, out var most) ? most : 10_000;
    }

    private static PartitionedRateLimiter<long> CreateAccountLimiter(ConcurrencyLimiterOptions places) =>
        PartitionedRateLimiter.Create<long, long>(account => RateLimitPartition.GetConcurrencyLimiter(account, _ => places));

    private static PartitionedRateLimiter<IPAddress> CreateNetworkLimiter(ConcurrencyLimiterOptions places) =>
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(from =>
            RateLimitPartition.GetConcurrencyLimiter(GuessLimiter.GetNetwork(from), _ => places));

    /// <summary>How many requests are allowed at once, and how many per second after that. Scripts with the same limit share it.</summary>
    private sealed record Limit(int Burst, double PerSecond);

    private readonly record struct Caller(Limit Limit, IPAddress? Address, long Account);
}
