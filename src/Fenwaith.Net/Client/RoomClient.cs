namespace Fenwaith.Net;

/// <summary>
/// A client of the room server. The game calls <see cref="Step"/> and <see cref="SendStates"/> once per frame. All events except <see
/// cref="Instantiated"/> are only raised inside Step, on the caller's thread and in the order in which the server sent them. If a handler
/// throws, so does Step, and the next Step continues with the following event.
/// </summary>
public sealed partial class RoomClient(INet network) : IDisposable
{
    private const double BatchIntervalSeconds = 0.1;

    private readonly WireWriter _recordBuffer = new(), _outbox = new();
    private readonly SharedClock _clock = new();
    private double _now, _nextBatchTime;

    /// <summary>Raised when the client is connected but not in a room: after connecting, and after leaving a room.</summary>
    public event Action? ConnectedToMaster;

    /// <summary>Raised right after <see cref="ConnectedToMaster"/> if the lobby is joined automatically.</summary>
    public event Action? JoinedLobby;

    /// <summary>Raised when no connection could be opened. No other event follows.</summary>
    public event Action<ConnectionError>? ConnectFailed;

    /// <summary>Raised when the connection is lost. <see cref="Disconnected"/> follows.</summary>
    public event Action<ConnectionError>? ConnectionLost;

    /// <summary>Raised after <see cref="ConnectionLost"/>, and on its own after <see cref="Disconnect"/>.</summary>
    public event Action? Disconnected;

    /// <summary>Receives occasional messages for the game's log.</summary>
    public Action<string>? Log { get; set; }

    /// <summary>
    /// While this returns true, events are queued instead of raised, for example while a scene is loading. The clock and the connection
    /// keep running.
    /// </summary>
    public Func<bool> ShouldHoldEvents { get; set; } = static () => false;

    public ClientState State { get; private set; }
    public bool IsConnected => State
        is ClientState.ConnectedToMaster or ClientState.Lobby or ClientState.Joining or ClientState.Room or ClientState.Leaving;

    /// <summary>
    /// Seconds without a message after which the connection counts as lost. The server sends something every second. Silence is the only
    /// reliable sign that it has stopped, because anybody could forge a message about it.
    /// </summary>
    public double TimeoutSeconds
    {
        get;
        set
        {
            field = value;
            if (_link != null) _link.TimeoutSeconds = value;
        }
    } = 5;

    /// <summary>
    /// The name that other players see. It is kept for later connections, and changes are sent to the others in the room.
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
    /// Seconds on the clock that all clients of the server share. While disconnected, it keeps running from the last estimate.
    /// </summary>
    public double SharedTime => _clock.ToServerTime(_now);

    /// <summary>
    /// Converts a local time to the clock that all clients share. More precise than <see cref="SharedTime"/>, which only changes with each
    /// <see cref="Step"/>.
    /// </summary>
    public double ToSharedTime(double now) => _clock.ToServerTime(now);

    /// <summary>Median round-trip time to the server in milliseconds; 0 when not connected.</summary>
    public int PingMilliseconds => IsConnected ? _clock.PingMilliseconds : 0;

    /// <summary>Handles received messages, raises events and sends everything that is due, except for states.</summary>
    /// <param name="now">Seconds on a clock that never stops or jumps.</param>
    public void Step(double now)
    {
        _now = now;
        _clock.Advance(now);
        Receive();
        HandleRecords();
        if (now >= _nextBatchTime)
        {
            _nextBatchTime = GetNextDueTime(_nextBatchTime, BatchIntervalSeconds);
            Flush();
        }
        SendPing();
    }

    /// <summary>
    /// Returns the next time for a recurring task. It counts from when the task was due, so that small delays don't add up.
    /// </summary>
    private double GetNextDueTime(double dueTime, double interval) => dueTime + interval > _now ? dueTime + interval : _now + interval;

    /// <summary>
    /// Begins a record in a separate buffer. It is only added to the next batch once it is complete, so a value that can't be sent doesn't
    /// corrupt the batch.
    /// </summary>
    private WireWriter BeginRecord(RecordKind record)
    {
        _recordBuffer.Clear();
        _recordBuffer.WriteRecord(record);
        return _recordBuffer;
    }

    private void EndRecord()
    {
        if (_recordBuffer.Length > Protocol.MaxMessageBytes)
            throw new ArgumentException($"A message of {_recordBuffer.Length} bytes is too long to send.");
        if (_outbox.Length + _recordBuffer.Length > Protocol.MaxMessageBytes) Flush();
        _outbox.WriteRaw(_recordBuffer.WrittenBytes);
    }

    /// <summary>Sends the current batch immediately.</summary>
    private void Flush()
    {
        if (_outbox.Length == 0) return;
        _link?.Send(0, _outbox.WrittenBytes, isReliable: true);
        _outbox.Clear();
    }

    internal void WriteLog(string text) => Log?.Invoke(text);
}
