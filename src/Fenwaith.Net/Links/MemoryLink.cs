using System.Buffers;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>One end of a network that is simulated in memory. See <see cref="MemoryNet"/>.</summary>
internal sealed class MemoryLink(MemoryNet network, int? port) : ILink
{
    private readonly Dictionary<int, Route> _routes = [];
    private readonly PriorityQueue<QueuedEvent, (double Time, long Number)> _queuedEvents = new();

    /// <summary>The buffer of the message that was taken last. It goes back to the pool when the next one is taken.</summary>
    private byte[] _lastMessage = [];
    private int _peerCount;
    private bool _isCutOff;

    public double TimeoutSeconds { get; set; } = 10;
    public double SecondsInQueue { get; private set; }
    public Func<string, ValueTask<byte[]?>> FindSecret { private get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    public LinkEvent TakeEvent(out int peerId, out ReadOnlySpan<byte> message)
    {
        message = default;
        foreach (var (silentPeerId, route) in _routes)
        {
            if (network.Now < route.SilentSince + TimeoutSeconds) continue;
            _routes.Remove(peerId = silentPeerId);
            return LinkEvent.TimedOut;
        }
        while (_queuedEvents.TryPeek(out var arrival, out var arrivalOrder) && arrivalOrder.Time <= network.Now)
        {
            _queuedEvents.Dequeue();
            peerId = arrival.PeerId;
            if (_lastMessage.Length > 0) ArrayPool<byte>.Shared.Return(_lastMessage);
            _lastMessage = arrival.Bytes;
            if (arrival.Event is LinkEvent.Refused or LinkEvent.WrongSecret) return arrival.Event;
            if (!_routes.TryGetValue(peerId, out var route) || arrivalOrder.Time >= route.SilentSince) continue;
            if (arrival.Event == LinkEvent.Closed) _routes.Remove(peerId);
            SecondsInQueue = network.Now - arrivalOrder.Time;
            message = arrival.Bytes.AsSpan(0, arrival.Length);
            return arrival.Event;
        }
        peerId = 0;
        return LinkEvent.None;
    }

    public void Send(int peerId, ReadOnlySpan<byte> message, bool isReliable)
    {
        if (!isReliable && message.Length > Protocol.MaxUnreliableBytes)
            throw new ArgumentException($"{message.Length} bytes do not fit into one datagram.");
        if (!_routes.TryGetValue(peerId, out var route) || route.IsClosing) return;
        if (isReliable) route.SendReliably(LinkEvent.Message, message, network);
        else if (!network.LosesNextDatagram())
            route.RemoteLink.Enqueue(LinkEvent.Message, route.RemotePeerId, message, network.GetArrivalTime());
    }

    public void Close(int peerId)
    {
        if (!_routes.TryGetValue(peerId, out var route) || route.IsClosing) return;
        route.SendReliably(LinkEvent.Closed, [], network);
        route.IsClosing = true;
        Enqueue(LinkEvent.Closed, peerId, [], route.LastReliableArrival + network.Delay);
    }

    public void Dispose()
    {
        foreach (var route in _routes.Values) route.SendReliably(LinkEvent.Closed, [], network);
        _routes.Clear();
        _queuedEvents.Clear();
        if (port is { } portNumber) network.StopListening(portNumber);
    }

    public void CutConnections()
    {
        _isCutOff = true;
        foreach (var route in _routes.Values)
        {
            route.SilentSince = Math.Min(route.SilentSince, network.Now);
            if (route.RemoteLink._routes.TryGetValue(route.RemotePeerId, out var returnRoute))
                returnRoute.SilentSince = Math.Min(returnRoute.SilentSince, network.Now);
        }
    }

    /// <summary>Connects a client to this link, which belongs to a server.</summary>
    public void AcceptClient(MemoryLink client, SignIn signIn)
    {
        var secret = FindSecret(signIn.Login).AsTask().GetAwaiter().GetResult();
        var isAuthenticated = secret != null && (secret.Length == 0 || secret.SequenceEqual(signIn.Secret));
        if (!isAuthenticated)
        {
            client.Enqueue(LinkEvent.WrongSecret, 0, [], network.Now + 2 * network.Delay);
            return;
        }
        var peerId = _peerCount++;
        var (routeToServer, routeToClient) = (new Route(this, peerId), new Route(client, 0));
        if (_isCutOff) routeToServer.SilentSince = routeToClient.SilentSince = network.Now;
        (client._routes[0], _routes[peerId]) = (routeToServer, routeToClient);
        routeToServer.SendReliably(LinkEvent.Opened, Encoding.UTF8.GetBytes(signIn.Login), network);
        routeToClient.LastReliableArrival = routeToServer.LastReliableArrival + network.Delay;
        routeToClient.SendReliably(LinkEvent.Opened, [], network);
    }

    public void Enqueue(LinkEvent linkEvent, int peerId, ReadOnlySpan<byte> message, double time)
    {
        var bytes = message.IsEmpty ? [] : ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(bytes);
        _queuedEvents.Enqueue(new(linkEvent, peerId, bytes, message.Length), (time, network.GetNextArrivalNumber()));
    }

    private readonly record struct QueuedEvent(LinkEvent Event, int PeerId, byte[] Bytes, int Length);

    /// <summary>The connection to one peer.</summary>
    private sealed class Route(MemoryLink remoteLink, int remotePeerId)
    {
        public MemoryLink RemoteLink => remoteLink;
        public int RemotePeerId => remotePeerId;

        /// <summary>Arrival time of the newest reliable message. Later ones must not overtake it.</summary>
        public double LastReliableArrival { get; set; }

        /// <summary>When the connection was cut. Nothing that would have arrived later gets through.</summary>
        public double SilentSince { get; set; } = double.PositiveInfinity;
        public bool IsClosing { get; set; }

        public void SendReliably(LinkEvent linkEvent, ReadOnlySpan<byte> message, MemoryNet network)
        {
            LastReliableArrival = Math.Max(LastReliableArrival, network.GetReliableArrivalTime());
            remoteLink.Enqueue(linkEvent, remotePeerId, message, LastReliableArrival);
        }
    }
}
