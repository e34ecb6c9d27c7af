using System.Diagnostics;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A player who sends as in a battle and measures how old the others' messages are when they arrive.</summary>
internal abstract class LoadPlayer : IDisposable
{
    public const string Method = nameof(RoomPlayer.RPC_ShellIsFiredFromGunBarrel);
    public const int StateBytes = 42;

    private bool _isMeasured;

    public List<double> StateDelays { get; } = [];
    public List<double> CallDelays { get; } = [];
    public abstract bool IsReady { get; }

    public static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public void Step(bool isMeasured)
    {
        _isMeasured = isMeasured;
        Step(Now);
    }

    public abstract void Dispose();

    protected abstract void Step(double now);

    protected static byte[] State()
    {
        var state = new byte[StateBytes];
        BitConverter.TryWriteBytes(state, Now);
        return state;
    }

    /// <summary>Whether something regular is due; being late for it does not add up.</summary>
    protected static bool IsDue(ref double next, double interval, double now)
    {
        if (now < next) return false;
        next = next == 0 ? now + interval : next + interval;
        return true;
    }

    protected void Hear(List<double> delays, double sent)
    {
        if (_isMeasured) delays.Add((Now - sent) * 1000);
    }
}

/// <summary>A player in a room.</summary>
internal sealed class RoomPlayer : LoadPlayer
{
    private readonly RoomClient _client = new(new UdpNet { IsManual = true });
    private NetView? _view;
    private double _nextCall;

    public RoomPlayer(int port, int room, int number)
    {
        _client.PlayerName = $"Player{number}";
        _client.ConnectedToMaster += () => _client.JoinOrCreate(new() { Name = $"battle {room}", MaxPlayers = 12 });
        _client.Instantiated += view =>
        {
            view.ReadsState = state => Hear(StateDelays, BitConverter.ToDouble(state));
            view.Add(this);
        };
        _client.JoinedRoom += () =>
        {
            _view = _client.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[600]);
            _view!.WritesState = static () => State();
        };
        _client.Connect(new() { Version = "1", Servers = [new("eu", "127.0.0.1", port)], SignIn = SignIn.Player(AnyAccount.ClientVersion, _client.PlayerName, "cipher") });
    }

    public override bool IsReady => _client.Objects.Count == 12;

    public override void Dispose() => _client.Dispose();

    [RemoteCall]
    public void RPC_ShellIsFiredFromGunBarrel(int view, Vector3 target, int barrel, bool isNew, double sent) => Hear(CallDelays, sent);

    protected override void Step(double now)
    {
        if (_view != null && IsDue(ref _nextCall, 0.1, now)) _view.Call(Method, _view.Id, Vector3.One, 1, true, now);
        _client.Step(now);
    }
}

/// <summary>Sends packets of the same number and size through the relay.</summary>
internal sealed class RelayPlayer : LoadPlayer
{
    private readonly ILink _link;
    private readonly WireWriter _message = new();
    private readonly int _room;
    private double _nextCall, _nextState;
    private bool _isOpen;

    public RelayPlayer(int port, int room) => (_link, _room) = (new UdpNet { IsManual = true }.Connect("127.0.0.1", port), room);

    public override bool IsReady => _isOpen;

    public override void Dispose() => _link.Dispose();

    protected override void Step(double now)
    {
        while (_link.Take(out _, out var message) is var what and not LinkEvent.None)
        {
            if (what == LinkEvent.Opened)
            {
                _link.Send(0, BitConverter.GetBytes(_room), reliable: true);
                _isOpen = true;
            }
            else if (what == LinkEvent.Message) Hear(message[0] == (byte)RecordKind.State ? StateDelays : CallDelays, BitConverter.ToDouble(message[^StateBytes..]));
        }
        if (!_isOpen) return;
        if (IsDue(ref _nextState, 0.2, now))
        {
            _message.Clear();
            _message.Record(RecordKind.State);
            _message.Int(1001);
            _message.Int(1);
            _message.Bytes(State());
            _link.Send(0, _message.Written, reliable: false);
        }
        if (!IsDue(ref _nextCall, 0.1, now)) return;
        _message.Clear();
        _message.Record(RecordKind.Call);
        _message.Int(1001);
        _message.Int(0);
        _message.Text(Method);
        _message.Values([1001, Vector3.One, 1, true, now]);
        // The time stands where a state has it.
        Span<byte> call = stackalloc byte[_message.Length];
        _message.Written.CopyTo(call);
        BitConverter.TryWriteBytes(call[^StateBytes..], now);
        _link.Send(0, call, reliable: true);
    }
}
