using System.IO;
using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using static Fenwaith.Net.Scripts;

namespace Fenwaith.Server;

/// <summary>
/// Limits how many connections an IP address can have, and how many requests an address or an account can send. Honest players stay far
/// below the limits, even if a whole school plays behind one address. Clients that exceed a limit are told to try again later, before their
/// requests cause any work.
/// </summary>
internal sealed class Limits : IDisposable
{
    private static readonly Limit _default = new(Burst: 300, PerSecond: 30);
    private static readonly Limit _searches = new(Burst: 30, PerSecond: 2);
    private static readonly Limit _messages = new(Burst: 40, PerSecond: 1);
    private static readonly Limit _permanent = new(Burst: 200, PerSecond: 0.02);

    /// <summary>
    /// Limits per account, for expensive searches, for messages to other players, and for changes that are stored permanently.
    /// </summary>
    private static readonly Dictionary<Script, Limit> _accountLimits = new()
    {
        [FindUser] = _searches, [FindClan] = _searches, [FindClanForWar] = _searches,
        [GetLadderBoard] = _searches, [GetClanLadderBoard] = _searches,
        [GetUserMessage] = _searches, [GetCustomUserMessage] = _searches, [GetNewNicks] = _searches,
        [AddGlobalChat] = _messages, [AddPrivateChat] = _messages, [AddPlatoonChat] = _messages,
        [AddClanChat] = _messages, [AddClanWarChat] = _messages, [PostUserMessage] = _messages,
        [ChangeNick] = _permanent, [PurchaseProduct] = _permanent,
        [LogIn] = new(Burst: 30, PerSecond: 1), // counts only sign-ins with a password or from a device that was signed out
    };

    /// <summary>
    /// Limits per network, for requests that don't need an account. A whole school can create its accounts at once, but nobody can create
    /// accounts all day, because each may store a long profile. <see cref="GuessLimiter"/> limits attempts to guess passwords.
    /// </summary>
    private static readonly Dictionary<Script, Limit> _addressLimits = new()
    {
        [CreateAccount] = new(Burst: 1000, PerSecond: 0.1),
        [Analytics] = new(Burst: 400, PerSecond: 5),
        [LogDebugNet] = new(Burst: 400, PerSecond: 5),
        [ConfirmService] = new(Burst: 100, PerSecond: 5), // for each of these requests, this server calls another service
    };

    /// <summary>
    /// Number of open files that the server needs besides its connections. If it runs out of files, .NET ends the process, and all battles
    /// with it.
    /// </summary>
    private const int ReservedFiles = 500;

    /// <summary>Maximum number of connections, because even idle ones use memory. A single network can have half of them.</summary>
    public static readonly int MaxConnections = Math.Clamp(GetMaxOpenFiles() - ReservedFiles, 100, 20_000);

    private readonly PartitionedRateLimiter<IPAddress> _connections =
        CreateNetworkLimiter(new() { PermitLimit = MaxConnections / 2 });

    /// <summary>
    /// Lets each account make only one change to the database at a time. This way, hundreds of simultaneous requests from an attacker don't
    /// delay other players.
    /// </summary>
    private readonly PartitionedRateLimiter<long> _changes =
        CreateAccountLimiter(new() { PermitLimit = 1, QueueLimit = int.MaxValue });
    /// <summary>Lets each network make only ten changes to the database at a time, in case an attacker has many accounts.</summary>
    private readonly PartitionedRateLimiter<IPAddress> _networkChanges =
        CreateNetworkLimiter(new() { PermitLimit = 10, QueueLimit = int.MaxValue });

    private readonly PartitionedRateLimiter<Caller> _callers = PartitionedRateLimiter.Create<Caller, Caller>(static caller =>
        RateLimitPartition.GetTokenBucketLimiter(caller, static caller => new()
        {
            TokenLimit = caller.Limit.Burst,
            TokensPerPeriod = 1,
            ReplenishmentPeriod = TimeSpan.FromSeconds(1 / caller.Limit.PerSecond),
            AutoReplenishment = false,
        }));

    /// <summary>
    /// Limits how many forms longer than <see cref="Form.MaxBytes"/> an account can send at the same time. Only players' profiles can be
    /// that long, and those of honest players never are.
    /// </summary>
    private readonly PartitionedRateLimiter<long> _longProfiles = CreateAccountLimiter(new() { PermitLimit = 4 });
    /// <summary>Limits how many such long forms a network can send at the same time.</summary>
    private readonly PartitionedRateLimiter<IPAddress> _networkLongProfiles = CreateNetworkLimiter(new() { PermitLimit = 20 });

    /// <summary>Whether an IP address may send this request now. This is checked before the sender is identified.</summary>
    public bool Allows(Script script, IPAddress from) =>
        !_addressLimits.TryGetValue(script, out var limit) || TryAcquire(new(limit, GuessLimiter.GetNetwork(from), Account: 0));

    /// <param name="from">Only set if others can send this request in the account's name. Each network then has its own limit, so that
    /// attackers can't use up the owner's.</param>
    public bool Allows(Script script, Account sender, IPAddress? from = null) =>
        TryAcquire(new(
            _accountLimits.GetValueOrDefault(script, _default), from == null ? null : GuessLimiter.GetNetwork(from), sender.Id));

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

    /// <summary>Reserves a connection for an IP address. Dispose the result when the connection ends.</summary>
    public RateLimitLease Connect(IPAddress from) => _connections.AttemptAcquire(from);

    /// <summary>
    /// Asks for permission to receive a long profile, which uses memory until its request has been handled. Without a limit, an attacker
    /// could begin to send thousands of profiles and never finish.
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
    /// Returns how many files this process can have open. Only Linux reports this limit. On other systems, it is always high enough.
    /// </summary>
    private static int GetMaxOpenFiles()
    {
        const string limits = "/proc/self/limits";
        const string name = "Max open files";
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

    /// <summary>
    /// How many requests are allowed at once, and how many per second after that. Scripts that use the same object share one limit.
    /// </summary>
    private sealed record Limit(int Burst, double PerSecond);

    private readonly record struct Caller(Limit Limit, IPAddress? Address, long Account);
}
