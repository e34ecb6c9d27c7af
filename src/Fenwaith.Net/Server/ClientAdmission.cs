namespace Fenwaith.Net;

/// <summary>Admits clients after checking their accounts.</summary>
internal sealed class ClientAdmission(
    Transport transport, ConnectedClients clients, OnlineUsers onlineUsers, ServerSettings settings, ServerLog log)
{
    private const int MaxConnectionsPerPlayer = 3;

    /// <summary>The checks in progress. The result is the user's name, or null if the sign-in is invalid.</summary>
    private readonly List<(ClientSession Session, Task<string?> Check)> _signInChecks = [];

    /// <summary>Finds the secret of a login. All bot hosts share one key. The link calls this on any thread.</summary>
    public async ValueTask<byte[]?> FindSecret(string login)
    {
        if (SignIn.IsBotHost(login)) return settings.HostKey == "" ? null : SignIn.GetBotHostSecret(settings.HostKey);
        try
        {
            return await settings.Accounts.FindSecret(login);
        }
        catch (Exception error)
        {
            log.Write(clientNumber: null, ServerLog.AccountLoadError, error.Message);
            return null;
        }
    }

    /// <summary>Handles a client's first record, and begins to check its account.</summary>
    public void HandleHello(ClientSession session, ref WireReader reader)
    {
        var protocolVersion = reader.ReadInt();
        if (protocolVersion != Protocol.Version && !reader.HasFailed)
        {
            clients.Reject(session, ConnectionError.WrongProtocol);
            return;
        }
        var hello = ClientHello.Read(ref reader);
        if (reader.HasFailed) return;
        session.Version = hello.Version;
        session.Name = hello.Name;
        session.PreviousConnectionId = hello.PreviousConnectionId;
        clients.AssignConnectionId(session);
        _signInChecks.Add((session, FindUser(session, hello.SignInValues)));
    }

    /// <summary>Admits or rejects all clients whose accounts have been checked by now.</summary>
    public void FinishChecks()
    {
        for (var i = 0; i < _signInChecks.Count; i++)
        {
            var (session, check) = _signInChecks[i];
            if (!check.IsCompleted) continue;
            _signInChecks.RemoveAt(i);
            i--;
            if (check.IsFaulted)
            {
                var error = check.Exception.GetBaseException();
                log.Write(session.PeerId, "has an account that couldn't be checked: ", error.Message);
            }
            if (clients.IsConnected(session))
                AdmitOrReject(session, check.IsCompletedSuccessfully ? check.Result : null);
        }
    }

    /// <summary>Returns the user's name, or null if the sign-in is invalid. Bot hosts only have a login.</summary>
    private async Task<string?> FindUser(ClientSession session, Dictionary<string, string> signInValues)
    {
        // An async method, so that an exception always ends up in the task, even if it is thrown synchronously.
        if (session.IsBotHost) return session.Login;
        return await settings.Accounts.CheckSignIn(SignIn.FromValues(session.Login, signInValues));
    }

    /// <param name="user">The name of the client's user; null if the sign-in is invalid.</param>
    private void AdmitOrReject(ClientSession session, string? user)
    {
        session.User = user;
        if (user == null || !session.MayUseName(session.Name))
        {
            var reason = user == null ? "its sign-in is invalid" : "its name doesn't match its account";
            log.Write(session.PeerId, $"was rejected: {reason}.");
            clients.Reject(session, ConnectionError.SignInRefused);
            return;
        }
        if (!session.IsBotHost) LimitConnections(session);
        onlineUsers.OnSignedIn(session);
        var record = transport.BeginRecord(RecordKind.Welcome);
        record.WriteLong(session.ConnectionId);
        record.WriteDouble(transport.Now);
        transport.Send(record, session);
    }

    /// <summary>Closes a player's oldest connection if there are too many, not counting a replaced one.</summary>
    private void LimitConnections(ClientSession newSession)
    {
        var otherSessions = clients.All.Where(IsOtherConnection).ToList();
        if (otherSessions.Count >= MaxConnectionsPerPlayer)
            clients.Reject(otherSessions.MinBy(static session => session.ConnectedAt)!, ConnectionError.TurnedOut);

        bool IsOtherConnection(ClientSession session) =>
            session.User == newSession.User && session != newSession && !session.IsBotHost
            && session.ConnectionId != newSession.PreviousConnectionId;
    }
}
