using System.IO;
using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using static Fenwaith.Net.Scripts;

namespace Fenwaith.Server;

/// <summary>
/// Limits how many connections an IP address may have, and how often an address or an account gets an answer. Honest players stay far below
/// the limits even when they are busiest, and so does a school that plays behind one address. Anybody above them is told to try again
/// later, before the request costs anything.
/// </summary>
internal sealed class Limits : IDisposable
{
    private static readonly Limit _usual = new(AtOnce: 300, ASecond: 30);
    private static readonly Limit _searches = new(AtOnce: 30, ASecond: 2);
    private static readonly Limit _words = new(AtOnce: 40, ASecond: 1);
    private static readonly Limit _lasting = new(AtOnce: 200, ASecond: 0.02);

    /// <summary>Scripts that make the server search a lot, that many players have to read, or that store something for good.</summary>
    private static readonly Dictionary<Script, Limit> _ofAccounts = new()
    {
        [FindUser] = _searches, [FindClan] = _searches, [FindClanForWar] = _searches,
        [GetLadderBoard] = _searches, [GetClanLadderBoard] = _searches,
        [GetUserMessage] = _searches, [GetCustomUserMessage] = _searches, [GetNewNicks] = _searches,
        [AddGlobalChat] = _words, [AddPrivateChat] = _words, [AddPlatoonChat] = _words,
        [AddClanChat] = _words, [AddClanWarChat] = _words, [PostUserMessage] = _words,
        [ChangeNick] = _lasting, [PurchaseProduct] = _lasting,
        [LogIn] = new(AtOnce: 30, ASecond: 1), // only sign-ins that give a device a new secret
    };

    /// <summary>
    /// Scripts that anybody may send, and whose results are stored. Guesses are limited by <see cref="Tries"/>. A whole school may create
    /// accounts at once; but each account can have a long profile, so nobody may create them all day.
    /// </summary>
    private static readonly Dictionary<Script, Limit> _ofAddresses = new()
    {
        [CreateAccount] = new(AtOnce: 1000, ASecond: 0.1),
        [Analytics] = new(AtOnce: 400, ASecond: 5),
        [LogDebugNet] = new(AtOnce: 400, ASecond: 5),
        [ConfirmService] = new(AtOnce: 100, ASecond: 5), // makes this server send a request to another one
    };

    /// <summary>
    /// Open files that the server needs besides its connections. When none are left, the runtime ends the server, and with it all battles.
    /// </summary>
    private const int OwnFiles = 500;

    /// <summary>
    /// The most connections of all clients together; each network can have half of them. Even an idle connection costs some memory.
    /// </summary>
    public static readonly int Connections = Math.Clamp(OpenFiles() - OwnFiles, 100, 20_000);

    private readonly PartitionedRateLimiter<IPAddress> _houses = OfHouses(new() { PermitLimit = Connections / 2 });

    /// <summary>
    /// Each account can have one change at a time in the common queue for the database, and each network ten. So hundreds of requests that
    /// somebody sends at once, perhaps with many accounts, don't delay anybody else.
    /// </summary>
    private readonly PartitionedRateLimiter<long> _changes = OfAccounts(new() { PermitLimit = 1, QueueLimit = int.MaxValue });
    private readonly PartitionedRateLimiter<IPAddress> _changesOfHouses = OfHouses(new() { PermitLimit = 10, QueueLimit = int.MaxValue });

    private readonly PartitionedRateLimiter<Caller> _callers = PartitionedRateLimiter.Create<Caller, Caller>(static caller =>
        RateLimitPartition.GetTokenBucketLimiter(caller, static caller => new()
        {
            TokenLimit = caller.Limit.AtOnce,
            TokensPerPeriod = 1,
            ReplenishmentPeriod = TimeSpan.FromSeconds(1 / caller.Limit.ASecond),
            AutoReplenishment = false,
        }));

    /// <summary>
    /// Limits for profiles that are longer than <see cref="Form.Longest"/>, which is twice that of a player who owns everything.
    /// </summary>
    private readonly PartitionedRateLimiter<long> _longProfiles = OfAccounts(new() { PermitLimit = 4 });
    private readonly PartitionedRateLimiter<IPAddress> _longProfilesOfHouses = OfHouses(new() { PermitLimit = 20 });

    /// <summary>Checks the limit of an IP address, before the sender is known.</summary>
    public bool Allows(Script script, IPAddress from) =>
        !_ofAddresses.TryGetValue(script, out var limit) || Takes(new(limit, Tries.HouseOf(from), Account: 0));

    /// <param name="from">Given if others can send the request in this account's name. Each network then has its own limit, so that they
    /// can't use up the one of the account's owner.</param>
    public bool Allows(Script script, Account sender, IPAddress? from = null) =>
        Takes(new(_ofAccounts.GetValueOrDefault(script, _usual), from == null ? null : Tries.HouseOf(from), sender.Id));

    private bool Takes(Caller caller)
    {
        using var lease = _callers.AttemptAcquire(caller);
        return lease.IsAcquired;
    }

    public async Task<T> LineUp<T>(Account sender, IPAddress from, Func<Task<T>> change)
    {
        using var own = await _changes.AcquireAsync(sender.Id);
        using var turn = await _changesOfHouses.AcquireAsync(from);
        return await change();
    }

    /// <summary>Reserves a connection for this address. Dispose of the result when the connection ends.</summary>
    public RateLimitLease Connect(IPAddress from) => _houses.AttemptAcquire(from);

    /// <summary>
    /// Reserves a place for sending a long profile, which takes up memory until it is answered. Otherwise somebody could begin to send
    /// thousands, with any number of accounts, and never finish.
    /// </summary>
    public RateLimitLease Listen(Account sender) => _longProfiles.AttemptAcquire(sender.Id);
    public RateLimitLease Listen(IPAddress from) => _longProfilesOfHouses.AttemptAcquire(from);

    public void Dispose()
    {
        _changes.Dispose();
        _changesOfHouses.Dispose();
        _callers.Dispose();
        _houses.Dispose();
        _longProfiles.Dispose();
        _longProfilesOfHouses.Dispose();
    }

    /// <summary>The number of files that this process may have open. Only Linux tells it, and only there do hosts set it low.</summary>
    private static int OpenFiles()
    {
        const string limits = "/proc/self/limits", name = "Max open files";
        var rows = File.Exists(limits) ? File.ReadLines(limits) : [];
        var row = rows.FirstOrDefault(static line => line.StartsWith(name, StringComparison.Ordinal));
        var number = row?[name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0];
        return int.TryParse(number, CultureInfo.InvariantCulture, out var most) ? most : 10_000;
    }

    private static PartitionedRateLimiter<long> OfAccounts(ConcurrencyLimiterOptions places) =>
        PartitionedRateLimiter.Create<long, long>(account => RateLimitPartition.GetConcurrencyLimiter(account, _ => places));

    private static PartitionedRateLimiter<IPAddress> OfHouses(ConcurrencyLimiterOptions places) =>
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(from =>
            RateLimitPartition.GetConcurrencyLimiter(Tries.HouseOf(from), _ => places));

    /// <summary>Requests that are allowed at once and per second. Scripts with the same limit share it.</summary>
    private sealed record Limit(int AtOnce, double ASecond);

    private readonly record struct Caller(Limit Limit, IPAddress? Address, long Account);
}
