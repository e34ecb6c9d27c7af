using System.Security.Cryptography;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>The clients' sign-in, names and pings.</summary>
public sealed partial class RoomServer
{
    private const int ShortText = 64, SignInFields = 8, MaxPlayerConnections = 3;
    private const double SecondsBetweenChecks = 2, FrozenSeconds = 10;

    private const string AccountLoadError = "has an account that couldn't be loaded: ";

    private Task<IReadOnlySet<string>>? _endedLogins;
    private double _nextLoginCheck, _nextClientCheck;

    private bool HandlePing(Session session, ref WireReader reader)
    {
        var sent = reader.Double();
        if (reader.HasFailed) return false;
        var pong = BeginRecord(RecordKind.Pong);
        pong.Double(sent);
        pong.Double(_now);
        _link.Send(session.Peer, pong.Written, reliable: false);
        Charge(Wire.MaxUnreliableBytes); // the reply takes a datagram of its own
        return true;
    }

    private bool HandleHello(Session session, ref WireReader reader)
    {
        var protocol = reader.Int();
        if (protocol != Wire.ProtocolVersion && !reader.HasFailed)
        {
            Refuse(session, LossCause.WrongProtocol);
            return true;
        }
        var version = reader.Text(ShortText);
        reader.Text(ShortText); // the region isn't used
        var name = reader.Text(Wire.MaxNameBytes);
        var values = new Dictionary<string, string>();
        var count = reader.Byte();
        if (count > SignInFields) return false;
        for (; count > 0; count--) values[reader.Text(ShortText)] = reader.Text(Wire.MaxNameBytes);
        var previous = reader.Long();
        if (reader.HasFailed) return false;

        session.Version = version;
        session.Name = name;
        session.PreviousConnection = previous;
        session.Connection = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;
        _connections[session.Connection] = session;
        var answer = session.IsHost ? Task.FromResult<string?>(session.Login) : CheckSignIn(SignIn.FromValues(session.Login, values));
        _signInChecks.Add((session, answer));
        return true;
    }

    /// <summary>Makes sure that an exception always ends up in the task, even if it is thrown synchronously.</summary>
    private async Task<string?> CheckSignIn(SignIn signIn) => await _settings.Accounts.CheckSignIn(signIn);

    /// <summary>Finds the secret of a login. All bot hosts share one key, but each has its own name.</summary>
    private async ValueTask<byte[]?> FindSecret(string login)
    {
        if (SignIn.IsHost(login)) return _settings.HostKey == "" ? null : SignIn.GetSecret(_settings.HostKey);
        try
        {
            return await _settings.Accounts.FindSecret(login);
        }
        catch (Exception error)
        {
            _log.Write(_now, client: null, AccountLoadError, error.Message);
            return null;
        }
    }

    private void FinishSignIns()
    {
        for (var i = 0; i < _signInChecks.Count; i++)
        {
            var (session, answer) = _signInChecks[i];
            if (!answer.IsCompleted) continue;
            _signInChecks.RemoveAt(i--);
            if (answer.IsFaulted)
            {
                var error = answer.Exception.GetBaseException();
                _log.Write(_now, session.Peer, "has an account that couldn't be checked: ", error.Message);
            }
            if (IsConnected(session)) Admit(session, answer.IsCompletedSuccessfully ? answer.Result : null);
        }
    }

    /// <summary>
    /// Disconnects players who have signed in on another device, changed their password or been banned. Another server may have changed the
    /// accounts, so they are checked regularly.
    /// </summary>
    private void KickEndedLogins()
    {
        if (_endedLogins is { IsCompleted: true } answer)
        {
            _endedLogins = null;
            if (answer.IsFaulted) _log.Write(_now, client: null, AccountLoadError, answer.Exception.GetBaseException().Message);
            else if (answer.Result is { Count: > 0 } ended)
            {
                var theirs = _sessions.Values.Where(session => ended.Contains(session.Login)).ToArray();
                foreach (var session in theirs) Refuse(session, LossCause.SignInRefused);
            }
        }
        if (_endedLogins != null || _now < _nextLoginCheck) return;
        _nextLoginCheck = _now + SecondsBetweenChecks;
        _endedLogins = Look();

        async Task<IReadOnlySet<string>> Look() => await _settings.Accounts.GetEndedLogins();
    }

    private void CheckClients()
    {
        if (_now < _nextClientCheck) return;
        _nextClientCheck = _now + SecondsBetweenChecks;
        UpdateOnlineUsers();
        ReassignFrozenBots();
    }

    /// <summary>
    /// Gives the bots of a frozen client to another client. A game can freeze while its connection stays alive: on Windows, this happens
    /// while the player drags the window.
    /// </summary>
    private void ReassignFrozenBots()
    {
        foreach (var sleeper in _sessions.Values)
        {
            if (IsAwake(sleeper) || sleeper.Room is not { } room || room.Members.Find(IsAwake) is not { } heir)
                continue;
            foreach (var made in room.Objects.Values)
            {
                if (made.Owner == sleeper.Actor && made is { AllowsTakeover: true, Participant.IsAlive: true })
                    TransferOwnership(room, made, heir);
            }
        }

        bool IsAwake(Session session) => _now < session.LastMessageAt + FrozenSeconds;
    }

    private void Admit(Session session, string? user)
    {
        session.User = user;
        if (user == null || !IsNameAllowed(session, session.Name))
        {
            var why = user == null ? "its sign-in is invalid" : "its name doesn't match its account";
            _log.Write(_now, session.Peer, $"was rejected: {why}.");
            Refuse(session, LossCause.SignInRefused);
            return;
        }
        if (!session.IsHost) LimitConnections(session);
        OnSignedIn(session);
        var welcome = BeginRecord(RecordKind.Welcome);
        welcome.Long(session.Connection);
        welcome.Double(_now);
        Send(session);
    }

    /// <summary>
    /// Limits the number of connections per player, who could otherwise fill the server. The oldest one is closed, because it may already
    /// be dead. The connection that the new one replaces doesn't count, because the player needs it to get their place in a room back.
    /// </summary>
    private void LimitConnections(Session newest)
    {
        var others = _sessions.Values.Where(IsOther).ToList();
        if (others.Count >= MaxPlayerConnections)
            Refuse(others.MinBy(static session => session.ConnectedAt)!, LossCause.TurnedOut);

        bool IsOther(Session session) =>
            session.User == newest.User && session != newest && !session.IsHost
            && session.Connection != newest.PreviousConnection;
    }

    /// <summary>
    /// Whether a client may use this name. The nick must be the user's, except for bot hosts, because bots have no accounts. Only hosts may
    /// have a negative platoon number, which marks their vehicle as a bot. The name must already be clean, because starting lists contain it
    /// in that form. In a clan war, it must also match the player's side.
    /// </summary>
    private static bool IsNameAllowed(Session session, string name) =>
        PlayerNames.Clean(name) == name
        && (session.IsHost || PlayerNames.NickOf(name) == session.User && PlayerNames.TeamOf(name) >= 0)
        && (session.Side == 0 || !PlayerNames.IsRecord(name) || PlayerNames.TeamOf(name) == session.Side);

    private bool HandleSetName(Session session, ref WireReader reader)
    {
        var name = reader.Text(Wire.MaxNameBytes);
        if (reader.HasFailed) return false;
        if (!IsNameAllowed(session, name))
        {
            _log.Write(_now, session.Peer, "can't change its name: the new one doesn't match its account or its side.");
            return true;
        }
        session.Name = name;
        if (session.Room is null or { Name: Wire.LobbyRoom }) return true;
        session.CountNameChange();
        var change = BeginRecord(RecordKind.NameChanged);
        change.Int(session.Actor);
        change.Text(name);
        SendToRoom(session.Room);
        CallBotsIfComplete(session.Room);
        return true;
    }

    private bool HandleBye(Session session)
    {
        Close(session);
        return true;
    }
}
