using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A simulated player who sends packets of the same number and size as a <see cref="RoomPlayer"/>, but to a <see cref="BareRelay"/>.
/// </summary>
internal sealed class RelayPlayer : LoadPlayer
{
    private readonly ILink _link;
    private readonly WireWriter _message = new();
    private readonly int _room;
    private double _nextCall, _nextState;
    private bool _isOpen;

    public RelayPlayer(int port, int room)
    {
        _room = room;
        _link = new UdpNet { IsManual = true }
            .Connect("127.0.0.1", port, SignIn.Player(UncheckedAccounts.ClientVersion, "Relayed"));
    }

    public override bool IsReady => _isOpen;

    public override void Dispose() => _link.Dispose();

    protected override void Step(double now)
    {
        while (_link.TakeEvent(out _, out var message) is var what and not LinkEvent.None)
        {
            if (what == LinkEvent.Opened)
            {
                _link.Send(0, BitConverter.GetBytes(_room), reliable: true);
                _isOpen = true;
            }
            else if (what == LinkEvent.Message)
            {
                var isState = message[0] == (byte)RecordKind.State;
                AddDelay(isState ? StateDelays : CallDelays, BitConverter.ToDouble(message[^StateBytes..]));
            }
        }
        if (!_isOpen) return;
        if (IsDue(ref _nextState, SecondsBetweenStates, now))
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
        // Writes the time at the same offset as in a state message.
        Span<byte> call = stackalloc byte[_message.Length];
        _message.Written.CopyTo(call);
        BitConverter.TryWriteBytes(call[^StateBytes..], now);
        _link.Send(0, call, reliable: true);
    }
}
