namespace Fenwaith.Net;

/// <summary>
/// A network simulated in memory, for tests. The test sets the time, and packet loss and delays are generated from a seed, so every run is
/// the same. All links must be used on the same thread.
/// </summary>
public sealed class MemoryNet(int seed) : INet
{
    private const double ConnectTimeoutSeconds = 5;

    private readonly Random _random = new(seed), _roomNameRandom = new(seed);
    private readonly Dictionary<int, MemoryLink> _listeningLinks = [];
    private long _arrivalCount;

    /// <summary>The current time in seconds. The test sets it before it steps clients and server.</summary>
    public double Now { get; set; }

    /// <summary>Seconds that a message takes from one end to the other.</summary>
    public double Delay { get; set; }

    /// <summary>Maximum random delay in seconds, added to each message. It can make unreliable messages arrive out of order.</summary>
    public double MaxJitterSeconds { get; set; }

    /// <summary>Fraction of datagrams that are lost, from 0 to below 1. Reliable messages are resent until they arrive.</summary>
    public double PacketLoss { get; set; }

    /// <summary>Generates a room name from the seed. Clients derive random decisions from the name, so it must be reproducible.</summary>
    public string GenerateRoomName() => $"{_roomNameRandom.NextInt64():x16}";

    public ILink Listen(int port)
    {
        if (_listeningLinks.ContainsKey(port)) throw new InvalidOperationException($"Port {port} is taken.");
        return _listeningLinks[port] = new(this, port);
    }

    public ILink Connect(string address, int port, SignIn signIn)
    {
        var link = new MemoryLink(this, port: null);
        if (_listeningLinks.TryGetValue(port, out var server)) server.AcceptClient(link, signIn);
        else link.Enqueue(LinkEvent.Refused, ILink.ServerId, [], Now + ConnectTimeoutSeconds);
        return link;
    }

    /// <summary>Cuts the connections of a link. From now on, it and its peers receive nothing from each other.</summary>
    public void CutConnections(ILink link) => ((MemoryLink)link).CutConnections();

    internal void StopListening(int port) => _listeningLinks.Remove(port);
    internal long GetNextArrivalNumber() => _arrivalCount++;
    internal bool LosesNextDatagram() => PacketLoss > 0 && _random.NextDouble() < PacketLoss;
    internal double GetArrivalTime() => Now + Delay + (MaxJitterSeconds > 0 ? MaxJitterSeconds * _random.NextDouble() : 0);

    /// <summary>Arrival time of a reliable message, including the time for resending it after each loss.</summary>
    internal double GetReliableArrivalTime()
    {
        var arrivalTime = GetArrivalTime();
        while (LosesNextDatagram()) arrivalTime += 2 * Delay + 0.03;
        return arrivalTime;
    }
}
