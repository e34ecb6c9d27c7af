namespace Fenwaith.Net;

/// <summary>All clients with an open connection. When a client is disconnected, it also leaves its room.</summary>
/// <remarks><see cref="Remove"/> is for connections that have ended. Close, Reject and Kick end one.</remarks>
internal sealed class ConnectedClients(Transport transport, RoomList rooms, ServerLog log)
{
    private const double HelloTimeoutSeconds = 10;

    private readonly Dictionary<int, ClientSession> _sessions = [];
    private readonly Dictionary<long, ClientSession> _sessionsByConnectionId = [];

    /// <summary>Clients that hadn't sent their hello when <see cref="KickSilentNewcomers"/> last checked.</summary>
    private readonly List<ClientSession> _newSessions = [];

    public Dictionary<int, ClientSession>.ValueCollection All => _sessions.Values;

    public void Add(int peerId, string login)
    {
        var session = new ClientSession(peerId, login, transport.Now);
        _sessions[peerId] = session;
        _newSessions.Add(session);
    }

    public ClientSession? Find(int peerId) => _sessions.GetValueOrDefault(peerId);

    public bool IsConnected(ClientSession session) => Find(session.PeerId) == session;

    /// <summary>Gives the client a random id, with which it can get back into its room later.</summary>
    public void AssignConnectionId(ClientSession session)
    {
        var randomNumber = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8));
        session.ConnectionId = randomNumber | 1; // never 0, which means that there is no id
        _sessionsByConnectionId[session.ConnectionId] = session;
    }

    /// <summary>Finds the client's previous connection, if the server hasn't noticed yet that it was lost.</summary>
    public ClientSession? FindPreviousSession(ClientSession session)
    {
        var previousSession = _sessionsByConnectionId.GetValueOrDefault(session.PreviousConnectionId);
        return previousSession?.User == session.User ? previousSession : null;
    }

    /// <summary>Removes a client whose connection has ended.</summary>
    /// <param name="isLost">Whether the client lost its connection and may come back.</param>
    public void Remove(ClientSession session, bool isLost = false)
    {
        rooms.RemoveFromRoom(session, isLost);
        _sessions.Remove(session.PeerId);
        _sessionsByConnectionId.Remove(session.ConnectionId);
    }

    public void Close(ClientSession session)
    {
        Remove(session);
        transport.Close(session);
    }

    public void Reject(ClientSession session, ConnectionError cause)
    {
        var record = transport.BeginRecord(RecordKind.Refused);
        record.WriteByte((byte)cause);
        transport.Send(record, session);
        Close(session);
    }

    /// <param name="reason">What the client did; completes the sentence "It ..." in the log.</param>
    public void Kick(ClientSession session, string reason)
    {
        log.Write(session.PeerId, $"was disconnected: it {reason}.");
        Reject(session, ConnectionError.TurnedOut);
    }

    public void KickSilentNewcomers()
    {
        for (var i = _newSessions.Count - 1; i >= 0; i--)
        {
            var session = _newSessions[i];
            var isSilent = !session.HasSentHello && IsConnected(session);
            var hasTimeLeft = transport.Now <= session.ConnectedAt + HelloTimeoutSeconds;
            if (isSilent && hasTimeLeft) continue;
            _newSessions.RemoveAt(i);
            if (isSilent) Kick(session, "never sent a handshake");
        }
    }
}
