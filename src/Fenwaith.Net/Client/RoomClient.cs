namespace Fenwaith.Net;

/// <summary>
/// A client of the room server. It only works inside <see cref="Step"/> and <see cref="SendStates"/>, which the game calls once per frame.
/// All events are raised inside Step, on the caller's thread and in the server's order, never inside the call that causes them; only <see
/// cref="Instantiated"/> is different. If a handler throws, Step throws too, and the next Step continues with the event after it.
/// </summary>
public sealed partial class RoomClient(INet net) : IDisposable
{
    private const double BatchSeconds = 0.1;

    private readonly WireWriter _draft = new(), _outbox = new();
    private readonly SharedClock _clock = new();
    private double _now, _nextBatch;

    /// <summary>The client is connected to the server and in no room. Raised again after leaving a room.</summary>
    public event Action? ConnectedToMaster;

    /// <summary>Raised right after <see cref="ConnectedToMaster"/> if the lobby is joined automatically.</summary>
    public event Action? JoinedLobby;

    /// <summary>No connection could be made; no other event follows.</summary>
    public event Action<LossCause>? ConnectFailed;

    /// <summary>The connection is lost; <see cref="Disconnected"/> follows.</summary>
    public event Action<LossCause>? ConnectionLost;

    /// <summary>Raised after <see cref="ConnectionLost"/>, and on its own after <see cref="Disconnect"/>.</summary>
    public event Action? Disconnected;

    /// <summary>Receives occasional messages for the game's log.</summary>
    public Action<string>? Log { get; set; }

    /// <summary>
    /// While it returns true, events are held back in their order. The game uses this while a scene is loading. The clock and the
    /// connection keep running.
    /// </summary>
    public Func<bool> HoldsEvents { get; set; } = static () => false;

    public ClientState State { get; private set; }
    public bool IsConnected => State
        is ClientState.Master or ClientState.Lobby or ClientState.Joining or ClientState.Room or ClientState.Leaving;

    /// <summary>
    /// Seconds of silence after which the connection counts as lost. The server sends something every second. Silence is the only sign that
    /// it has stopped, because anybody could forge a message that says so.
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

    /// <summary>
    /// The name that other players see. It is kept for later connections, and a change is sent to the others in the room.
    /// </summary>
    public string PlayerName
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (IsConnected) SendName();
        }
    } = "";

    /// <summary>
    /// Seconds on the clock that all clients of the server share. After a lost connection it goes on from the last estimate.
    /// </summary>
    public double Time => _clock.TimeAt(_now);

    /// <summary>The shared time for a later moment than the last <see cref="Step"/>.</summary>
    public double TimeAt(double now) => _clock.TimeAt(now);

    /// <summary>The ping: milliseconds that a message takes to the server and back, smoothed; 0 when not connected.</summary>
    public int PingMilliseconds => IsConnected ? _clock.PingMilliseconds : 0;

    /// <summary>Handles what has arrived, raises its events and sends what is due, except for states.</summary>
    /// <param name="now">Seconds on a clock that never stops or jumps.</param>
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

    /// <summary>The next time of a regular task. Frames come a little late for it, but the delays must not add up.</summary>
    private double After(double due, double interval) => due + interval > _now ? due + interval : _now + interval;

    /// <summary>
    /// Begins a record. It is added to the next batch only when it is complete, so a value that can't be sent does no harm.
    /// </summary>
    private WireWriter BeginRecord(RecordKind record)
    {
        _draft.Clear();
        _draft.Record(record);
        return _draft;
    }

    private void EndRecord()
    {
        if (_draft.Length > Wire.MaxMessageBytes) throw new ArgumentException($"A message of {_draft.Length} bytes is too long to send.");
        if (_outbox.Length + _draft.Length > Wire.MaxMessageBytes) Flush();
        _outbox.Raw(_draft.Written);
    }

    /// <summary>Sends everything that waits for the next batch.</summary>
    private void Flush()
    {
        if (_outbox.Length == 0) return;
        _link?.Send(0, _outbox.Written, reliable: true);
        _outbox.Clear();
    }

    internal void Tell(string text) => Log?.Invoke(text);
}
