using System.Buffers.Binary;

namespace Fenwaith.Net;

/// <summary>Opens, maintains and closes the connection.</summary>
public sealed partial class RoomClient
{
    private const double WelcomeTimeoutSeconds = 10, GoodbyeTimeoutSeconds = 1;

    private readonly List<(RegionServer Server, ILink Link)> _connectAttempts = [];
    private ConnectSettings? _settings, _pendingSettings;
    private ILink? _link;
    private ConnectionError? _rejectionCause;
    private double _helloSentAt, _replyDeadline, _nextPingTime;
    private int _pingCount;
    private string _lastSentName = "";
    private long _connectionId;

    /// <summary>The region whose server answered first. The game can store it and connect only to that region next time.</summary>
    public string Region { get; private set; } = "";

    /// <summary>The credentials used for the latest connection attempt.</summary>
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
        _replyDeadline = _now + GoodbyeTimeoutSeconds;
        foreach (var (_, link) in _connectAttempts) link.Dispose();
        _connectAttempts.Clear();
        if (_link != null) _link.Close(0);
        else CloseLink(ConnectionError.ClientTimeOut);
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
        _rejectionCause = null;
        _pingCount = 0;
        State = ClientState.Connecting;
        _clock.BeginConnection();
        foreach (var server in settings.Servers.DistinctBy(static server => (server.Address, server.Port)))
            _connectAttempts.Add((server, network.Connect(server.Address, server.Port, settings.SignIn)));
        if (_connectAttempts.Count == 0) CloseLink(ConnectionError.ExceptionOnConnect);
    }

    private void Receive()
    {
        if (_connectAttempts.Count > 0) PickFirstServer();
        while (_link != null)
        {
            var linkEvent = _link.TakeEvent(out _, out var message);
            if (linkEvent == LinkEvent.None) break;
            if (linkEvent == LinkEvent.Message) Receive(message, _now - _link.SecondsInQueue);
            else CloseLink(linkEvent == LinkEvent.TimedOut ? ConnectionError.ClientTimeOut : ConnectionError.ServerTimeOut);
        }
        if (_link != null && _now > _replyDeadline) CloseLink(ConnectionError.ClientTimeOut);
    }

    /// <summary>
    /// Handles a received message. The server's time is read immediately, because queued messages may be held back while a scene is
    /// loading. Everything else is queued.
    /// </summary>
    private void Receive(ReadOnlySpan<byte> message, double arrivalTime)
    {
        var reader = new WireReader(message);
        switch ((RecordKind)reader.ReadByte())
        {
            case RecordKind.Pong:
                _clock.AddSample(reader.ReadDouble(), arrivalTime, reader.ReadDouble());
                return;
            case RecordKind.Welcome:
                _connectionId = reader.ReadLong();
                _clock.AddSample(_helloSentAt, arrivalTime, reader.ReadDouble());
                _replyDeadline = double.PositiveInfinity;
                break;
        }
        if (State != ClientState.Disconnecting) _inbox.WriteRaw(message);
    }

    private void PickFirstServer()
    {
        for (var i = _connectAttempts.Count - 1; i >= 0; i--)
        {
            var (server, link) = _connectAttempts[i];
            var linkEvent = link.TakeEvent(out _, out _);
            if (linkEvent == LinkEvent.None) continue;
            _connectAttempts.RemoveAt(i);
            if (linkEvent != LinkEvent.Opened)
            {
                if (linkEvent == LinkEvent.WrongSecret) _rejectionCause = ConnectionError.SignInRefused;
                link.Dispose();
                continue;
            }
            foreach (var (_, slowerLink) in _connectAttempts) slowerLink.Dispose();
            _connectAttempts.Clear();
            _rejectionCause = null;
            SendHello(server, link);
            return;
        }
        if (_connectAttempts.Count == 0) CloseLink(ConnectionError.ExceptionOnConnect);
    }

    private void SendHello(RegionServer server, ILink link)
    {
        (_link, Region, _helloSentAt, _replyDeadline, _nextPingTime) = (link, server.Region, _now, _now + WelcomeTimeoutSeconds, _now);
        link.TimeoutSeconds = TimeoutSeconds;
        _outbox.Clear();
        var record = BeginRecord(RecordKind.Hello);
        record.WriteInt(Protocol.ProtocolVersion);
        record.WriteText(_settings!.Version);
        record.WriteText(server.Region);
        record.WriteText(_lastSentName = PlayerName);
        record.WriteByte((byte)_settings.SignIn.Values.Count);
        foreach (var (field, value) in _settings.SignIn.Values)
        {
            record.WriteText(field);
            record.WriteText(value);
        }
        record.WriteLong(_connectionId);
        EndRecord();
        Flush();
    }

    private void SendName()
    {
        BeginRecord(RecordKind.SetName).WriteText(_lastSentName = PlayerName);
        EndRecord();
    }

    /// <summary>Closes the connection. The game is notified once all earlier events have been raised.</summary>
    private void CloseLink(ConnectionError cause)
    {
        _link?.Dispose();
        _link = null;
        QueueLocalRecord(RecordKind.Ended, (byte)cause);
    }

    /// <summary>Notifies the game that the connection has ended. Only called once all earlier events have been raised.</summary>
    private void NotifyDisconnected(ConnectionError cause)
    {
        var previousState = State;
        ForgetRoom();
        State = ClientState.Disconnected;
        cause = _rejectionCause ?? cause;
        if (previousState == ClientState.Connecting)
        {
            ConnectFailed?.Invoke(cause);
            return;
        }
        _followUpEvent = RaiseDisconnected;
        if (previousState != ClientState.Disconnecting) ConnectionLost?.Invoke(cause);
    }

    private void RaiseDisconnected()
    {
        _followUpEvent = BeginPendingConnection;
        Disconnected?.Invoke();
    }

    private void BeginPendingConnection()
    {
        var settings = _pendingSettings;
        _pendingSettings = null;
        if (settings != null && State == ClientState.Disconnected) BeginConnecting(settings);
    }

    private void SendPing()
    {
        if (_link == null || _now < _nextPingTime) return;
        // Ping more often right after connecting, because the shared clock is needed soon.
        _nextPingTime = _now + (_pingCount++ < 5 ? 0.2 : 1);
        Span<byte> ping = stackalloc byte[9];
        ping[0] = (byte)RecordKind.Ping;
        BinaryPrimitives.WriteDoubleLittleEndian(ping[1..], _now);
        _link.Send(0, ping, isReliable: false);
    }
}
