using System.Buffers;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

internal sealed class MemoryLink(MemoryNet net, int? port) : ILink
{
    private readonly Dictionary<int, Route> _routes = [];
    private readonly PriorityQueue<Arrival, (double Time, long Number)> _arrivals = new();
    private byte[] _lastMessage = [];
    private int _peerCount;
    private bool _isCut;

    public double TimeOut { get; set; } = 10;
    public double SecondsInQueue { get; private set; }
    public Func<string, ValueTask<byte[]?>> FindSecret { private get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    public LinkEvent TakeEvent(out int peer, out ReadOnlySpan<byte> message)
    {
        message = default;
        foreach (var (number, way) in _routes)
        {
            if (net.Now < way.SilentSince + TimeOut) continue;
            _routes.Remove(peer = number);
            return LinkEvent.TimedOut;
        }
        while (_arrivals.TryPeek(out var arrival, out var due) && due.Time <= net.Now)
        {
            _arrivals.Dequeue();
            peer = arrival.Peer;
            if (_lastMessage.Length > 0) ArrayPool<byte>.Shared.Return(_lastMessage);
            _lastMessage = arrival.Bytes;
            if (arrival.What is LinkEvent.Refused or LinkEvent.WrongSecret) return arrival.What;
            if (!_routes.TryGetValue(peer, out var way) || due.Time >= way.SilentSince) continue;
            if (arrival.What == LinkEvent.Closed) _routes.Remove(peer);
            SecondsInQueue = net.Now - due.Time;
            message = arrival.Bytes.AsSpan(0, arrival.Length);
            return arrival.What;
        }
        peer = 0;
        return LinkEvent.None;
    }

    public void Send(int peer, ReadOnlySpan<byte> message, bool reliable)
    {
        if (!reliable && message.Length > Wire.MaxUnreliableBytes)
            throw new ArgumentException($"{message.Length} bytes do not fit into one datagram.");
        if (!_routes.TryGetValue(peer, out var way) || way.IsClosing) return;
        if (reliable) way.SendReliably(LinkEvent.Message, message, net);
        else if (!net.IsLost())
            way.RemoteLink.Enqueue(LinkEvent.Message, way.RemotePeer, message, net.ArrivalTime());
    }

    public void Close(int peer)
    {
        if (!_routes.TryGetValue(peer, out var way) || way.IsClosing) return;
        way.SendReliably(LinkEvent.Closed, [], net);
        way.IsClosing = true;
        Enqueue(LinkEvent.Closed, peer, [], way.LastReliableArrival + net.Delay);
    }

    public void Dispose()
    {
        foreach (var way in _routes.Values) way.SendReliably(LinkEvent.Closed, [], net);
        _routes.Clear();
        _arrivals.Clear();
        if (port is { } number) net.StopListening(number);
    }

    public void Cut()
    {
        _isCut = true;
        foreach (var way in _routes.Values)
        {
            way.SilentSince = Math.Min(way.SilentSince, net.Now);
            if (way.RemoteLink._routes.TryGetValue(way.RemotePeer, out var back))
                back.SilentSince = Math.Min(back.SilentSince, net.Now);
        }
    }

    /// <summary>Connects a client to this link, which belongs to a server.</summary>
    public void Accept(MemoryLink client, SignIn signIn)
    {
        var secret = FindSecret(signIn.Login).AsTask().GetAwaiter().GetResult();
        var isBelieved = secret != null && (secret.Length == 0 || secret.SequenceEqual(signIn.Secret));
        if (!isBelieved)
        {
            client.Enqueue(LinkEvent.WrongSecret, 0, [], net.Now + 2 * net.Delay);
            return;
        }
        var number = _peerCount++;
        var (there, back) = (new Route(this, number), new Route(client, 0));
        if (_isCut) there.SilentSince = back.SilentSince = net.Now;
        (client._routes[0], _routes[number]) = (there, back);
        there.SendReliably(LinkEvent.Opened, Encoding.UTF8.GetBytes(signIn.Login), net);
        back.LastReliableArrival = there.LastReliableArrival + net.Delay;
        back.SendReliably(LinkEvent.Opened, [], net);
    }

    public void Enqueue(LinkEvent what, int peer, ReadOnlySpan<byte> message, double time)
    {
        var bytes = message.IsEmpty ? [] : ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(bytes);
        _arrivals.Enqueue(new(what, peer, bytes, message.Length), (time, net.NextNumber()));
    }

    private readonly record struct Arrival(LinkEvent What, int Peer, byte[] Bytes, int Length);

    /// <summary>The connection to one peer.</summary>
    private sealed class Route(MemoryLink there, int peerThere)
    {
        public MemoryLink RemoteLink => there;
        public int RemotePeer => peerThere;

        /// <summary>Arrival time of the newest reliable message. Later ones must not overtake it.</summary>
        public double LastReliableArrival { get; set; }
        public double SilentSince { get; set; } = double.PositiveInfinity;
        public bool IsClosing { get; set; }

        public void SendReliably(LinkEvent what, ReadOnlySpan<byte> message, MemoryNet net)
        {
            LastReliableArrival = Math.Max(LastReliableArrival, net.ReliableArrivalTime());
            there.Enqueue(what, peerThere, message, LastReliableArrival);
        }
    }
}
