namespace Fenwaith.Net;

/// <summary>
/// A network in memory for tests: time comes from the caller; loss, delay and order come from a seed, so every run is the same.
/// All of its links belong to one thread.
/// </summary>
public sealed class MemoryNet(int seed) : INet
{
    private const double ConnectSeconds = 5;

    private readonly Random _chance = new(seed), _names = new(seed);
    private readonly Dictionary<int, MemoryLink> _listening = [];
    private long _sent;

    /// <summary>Seconds; whoever steps clients and server sets it.</summary>
    public double Now { get; set; }

    /// <summary>Seconds from one end to the other.</summary>
    public double Delay { get; set; }

    /// <summary>Up to so many seconds more, drawn for each message; unreliable ones overtake each other.</summary>
    public double Jitter { get; set; }

    /// <summary>The share of datagrams that get lost, from 0 to less than 1: what is reliable is sent again until it arrives.</summary>
    public double Loss { get; set; }

    /// <summary>For the server's rooms: what a room is called decides some of what happens in its battle.</summary>
    public string DrawRoomName() => $"{_names.NextInt64():x16}";

    public ILink Listen(int port)
    {
        if (_listening.ContainsKey(port)) throw new InvalidOperationException($"Port {port} is taken.");
        return _listening[port] = new(this, port);
    }

    public ILink Connect(string address, int port, SignIn signIn)
    {
        var link = new MemoryLink(this, port: null);
        if (_listening.TryGetValue(port, out var server)) server.Meet(link, signIn);
        else link.Arrive(LinkEvent.Refused, 0, [], Now + ConnectSeconds);
        return link;
    }

    /// <summary>Neither this end nor its peers hear anything of each other from now on.</summary>
    public void Cut(ILink link) => ((MemoryLink)link).Cut();

    internal void Unlisten(int port) => _listening.Remove(port);
    internal long NextNumber() => _sent++;
    internal bool IsLost() => Loss > 0 && _chance.NextDouble() < Loss;
    internal double ArrivalTime() => Now + Delay + (Jitter > 0 ? Jitter * _chance.NextDouble() : 0);

    /// <summary>When a message arrives that is sent again until it does.</summary>
    internal double SureArrivalTime()
    {
        var time = ArrivalTime();
        while (IsLost()) time += 2 * Delay + 0.03;
        return time;
    }
}
