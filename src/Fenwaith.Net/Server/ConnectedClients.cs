using System.Security.Cryptography;

namespace Fenwaith.Net;

/// <summary>All clients with an open connection. When a client is disconnected, it also leaves its room.</summary>
internal sealed class ConnectedClients(Transport transport, RoomList rooms, ServerLog log)
{
    private const double HelloTimeoutSeconds = 10;

    private readonly Dictionary<int, ClientSession> _sessions = [];
    private readonly Dictionary<long, ClientSession> _sessionsByConnectionId = [];

    /// <summary>Clients that haven't sent their hello yet, as far as is known.</summary>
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

    /// <summary>Gives the client a random id, with which it can get back into its room after losing the connection.</summary>
    public void AssignConnectionId(ClientSession session)
    {
        session.ConnectionId = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;
        _sessionsByConnectionId[session.ConnectionId] = session;
    }

    /// <summary>Finds the same client's previous connection, if it was lost but hasn't timed out yet.</summary>
    public ClientSession? FindReplaced(ClientSession session)
    {
        var previousSession = _sessionsByConnectionId.GetValueOrDefault(session.PreviousConnectionId);
        return previousSession?.User == session.User ? previousSession : null;
    }

    /// <summary>Removes a client whose connection ends, no matter which side ends it.</summary>
    /// <param name="isLost">Whether the client lost its connection and may come back.</param>
    public void Remove(ClientSession session, bool isLost = false)
    {
        rooms.Leave(session, isLost);
        _sessions.Remove(session.PeerId);
        _sessionsByConnectionId.Remove(session.ConnectionId);
    }

    public void Close(ClientSession session)
    {
        Remove(session);
        transport.Close(session);
    }

    /// <summary>Tells the client why it is rejected, and disconnects it.</summary>
    public void Reject(ClientSession session, ConnectionError cause)
    {
        var record = transport.BeginRecord(RecordKind.Refused);
        record.WriteByte((byte)cause);
        transport.Send(record, session);
        Close(session);
    }

    /// <summary>Disconnects a client that has broken the rules.</summary>
    /// <param name="reason">What the client did; completes the sentence "It ..." in the log.</param>
    public void Kick(ClientSession session, string reason)
    {
        log.Write(transport.Now, session.PeerId, $"was disconnected: it {reason}.");
        Reject(session, ConnectionError.TurnedOut);
    }

    public void KickSilentNewcomers()
    {
        for (var i = _newSessions.Count - 1; i >= 0; i--)
        {
            var session = _newSessions[i];
            var isLate = transport.Now > session.ConnectedAt + HelloTimeoutSeconds;
            if (isLate && !session.HasSentHello && IsConnected(session)) Kick(session, "never sent a handshake");
            if (isLate || session.HasSentHello) _newSessions.RemoveAt(i);
        }
    }
}
