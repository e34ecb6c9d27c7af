using System.Buffers;

namespace Fenwaith.Net;

/// <summary>One end of a network that is simulated in memory; see <see cref="MemoryNet"/>.</summary>
/// <remarks>
/// A connection has a route in each direction. To send a message, the server's link looks up its route to that client, which puts the
/// message into the queue of the client's link. The client finds it there once its arrival time has come.
/// </remarks>
internal sealed class MemoryLink(MemoryNet network, int? port) : ILink
{
    /// <summary>The routes to this link's peers, by peer id.</summary>
    private readonly Dictionary<int, Route> _routes = [];
    private readonly PriorityQueue<QueuedEvent, (double ArrivalTime, long Number)> _queuedEvents = new();

    /// <summary>The buffer of the message that was taken last. It goes back to the pool when the next one is taken.</summary>
    private byte[] _lastMessage = [];
    private int _nextClientId;
    private bool _isCutOff;

    public double TimeoutSeconds { get; set; } = 10;
    public double SecondsInQueue { get; private set; }
    public Func<string, ValueTask<byte[]?>> FindSecret { private get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    public LinkEvent TakeEvent(out int peerId, out ReadOnlySpan<byte> message)
    {
        message = default;
        if (TryTakeTimeout(out peerId)) return LinkEvent.TimedOut;
        while (_queuedEvents.TryPeek(out var queuedEvent, out var order) && order.ArrivalTime <= network.Now)
        {
            _queuedEvents.Dequeue();
            if (_lastMessage.Length > 0) ArrayPool<byte>.Shared.Return(_lastMessage);
            _lastMessage = queuedEvent.Bytes;
            if (!IsDelivered(queuedEvent, order.ArrivalTime)) continue;
            if (queuedEvent.Event == LinkEvent.Closed) _routes.Remove(queuedEvent.PeerId);
            SecondsInQueue = network.Now - order.ArrivalTime;
            peerId = queuedEvent.PeerId;
            message = queuedEvent.Bytes.AsSpan(0, queuedEvent.Length);
            return queuedEvent.Event;
        }
        return LinkEvent.None;
    }

    public void Send(int peerId, ReadOnlySpan<byte> message, bool isReliable)
    {
        if (!isReliable && message.Length > Protocol.MaxUnreliableBytes)
            throw new ArgumentException($"{message.Length} bytes do not fit into one datagram.");
        if (!_routes.TryGetValue(peerId, out var route) || route.IsClosing) return;
        if (isReliable) route.SendReliably(LinkEvent.Message, message, network);
        else if (!network.LosesNextDatagram())
            route.Receiver.Enqueue(LinkEvent.Message, route.IdAtPeer, message, network.GetArrivalTime());
    }

    public void Close(int peerId)
    {
        if (!_routes.TryGetValue(peerId, out var route) || route.IsClosing) return;
        route.SendReliably(LinkEvent.Closed, [], network);
        route.IsClosing = true;
        // This end considers the connection closed when the peer's confirmation arrives.
        var confirmationArrival = route.LastReliableArrival + network.Delay;
        Enqueue(LinkEvent.Closed, peerId, [], confirmationArrival);
    }

    public void Dispose()
    {
        foreach (var route in _routes.Values) route.SendReliably(LinkEvent.Closed, [], network);
        _routes.Clear();
        _queuedEvents.Clear();
        if (port is { } portNumber) network.StopListening(portNumber);
    }

    /// <summary>Cuts all connections without a message, as a broken cable would. Both ends notice that after a timeout.</summary>
    public void CutConnections()
    {
        _isCutOff = true;
        foreach (var route in _routes.Values)
        {
            route.CutOffAt = Math.Min(route.CutOffAt, network.Now);
            if (route.Receiver._routes.TryGetValue(route.IdAtPeer, out var returnRoute))
                returnRoute.CutOffAt = Math.Min(returnRoute.CutOffAt, network.Now);
        }
    }

    /// <summary>Connects a client to this link, which belongs to a server.</summary>
    public void AcceptClient(MemoryLink client, SignIn signIn)
    {
        var secret = FindSecret(signIn.Login).AsTask().GetAwaiter().GetResult(); // blocks, because all links are used on one thread
        var letsAnybodyIn = secret is { Length: 0 }; // see ILink.FindSecret
        var isAuthenticated = letsAnybodyIn || secret?.SequenceEqual(signIn.Secret) == true;
        if (!isAuthenticated)
        {
            client.Enqueue(LinkEvent.WrongSecret, ILink.ServerId, [], network.Now + 2 * network.Delay);
            return;
        }
        var clientId = _nextClientId++;
        var routeToServer = new Route(receiver: this, idAtPeer: clientId);
        var routeToClient = new Route(receiver: client, idAtPeer: ILink.ServerId);
        if (_isCutOff) routeToServer.CutOffAt = routeToClient.CutOffAt = network.Now;
        client._routes[ILink.ServerId] = routeToServer;
        _routes[clientId] = routeToClient;
        routeToServer.SendReliably(LinkEvent.Opened, Encoding.UTF8.GetBytes(signIn.Login), network);
        // The server replies when the client's request has arrived.
        routeToClient.LastReliableArrival = routeToServer.LastReliableArrival + network.Delay;
        routeToClient.SendReliably(LinkEvent.Opened, [], network);
    }

    public void Enqueue(LinkEvent linkEvent, int peerId, ReadOnlySpan<byte> message, double arrivalTime)
    {
        var bytes = message.IsEmpty ? [] : ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(bytes);
        _queuedEvents.Enqueue(new(linkEvent, peerId, bytes, message.Length), (arrivalTime, network.GetNextArrivalNumber()));
    }

    /// <summary>Removes a peer that has been silent for too long.</summary>
    private bool TryTakeTimeout(out int peerId)
    {
        peerId = 0;
        foreach (var (silentPeerId, route) in _routes)
        {
            if (network.Now < route.CutOffAt + TimeoutSeconds) continue;
            peerId = silentPeerId;
            _routes.Remove(silentPeerId);
            return true;
        }
        return false;
    }

    /// <summary>Whether an event gets through: the connection still has to exist, and must not have been cut before.</summary>
    private bool IsDelivered(in QueuedEvent queuedEvent, double arrivalTime)
    {
        if (queuedEvent.Event is LinkEvent.Refused or LinkEvent.WrongSecret) return true;
        return _routes.TryGetValue(queuedEvent.PeerId, out var route) && arrivalTime < route.CutOffAt;
    }

    private readonly record struct QueuedEvent(LinkEvent Event, int PeerId, byte[] Bytes, int Length);

    /// <summary>The way from this link to one of its peers.</summary>
    /// <param name="idAtPeer">The id by which the peer knows this link.</param>
    private sealed class Route(MemoryLink receiver, int idAtPeer)
    {
        public MemoryLink Receiver => receiver;
        public int IdAtPeer => idAtPeer;

        /// <summary>Arrival time of the newest reliable message. Later ones must not overtake it.</summary>
        public double LastReliableArrival { get; set; }

        /// <summary>When the connection was cut; infinite until then. Nothing that would have arrived later gets through.</summary>
        public double CutOffAt { get; set; } = double.PositiveInfinity;
        public bool IsClosing { get; set; }

        public void SendReliably(LinkEvent linkEvent, ReadOnlySpan<byte> message, MemoryNet network)
        {
            LastReliableArrival = Math.Max(LastReliableArrival, network.GetReliableArrivalTime());
            receiver.Enqueue(linkEvent, idAtPeer, message, LastReliableArrival);
        }
    }
}
