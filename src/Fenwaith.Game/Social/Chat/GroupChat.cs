namespace Fenwaith.Game;

/// <summary>A chat between several players. The server stores all messages, this client only the newest ones.</summary>
internal sealed class GroupChat(Contacts contacts)
{
    private readonly List<ChatMessage> _messages = [];

    /// <summary>Whether the server has sent the chat's messages at least once.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Id of the newest message from the server, or 0 if there is none yet.</summary>
    public int LastMessageId { get; private set; }

    /// <summary>The chat's messages, oldest first. Excludes messages from blocked players.</summary>
    public IEnumerable<ChatMessage> Messages => _messages.Where(message => !contacts.IsBlocked(message.Login));

    /// <summary>Adds a message that the player has typed, and sends it to the others. If it isn't allowed, the player is told why.</summary>
    /// <returns>Whether the message was sent.</returns>
    public bool Send(string text, ChatNotices notices, Action<ChatMessage> send)
    {
        if (!OutgoingText.CheckCanBeSent(text, notices)) return false;
        var message = ChatMessage.CreateOwnMessage(text);
        Add(message);
        send(message);
        return true;
    }

    public void Add(ChatMessage message)
    {
        _messages.Add(message);
        RemoveOldest();
    }

    /// <returns>Only the messages that weren't in the chat yet, because two replies from the server may contain the same ones.</returns>
    public List<ServerChatMessage> AddMessages(IReadOnlyList<ServerChatMessage> receivedMessages)
    {
        // Before the first reply from the server, the chat only contains messages that the player has just written. Older messages from the
        // server are inserted before them.
        var insertIndex = LastMessageId == 0 ? 0 : _messages.Count;
        var newMessages = receivedMessages.Where(newMessage => newMessage.Id > LastMessageId).ToList();
        foreach (var newMessage in newMessages)
        {
            var ownIndex = FindOwnMessage(newMessage);
            if (ownIndex >= 0)
            {
                _messages[ownIndex].OnEchoReceived();
                insertIndex = Math.Max(insertIndex, ownIndex + 1);
                continue;
            }
            // Messages are sorted by time, so an inserted message takes the time of the one after it.
            var receivedTime = insertIndex < _messages.Count ? _messages[insertIndex].ReceivedTime : Clock.Now;
            _messages.Insert(insertIndex, new(newMessage.Nick, newMessage.Text) { ReceivedTime = receivedTime });
            insertIndex++;
        }
        IsLoaded = true;
        RemoveOldest();
        if (newMessages.Count > 0) LastMessageId = newMessages[^1].Id;
        return newMessages;
    }

    /// <summary>
    /// Returns the index of a message that the player has just written and the server has now sent back, or -1 if it isn't one of them.
    /// </summary>
    private int FindOwnMessage(ServerChatMessage newMessage) => _messages.FindIndex(message =>
        message.IsEchoPending && message.Login == newMessage.Nick && message.Content == newMessage.Text
        // The server's first reply never contains a message that it hasn't confirmed yet, so this is an earlier one with the same text.
        && (IsLoaded || !message.IsUnconfirmed));

    /// <summary>
    /// Removes the oldest messages if there are too many. Messages from blocked players are removed first, so that they don't displace
    /// others.
    /// </summary>
    private void RemoveOldest()
    {
        var surplusCount = Math.Max(0, _messages.Count - StaticIdentifiers.MaxMessages);
        for (var index = 0; index < _messages.Count && surplusCount > 0;)
        {
            if (contacts.IsBlocked(_messages[index].Login))
            {
                _messages.RemoveAt(index);
                surplusCount--;
            }
            else index++;
        }
        _messages.RemoveRange(0, surplusCount);
    }
}
