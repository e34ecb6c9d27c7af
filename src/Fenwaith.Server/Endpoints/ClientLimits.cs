using System.Threading.RateLimiting;

namespace Fenwaith.Server;

/// <summary>
/// Limits how many requests an account or a network can send, and how many it can send at the same time. A network is
/// what one customer of an internet provider has; see <see cref="GuessLimiter.GetNetwork"/>. Clients that exceed a
/// limit are told to try again later, before their requests cause any work.
/// </summary>
internal sealed class ClientLimits : IDisposable
{
    /// <summary>Limits how many requests an account or a network can send.</summary>
    private readonly PartitionedRateLimiter<LimiterKey> _requestLimiter =
        PartitionedRateLimiter.Create<LimiterKey, LimiterKey>(static key =>
            RateLimitPartition.GetTokenBucketLimiter(key, static key => new()
            {
                TokenLimit = key.RateLimit.BurstSize,
                TokensPerPeriod = 1,
                ReplenishmentPeriod = TimeSpan.FromSeconds(1 / key.RateLimit.RequestsPerSecond),
                AutoReplenishment = false, // the partitioned limiter does this for all partitions with a single timer
            }));

    /// <summary>Lets each account make only one change at a time, so that attackers don't delay others.</summary>
    private readonly PartitionedRateLimiter<long> _accountChangeLimiter =
        CreateAccountLimiter(new() { PermitLimit = 1, QueueLimit = int.MaxValue });

    /// <summary>Lets each network make only ten changes at a time, in case an attacker has many accounts.</summary>
    private readonly PartitionedRateLimiter<IPAddress> _networkChangeLimiter =
        CreateNetworkLimiter(new() { PermitLimit = 10, QueueLimit = int.MaxValue });

    // Limits for uploads of profiles, which are the only forms longer than Form.MaxBytes
    private readonly PartitionedRateLimiter<long> _accountProfileLimiter =
        CreateAccountLimiter(new() { PermitLimit = 4 });
    private readonly PartitionedRateLimiter<IPAddress> _networkProfileLimiter =
        CreateNetworkLimiter(new() { PermitLimit = 20 });

    /// <summary>Whether a network may send this request now. Checked before the sender is identified.</summary>
    public bool AllowsUnidentifiedRequest(Endpoint endpoint, IPAddress address)
    {
        if (EndpointLimits.FindForNetwork(endpoint) is not { } limit) return true;
        return TryAcquire(new(limit, GuessLimiter.GetNetwork(address), AccountId: null));
    }

    /// <summary>Whether an account may send this request now.</summary>
    /// <param name="address">Needed for requests that an attacker could also send, such as sign-ins. Each network then
    /// has its own limit, so the attacker can't lock the owner out.</param>
    public bool AllowsRequest(Endpoint endpoint, Account sender, IPAddress? address = null)
    {
        var network = address == null ? null : GuessLimiter.GetNetwork(address);
        return TryAcquire(new(EndpointLimits.GetForAccount(endpoint), network, sender.Id));
    }

    private bool TryAcquire(LimiterKey key)
    {
        using var lease = _requestLimiter.AttemptAcquire(key);
        return lease.IsAcquired;
    }

    /// <summary>Makes a change to the database once the earlier ones of this account and network are done.</summary>
    public async Task<T> RunQueued<T>(Account sender, IPAddress address, Func<Task<T>> makeChange)
    {
        using var accountLease = await _accountChangeLimiter.AcquireAsync(sender.Id);
        using var networkLease = await _networkChangeLimiter.AcquireAsync(address);
        return await makeChange();
    }

    /// <summary>
    /// Asks to receive a long profile, which uses memory. The account and the network both need this.
    /// </summary>
    public RateLimitLease AcquireProfileUpload(Account sender) => _accountProfileLimiter.AttemptAcquire(sender.Id);
    public RateLimitLease AcquireProfileUpload(IPAddress address) => _networkProfileLimiter.AttemptAcquire(address);

    public void Dispose()
    {
        _accountChangeLimiter.Dispose();
        _networkChangeLimiter.Dispose();
        _requestLimiter.Dispose();
        _accountProfileLimiter.Dispose();
        _networkProfileLimiter.Dispose();
    }

    private static PartitionedRateLimiter<long> CreateAccountLimiter(ConcurrencyLimiterOptions options) =>
        PartitionedRateLimiter.Create<long, long>(accountId =>
            RateLimitPartition.GetConcurrencyLimiter(accountId, _ => options));

    private static PartitionedRateLimiter<IPAddress> CreateNetworkLimiter(ConcurrencyLimiterOptions options) =>
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(address =>
            RateLimitPartition.GetConcurrencyLimiter(GuessLimiter.GetNetwork(address), _ => options));

    private readonly record struct LimiterKey(RateLimit RateLimit, IPAddress? Network, long? AccountId);
}
