using System.IO;
using System.Net;
using System.Threading.RateLimiting;
using System.Threading.Tasks;
using Fenwaith.Net;
using static Fenwaith.Net.Scripts;

namespace Fenwaith.Server;

/// <summary>
/// How many connections one address has, and how often it or one account gets an answer. What honest players do at their busiest stays far
/// below it, a school that plays behind one address too; who asks more often is told to ask again later, before his request costs anything.
/// </summary>
internal sealed class Limits : IDisposable
{
    private static readonly Limit _usual = new(AtOnce: 300, ASecond: 30);
    private static readonly Limit _searches = new(AtOnce: 30, ASecond: 2);
    private static readonly Limit _words = new(AtOnce: 40, ASecond: 1);
    private static readonly Limit _lasting = new(AtOnce: 200, ASecond: 0.02);

    /// <summary>Scripts that make the server look through much, or others read much, or that leave behind what is never deleted.</summary>
    private static readonly Dictionary<Script, Limit> _ofAccounts = new()
    {
        [FindUser] = _searches, [FindClan] = _searches, [FindClanForWar] = _searches,
        [GetLadderBoard] = _searches, [GetClanLadderBoard] = _searches,
        [GetUserMessage] = _searches, [GetCustomUserMessage] = _searches, [GetNewNicks] = _searches,
        [AddGlobalChat] = _words, [AddPrivateChat] = _words, [AddPlatoonChat] = _words,
        [AddClanChat] = _words, [AddClanWarChat] = _words, [PostUserMessage] = _words,
        [ChangeNick] = _lasting, [PurchaseProduct] = _lasting,
        [LogIn] = new(AtOnce: 30, ASecond: 1), // only what brings a machine a new secret
    };

    /// <summary>
    /// Scripts that anybody may send, and that leave something behind. Guesses are counted by <see cref="Tries"/>.
    /// A whole school may come at once; but each account can have a long profile, so nobody founds one after the other all day.
    /// </summary>
    private static readonly Dictionary<Script, Limit> _ofAddresses = new()
    {
        [CreateAccount] = new(AtOnce: 1000, ASecond: 0.1),
        [Analytics] = new(AtOnce: 400, ASecond: 5),
        [LogDebugNet] = new(AtOnce: 400, ASecond: 5),
        [ConfirmService] = new(AtOnce: 100, ASecond: 5), // makes this server ask another one
    };

    /// <summary>Files that the server needs besides its callers. With none to spare the runtime ends it, and all battles.</summary>
    private const int OwnFiles = 500;

    /// <summary>Of all callers together; one house has half of them at most. Each costs some memory, even when it says nothing.</summary>
    public static readonly int Connections = Math.Clamp(OpenFiles() - OwnFiles, 100, 20_000);

    private readonly PartitionedRateLimiter<IPAddress> _houses = OfHouses(new() { PermitLimit = Connections / 2 });

    /// <summary>
    /// Each account has one change at a time in the common line for the database, and each house some,
    /// so the hundreds that somebody sends at once, perhaps under many names, keep nobody else waiting.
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

    /// <summary>Longer than <see cref="Form.Longest"/>, which is twice that of a player who owns all that there is.</summary>
    private readonly PartitionedRateLimiter<long> _longProfiles = OfAccounts(new() { PermitLimit = 4 });
    private readonly PartitionedRateLimiter<IPAddress> _longProfilesOfHouses = OfHouses(new() { PermitLimit = 20 });

    /// <summary>Before anybody knows who sends it.</summary>
    public bool Allows(Script script, IPAddress from) =>
        !_ofAddresses.TryGetValue(script, out var limit) || Takes(new(limit, Tries.HouseOf(from), Account: 0));

    /// <param name="from">Given where others may come under the same name: they can't use up what its owner has at home.</param>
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

    /// <summary>A place for a connection from there, to be given back at its end.</summary>
    public RateLimitLease Connect(IPAddress from) => _houses.AttemptAcquire(from);

    /// <summary>
    /// The same for a long profile, which takes as much memory as it has letters until it is answered.
    /// Somebody could begin thousands, under as many names as he likes, and end none.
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

    /// <summary>So many this process may have open. Only Linux tells, and only there hosts set it low.</summary>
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

    /// <summary>Scripts with the same one share it.</summary>
    private sealed record Limit(int AtOnce, double ASecond);

    private readonly record struct Caller(Limit Limit, IPAddress? Address, long Account);
}
