using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Who clients are.</summary>
public sealed partial class RoomServer
{
    private const int ShortText = 64, SignInFields = 8;

    private bool TakePing(Session session, ref WireReader reader)
    {
        var sent = reader.Double();
        if (reader.HasFailed) return false;
        var pong = Begin(RecordKind.Pong);
        pong.Double(sent);
        pong.Double(_now);
        link.Send(session.Peer, pong.Written, reliable: false);
        Charge(Wire.LooseBytes); // a datagram of its own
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
        var (version, _, name) = (reader.Text(ShortText), reader.Text(ShortText), reader.Text(Wire.NameBytes));
        var values = new Dictionary<string, string>();
        var count = reader.Byte();
        if (count > SignInFields) return false;
        for (; count > 0; count--) values[reader.Text(ShortText)] = reader.Text(Wire.NameBytes);
        var previous = reader.Long();
        if (reader.HasFailed) return false;

        (session.Version, session.Name, session.PreviousConnection) = (version, name, previous);
        session.Connection = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) | 1;
        _connections[session.Connection] = session;
        var signIn = SignIn.Of(values);
        session.IsHost = values.ContainsKey(SignIn.HostKeyField);
        _asked.Add((session, session.IsHost ? Task.FromResult(HostOf(signIn)) : Ask(signIn)));
        return true;
    }

    /// <summary>A check that fails at once fails like one that fails later.</summary>
    private async Task<string?> Ask(SignIn signIn) => await settings.Accounts.Check(signIn);

    /// <summary>Hosts have names of their own, which no account can have.</summary>
    private string? HostOf(SignIn signIn)
    {
        var isKey = settings.HostKey != "" && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signIn[SignIn.HostKeyField]), Encoding.UTF8.GetBytes(settings.HostKey));
        return isKey ? $"host {signIn.User}" : null;
    }

    private void TakeAnswers()
    {
        for (var i = 0; i < _asked.Count; i++)
        {
            var (session, answer) = _asked[i];
            if (!answer.IsCompleted) continue;
            _asked.RemoveAt(i--);
            if (answer.IsFaulted) _log.Tell(_now, session.Peer, "has an account that could not be checked: ", answer.Exception.GetBaseException().Message);
            if (IsHere(session)) Admit(session, answer.IsCompletedSuccessfully ? answer.Result : null);
        }
    }

    private void Admit(Session session, string? user)
    {
        session.User = user;
        if (user == null || !MayBeCalled(session, session.Name))
        {
            _log.Tell(_now, session.Peer, $"is not let in: {(user == null ? "its sign-in values are refused" : "its name is not its user's")}.");
            Refuse(session, LossCause.SignInRefused);
            return;
        }
        var welcome = Begin(RecordKind.Welcome);
        welcome.Long(session.Connection);
        welcome.Double(_now);
        Send(session);
    }

    /// <summary>Nobody goes by another user's nick, except hosts, whose players have no accounts.</summary>
    private static bool MayBeCalled(Session session, string name) => session.IsHost || PlayerNames.NickOf(name) == session.User;

    private bool TakeName(Session session, ref WireReader reader)
    {
        var name = reader.Text(Wire.NameBytes);
        if (reader.HasFailed) return false;
        if (!MayBeCalled(session, name))
        {
            _log.Tell(_now, session.Peer, "keeps its name: the new one is not its user's.");
            return true;
        }
        session.Name = name;
        if (session.Room == null) return true;
        var change = Begin(RecordKind.NameChanged);
        change.Int(session.Actor);
        change.Text(name);
        SendToRoom(session.Room);
        return true;
    }

    private bool TakeBye(Session session)
    {
        Close(session);
        return true;
    }
}
