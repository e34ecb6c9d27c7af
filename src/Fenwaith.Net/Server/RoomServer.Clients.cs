using System.Security.Cryptography;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>The clients' sign-in, names and pings.</summary>
public sealed partial class RoomServer
{
    private const int ShortText = 64, SignInFields = 8, MostOfOnePlayer = 3;
    private const double SecondsBetweenLooks = 2, SilentSeconds = 10;

    private const string Unknown = "has an account that couldn't be loaded: ";

    private Task<IReadOnlySet<string>>? _ended;
    private double _nextLook, _nextRollCall;

    private bool TakePing(Session session, ref WireReader reader)
    {
        var sent = reader.Double();
        if (reader.HasFailed) return false;
        var pong = Begin(RecordKind.Pong);
        pong.Double(sent);
        pong.Double(_now);
        _link.Send(session.Peer, pong.Written, reliable: false);
        Charge(Wire.LooseBytes); // it takes a datagram of its own
        return true;
    }

    private bool TakeHello(Session session, ref WireReader reader)
    {
        var protocol = reader.Int();
        if (protocol != Wire.Protocol && !reader.HasFailed)
        {
            Refuse(session, LossCause.WrongProtocol);
            return true;
        }
        var version = reader.Text(ShortText);
        reader.Text(ShortText); // the region
        var name = reader.Text(Wire.NameBytes);
        var values = new Dictionary<string, string>();
        var count = reader.Byte();
        if (count > SignInFields) return false;
        for (; count > 0; count--) values[reader.Text(ShortText)] = reader.Text(Wire.NameBytes);
        var previous = reader.Long();
        if (reader.HasFailed) return false;

        session.Version = version;
        session.Name = name;
        session.PreviousConnection = previous;
        session.Connection = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;
        _connections[session.Connection] = session;
        var answer = session.IsHost ? Task.FromResult<string?>(session.Login) : Ask(SignIn.Of(session.Login, values));
        _asked.Add((session, answer));
        return true;
    }

    /// <summary>Turns an exception that is thrown at once into a failed task, like one that is thrown later.</summary>
    private async Task<string?> Ask(SignIn signIn) => await _settings.Accounts.Check(signIn);

    /// <summary>The secret of a login. All bot hosts have the same key, and each has its own name.</summary>
    private async ValueTask<byte[]?> SecretOf(string login)
    {
        if (SignIn.IsHost(login)) return _settings.HostKey == "" ? null : SignIn.SecretOf(_settings.HostKey);
        try
        {
            return await _settings.Accounts.SecretOf(login);
        }
        catch (Exception error)
        {
            _log.Tell(_now, client: null, Unknown, error.Message);
            return null;
        }
    }

    private void TakeAnswers()
    {
        for (var i = 0; i < _asked.Count; i++)
        {
            var (session, answer) = _asked[i];
            if (!answer.IsCompleted) continue;
            _asked.RemoveAt(i--);
            if (answer.IsFaulted)
            {
                var error = answer.Exception.GetBaseException();
                _log.Tell(_now, session.Peer, "has an account that couldn't be checked: ", error.Message);
            }
            if (IsHere(session)) Admit(session, answer.IsCompletedSuccessfully ? answer.Result : null);
        }
    }

    /// <summary>
    /// Disconnects players who have signed in on another device, have a new password or are banned. Another server may have changed the
    /// accounts, so this one looks regularly.
    /// </summary>
    private void TurnOutTheEnded()
    {
        if (_ended is { IsCompleted: true } answer)
        {
            _ended = null;
            if (answer.IsFaulted) _log.Tell(_now, client: null, Unknown, answer.Exception.GetBaseException().Message);
            else if (answer.Result is { Count: > 0 } ended)
            {
                var theirs = _sessions.Values.Where(session => ended.Contains(session.Login)).ToArray();
                foreach (var session in theirs) Refuse(session, LossCause.SignInRefused);
            }
        }
        if (_ended != null || _now < _nextLook) return;
        _nextLook = _now + SecondsBetweenLooks;
        _ended = Look();

        async Task<IReadOnlySet<string>> Look() => await _settings.Accounts.Ended();
    }

    private void CallRoll()
    {
        if (_now < _nextRollCall) return;
        _nextRollCall = _now + SecondsBetweenLooks;
        SeeWhoIsAbout();
        WakeBots();
    }

    /// <summary>
    /// Gives the bots of a frozen client to another player. A client can freeze while its connection stays alive: on Windows that happens
    /// for as long as the player holds the window by its title bar.
    /// </summary>
    private void WakeBots()
    {
        foreach (var sleeper in _sessions.Values)
        {
            if (IsAwake(sleeper) || sleeper.Room is not { } room || room.Members.Find(IsAwake) is not { } heir) continue;
            foreach (var made in room.Objects.Values)
                if (made.Owner == sleeper.Actor && made is { IsBequeathed: true, Seat.IsAlive: true }) Give(room, made, heir);
        }

        bool IsAwake(Session session) => _now < session.HeardAt + SilentSeconds;
    }

    private void Admit(Session session, string? user)
    {
        session.User = user;
        if (user == null || !MayBeCalled(session, session.Name))
        {
            var why = user == null ? "its sign-in is invalid" : "its name doesn't match its account";
            _log.Tell(_now, session.Peer, $"was rejected: {why}.");
            Refuse(session, LossCause.SignInRefused);
            return;
        }
        if (!session.IsHost) EndOldest(session);
        Greet(session);
        var welcome = Begin(RecordKind.Welcome);
        welcome.Long(session.Connection);
        welcome.Double(_now);
        Send(session);
    }

    /// <summary>
    /// Limits the connections of one player, who could otherwise take everybody's places. Some may have been lost without this server
    /// noticing yet, so the newest ones stay, and the one whose place in a room the player wants back.
    /// </summary>
    private void EndOldest(Session newest)
    {
        var others = _sessions.Values.Where(IsOther).ToList();
        if (others.Count >= MostOfOnePlayer) Refuse(others.MinBy(static session => session.Since)!, LossCause.TurnedOut);

        bool IsOther(Session session) =>
            session.User == newest.User && session != newest && !session.IsHost && session.Connection != newest.PreviousConnection;
    }

    /// <summary>
    /// Whether a client may use this name. Only bot hosts may use other nicks than their user's, because bots have no accounts. The name
    /// has to be clean already, since starting lists contain it in that form. In a clan war it also has to match the player's side.
    /// </summary>
    private static bool MayBeCalled(Session session, string name) =>
        PlayerNames.Clean(name) == name && (session.IsHost || PlayerNames.NickOf(name) == session.User)
        && (session.Side == 0 || !PlayerNames.IsRecord(name) || PlayerNames.TeamOf(name) == session.Side);

    private bool TakeName(Session session, ref WireReader reader)
    {
        var name = reader.Text(Wire.NameBytes);
        if (reader.HasFailed) return false;
        if (!MayBeCalled(session, name))
        {
            _log.Tell(_now, session.Peer, "can't change its name: the new one doesn't match its account or its side.");
            return true;
        }
        session.Name = name;
        if (session.Room is null or { Name: Wire.LobbyRoom }) return true;
        session.Introduce();
        var change = Begin(RecordKind.NameChanged);
        change.Int(session.Actor);
        change.Text(name);
        SendToRoom(session.Room);
        WaitNoLonger(session.Room);
        return true;
    }

    private bool TakeBye(Session session)
    {
        Close(session);
        return true;
    }
}
