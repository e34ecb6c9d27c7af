using System.Buffers;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

internal sealed class MemoryLink(MemoryNet net, int? port) : ILink
{
    private readonly Dictionary<int, Way> _ways = [];
    private readonly PriorityQueue<Arrival, (double Time, long Number)> _arrivals = new();
    private byte[] _taken = [];
    private int _peersMet;
    private bool _isCut;

    public double TimeOut { get; set; } = 10;
    public double Waited { get; private set; }
    public Func<string, ValueTask<byte[]?>> SecretOf { private get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    public LinkEvent Take(out int peer, out ReadOnlySpan<byte> message)
    {
        message = default;
        foreach (var (number, way) in _ways)
        {
            if (net.Now < way.SilentSince + TimeOut) continue;
            _ways.Remove(peer = number);
            return LinkEvent.Silent;
        }
        while (_arrivals.TryPeek(out var arrival, out var due) && due.Time <= net.Now)
        {
            _arrivals.Dequeue();
            peer = arrival.Peer;
            if (_taken.Length > 0) ArrayPool<byte>.Shared.Return(_taken);
            _taken = arrival.Bytes;
            if (arrival.What is LinkEvent.Refused or LinkEvent.NotBelieved) return arrival.What;
            if (!_ways.TryGetValue(peer, out var way) || due.Time >= way.SilentSince) continue;
            if (arrival.What == LinkEvent.Closed) _ways.Remove(peer);
            Waited = net.Now - due.Time;
            message = arrival.Bytes.AsSpan(0, arrival.Length);
            return arrival.What;
        }
        peer = 0;
        return LinkEvent.None;
    }

    public void Send(int peer, ReadOnlySpan<byte> message, bool reliable)
    {
        if (!reliable && message.Length > Wire.LooseBytes)
            throw new ArgumentException($"{message.Length} bytes do not fit into one datagram.");
        if (!_ways.TryGetValue(peer, out var way) || way.IsClosing) return;
        if (reliable) way.SendSurely(LinkEvent.Message, message, net);
        else if (!net.IsLost()) way.There.Arrive(LinkEvent.Message, way.PeerThere, message, net.ArrivalTime());
    }

    public void Close(int peer)
    {
        if (!_ways.TryGetValue(peer, out var way) || way.IsClosing) return;
        way.SendSurely(LinkEvent.Closed, [], net);
        way.IsClosing = true;
        Arrive(LinkEvent.Closed, peer, [], way.SureUntil + net.Delay);
    }

    public void Dispose()
    {
        foreach (var way in _ways.Values) way.SendSurely(LinkEvent.Closed, [], net);
        _ways.Clear();
        _arrivals.Clear();
        if (port is { } number) net.Unlisten(number);
    }

    public void Cut()
    {
        _isCut = true;
        foreach (var way in _ways.Values)
        {
            way.SilentSince = Math.Min(way.SilentSince, net.Now);
            if (way.There._ways.TryGetValue(way.PeerThere, out var back)) back.SilentSince = Math.Min(back.SilentSince, net.Now);
        }
    }

    /// <summary>Connects a client to this listening end.</summary>
    public void Meet(MemoryLink client, SignIn signIn)
    {
        var secret = SecretOf(signIn.Login).AsTask().GetAwaiter().GetResult();
        var isBelieved = secret != null && (secret.Length == 0 || secret.SequenceEqual(signIn.Secret));
        if (!isBelieved)
        {
            client.Arrive(LinkEvent.NotBelieved, 0, [], net.Now + 2 * net.Delay);
            return;
        }
        var number = _peersMet++;
        var (there, back) = (new Way(this, number), new Way(client, 0));
        if (_isCut) there.SilentSince = back.SilentSince = net.Now;
        (client._ways[0], _ways[number]) = (there, back);
        there.SendSurely(LinkEvent.Opened, Encoding.UTF8.GetBytes(signIn.Login), net);
        back.SureUntil = there.SureUntil + net.Delay;
        back.SendSurely(LinkEvent.Opened, [], net);
    }

    public void Arrive(LinkEvent what, int peer, ReadOnlySpan<byte> message, double time)
    {
        var bytes = message.IsEmpty ? [] : ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(bytes);
        _arrivals.Enqueue(new(what, peer, bytes, message.Length), (time, net.NextNumber()));
    }

    private readonly record struct Arrival(LinkEvent What, int Peer, byte[] Bytes, int Length);

    /// <summary>The connection to one peer.</summary>
    private sealed class Way(MemoryLink there, int peerThere)
    {
        public MemoryLink There => there;
        public int PeerThere => peerThere;

        /// <summary>When the newest reliable message arrives. Later ones must not overtake it.</summary>
        public double SureUntil { get; set; }
        public double SilentSince { get; set; } = double.PositiveInfinity;
        public bool IsClosing { get; set; }

        public void SendSurely(LinkEvent what, ReadOnlySpan<byte> message, MemoryNet net)
        {
            SureUntil = Math.Max(SureUntil, net.SureArrivalTime());
            there.Arrive(what, peerThere, message, SureUntil);
        }
    }
}
