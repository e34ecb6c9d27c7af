using System.IO;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// One of the player's computers. Its game runs frame by frame, and receives all answers of the server before the next one, so that the
/// result doesn't depend on how busy this machine is.
/// </summary>
internal sealed class Machine : GameCopy
{
    private readonly DirectoryInfo _place = Directory.CreateTempSubdirectory("fenwaith-machine-");
    private readonly MemoryNet _home = new(seed: 1);
    private readonly RoomServer _own;
    private readonly RoomLine _rooms;
    private readonly Action<double> _step;
    private readonly Func<bool> _hasQuit;
    private readonly int _seed;
    private int _starts;

    public Machine(string name, StoryServer server, Secrecy known, int seed)
    {
        (Name, _seed) = (name, seed);
        Line = new(server.Port, name, known) { IsOpen = true };
        _own = new(_home.Listen(AtMachine.OwnRooms), new() { Accounts = new AnyAccount(), DrawRoomName = _home.DrawRoomName });
        _rooms = new(server.Net, _home);
        _step = Own<Action<double>>(AtMachine.Step);
        _hasQuit = Own<Func<bool>>(AtMachine.HasQuit);
    }

    public string Name { get; }
    public WatchedLine Line { get; }
    public bool IsOn { get; private set; }

    /// <summary>Whether the computer is online. Without a connection neither requests nor rooms work.</summary>
    public bool IsConnected
    {
        get => Line.IsOpen;
        set => _rooms.IsOpen = Line.IsOpen = value;
    }

    private string Folder => Path.Combine(_place.FullName, "player");

    /// <param name="now">The time on the computer's clock.</param>
    /// <param name="player">The player who uses the computer first.</param>
    public void Start(DateTime now, (string Nick, string Password) player)
    {
        var start = Own<Action<string, string, INet, int, DateTime, (string, string)>>(AtMachine.Start);
        start(Folder, Ports.Address(Line.Port), _rooms, _seed + 100 * _starts++, now, player);
        IsOn = true;
    }

    /// <summary>Runs one frame.</summary>
    public void Step(double seconds)
    {
        if (!IsOn) return;
        _home.Now += seconds;
        _own.Step(_home.Now);
        _step(seconds);
        if (_hasQuit()) Close();
    }

    /// <summary>The player closes the window.</summary>
    public void Close()
    {
        Do(AtMachine.End);
        IsOn = false;
    }

    /// <summary>Kills the process: nothing more is sent or saved.</summary>
    public void Kill()
    {
        Do(AtMachine.FinishFiles);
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
        _own.Dispose();
        _place.Delete(recursive: true);
        base.Dispose();
    }

    /// <summary>The connection to the rooms of the server, or to the game's own ones when it has given up on the server.</summary>
    private sealed class RoomLine(MemoryNet net, MemoryNet home) : INet
    {
        private const int Nowhere = -1;

        private ILink? _last;

        public bool IsOpen
        {
            get;
            set
            {
                field = value;
                if (!value && _last != null) net.Cut(_last);
            }
        } = true;

        public ILink Listen(int port) => net.Listen(port);

        public ILink Connect(string address, int port, SignIn signIn)
        {
            if (port == AtMachine.OwnRooms) return home.Connect(address, port, signIn);
            return _last = net.Connect(address, IsOpen ? StoryServer.RoomPort : Nowhere, signIn);
        }
    }
}
