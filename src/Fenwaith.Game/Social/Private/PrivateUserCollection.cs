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
    private static readonly Dictionary<string, int> _lastMessageIds = [];

    static PrivateUserCollection() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        _chats.Clear();
        _lastMessageIds.Clear();
    });

    public static IReadOnlyList<UserMessages> UserMessages => _chats;

    public static UserMessages? Find(string nick) => _chats.Find(chat => chat.UserName == NicknameTracker.GetCurrentNick(nick));

    internal static UserMessages Open(string nick, bool isSender)
    {
        var chat = new UserMessages(nick, isSender);
        _chats.RemoveAll(existingChat => existingChat.UserName == chat.UserName);
        _chats.Insert(0, chat);
        if (_chats.Count > MaxChats) _chats.Remove(_chats.FindLast(static existingChat => !existingChat.Accepted) ?? _chats[^1]);
        return chat;
    }

    /// <summary>Returns the id of the newest message from a player, under any of their nicknames. Returns 0 if there is none.</summary>
    internal static int GetLastMessageId(string nick)
    {
        var lastMessageId = 0;
        foreach (var (senderNick, messageId) in _lastMessageIds)
            if (NicknameTracker.GetCurrentNick(senderNick) == NicknameTracker.GetCurrentNick(nick))
                lastMessageId = Math.Max(lastMessageId, messageId);
        return lastMessageId;
    }

    /// <summary>
    /// Marks a message as received. Returns false if it already was, because two replies from the server may contain the same message.
    /// </summary>
    internal static bool MarkReceived(string nick, int messageId)
    {
        if (messageId <= GetLastMessageId(nick)) return false;
        _lastMessageIds[nick] = messageId;
        return true;
    }

    internal static void RemoveUserMessage(string nick) => _chats.RemoveAll(chat => chat.UserName == nick);
}
