using System.Security.Cryptography;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>The clients' sign-in, names and pings.</summary>
public sealed partial class RoomServer
{
    private const int MaxShortTextBytes = 64, MaxSignInFields = 8, MaxPlayerConnections = 3;
    private const double CheckIntervalSeconds = 2, FrozenClientSeconds = 10;

    private const string AccountLoadError = "has an account that couldn't be loaded: ";

    private Task<IReadOnlySet<string>>? _revokedLogins;
    private double _nextLoginCheckTime, _nextClientCheckTime;

    private bool HandlePing(ClientSession session, ref WireReader reader)
    {
        var clientTime = reader.ReadDouble();
        if (reader.HasFailed) return false;
        var record = BeginRecord(RecordKind.Pong);
        record.WriteDouble(clientTime);
        record.WriteDouble(_now);
        _link.Send(session.PeerId, record.WrittenBytes, isReliable: false);
        ChargeTraffic(Protocol.MaxUnreliableBytes); // the reply is sent in a separate datagram, so charge for a full one
        return true;
    }

    private bool HandleHello(ClientSession session, ref WireReader reader)
    {
        var protocol = reader.ReadInt();
        if (protocol != Protocol.ProtocolVersion && !reader.HasFailed)
        {
            RejectClient(session, ConnectionError.WrongProtocol);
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
        session.ConnectionId = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;
        _sessionsByConnectionId[session.ConnectionId] = session;
        var result = session.IsBotHost ? Task.FromResult<string?>(session.Login) : CheckSignIn(SignIn.FromValues(session.Login, values));
        _signInChecks.Add((session, result));
        return true;
    }

    /// <summary>Makes sure that an exception always ends up in the task, even if it is thrown synchronously.</summary>
    private async Task<string?> CheckSignIn(SignIn signIn) => await _settings.Accounts.CheckSignIn(signIn);

    /// <summary>Finds the secret of a login. All bot hosts share one key, but each has its own name.</summary>
    private async ValueTask<byte[]?> FindSecret(string login)
    {
        if (SignIn.IsBotHost(login)) return _settings.HostKey == "" ? null : SignIn.GetBotHostSecret(_settings.HostKey);
        try
        {
            return await _settings.Accounts.FindSecret(login);
        }
        catch (Exception error)
        {
            _log.Write(_now, clientNumber: null, AccountLoadError, error.Message);
            return null;
        }
    }

    private void FinishSignIns()
    {
        for (var i = 0; i < _signInChecks.Count; i++)
        {
            var (session, result) = _signInChecks[i];
            if (!result.IsCompleted) continue;
            _signInChecks.RemoveAt(i--);
            if (result.IsFaulted)
            {
                var error = result.Exception.GetBaseException();
                _log.Write(_now, session.PeerId, "has an account that couldn't be checked: ", error.Message);
            }
            if (IsConnected(session)) AdmitClient(session, result.IsCompletedSuccessfully ? result.Result : null);
        }
    }

    /// <summary>
    /// Disconnects players who have signed in on another device, changed their password or been banned. Another server may have changed the
    /// accounts, so they are checked regularly.
    /// </summary>
    private void KickRevokedLogins()
    {
        if (_revokedLogins is { IsCompleted: true } result)
        {
            _revokedLogins = null;
            if (result.IsFaulted) _log.Write(_now, clientNumber: null, AccountLoadError, result.Exception.GetBaseException().Message);
            else if (result.Result is { Count: > 0 } revokedLogins)
            {
                var revokedSessions = _sessions.Values.Where(session => revokedLogins.Contains(session.Login)).ToArray();
                foreach (var session in revokedSessions) RejectClient(session, ConnectionError.SignInRefused);
            }
        }
        if (_revokedLogins != null || _now < _nextLoginCheckTime) return;
        _nextLoginCheckTime = _now + CheckIntervalSeconds;
        _revokedLogins = GetRevokedLogins();

        async Task<IReadOnlySet<string>> GetRevokedLogins() => await _settings.Accounts.GetRevokedLogins();
    }

    private void CheckClients()
    {
        if (_now < _nextClientCheckTime) return;
        _nextClientCheckTime = _now + CheckIntervalSeconds;
        UpdateOnlineUsers();
        ReassignFrozenBots();
    }

    /// <summary>
    /// Gives the bots of a frozen client to another client. A game can freeze while its connection stays alive: on Windows, this happens
    /// while the player drags the window.
    /// </summary>
    private void ReassignFrozenBots()
    {
        foreach (var frozenClient in _sessions.Values)
        {
            if (IsResponsive(frozenClient) || frozenClient.Room is not { } room || room.Members.Find(IsResponsive) is not { } newOwner)
                continue;
            foreach (var roomObject in room.Objects.Values)
            {
                if (roomObject.OwnerId == frozenClient.PlayerId && roomObject is { AllowsTakeover: true, Participant.IsAlive: true })
                    TransferOwnership(room, roomObject, newOwner);
            }
        }

        bool IsResponsive(ClientSession session) => _now < session.LastMessageAt + FrozenClientSeconds;
    }

    private void AdmitClient(ClientSession session, string? user)
    {
        session.User = user;
        if (user == null || !IsNameAllowed(session, session.Name))
        {
            var reason = user == null ? "its sign-in is invalid" : "its name doesn't match its account";
            _log.Write(_now, session.PeerId, $"was rejected: {reason}.");
            RejectClient(session, ConnectionError.SignInRefused);
            return;
        }
        if (!session.IsBotHost) LimitConnections(session);
        OnSignedIn(session);
        var record = BeginRecord(RecordKind.Welcome);
        record.WriteLong(session.ConnectionId);
        record.WriteDouble(_now);
        Send(session);
    }

    /// <summary>
    /// Limits the number of connections per player by closing the oldest one, so that nobody can fill the server. A lost connection that
    /// the new one replaces doesn't count, because the player needs it to get back into their room.
    /// </summary>
    private void LimitConnections(ClientSession newSession)
    {
        var otherSessions = _sessions.Values.Where(IsOtherConnection).ToList();
        if (otherSessions.Count >= MaxPlayerConnections)
            RejectClient(otherSessions.MinBy(static session => session.ConnectedAt)!, ConnectionError.TurnedOut);

        bool IsOtherConnection(ClientSession session) =>
            session.User == newSession.User && session != newSession && !session.IsBotHost
            && session.ConnectionId != newSession.PreviousConnectionId;
    }

    /// <summary>
    /// Whether a client may use this name. Players must use their own nick and, in a clan war, the number of their side. Only bot hosts may
    /// use other nicks, and negative platoon numbers, which mark bots.
    /// </summary>
    private static bool IsNameAllowed(ClientSession session, string name) =>
        PlayerNames.CleanName(name) == name
        && (session.IsBotHost || PlayerNames.GetNick(name) == session.User && PlayerNames.GetTeam(name) >= 0)
        && (session.WarSide == 0 || !PlayerNames.IsRecord(name) || PlayerNames.GetTeam(name) == session.WarSide);

    private bool HandleSetName(ClientSession session, ref WireReader reader)
    {
        var name = reader.ReadText(Protocol.MaxNameBytes);
        if (reader.HasFailed) return false;
        if (!IsNameAllowed(session, name))
        {
            _log.Write(_now, session.PeerId, "can't change its name: the new one doesn't match its account or its side.");
            return true;
        }
        session.Name = name;
        if (session.Room is null or { Name: Protocol.LobbyRoom }) return true;
        session.CountNameChange();
        var record = BeginRecord(RecordKind.NameChanged);
        record.WriteInt(session.PlayerId);
        record.WriteText(name);
        SendToRoom(session.Room);
        CallBotsIfAllPresent(session.Room);
        return true;
    }

    private bool HandleBye(ClientSession session)
    {
        Close(session);
        return true;
    }
}
