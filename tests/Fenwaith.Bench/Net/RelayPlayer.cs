using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A simulated player who sends packets of the same number and size as a <see cref="RoomPlayer"/>, but to a <see cref="BareRelay"/>.
/// </summary>
internal sealed class RelayPlayer : SimulatedRoomPlayer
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
            .Connect("127.0.0.1", port, SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, "Relayed"));
    }

    public override bool IsReady => _isConnected;

    public override void Dispose() => _link.Dispose();

    protected override void Step(double now)
    {
        while (_link.TakeEvent(out _, out var message) is var linkEvent and not LinkEvent.None)
        {
            if (linkEvent == LinkEvent.Opened)
            {
                _link.Send(0, BitConverter.GetBytes(_roomIndex), isReliable: true);
                _isConnected = true;
            }
            else if (linkEvent == LinkEvent.Message)
            {
                var isStateMessage = message[0] == (byte)RecordKind.State;
                AddDelay(isStateMessage ? StateDelays : CallDelays, BitConverter.ToDouble(message[^StateByteCount..]));
            }
        }
        if (!_isConnected) return;
        if (IsDue(ref _nextStateTime, StateIntervalSeconds, now))
        {
            _message.Clear();
            _message.WriteKind(RecordKind.State);
            _message.WriteInt(1001);
            _message.WriteInt(1);
            _message.WriteBytes(CreateState());
            _link.Send(0, _message.WrittenBytes, isReliable: false);
        }
        if (!IsDue(ref _nextCallTime, 0.1, now)) return;
        _message.Clear();
        _message.WriteKind(RecordKind.Call);
        _message.WriteInt(1001);
        _message.WriteInt(0);
        _message.WriteText(RemoteCallName);
        _message.WriteValues([1001, Vector3.One, 1, true, now]);
        // Puts the current time at the same offset as in a state message, because the receiver reads it there.
        Span<byte> callMessage = stackalloc byte[_message.Length];
        _message.WrittenBytes.CopyTo(callMessage);
        BitConverter.TryWriteBytes(callMessage[^StateByteCount..], now);
        _link.Send(0, callMessage, isReliable: true);
    }
}
