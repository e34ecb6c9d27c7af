namespace Fenwaith.Game;

/// <summary>All private talks of this run, the newest first. They outlast a battle.</summary>
public static class PrivateUserCollection
{
    private const int MostTalks = 50;

    private static readonly List<UserMessages> _talks = [];

    /// <summary>
    /// The newest line of each player that the server has given out. It outlasts the talk, so that the next one begins behind it.
    /// </summary>
    private static readonly Dictionary<string, int> _lastLines = [];

    static PrivateUserCollection() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _talks.Clear();
        _lastLines.Clear();
    });

    public static IReadOnlyList<UserMessages> UserMessages => _talks;

    public static UserMessages? Find(string nick) => _talks.Find(talk => talk.UserName == Nicks.Now(nick));

    internal static UserMessages Open(string nick, bool isSender)
    {
        var talk = new UserMessages(nick, isSender);
        _talks.RemoveAll(old => old.UserName == talk.UserName);
        _talks.Insert(0, talk);
        if (_talks.Count > MostTalks) _talks.Remove(_talks.FindLast(static old => !old.Accepted) ?? _talks[^1]);
        return talk;
    }

    /// <summary>Whatever he was called when he wrote it. 0 when there is none.</summary>
    internal static int LastMessageIdOf(string nick)
    {
        var last = 0;
        foreach (var (writer, line) in _lastLines)
            if (Nicks.Now(writer) == Nicks.Now(nick)) last = Math.Max(last, line);
        return last;
    }

    /// <summary>Two answers may hold the same line.</summary>
    internal static bool IsNew(string nick, int line)
    {
        if (line <= LastMessageIdOf(nick)) return false;
        _lastLines[nick] = line;
        return true;
    }

    internal static void RemoveUserMessage(string nick) => _talks.RemoveAll(talk => talk.UserName == nick);
}
