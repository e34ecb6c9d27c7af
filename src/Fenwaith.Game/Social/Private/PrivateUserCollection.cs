namespace Fenwaith.Game;

/// <summary>All private chats since the game was started, newest first. They are kept during battles.</summary>
public static class PrivateUserCollection
{
    private const int MaxChats = 50;

    private static readonly List<UserMessages> _chats = [];

    /// <summary>
    /// Id of the newest message received from each player. It is kept even after a chat is closed, so that the next chat doesn't start with
    /// old messages.
    /// </summary>
    private static readonly Dictionary<string, int> _lastLines = [];

    static PrivateUserCollection() => UserAccount.RegisterReset(static () =>
    {
        _chats.Clear();
        _lastLines.Clear();
    });

    public static IReadOnlyList<UserMessages> UserMessages => _chats;

    public static UserMessages? Find(string nick) => _chats.Find(talk => talk.UserName == Nicks.GetCurrent(nick));

    internal static UserMessages Open(string nick, bool isSender)
    {
        var talk = new UserMessages(nick, isSender);
        _chats.RemoveAll(old => old.UserName == talk.UserName);
        _chats.Insert(0, talk);
        if (_chats.Count > MaxChats) _chats.Remove(_chats.FindLast(static old => !old.Accepted) ?? _chats[^1]);
        return talk;
    }

    /// <summary>Returns the id of the newest message from a player, under any of their nicknames. Returns 0 if there is none.</summary>
    internal static int GetLastMessageId(string nick)
    {
        var last = 0;
        foreach (var (writer, line) in _lastLines)
            if (Nicks.GetCurrent(writer) == Nicks.GetCurrent(nick))
                last = Math.Max(last, line);
        return last;
    }

    /// <summary>
    /// Marks a message as received. Returns false if it already was, because two replies from the server may contain the same message.
    /// </summary>
    internal static bool MarkReceived(string nick, int line)
    {
        if (line <= GetLastMessageId(nick)) return false;
        _lastLines[nick] = line;
        return true;
    }

    internal static void RemoveUserMessage(string nick) => _chats.RemoveAll(talk => talk.UserName == nick);
}
