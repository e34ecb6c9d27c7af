using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A battle between several complete games in one room of a server in memory. Each player drives a vehicle and sees the others as remote
/// vehicles. Ann and Cat fight against Bob and Dan.
/// </summary>
internal sealed class Match : IDisposable
{
    private const int Port = 7;

    private static readonly string[] _names = ["Ann", "Bob", "Cat", "Dan"];

    private readonly MemoryNet _net;
    private readonly RoomServer _server;
    private readonly Clients _games;

    /// <param name="tanks">The ID of each player's vehicle type.</param>
    /// <param name="late">The number of players at the end of the list who are still loading the map. The test has to let them
    /// enter the battle. If there are any, the battle hasn't started yet when the constructor returns.</param>
    /// <param name="furnish">Called in each player's game before it enters the battle, for example to add objects to the map.</param>
    /// <param name="folder">The data folder of Ann's game.</param>
    /// <param name="botHosts">Indices of the players who host one bot each. On the starting list, all bots come after the players.</param>
    /// <param name="port">The port of the server, if the test uses one with accounts.</param>
    public Match(int[] tanks, double loss = 0, double delay = 0.05, int late = 0,
        Action? furnish = null, string folder = "", int port = Port, int[]? botHosts = null)
    {
        _net = new(seed: 5) { Delay = delay, Loss = loss };
        _server = new(_net.Listen(port), new() { Accounts = new UncheckedAccounts(), NewRoomName = _net.NewRoomName, Log = Refusals.Add });
        var server = port == Port ? "" : Ports.Address(port);
        _games = new(tanks.Length, hasContent: true, folder, server)
        {
            BetweenFrames = now =>
            {
                _net.Now = now;
                _server.Step(now);
            },
        };
        var places = tanks.Length + (botHosts?.Length ?? 0);
        for (var i = 0; i < tanks.Length; i++)
        {
            this[i].Do(MatchActions.Connect, (_names[i], tanks[i], _net, port, places));
            Advance(2);
        }
        foreach (var host in botHosts ?? [])
        {
            this[host].Do(MatchActions.InviteBot);
            Advance(0.5);
        }
        this[0].Do(MatchActions.PublishStartingList);
        Advance(1);
        for (var i = 0; i < tanks.Length - late; i++)
        {
            if (furnish != null) this[i].Do(furnish);
            this[i].Do(MatchActions.EnterBattle);
        }
        if (late > 0) return;
        Advance(14);
        for (var i = 0; i < tanks.Length; i++) Assert.True(this[i].Ask(MatchActions.IsStarted));
    }

    /// <summary>The server's log entries about messages that it refused. Unmodified games cause none.</summary>
    public List<string> Refusals { get; } = [];

    public double Loss { set => _net.Loss = value; }

    /// <summary>
    /// Advances the games while all messages are held back, and then delivers them together, as after a gap in a wireless connection.
    /// </summary>
    public void AdvanceWithLagSpike(double seconds)
    {
        const double frame = 1 / 60.0;
        var usual = _net.Delay;
        for (var left = seconds; left > 0; left -= frame)
        {
            _net.Delay = usual + left * 0.9999; // makes messages arrive in the order in which they were sent
            Advance(frame);
        }
        _net.Delay = usual;
    }

    public Client this[int player] => _games[player];

    /// <summary>Runs a query in every player's game and returns the results, Ann's first.</summary>
    public T[] Ask<T>(Func<T> what) => [.. Enumerable.Range(0, _games.Count).Select(player => this[player].Ask(what))];

    /// <param name="asleep">The index of a player whose game is frozen while the connection still works, or -1.</param>
    public void Advance(double seconds, int asleep = -1) => _games.Advance(seconds, asleep: asleep);

    /// <summary>Advances all games until the condition is true in one player's game.</summary>
    public void Until(int player, Func<bool> isSo, double atMost)
    {
        for (var passed = 0.0; !this[player].Ask(isSo); passed += 0.1)
        {
            if (passed >= atMost) throw new TimeoutException($"The condition was not met within {atMost} s.");
            Advance(0.1);
        }
    }

    /// <summary>Checks that Ann and Bob see the same two vehicles in nearly the same positions.</summary>
    public void AssertSameVehicles(float metres, float degrees)
    {
        var atAnn = ReadVehicles(this[0]);
        var atBob = ReadVehicles(this[1]);
        Assert.Equal(2, atAnn.Length);
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(atAnn[i].Numbers, atBob[i].Numbers);
            var metresApart = Vector3.Distance(atAnn[i].Place, atBob[i].Place);
            var degreesApart = MathF.Abs(MathF.IEEERemainder(atAnn[i].Heading - atBob[i].Heading, 360));
            var isSame = metresApart < metres && degreesApart < degrees;
            Assert.True(isSame, $"{atAnn[i]} at Ann's, {atBob[i]} at Bob's after {_games.Now:0.0} s");
        }
    }

    public void Dispose()
    {
        _games.Dispose();
        _server.Dispose();
    }

    private static (string Numbers, Vector3 Place, float Heading)[] ReadVehicles(Client game) =>
        Array.ConvertAll(game.Ask(MatchActions.VehicleStates).Split(';'), static vehicle =>
        {
            var parts = vehicle.Split(' ');
            var pose = Array.ConvertAll(parts[4..], static part => float.Parse(part, CultureInfo.InvariantCulture));
            return (string.Join(' ', parts[..4]), new Vector3(pose[0], pose[1], pose[2]), pose[3]);
        });
}
