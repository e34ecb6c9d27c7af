using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A battle between several complete games in one room of a server in memory. Each player drives a vehicle and sees the others as remote
/// vehicles. Ann and Cat fight against Bob and Dan.
/// </summary>
internal sealed class Match : IDisposable
{
    private const int Port = 7;

    private static readonly string[] _playerNames = ["Ann", "Bob", "Cat", "Dan"];

    private readonly MemoryNet _net;
    private readonly RoomServer _server;
    private readonly GameClients _games;

    /// <param name="vehicleIds">The ID of each player's vehicle type.</param>
    /// <param name="latePlayerCount">The number of players at the end of the list who are still loading the map. The test has to let them
    /// enter the battle, and to wait until it starts.</param>
    /// <param name="prepareGame">Called in each player's game before it enters the battle, for example to add objects to the map.</param>
    /// <param name="dataFolder">The data folder of Ann's game.</param>
    /// <param name="botHosts">Indices of the players who host one bot each. On the starting list, all bots come after the players.</param>
    /// <param name="port">The port of the server, if the test uses one with accounts.</param>
    public Match(int[] vehicleIds, double packetLoss = 0, double delaySeconds = 0.05, int latePlayerCount = 0,
        Action? prepareGame = null, string dataFolder = "", int port = Port, int[]? botHosts = null)
    {
        _net = new(seed: 5) { Delay = delaySeconds, PacketLoss = packetLoss };
        _server = new(
            _net.Listen(port), new() { Accounts = new UncheckedAccounts(), GenerateRoomName = _net.GenerateRoomName, Log = Refusals.Add });
        var serverAddress = port == Port ? "" : Ports.GetAddress(port);
        _games = new(vehicleIds.Length, hasContent: true, dataFolder, serverAddress)
        {
            BeforeFrame = time =>
            {
                _net.Now = time;
                _server.Step(time);
            },
        };
        var participantCount = vehicleIds.Length + (botHosts?.Length ?? 0);
        for (var i = 0; i < vehicleIds.Length; i++)
        {
            this[i].Invoke(MatchActions.Connect, (_playerNames[i], vehicleIds[i], _net, port, participantCount));
            Advance(2);
        }
        foreach (var hostPlayer in botHosts ?? [])
        {
            this[hostPlayer].Invoke(MatchActions.InviteBot);
            Advance(0.5);
        }
        this[0].Invoke(MatchActions.PublishStartingList);
        Advance(1);
        for (var i = 0; i < vehicleIds.Length - latePlayerCount; i++)
        {
            if (prepareGame != null) this[i].Invoke(prepareGame);
            this[i].Invoke(MatchActions.EnterBattle);
        }
        if (latePlayerCount > 0) return;
        Advance(14);
        for (var i = 0; i < vehicleIds.Length; i++) Assert.True(this[i].Evaluate(MatchActions.IsStarted));
    }

    /// <summary>The server's log entries about messages that it refused. Unmodified games cause none.</summary>
    public List<string> Refusals { get; } = [];

    public double PacketLoss { set => _net.PacketLoss = value; }

    /// <summary>
    /// Advances the games while all messages are held back, and then delivers them together, as after a gap in a wireless connection.
    /// </summary>
    public void AdvanceWithLagSpike(double seconds)
    {
        const double frameSeconds = 1 / 60.0;
        var normalDelay = _net.Delay;
        for (var remainingSeconds = seconds; remainingSeconds > 0; remainingSeconds -= frameSeconds)
        {
            _net.Delay = normalDelay + remainingSeconds * 0.9999; // below 1, so that messages arrive in the order in which they were sent
            Advance(frameSeconds);
        }
        _net.Delay = normalDelay;
    }

    public Client this[int playerIndex] => _games[playerIndex];

    /// <summary>Runs a query in every player's game and returns the results, Ann's first.</summary>
    public T[] QueryAll<T>(Func<T> query) =>
        [.. Enumerable.Range(0, _games.Count).Select(playerIndex => this[playerIndex].Evaluate(query))];

    /// <param name="frozenPlayerIndex">The index of a player whose game is frozen while the connection still works, or -1.</param>
    public void Advance(double seconds, int frozenPlayerIndex = -1) => _games.Advance(seconds, sleepingIndex: frozenPlayerIndex);

    /// <summary>Advances all games until the condition is true in one player's game.</summary>
    public void AdvanceUntil(int playerIndex, Func<bool> condition, double maxSeconds)
    {
        for (var elapsedSeconds = 0.0; !this[playerIndex].Evaluate(condition); elapsedSeconds += 0.1)
        {
            if (elapsedSeconds >= maxSeconds) throw new TimeoutException($"The condition was not met within {maxSeconds} s.");
            Advance(0.1);
        }
    }

    /// <summary>Checks that Ann and Bob see the same two vehicles in nearly the same positions.</summary>
    public void AssertSameVehicles(float maxMetres, float maxDegrees)
    {
        var annsVehicles = ReadVehicles(this[0]);
        var bobsVehicles = ReadVehicles(this[1]);
        Assert.Equal(2, annsVehicles.Length);
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(annsVehicles[i].Stats, bobsVehicles[i].Stats);
            var distance = Vector3.Distance(annsVehicles[i].Position, bobsVehicles[i].Position);
            var degreesApart = MathF.Abs(MathF.IEEERemainder(annsVehicles[i].Heading - bobsVehicles[i].Heading, 360));
            var isSameVehicle = distance < maxMetres && degreesApart < maxDegrees;
            Assert.True(isSameVehicle, $"{annsVehicles[i]} at Ann's, {bobsVehicles[i]} at Bob's after {_games.Now:0.0} s");
        }
    }

    public void Dispose()
    {
        _games.Dispose();
        _server.Dispose();
    }

    private static (string Stats, Vector3 Position, float Heading)[] ReadVehicles(Client game) =>
        Array.ConvertAll(game.Evaluate(MatchActions.DescribeVehicles).Split(';'), static vehicle =>
        {
            var fields = vehicle.Split(' ');
            var pose = Array.ConvertAll(fields[4..], static field => float.Parse(field, CultureInfo.InvariantCulture));
            return (string.Join(' ', fields[..4]), new Vector3(pose[0], pose[1], pose[2]), pose[3]);
        });
}
