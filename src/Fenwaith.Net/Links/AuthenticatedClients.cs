using System.Collections.Concurrent;

namespace Fenwaith.Net;

/// <summary>The clients that know a user's secret, by address. Those without a connection are soon forgotten.</summary>
internal sealed class AuthenticatedClients
{
    private const int UnconnectedLifetimeMilliseconds = 5000;

    /// <summary>Compares addresses by value, because the library's own kind has different hash codes.</summary>
    private static readonly EqualityComparer<IPEndPoint> _addressComparer = EqualityComparer<IPEndPoint>.Create(
        equals: static (a, b) => a!.Port == b!.Port && a.Address.Equals(b.Address),
        getHashCode: static endpoint => endpoint.Address.GetHashCode() * 31 + endpoint.Port);

    private readonly ConcurrentDictionary<IPEndPoint, AuthenticatedClient> _clients = new(_addressComparer);

    /// <summary>Clients that aren't connected yet or no longer are, oldest first.</summary>
    private readonly Queue<(AuthenticatedClient Client, long UnconnectedSince)> _unconnectedClients = [];
    // Held while clients are added, connected or disconnected. Finding one needs no lock.
    private readonly Lock _lock = new();

    public AuthenticatedClient? Find(IPEndPoint address) => _clients.GetValueOrDefault(address);

    /// <summary>Adds a client, unless its address is connected, or the same hello has arrived twice.</summary>
    public bool TryAdd(AuthenticatedClient client, Hello hello)
    {
        lock (_lock)
        {
            var knownClient = Find(client.Address);
            if (knownClient != null && (knownClient.IsConnected || knownClient.MatchesHello(hello))) return false;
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

    /// <summary>Adds a client to the queue, and forgets those that have been in it for too long.</summary>
    private void AddUnconnected(AuthenticatedClient client)
    {
        var now = Environment.TickCount64;
        client.UnconnectedSince = now;
        _unconnectedClients.Enqueue((client, now));
        while (_unconnectedClients.TryPeek(out var oldest))
        {
            var hasExpired = now >= oldest.UnconnectedSince + UnconnectedLifetimeMilliseconds;
            if (!hasExpired) return;
            _unconnectedClients.Dequeue();
            // If the client has connected since, it is still in use, or is in the queue a second time with a later
            // time.
            var hasConnectedSince =
                oldest.Client.IsConnected || oldest.Client.UnconnectedSince != oldest.UnconnectedSince;
            if (hasConnectedSince) continue;
            // Only this client, not a newer one with the same address.
            _clients.TryRemove(new(oldest.Client.Address, oldest.Client));
        }
    }
}

/// <summary>A client that has proved to the server that it knows a user's secret.</summary>
internal sealed class AuthenticatedClient(IPEndPoint address, byte[] login, byte[] publicKey)
{
    public IPEndPoint Address => address;
    public byte[] Login => login;
    public required byte[] HandshakeReply { get; init; }
    public required DatagramCipher Cipher { get; init; }

    // Only AuthenticatedClients may change the following, while it holds its lock.

    public bool IsConnected { get; set; }

    /// <summary>When the client was admitted or disconnected, in milliseconds since the system started.</summary>
    public long UnconnectedSince { get; set; }

    /// <summary>Whether the client was admitted with this hello. The server then repeats its reply.</summary>
    public bool MatchesHello(Hello hello) =>
        hello.PublicKey.SequenceEqual(publicKey) && hello.Login.SequenceEqual(login);
}
