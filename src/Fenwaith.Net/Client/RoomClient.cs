namespace Fenwaith.Net;

/// <summary>
/// A client of the room service. It works only inside <see cref="Step"/> and <see cref="SendStates"/>, which the game calls once a frame.
/// All events are raised in Step, on the caller's thread and in the server's order, never inside the call that causes them, but for
/// <see cref="Instantiated"/>. An event's exception leaves Step; the next one goes on behind it.
/// </summary>
public sealed partial class RoomClient(INet net) : IDisposable
{
    private const double BatchSeconds = 0.1;

    private readonly WireWriter _draft = new(), _outbox = new();
    private readonly SharedClock _clock = new();
    private double _now, _nextBatch;

    /// <summary>Connected to the server, in no room. It comes again after leaving a room.</summary>
    public event Action? ConnectedToMaster;

    /// <summary>Right behind <see cref="ConnectedToMaster"/>, when the lobby is joined automatically.</summary>
    public event Action? JoinedLobby;

    /// <summary>No connection could be made; no other event follows.</summary>
    public event Action<LossCause>? ConnectFailed;

    /// <summary>The connection is lost; <see cref="Disconnected"/> follows.</summary>
    public event Action<LossCause>? ConnectionLost;

    /// <summary>Comes after a loss, and alone after <see cref="Disconnect"/>.</summary>
    public event Action? Disconnected;

    /// <summary>A line now and then for the game's log.</summary>
    public Action<string>? Log { get; set; }

    /// <summary>
    /// While it answers true, events wait in their order: the game sets it to whether a scene is loading.
    /// Clock and connection go on.
    /// </summary>
    public Func<bool> MustWait { get; set; } = static () => false;

    public ClientState State { get; private set; }
    public bool IsConnected => State
        is ClientState.Master or ClientState.Lobby or ClientState.Joining or ClientState.Room or ClientState.Leaving;

    /// <summary>
    /// Seconds of silence that count as a loss. A server says something every second; nothing else tells that it has died,
    /// for others could say it too.
    /// </summary>
    public double TimeOut
    {
        get;
        set
        {
            field = value;
            if (_link != null) _link.TimeOut = value;
        }
    } = 5;

    /// <summary>The name that others see. It is kept over connections, and a change reaches the others in the room.</summary>
    public string PlayerName
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (IsConnected) SayName();
        }
    } = "";

    /// <summary>Seconds on the one clock that all clients of the server share. After a loss it goes on from the last estimate.</summary>
    public double Time => _clock.TimeAt(_now);

    /// <summary>The same, for when the caller's clock went on since the last <see cref="Step"/>.</summary>
    public double TimeAt(double now) => _clock.TimeAt(now);

    /// <summary>How long a message takes to the server and back, smoothed, in milliseconds; 0 when not connected.</summary>
    public int RoundTrip => IsConnected ? _clock.RoundTrip : 0;

    /// <summary>Takes what has arrived, raises its events and sends what is due but for states.</summary>
    /// <param name="now">Seconds on a clock that never stands still or jumps.</param>
    public void Step(double now)
    {
        _now = now;
        _clock.Advance(now);
        Receive();
        Deliver();
        if (now >= _nextBatch)
        {
            _nextBatch = After(_nextBatch, BatchSeconds);
            Flush();
        }
        SendPing();
    }

    /// <summary>The next time of something regular: frames are late for it, but that must not add up.</summary>
    private double After(double due, double interval) => due + interval > _now ? due + interval : _now + interval;

    /// <summary>Begins a record. It joins the others only when it is whole, so a value that can't be sent harms nothing.</summary>
    private WireWriter Draft(RecordKind record)
    {
        _draft.Clear();
        _draft.Record(record);
        return _draft;
    }

    private void Commit()
    {
        if (_draft.Length > Wire.MessageBytes) throw new ArgumentException($"{_draft.Length} bytes are too many to send at once.");
        if (_outbox.Length + _draft.Length > Wire.MessageBytes) Flush();
        _outbox.Raw(_draft.Written);
    }

    /// <summary>Sends all that waits for the next batch.</summary>
    private void Flush()
    {
        if (_outbox.Length == 0) return;
        _link?.Send(0, _outbox.Written, reliable: true);
        _outbox.Clear();
    }

    internal void Tell(string text) => Log?.Invoke(text);
}
