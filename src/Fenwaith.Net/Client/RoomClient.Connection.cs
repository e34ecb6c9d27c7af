using System.Buffers.Binary;

namespace Fenwaith.Net;

/// <summary>Opens, maintains and closes the connection.</summary>
public sealed partial class RoomClient
{
    private const double WelcomeSeconds = 10, GoodbyeSeconds = 1;

    private readonly List<(RegionServer Server, ILink Link)> _attempts = [];
    private ConnectSettings? _settings, _pendingSettings;
    private ILink? _link;
    private LossCause? _refusal;
    private double _helloSentAt, _deadline, _nextPing;
    private int _pingCount;
    private string _sentName = "";
    private long _connectionId;

    /// <summary>The region whose server answered first. The game can store it and connect only to that region next time.</summary>
    public string Region { get; private set; } = "";

    /// <summary>The sign-in of the last attempt to connect.</summary>
    public SignIn? SignIn => _settings?.SignIn;

    /// <summary>
    /// Connects, unless the client is already connected or connecting. If it is still disconnecting, it connects afterwards.
    /// </summary>
    public void Connect(ConnectSettings settings)
    {
        if (State == ClientState.Disconnecting) _pendingSettings = settings;
        else if (State != ClientState.Disconnected) WriteLog($"Already connected or connecting ({State}).");
        else BeginConnecting(settings);
    }

    /// <summary>Leaves the room and disconnects, after sending all pending messages.</summary>
    public void Disconnect()
    {
        _pendingSettings = null;
        if (State is ClientState.Disconnected or ClientState.Disconnecting) return;
        if (IsConnected)
        {
            BeginRecord(RecordKind.Bye);
            EndRecord();
        }
        Flush();
        ForgetRoom();
        ClearInbox();
        State = ClientState.Disconnecting;
        _deadline = _now + GoodbyeSeconds;
        foreach (var (_, link) in _attempts) link.Dispose();
        _attempts.Clear();
        if (_link != null) _link.Close(0);
        else EndLink(LossCause.ClientTimeOut);
    }

    /// <summary>Closes the connection, with only a brief moment to send pending messages.</summary>
    public void Dispose()
    {
        Disconnect();
        _link?.Dispose();
        _link = null;
        State = ClientState.Disconnected;
    }

    private void BeginConnecting(ConnectSettings settings)
    {
        _settings = settings;
        _refusal = null;
        _pingCount = 0;
        State = ClientState.Connecting;
        _clock.BeginConnection();
        foreach (var server in settings.Servers.DistinctBy(static server => (server.Address, server.Port)))
            _attempts.Add((server, net.Connect(server.Address, server.Port, settings.SignIn)));
        if (_attempts.Count == 0) EndLink(LossCause.ExceptionOnConnect);
    }

    private void Receive()
    {
        if (_attempts.Count > 0) PickFirstServer();
        while (_link != null)
        {
            var what = _link.TakeEvent(out _, out var message);
            if (what == LinkEvent.None) break;
            if (what == LinkEvent.Message) Receive(message, _now - _link.SecondsInQueue);
            else EndLink(what == LinkEvent.TimedOut ? LossCause.ClientTimeOut : LossCause.ServerTimeOut);
        }
        if (_link != null && _now > _deadline) EndLink(LossCause.ClientTimeOut);
    }

    /// <summary>
    /// Handles a received message. The server's time is read immediately, because queued messages may be held back while a scene is
    /// loading. Everything else is queued.
    /// </summary>
    private void Receive(ReadOnlySpan<byte> message, double arrived)
    {
        var reader = new WireReader(message);
        switch ((RecordKind)reader.Byte())
        {
            case RecordKind.Pong:
                _clock.AddSample(reader.Double(), arrived, reader.Double());
                return;
            case RecordKind.Welcome:
                _connectionId = reader.Long();
                _clock.AddSample(_helloSentAt, arrived, reader.Double());
                _deadline = double.PositiveInfinity;
                break;
        }
        if (State != ClientState.Disconnecting) _inbox.Raw(message);
    }

    private void PickFirstServer()
    {
        for (var i = _attempts.Count - 1; i >= 0; i--)
        {
            var (server, link) = _attempts[i];
            var what = link.TakeEvent(out _, out _);
            if (what == LinkEvent.None) continue;
            _attempts.RemoveAt(i);
            if (what != LinkEvent.Opened)
            {
                if (what == LinkEvent.WrongSecret) _refusal = LossCause.SignInRefused;
                link.Dispose();
                continue;
            }
            foreach (var (_, slower) in _attempts) slower.Dispose();
            _attempts.Clear();
            _refusal = null;
            SendHello(server, link);
            return;
        }
        if (_attempts.Count == 0) EndLink(LossCause.ExceptionOnConnect);
    }

    private void SendHello(RegionServer server, ILink link)
    {
        (_link, Region, _helloSentAt, _deadline, _nextPing) = (link, server.Region, _now, _now + WelcomeSeconds, _now);
        link.TimeOut = TimeOut;
        _outbox.Clear();
        var hello = BeginRecord(RecordKind.Hello);
        hello.Int(Wire.ProtocolVersion);
        hello.Text(_settings!.Version);
        hello.Text(server.Region);
        hello.Text(_sentName = PlayerName);
        hello.Byte((byte)_settings.SignIn.Values.Count);
        foreach (var (field, value) in _settings.SignIn.Values)
        {
            hello.Text(field);
            hello.Text(value);
        }
        hello.Long(_connectionId);
        EndRecord();
        Flush();
    }

    private void SendName()
    {
        BeginRecord(RecordKind.SetName).Text(_sentName = PlayerName);
        EndRecord();
    }

    /// <summary>Closes the connection. The game is notified once all earlier events have been raised.</summary>
    private void EndLink(LossCause cause)
    {
        _link?.Dispose();
        _link = null;
        QueueLocalRecord(RecordKind.Ended, (byte)cause);
    }

    /// <summary>Notifies the game that the connection has ended. All earlier events have been raised by now.</summary>
    private void End(LossCause cause)
    {
        var before = State;
        ForgetRoom();
        State = ClientState.Disconnected;
        cause = _refusal ?? cause;
        if (before == ClientState.Connecting)
        {
            ConnectFailed?.Invoke(cause);
            return;
        }
        _nextEvent = RaiseDisconnected;
        if (before != ClientState.Disconnecting) ConnectionLost?.Invoke(cause);
    }

    private void RaiseDisconnected()
    {
        _nextEvent = ConnectPending;
        Disconnected?.Invoke();
    }

    private void ConnectPending()
    {
        var settings = _pendingSettings;
        _pendingSettings = null;
        if (settings != null && State == ClientState.Disconnected) BeginConnecting(settings);
    }

    private void SendPing()
    {
        if (_link == null || _now < _nextPing) return;
        // Ping more often right after connecting, because the shared clock is needed soon.
        _nextPing = _now + (_pingCount++ < 5 ? 0.2 : 1);
        Span<byte> ping = stackalloc byte[9];
        ping[0] = (byte)RecordKind.Ping;
        BinaryPrimitives.WriteDoubleLittleEndian(ping[1..], _now);
        _link.Send(0, ping, reliable: false);
    }
}
