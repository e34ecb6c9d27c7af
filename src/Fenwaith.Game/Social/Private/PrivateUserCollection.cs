namespace Fenwaith.Game;

/// <summary>All private chats since the game was started, newest first. They are kept during battles.</summary>
public static class PrivateUserCollection
{
    private const int MostTalks = 50;

    private static readonly List<UserMessages> _talks = [];

    /// <summary>
    /// Id of the newest message received from each player. It is kept when the chat is closed, so that the next one doesn't start with old
    /// messages.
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

    /// <summary>Id of the newest message received from a player, under any of their nicknames. 0 if there is none.</summary>
    internal static int LastMessageIdOf(string nick)
    {
        var last = 0;
        foreach (var (writer, line) in _lastLines)
            if (Nicks.Now(writer) == Nicks.Now(nick)) last = Math.Max(last, line);
        return last;
    }

    /// <summary>Marks a message as received. Returns false if it already was, since two answers may contain the same message.</summary>
    internal static bool IsNew(string nick, int line)
    {
        if (line <= LastMessageIdOf(nick)) return false;
        _lastLines[nick] = line;
        return true;
    }

    internal static void RemoveUserMessage(string nick) => _talks.RemoveAll(talk => talk.UserName == nick);
}
