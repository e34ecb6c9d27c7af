namespace Fenwaith.Net;

/// <summary>
/// A simulated network in memory for tests. The caller sets the time, and loss, delay and order come from a seed, so every run is the same.
/// All of its links belong to one thread.
/// </summary>
public sealed class MemoryNet(int seed) : INet
{
    private const double ConnectSeconds = 5;

    private readonly Random _chance = new(seed), _roomNames = new(seed);
    private readonly Dictionary<int, MemoryLink> _listening = [];
    private long _arrivalCount;

    /// <summary>The current time in seconds. The test sets it before it steps clients and server.</summary>
    public double Now { get; set; }

    /// <summary>Seconds that a message takes from one end to the other.</summary>
    public double Delay { get; set; }

    /// <summary>
    /// The most additional seconds of delay, random for each message. Unreliable messages overtake each other because of it.
    /// </summary>
    public double Jitter { get; set; }

    /// <summary>The share of datagrams that get lost, from 0 to less than 1. Reliable messages are resent until they arrive.</summary>
    public double Loss { get; set; }

    /// <summary>
    /// Room names for the server that come from the seed, because a room's name decides some of what happens in its battle.
    /// </summary>
    public string NewRoomName() => $"{_roomNames.NextInt64():x16}";

    public ILink Listen(int port)
    {
        if (_listening.ContainsKey(port)) throw new InvalidOperationException($"Port {port} is taken.");
        return _listening[port] = new(this, port);
    }

    public ILink Connect(string address, int port, SignIn signIn)
    {
        var link = new MemoryLink(this, port: null);
        if (_listening.TryGetValue(port, out var server)) server.Accept(link, signIn);
        else link.Enqueue(LinkEvent.Refused, 0, [], Now + ConnectSeconds);
        return link;
    }

    /// <summary>Interrupts the network: from now on this end and its peers receive nothing from each other.</summary>
    public void Cut(ILink link) => ((MemoryLink)link).Cut();

    internal void StopListening(int port) => _listening.Remove(port);
    internal long NextNumber() => _arrivalCount++;
    internal bool IsLost() => Loss > 0 && _chance.NextDouble() < Loss;
    internal double ArrivalTime() => Now + Delay + (Jitter > 0 ? Jitter * _chance.NextDouble() : 0);

    /// <summary>When a reliable message arrives, which is resent until it isn't lost.</summary>
    internal double ReliableArrivalTime()
    {
        var time = ArrivalTime();
        while (IsLost()) time += 2 * Delay + 0.03;
        return time;
    }
}
