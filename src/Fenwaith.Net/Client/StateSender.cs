namespace Fenwaith.Net;

/// <summary>Numbers the states of a client's objects, and sends them together in as few datagrams as possible.</summary>
internal sealed class StateSender(ServerConnection connection)
{
    private const double IntervalSeconds = 0.2;

    /// <summary>The length of a state's record without the state: the record's kind, two numbers and the state's length.</summary>
    private const int HeaderBytes = 11;

    private readonly WireWriter _batch = new(Protocol.MaxUnreliableBytes);
    private readonly RecurringTimer _timer = new(IntervalSeconds);
    private double _lastSentAt;
    private int _stateNumber;

    /// <summary>Begins the next round of states if it is due. Its number grows with the time since the last one.</summary>
    public bool TryBegin()
    {
        if (!_timer.TryRestart(connection.Now)) return false;
        _stateNumber += Math.Max(1, (int)Math.Round((connection.Now - _lastSentAt) / IntervalSeconds));
        _lastSentAt = connection.Now;
        return true;
    }

    /// <param name="state">The object's state. If it is empty, there is nothing to send.</param>
    public void Add(NetView view, ReadOnlySpan<byte> state)
    {
        if (state.IsEmpty) return;
        if (state.Length > Protocol.MaxStateBytes)
        {
            throw new InvalidOperationException(
                $"The state of {view} has {state.Length} bytes, but the limit is {Protocol.MaxStateBytes}.");
        }
        if (_batch.Length + HeaderBytes + state.Length > Protocol.MaxUnreliableBytes) Send();
        _batch.WriteKind(RecordKind.State);
        _batch.WriteInt(view.Id);
        _batch.WriteInt(_stateNumber);
        _batch.WriteBytes(state);
    }

    /// <summary>Sends what is left of this round.</summary>
    public void Send()
    {
        if (_batch.Length > 0) connection.SendUnreliably(_batch.WrittenBytes);
        _batch.Clear();
    }
}
