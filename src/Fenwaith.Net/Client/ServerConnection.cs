using System.Buffers.Binary;

namespace Fenwaith.Net;

/// <summary>A client's connection to a room server.</summary>
/// <remarks>
/// Once a server answers, the client sends a hello with its version and account, and waits for the server's welcome.
/// When the connection ends for any reason, the inbox gets <see cref="RecordKind.Ended"/>.
/// </remarks>
internal sealed class ServerConnection(INet network, Inbox inbox, Outbox outbox, ClientIdentity identity)
{
    private const double WelcomeTimeoutSeconds = 10, GoodbyeTimeoutSeconds = 1;

    private readonly ConnectionAttempts _attempts = new(network); // to several servers, until one answers
    private readonly SharedClock _clock = new();

    private Phase _phase;

    /// <summary>When the connection counts as lost if it is still in the same phase.</summary>
    private double _phaseDeadline;

    /// <summary>The link to the server, from <see cref="Phase.Greeting"/> to <see cref="Phase.Closing"/>.</summary>
    private ILink? _link;

    private double _helloSentAt;

    private enum Phase
    {
        Closed,
        Opening, // no server has answered yet
        Greeting, // the hello was sent, and the server has to reply in time
        Open,
        Closing, // the last messages are being sent. Received ones are dropped.
    }

    public double Now { get; private set; }
    public ConnectSettings? Settings { get; private set; }
    public bool JoinsLobby => Settings is { AutoJoinLobby: true };
    public string Region { get; private set; } = "";

    public int PingMilliseconds => _clock.PingMilliseconds;

    /// <summary>Seconds without a message after which the connection counts as lost.</summary>
    public double TimeoutSeconds
    {
        get;
        set
        {
            field = value;
            if (_link != null) _link.TimeoutSeconds = value;
        }
    } = 5;

    public double ToSharedTime(double now) => _clock.ToSharedTime(now);

    public void Open(ConnectSettings settings)
    {
        Settings = settings;
        _clock.BeginConnection();
        EnterPhase(Phase.Opening);
        _attempts.Begin(settings);
        if (_attempts.HaveAllFailed) EndAndNotify(_attempts.Error);
    }

    /// <summary>Closes the connection, after sending all pending messages.</summary>
    public void Close()
    {
        outbox.SendBatch();
        _attempts.Cancel();
        if (_link == null)
        {
            EndAndNotify(ConnectionError.ClientTimeOut); // the game has asked for this, and ignores the cause
            return;
        }
        EnterPhase(Phase.Closing, GoodbyeTimeoutSeconds);
        _link.Close(ILink.ServerId);
    }

    /// <summary>Ends the connection. The game is notified once all earlier events have been raised.</summary>
    public void EndAndNotify(ConnectionError cause)
    {
        EndSilently();
        inbox.AddOwnRecord(RecordKind.Ended, (byte)cause);
    }

    public void EndSilently()
    {
        _link?.Dispose();
        SetLink(null);
        EnterPhase(Phase.Closed);
    }

    public void Receive(double now)
    {
        Now = now;
        _clock.Advance(now);
        if (_phase == Phase.Opening) GreetFirstServer();
        while (_link != null)
        {
            var linkEvent = _link.TakeEvent(out _, out var message);
            if (linkEvent == LinkEvent.None) break;
            if (linkEvent == LinkEvent.Message) HandleMessage(message, arrivalTime: now - _link.SecondsInQueue);
            else if (linkEvent == LinkEvent.TimedOut) EndAndNotify(ConnectionError.ClientTimeOut);
            else EndAndNotify(ConnectionError.ServerTimeOut);
        }
        if (_link != null && now > _phaseDeadline) EndAndNotify(ConnectionError.ClientTimeOut);
    }

    public void SendDueMessages()
    {
        outbox.SendBatchIfDue(Now);
        if (_link != null && _clock.TryBeginPing()) SendPing(_link);
    }

    public void SendUnreliably(ReadOnlySpan<byte> message) => _link?.Send(ILink.ServerId, message, isReliable: false);

    private void EnterPhase(Phase phase, double timeoutSeconds = double.PositiveInfinity)
    {
        _phase = phase;
        _phaseDeadline = Now + timeoutSeconds;
    }

    private void SetLink(ILink? link) => _link = outbox.Link = link;

    private void GreetFirstServer()
    {
        if (_attempts.TakeFirst() is { } first) Greet(first.Server, first.Link);
        else if (_attempts.HaveAllFailed) EndAndNotify(_attempts.Error);
    }

    private void Greet(RegionServer server, ILink link)
    {
        SetLink(link);
        link.TimeoutSeconds = TimeoutSeconds;
        Region = server.Region;
        _helloSentAt = Now;
        EnterPhase(Phase.Greeting, WelcomeTimeoutSeconds);
        outbox.Clear();
        identity.SendHello(Settings!, Region);
    }

    /// <summary>Queues a message. The server's time is read first, because the queue may be held back.</summary>
    private void HandleMessage(ReadOnlySpan<byte> message, double arrivalTime)
    {
        // Only look at the first record: a pong comes alone, and the welcome before all others.
        var reader = new WireReader(message);
        switch ((RecordKind)reader.ReadByte())
        {
            case RecordKind.Pong:
                var (pingSentAt, serverTime) = (reader.ReadDouble(), reader.ReadDouble());
                _clock.AddSample(pingSentAt, arrivalTime, serverTime);
                return;
            case RecordKind.Welcome:
                identity.ConnectionId = reader.ReadLong();
                _clock.AddSample(_helloSentAt, arrivalTime, reader.ReadDouble());
                if (_phase == Phase.Greeting) EnterPhase(Phase.Open);
                break;
        }
        if (_phase != Phase.Closing) inbox.Add(message);
    }

    private void SendPing(ILink link)
    {
        Span<byte> ping = stackalloc byte[1 + sizeof(double)];
        ping[0] = (byte)RecordKind.Ping;
        BinaryPrimitives.WriteDoubleLittleEndian(ping[1..], Now);
        link.Send(ILink.ServerId, ping, isReliable: false);
    }
}
