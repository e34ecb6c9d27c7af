namespace Fenwaith.Net;

/// <summary>Sends the states of this client's objects five times per second, in as few datagrams as possible.</summary>
internal sealed class StateSender(ServerConnection connection, NetViews views)
{
    private const double IntervalSeconds = 0.2;

    /// <summary>The length of a state's record without the state: the record's kind, two numbers and the state's length.</summary>
    private const int HeaderBytes = 11;

    private readonly WireWriter _batch = new(Protocol.MaxUnreliableBytes);
    private readonly RecurringTimer _timer = new(IntervalSeconds);
    private double _lastSentAt;
    private int _stateNumber; // the number of the latest states. It grows with the time, even if none are sent.

    public void SendIfDue()
    {
        if (views.Room == null || !_timer.TryRestart(connection.Now)) return;
        _stateNumber += Math.Max(1, (int)Math.Round((connection.Now - _lastSentAt) / IntervalSeconds));
        _lastSentAt = connection.Now;
        for (var i = 0; i < views.Objects.Count; i++)
        {
            var view = views.Objects[i];
            if (views.IsInRoom(view) && view is { IsLocallyOwned: true, WriteState: { } writeState }) Add(view, writeState());
            if (views.Room == null) break; // the game has left the room while it was writing the state
        }
        SendBatch();
    }

    private void Add(NetView view, ReadOnlySpan<byte> state)
    {
        if (state.IsEmpty) return;
        if (state.Length > Protocol.MaxStateBytes)
        {
            throw new InvalidOperationException(
                $"The state of {view} has {state.Length} bytes, but the limit is {Protocol.MaxStateBytes}.");
        }
        if (_batch.Length + HeaderBytes + state.Length > Protocol.MaxUnreliableBytes) SendBatch();
        _batch.WriteKind(RecordKind.State);
        _batch.WriteInt(view.Id);
        _batch.WriteInt(_stateNumber);
        _batch.WriteBytes(state);
    }

    private void SendBatch()
    {
        if (_batch.Length > 0) connection.SendUnreliably(_batch.WrittenBytes);
        _batch.Clear();
    }
}
