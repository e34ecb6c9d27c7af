using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Admits clients after checking their accounts, and disconnects them when their login is revoked.</summary>
internal sealed class ClientAdmission(
    Transport transport, ConnectedClients clients, OnlineUsers onlineUsers, ServerSettings settings, ServerLog log)
{
    private const int MaxShortTextBytes = 64, MaxSignInFields = 8, MaxPlayerConnections = 3;
    private const double LoginCheckIntervalSeconds = 2;

    private readonly List<(ClientSession Session, Task<string?> Result)> _checks = [];
    private Task<IReadOnlySet<string>>? _revokedLogins;
    private double _nextLoginCheckTime;

    /// <summary>
    /// Finds the secret of a login. All bot hosts share one key, but each has its own name. The link calls this on any thread.
    /// </summary>
    public async ValueTask<byte[]?> FindSecret(string login)
    {
        if (SignIn.IsBotHost(login)) return settings.HostKey == "" ? null : SignIn.GetBotHostSecret(settings.HostKey);
        try
        {
            return await settings.Accounts.FindSecret(login);
        }
        catch (Exception error)
        {
            log.Write(transport.Now, clientNumber: null, ServerLog.AccountLoadError, error.Message);
            return null;
        }
    }

    /// <summary>Handles a client's first record, and begins to check its account.</summary>
    /// <returns>False if no honest client would send such a record.</returns>
    public bool HandleHello(ClientSession session, ref WireReader reader)
    {
        var protocol = reader.ReadInt();
        if (protocol != Protocol.ProtocolVersion && !reader.HasFailed)
        {
            clients.Reject(session, ConnectionError.WrongProtocol);
            return true;
        }
        var version = reader.ReadText(MaxShortTextBytes);
        reader.ReadText(MaxShortTextBytes); // skip the region, which the server doesn't need
        var name = reader.ReadText(Protocol.MaxNameBytes);
        var values = new Dictionary<string, string>();
        var count = reader.ReadByte();
        if (count > MaxSignInFields) return false;
        for (; count > 0; count--) values[reader.ReadText(MaxShortTextBytes)] = reader.ReadText(Protocol.MaxNameBytes);
        var previousConnectionId = reader.ReadLong();
        if (reader.HasFailed) return false;

        session.Version = version;
        session.Name = name;
        session.PreviousConnectionId = previousConnectionId;
        clients.AssignConnectionId(session);
        var result = session.IsBotHost ? Task.FromResult<string?>(session.Login) : CheckSignIn(SignIn.FromValues(session.Login, values));
        _checks.Add((session, result));
        return true;
    }

    /// <summary>Admits or rejects all clients whose accounts have been checked by now.</summary>
    public void FinishChecks()
    {
        for (var i = 0; i < _checks.Count; i++)
        {
            var (session, result) = _checks[i];
            if (!result.IsCompleted) continue;
            _checks.RemoveAt(i--);
            if (result.IsFaulted)
            {
                var error = result.Exception.GetBaseException();
                log.Write(transport.Now, session.PeerId, "has an account that couldn't be checked: ", error.Message);
            }
            if (clients.IsConnected(session)) AdmitOrReject(session, result.IsCompletedSuccessfully ? result.Result : null);
        }
    }

    /// <summary>
    /// Disconnects players who have signed in on another device, changed their password or been banned. Another server may have changed the
    /// accounts, so they are checked regularly.
    /// </summary>
    public void KickRevokedLogins()
    {
        if (_revokedLogins is { IsCompleted: true } result)
        {
            _revokedLogins = null;
            if (result.IsFaulted)
                log.Write(transport.Now, clientNumber: null, ServerLog.AccountLoadError, result.Exception.GetBaseException().Message);
            else if (result.Result is { Count: > 0 } revokedLogins)
            {
                var revokedSessions = clients.All.Where(session => revokedLogins.Contains(session.Login)).ToArray();
                foreach (var session in revokedSessions) clients.Reject(session, ConnectionError.SignInRefused);
            }
        }
        if (_revokedLogins != null || transport.Now < _nextLoginCheckTime) return;
        _nextLoginCheckTime = transport.Now + LoginCheckIntervalSeconds;
        _revokedLogins = GetRevokedLogins();
    }

    // These two are async methods, so that an exception always ends up in the task, even if it is thrown synchronously.
    private async Task<string?> CheckSignIn(SignIn signIn) => await settings.Accounts.CheckSignIn(signIn);
    private async Task<IReadOnlySet<string>> GetRevokedLogins() => await settings.Accounts.GetRevokedLogins();

    /// <param name="user">The name of the client's user; null if the sign-in is invalid.</param>
    private void AdmitOrReject(ClientSession session, string? user)
    {
        session.User = user;
        if (user == null || !session.MayUseName(session.Name))
        {
            var reason = user == null ? "its sign-in is invalid" : "its name doesn't match its account";
            log.Write(transport.Now, session.PeerId, $"was rejected: {reason}.");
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

    /// <summary>
    /// Limits the number of connections per player by closing the oldest one, so that nobody can fill the server. A lost connection that
    /// the new one replaces doesn't count, because the player needs it to get back into their room.
    /// </summary>
    private void LimitConnections(ClientSession newSession)
    {
        var otherSessions = clients.All.Where(IsOtherConnection).ToList();
        if (otherSessions.Count >= MaxPlayerConnections)
            clients.Reject(otherSessions.MinBy(static session => session.ConnectedAt)!, ConnectionError.TurnedOut);

        bool IsOtherConnection(ClientSession session) =>
            session.User == newSession.User && session != newSession && !session.IsBotHost
            && session.ConnectionId != newSession.PreviousConnectionId;
    }
}
