using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A simulated player who sends packets of the same number and size as a <see cref="RoomPlayer"/>, but to a <see cref="BareRelay"/>.
/// </summary>
internal sealed class RelayPlayer : LoadPlayer
{
    private readonly ILink _link;
    private readonly WireWriter _message = new();
    private readonly int _roomIndex;
    private double _nextCallTime, _nextStateTime;
    private bool _isConnected;

    public RelayPlayer(int port, int roomIndex)
    {
        _roomIndex = roomIndex;
        _link = new UdpNet { IsUpdatedManually = true }
            .Connect("127.0.0.1", port, SignIn.Player(UncheckedAccounts.ClientVersion, "Relayed"));
    }

    public override bool IsReady => _isConnected;

    public override void Dispose() => _link.Dispose();

    protected override void Step(double now)
    {
        while (_link.TakeEvent(out _, out var message) is var linkEvent and not LinkEvent.None)
        {
            if (linkEvent == LinkEvent.Opened)
            {
                _link.Send(0, BitConverter.GetBytes(_roomIndex), reliable: true);
                _isConnected = true;
            }
            else if (linkEvent == LinkEvent.Message)
            {
                var isState = message[0] == (byte)RecordKind.State;
                AddDelay(isState ? StateDelays : CallDelays, BitConverter.ToDouble(message[^StateBytes..]));
            }
        }
        if (!_isConnected) return;
        if (IsDue(ref _nextStateTime, StateIntervalSeconds, now))
        {
            _message.Clear();
            _message.Record(RecordKind.State);
            _message.Int(1001);
            _message.Int(1);
            _message.Bytes(CreateState());
            _link.Send(0, _message.Written, reliable: false);
        }
        if (!IsDue(ref _nextCallTime, 0.1, now)) return;
        _message.Clear();
        _message.Record(RecordKind.Call);
        _message.Int(1001);
        _message.Int(0);
        _message.Text(RemoteCallName);
        _message.Values([1001, Vector3.One, 1, true, now]);
        // Writes the current time where the receiver expects it: at the same offset as in a state message.
        Span<byte> callMessage = stackalloc byte[_message.Length];
        _message.Written.CopyTo(callMessage);
        BitConverter.TryWriteBytes(callMessage[^StateBytes..], now);
        _link.Send(0, callMessage, reliable: true);
    }
}
