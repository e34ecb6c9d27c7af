using System.IO;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// One of the player's computers. Its game runs frame by frame, and receives all of the server's replies before the next frame, so that the
/// result doesn't depend on how fast the simulation runs.
/// </summary>
internal sealed class SimulatedDevice : IsolatedGame
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-machine-");
    private readonly MemoryNet _localNet = new(seed: 1);
    private readonly RoomServer _localServer;
    private readonly SwitchingNet _roomNet;
    private readonly Action<double> _step;
    private readonly Func<bool> _hasQuit;
    private readonly int _seed;
    private int _starts;

    public SimulatedDevice(string name, SimulatedServer server, KnownSecrets known, int seed)
    {
        (Name, _seed) = (name, seed);
        Line = new(server.Port, name, known) { IsOpen = true };
        _localServer = new(_localNet.Listen(DeviceActions.LocalPort), new()
        {
            Accounts = new UncheckedAccounts(),
            NewRoomName = _localNet.NewRoomName,
        });
        _roomNet = new(server.Net, _localNet);
        _step = Own<Action<double>>(DeviceActions.Step);
        _hasQuit = Own<Func<bool>>(DeviceActions.HasQuit);
    }

    public string Name { get; }
    public RecordingProxy Line { get; }
    public bool IsOn { get; private set; }

    /// <summary>Whether the computer is online. If not, it can reach neither the account server nor the battle rooms.</summary>
    public bool IsConnected
    {
        get => Line.IsOpen;
        set => _roomNet.IsOpen = Line.IsOpen = value;
    }

    private string Folder => Path.Combine(_folder.FullName, "player");

    /// <param name="now">The time on the computer's clock.</param>
    /// <param name="player">Name and password of the player who uses the computer first.</param>
    public void Start(DateTime now, (string Nick, string Password) player)
    {
        var start = Own<Action<string, string, INet, int, DateTime, (string, string)>>(DeviceActions.Start);
        start(Folder, Ports.Address(Line.Port), _roomNet, _seed + 100 * _starts++, now, player);
        IsOn = true;
    }

    /// <summary>Runs one frame.</summary>
    public void Step(double seconds)
    {
        if (!IsOn) return;
        _localNet.Now += seconds;
        _localServer.Step(_localNet.Now);
        _step(seconds);
        if (_hasQuit()) Close();
    }

    /// <summary>Quits the game, like a player who closes its window.</summary>
    public void Close()
    {
        Do(DeviceActions.End);
        IsOn = false;
    }

    /// <summary>Simulates that the game's process is killed: nothing more is sent or saved.</summary>
    public void Kill()
    {
        Do(DeviceActions.FinishFiles);
        var (wasConnected, copy) = (IsConnected, Folder + "-killed");
        Directory.CreateDirectory(copy);
        foreach (var file in Directory.GetFiles(Folder))
            if (Path.GetFileName(file) is not ("in-use" or LogFile.Name) and var name) File.Copy(file, Path.Combine(copy, name));
        IsConnected = false;
        Close();
        IsConnected = wasConnected;
        Directory.Delete(Folder, recursive: true);
        Directory.Move(copy, Folder);
    }

    public override void Dispose()
    {
        if (IsOn) Close();
        Line.Dispose();
        _localServer.Dispose();
        _folder.Delete(recursive: true);
        base.Dispose();
    }

    /// <summary>
    /// Connects the game to the rooms on the server or, once the game has given up on that server, to the rooms in its own process.
    /// </summary>
    private sealed class SwitchingNet(MemoryNet net, MemoryNet home) : INet
    {
        private const int UnusedPort = -1;

        private ILink? _lastLink;

        public bool IsOpen
        {
            get;
            set
            {
                field = value;
                if (!value && _lastLink != null) net.Cut(_lastLink);
            }
        } = true;

        public ILink Listen(int port) => net.Listen(port);

        public ILink Connect(string address, int port, SignIn signIn)
        {
            if (port == DeviceActions.LocalPort) return home.Connect(address, port, signIn);
            return _lastLink = net.Connect(address, IsOpen ? SimulatedServer.RoomPort : UnusedPort, signIn);
        }
    }
}
