using static Fenwaith.Net.Endpoints;

namespace Fenwaith.Server;

/// <summary>How many requests can be sent to each endpoint. Honest players stay far below, even if a whole school plays in one network.</summary>
internal static class EndpointLimits
{
    private static readonly RateLimit _defaultLimit = new(burstSize: 300, requestsPerSecond: 30);
    private static readonly RateLimit _searchLimit = new(burstSize: 30, requestsPerSecond: 2);
    private static readonly RateLimit _messageLimit = new(burstSize: 40, requestsPerSecond: 1);
    private static readonly RateLimit _permanentChangeLimit = new(burstSize: 200, requestsPerSecond: 1 / 50.0);
    private static readonly RateLimit _reportLimit = new(burstSize: 400, requestsPerSecond: 5);

    /// <summary>
    /// Limits per account, for expensive searches, messages to others, and changes that are stored permanently.
    /// Endpoints with the same <see cref="RateLimit"/> object share the limit.
    /// </summary>
    private static readonly Dictionary<Endpoint, RateLimit> _accountLimits = new()
    {
        [FindUser] = _searchLimit, [FindClan] = _searchLimit, [FindClanForWar] = _searchLimit,
        [GetRank] = _searchLimit, [GetClanRanking] = _searchLimit,
        [GetNotes] = _searchLimit, [AwaitInvitation] = _searchLimit, [GetNewNicks] = _searchLimit,
        [AddGlobalChat] = _messageLimit, [AddPrivateChat] = _messageLimit, [AddPlatoonChat] = _messageLimit,
        [AddClanChat] = _messageLimit, [AddClanWarChat] = _messageLimit, [SendNote] = _messageLimit,
        [ChangeNick] = _permanentChangeLimit, [PurchaseProduct] = _permanentChangeLimit,
        [LogIn] = new(burstSize: 30, requestsPerSecond: 1), // counts only sign-ins with a password or from a device that was signed out
    };

    /// <summary>
    /// Limits per network, for requests that don't need an account. A whole school can create its accounts at once, but
    /// nobody can create accounts all day, because each may store a long profile. <see cref="GuessLimiter"/> limits
    /// attempts to guess passwords.
    /// </summary>
    private static readonly Dictionary<Endpoint, RateLimit> _networkLimits = new()
    {
        [CreateAccount] = new(burstSize: 1000, requestsPerSecond: 0.1),
        [Analytics] = _reportLimit,
        [LogBattleEvent] = _reportLimit,
        [ConfirmService] = new(burstSize: 100, requestsPerSecond: 5), // for each of these requests, this server calls another service
    };

    public static RateLimit GetForAccount(Endpoint endpoint) => _accountLimits.GetValueOrDefault(endpoint, _defaultLimit);

    /// <returns>Null if a network can send any number of these requests.</returns>
    public static RateLimit? FindForNetwork(Endpoint endpoint) => _networkLimits.GetValueOrDefault(endpoint);
}

/// <summary>
/// The number of requests that are allowed at once, and per second after that. This is a class rather than a record,
/// because two limits with the same numbers still count separately.
/// </summary>
internal sealed class RateLimit(int burstSize, double requestsPerSecond)
{
    public int BurstSize => burstSize;
    public double RequestsPerSecond => requestsPerSecond;
}
