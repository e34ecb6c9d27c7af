using System.Buffers.Binary;

namespace Fenwaith.Net;

/// <summary>Opening, keeping and ending the connection.</summary>
public sealed partial class RoomClient
{
    private const double WelcomeSeconds = 10, GoodbyeSeconds = 1;

    private readonly List<(RegionServer Server, ILink Link)> _trying = [];
    private ConnectSettings? _settings, _connectNext;
    private ILink? _link;
    private LossCause? _refusal;
    private double _helloSent, _deadline, _nextPing;
    private int _pings;
    private string _toldName = "";
    private long _connection;

    /// <summary>The region whose server answered first. The game can store it and connect only to that region next time.</summary>
    public string Region { get; private set; } = "";

    /// <summary>The sign-in of the last attempt to connect.</summary>
    public SignIn? SignIn => _settings?.SignIn;

    /// <summary>
    /// Connects, unless the client is already connected or connecting. If a connection is just ending, the new one begins after that.
    /// </summary>
    public void Connect(ConnectSettings settings)
    {
        if (State == ClientState.Disconnecting) _connectNext = settings;
        else if (State != ClientState.Disconnected) Tell($"Already connected or connecting ({State}).");
        else BeginConnecting(settings);
    }

    /// <summary>Leaves the room and the server, once everything written before has been sent.</summary>
    public void Disconnect()
    {
        _connectNext = null;
        if (State is ClientState.Disconnected or ClientState.Disconnecting) return;
        if (IsConnected)
        {
            Draft(RecordKind.Bye);
            Commit();
        }
        Flush();
        ForgetRoom();
        ForgetNews();
        State = ClientState.Disconnecting;
        _deadline = _now + GoodbyeSeconds;
        foreach (var (_, link) in _trying) link.Dispose();
        _trying.Clear();
        if (_link != null) _link.Close(0);
        else EndLink(LossCause.ClientTimeOut);
    }

    /// <summary>Ends the connection, with only a moment for the last messages to be sent.</summary>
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
        _pings = 0;
        State = ClientState.Connecting;
        _clock.BeginConnection();
        foreach (var server in settings.Servers.DistinctBy(static server => (server.Address, server.Port)))
            _trying.Add((server, net.Connect(server.Address, server.Port, settings.SignIn)));
        if (_trying.Count == 0) EndLink(LossCause.ExceptionOnConnect);
    }

    private void Receive()
    {
        if (_trying.Count > 0) TakeFirstServer();
        while (_link != null)
        {
            var what = _link.Take(out _, out var message);
            if (what == LinkEvent.None) break;
            if (what == LinkEvent.Message) Receive(message, _now - _link.Waited);
            else EndLink(what == LinkEvent.Silent ? LossCause.ClientTimeOut : LossCause.ServerTimeOut);
        }
        if (_link != null && _now > _deadline) EndLink(LossCause.ClientTimeOut);
    }

    /// <summary>
    /// Reads the server's time at once, because the clock can't wait for a scene to load. Everything else is queued in order.
    /// </summary>
    private void Receive(ReadOnlySpan<byte> message, double arrived)
    {
        var reader = new WireReader(message);
        switch ((RecordKind)reader.Byte())
        {
            case RecordKind.Pong:
                _clock.Learn(reader.Double(), arrived, reader.Double());
                return;
            case RecordKind.Welcome:
                _connection = reader.Long();
                _clock.Learn(_helloSent, arrived, reader.Double());
                _deadline = double.PositiveInfinity;
                break;
        }
        if (State != ClientState.Disconnecting) _inbox.Raw(message);
    }

    private void TakeFirstServer()
    {
        for (var i = _trying.Count - 1; i >= 0; i--)
        {
            var (server, link) = _trying[i];
            var what = link.Take(out _, out _);
            if (what == LinkEvent.None) continue;
            _trying.RemoveAt(i);
            if (what != LinkEvent.Opened)
            {
                if (what == LinkEvent.NotBelieved) _refusal = LossCause.SignInRefused;
                link.Dispose();
                continue;
            }
            foreach (var (_, slower) in _trying) slower.Dispose();
            _trying.Clear();
            _refusal = null;
            SayHello(server, link);
            return;
        }
        if (_trying.Count == 0) EndLink(LossCause.ExceptionOnConnect);
    }

    private void SayHello(RegionServer server, ILink link)
    {
        (_link, Region, _helloSent, _deadline, _nextPing) = (link, server.Region, _now, _now + WelcomeSeconds, _now);
        link.TimeOut = TimeOut;
        _outbox.Clear();
        var hello = Draft(RecordKind.Hello);
        hello.Int(Wire.Protocol);
        hello.Text(_settings!.Version);
        hello.Text(server.Region);
        hello.Text(_toldName = PlayerName);
        hello.Byte((byte)_settings.SignIn.Values.Count);
        foreach (var (field, value) in _settings.SignIn.Values)
        {
            hello.Text(field);
            hello.Text(value);
        }
        hello.Long(_connection);
        Commit();
        Flush();
    }

    private void SayName()
    {
        Draft(RecordKind.SetName).Text(_toldName = PlayerName);
        Commit();
    }

    /// <summary>Drops the link. The game is notified later, after everything that arrived before.</summary>
    private void EndLink(LossCause cause)
    {
        _link?.Dispose();
        _link = null;
        Note(RecordKind.Ended, (byte)cause);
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
        _next = TellDisconnected;
        if (before != ClientState.Disconnecting) ConnectionLost?.Invoke(cause);
    }

    private void TellDisconnected()
    {
        _next = ConnectAgain;
        Disconnected?.Invoke();
    }

    private void ConnectAgain()
    {
        var settings = _connectNext;
        _connectNext = null;
        if (settings != null && State == ClientState.Disconnected) BeginConnecting(settings);
    }

    private void SendPing()
    {
        if (_link == null || _now < _nextPing) return;
        // Ping more often right after connecting, because the shared clock is needed soon.
        _nextPing = _now + (_pings++ < 5 ? 0.2 : 1);
        Span<byte> ping = stackalloc byte[9];
        ping[0] = (byte)RecordKind.Ping;
        BinaryPrimitives.WriteDoubleLittleEndian(ping[1..], _now);
        _link.Send(0, ping, reliable: false);
    }
}
