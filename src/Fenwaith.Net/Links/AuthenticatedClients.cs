using System.Collections.Concurrent;
using System.Net;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// The clients that have proved to the server that they know a user's secret, by address. Those without an open connection are forgotten
/// after a few seconds. Can be used by several threads at once.
/// </summary>
internal sealed class AuthenticatedClients
{
    private const int UnconnectedLifetimeMilliseconds = 5000;

    /// <summary>Compares addresses by value, because the library's peers are also addresses but have different hash codes.</summary>
    private static readonly EqualityComparer<IPEndPoint> _addressComparer = EqualityComparer<IPEndPoint>.Create(
        equals: static (a, b) => a!.Port == b!.Port && a.Address.Equals(b.Address),
        getHashCode: static endpoint => endpoint.Address.GetHashCode() * 31 + endpoint.Port);

    private readonly ConcurrentDictionary<IPEndPoint, AuthenticatedClient> _clients = new(_addressComparer);

    /// <summary>Clients that aren't connected yet or no longer are, oldest first.</summary>
    private readonly Queue<(AuthenticatedClient Client, long UnconnectedSince)> _unconnectedClients = [];

    /// <summary>Held while clients are added, connected or disconnected, so that their state can't change in between.</summary>
    private readonly Lock _lock = new();

    public AuthenticatedClient? Find(IPEndPoint address) => _clients.GetValueOrDefault(address);

    /// <summary>
    /// Adds a client that isn't connected yet. Fails if its address has an open connection, or if the same hello arrived twice at once: the
    /// client uses the first reply then.
    /// </summary>
    public bool TryAdd(AuthenticatedClient client, ReadOnlySpan<byte> hello)
    {
        lock (_lock)
        {
            if (Find(client.Address) is { } knownClient && (knownClient.IsConnected || knownClient.MatchesHello(hello))) return false;
            _clients[client.Address] = client;
            AddUnconnected(client);
            return true;
        }
    }

    /// <returns>The client; null if connecting took so long that it has already been forgotten.</returns>
    public AuthenticatedClient? MarkConnected(IPEndPoint address)
    {
        lock (_lock)
        {
            var client = Find(address);
            if (client != null) client.IsConnected = true;
            return client;
        }
    }

    public void MarkDisconnected(AuthenticatedClient client)
    {
        lock (_lock)
        {
            client.IsConnected = false;
            AddUnconnected(client);
        }
    }

    private void AddUnconnected(AuthenticatedClient client)
    {
        var now = Environment.TickCount64;
        _unconnectedClients.Enqueue((client, client.UnconnectedSince = now));
        while (_unconnectedClients.TryPeek(out var oldest) && now >= oldest.UnconnectedSince + UnconnectedLifetimeMilliseconds)
        {
            _unconnectedClients.Dequeue();
            var isStillUnconnected = !oldest.Client.IsConnected && oldest.Client.UnconnectedSince == oldest.UnconnectedSince;
            if (isStillUnconnected) _clients.TryRemove(new(oldest.Client.Address, oldest.Client));
        }
    }
}
