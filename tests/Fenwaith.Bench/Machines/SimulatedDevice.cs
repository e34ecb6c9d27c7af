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
    private readonly MemoryNet _localNetwork = new(seed: 1);
    private readonly RoomServer _localServer;
    private readonly SwitchingNetwork _roomNetwork;
    private readonly Action<double> _runFrame;
    private readonly Func<bool> _hasQuit;
    private readonly int _seed;
    private int _startCount;

    public SimulatedDevice(string name, SimulatedServer server, KnownSecrets secrets, int seed)
    {
        (Name, _seed) = (name, seed);
        Proxy = new(server.Port, name, secrets) { IsOpen = true };
        _localServer = new(_localNetwork.Listen(DeviceActions.LocalPort), new()
        {
            Accounts = new UncheckedAccounts(),
            GenerateRoomName = _localNetwork.GenerateRoomName,
        });
        _roomNetwork = new(server.Network, _localNetwork);
        _runFrame = BindToGame<Action<double>>(DeviceActions.RunFrame);
        _hasQuit = BindToGame<Func<bool>>(DeviceActions.HasQuit);
    }

    public string Name { get; }
    public RecordingProxy Proxy { get; }
    public bool IsRunning { get; private set; }

    /// <summary>Whether the computer is online. If not, it can reach neither the account server nor the battle rooms.</summary>
    public bool IsConnected
    {
        get => Proxy.IsOpen;
        set => _roomNetwork.IsOpen = Proxy.IsOpen = value;
    }

    private string Folder => Path.Combine(_folder.FullName, "player");

    /// <param name="systemTime">The time on the computer's clock.</param>
    /// <param name="credentials">Name and password of the player who uses the computer first.</param>
    public void StartGame(DateTime systemTime, (string Nick, string Password) credentials)
    {
        var startGame = BindToGame<Action<string, string, INet, int, DateTime, (string, string)>>(DeviceActions.StartGame);
        startGame(Folder, Ports.GetAddress(Proxy.Port), _roomNetwork, _seed + 100 * _startCount++, systemTime, credentials);
        IsRunning = true;
    }

    /// <summary>Runs one frame.</summary>
    public void RunFrame(double seconds)
    {
        if (!IsRunning) return;
        _localNetwork.Now += seconds;
        _localServer.Step(_localNetwork.Now);
        _runFrame(seconds);
        if (_hasQuit()) Close();
    }

    /// <summary>Quits the game, like a player who closes its window.</summary>
    public void Close()
    {
        Invoke(DeviceActions.CloseGame);
        IsRunning = false;
    }

    /// <summary>Simulates that the game's process is killed: nothing more is sent or saved.</summary>
    public void KillGame()
    {
        Invoke(DeviceActions.FinishSaving);
        var (wasConnected, copyFolder) = (IsConnected, Folder + "-killed");
        Directory.CreateDirectory(copyFolder);
        foreach (var file in Directory.GetFiles(Folder))
            if (Path.GetFileName(file) is not ("in-use" or LogFile.FileName) and var name) File.Copy(file, Path.Combine(copyFolder, name));
        IsConnected = false;
        Close();
        IsConnected = wasConnected;
        Directory.Delete(Folder, recursive: true);
        Directory.Move(copyFolder, Folder);
    }

    public override void Dispose()
    {
        if (IsRunning) Close();
        Proxy.Dispose();
        _localServer.Dispose();
        _folder.Delete(recursive: true);
        base.Dispose();
    }

    /// <summary>
    /// Connects the game to the server's battle rooms or, once it has given up on the server, to rooms in its own process.
    /// </summary>
    private sealed class SwitchingNetwork(MemoryNet serverNetwork, MemoryNet localNetwork) : INet
    {
        private const int UnusedPort = -1;

        private ILink? _lastLink;

        public bool IsOpen
        {
            get;
            set
            {
                field = value;
                if (!value && _lastLink != null) serverNetwork.CutConnections(_lastLink);
            }
        } = true;

        public ILink Listen(int port) => serverNetwork.Listen(port);

        public ILink Connect(string address, int port, SignIn signIn)
        {
            if (port == DeviceActions.LocalPort) return localNetwork.Connect(address, port, signIn);
            return _lastLink = serverNetwork.Connect(address, IsOpen ? SimulatedServer.RoomPort : UnusedPort, signIn);
        }
    }
}
