namespace Fenwaith.Net;

/// <summary>Connects and disconnects a client, and tells the game about it in order with all other events.</summary>
/// <remarks>
/// Each attempt to connect ends with <see cref="ConnectFailed"/>, or later with <see cref="Disconnected"/>. If the
/// client didn't disconnect itself, <see cref="ConnectionLost"/> comes right before that.
/// </remarks>
internal sealed class ClientConnector(
    ServerConnection connection, ClientIdentity identity, Inbox inbox, Outbox outbox,
    RoomAccess roomAccess, Action<string> log)
{
    /// <summary>The state when the client isn't connected. Otherwise, see <see cref="RoomAccess.State"/>.</summary>
    private ClientState _offlineState = ClientState.Disconnected;
    private ConnectSettings? _nextSettings; // the settings for connecting again once the client has disconnected
    private ConnectionError? _refusal; // why the server has refused this client, reported once the connection has ended

    public event Action<ConnectionError>? ConnectFailed, ConnectionLost;
    public event Action? Disconnected;

    public ClientState State => roomAccess.State ?? _offlineState;
    public bool IsConnected => roomAccess.State != null;

    public void Connect(ConnectSettings settings)
    {
        switch (State)
        {
            case ClientState.Disconnected: BeginConnecting(settings); break;
            case ClientState.Disconnecting: _nextSettings = settings; break;
            default: log($"Already connected or connecting ({State})."); break;
        }
    }

    public void Disconnect()
    {
        _nextSettings = null;
        if (State is ClientState.Disconnected or ClientState.Disconnecting) return;
        if (IsConnected) outbox.Send(outbox.BeginRecord(RecordKind.Bye));
        inbox.Clear();
        GoOffline(ClientState.Disconnecting);
        connection.Close();
    }

    /// <summary>Disconnects without waiting until the last messages have been delivered.</summary>
    public void DisconnectNow()
    {
        Disconnect();
        connection.EndSilently();
        _offlineState = ClientState.Disconnected;
    }

    public void HandleWelcome(ref WireReader reader)
    {
        // Skip the id of the connection and the server's time. ServerConnection has used them when the record arrived.
        reader.ReadLong();
        reader.ReadDouble();
        if (!inbox.TryFinishRecord(reader)) return;
        identity.SendNameIfChanged();
        roomAccess.AnnounceConnection();
    }

    public void HandleRefused(ref WireReader reader)
    {
        var cause = (ConnectionError)reader.ReadByte();
        if (inbox.TryFinishRecord(reader)) _refusal = cause;
    }

    /// <summary>Handles the end of a connection, or of an attempt to connect.</summary>
    public void HandleEnded(ref WireReader reader)
    {
        var cause = (ConnectionError)reader.ReadByte();
        if (!inbox.TryFinishRecord(reader)) return;
        var previousState = State;
        GoOffline(ClientState.Disconnected);
        if (previousState == ClientState.Connecting)
        {
            ConnectFailed?.Invoke(_refusal ?? cause);
            return;
        }
        inbox.RaiseNext(AnnounceDisconnection); // not at once, but after ConnectionLost
        var hasClientEndedIt = previousState == ClientState.Disconnecting;
        if (!hasClientEndedIt) ConnectionLost?.Invoke(_refusal ?? cause);
    }

    private void AnnounceDisconnection()
    {
        inbox.RaiseNext(ConnectAgain); // after Disconnected
        Disconnected?.Invoke();
    }

    private void ConnectAgain()
    {
        var settings = _nextSettings;
        _nextSettings = null;
        if (settings != null && State == ClientState.Disconnected) BeginConnecting(settings);
    }

    private void BeginConnecting(ConnectSettings settings)
    {
        _refusal = null;
        _offlineState = ClientState.Connecting;
        connection.Open(settings);
    }

    private void GoOffline(ClientState offlineState)
    {
        roomAccess.OnDisconnected();
        _offlineState = offlineState;
    }
}
