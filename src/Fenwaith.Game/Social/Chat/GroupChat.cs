namespace Fenwaith.Game;

/// <summary>
/// A chat between several players. The server stores all messages, this client only the newest ones. The player's own messages are shown as
/// soon as they are written, and recognised when the server sends them back together with those of other players.
/// </summary>
/// <param name="upload">Sends one of the player's own messages to the server.</param>
internal sealed class GroupChat(Messenger messenger, Contacts contacts, ChatNotices notices, Action<ChatMessage> upload)
{
    private const int MaxMessages = StaticIdentifiers.MaxMessages;

    private readonly List<ChatMessage> _messages = [];

    /// <summary>Whether the server has sent the chat at least once, even if it was empty.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Id of the newest message from the server, or 0 if there is none yet.</summary>
    public int LastMessageId { get; private set; }

    /// <summary>The chat's messages, oldest first. Excludes messages from blocked players.</summary>
    public IEnumerable<ChatMessage> Messages => _messages.Where(message => !contacts.IsBlocked(message.Login));

    /// <summary>Sends a text that the player has typed to the others. If it isn't allowed, the player is told why.</summary>
    public bool TrySend(string text)
    {
        if (!OutgoingText.CheckCanBeSent(text, notices)) return false;
        var message = ChatMessage.CreateOwnMessage(messenger.OwnNick, text);
        Add(message);
        upload(message);
        return true;
    }

    /// <summary>Shows a message in the chat without sending it to the server.</summary>
    public void Add(ChatMessage message)
    {
        _messages.Add(message);
        RemoveSurplus();
    }

    /// <returns>Only the messages that weren't in the chat yet, because two replies from the server may contain the same ones.</returns>
    public List<ServerChatMessage> Receive(IReadOnlyList<ServerChatMessage> messages)
    {
        // At first, the chat only contains what the player has just written, so older messages from the server are inserted before that.
        var isFirstReply = LastMessageId == 0;
        var insertionIndex = isFirstReply ? 0 : _messages.Count;
        var newMessages = messages.Where(message => message.Id > LastMessageId).ToList();
        foreach (var message in newMessages) insertionIndex = Merge(message, insertionIndex);
        IsLoaded = true;
        RemoveSurplus();
        if (newMessages.Count > 0) LastMessageId = newMessages[^1].Id;
        return newMessages;
    }

    /// <summary>Inserts a message from the server, unless it is one that the player has just written.</summary>
    /// <returns>The index at which the next message from the server belongs.</returns>
    private int Merge(ServerChatMessage received, int insertionIndex)
    {
        var ownIndex = _messages.FindIndex(message => IsSentBack(message, received));
        if (ownIndex >= 0)
        {
            _messages[ownIndex].OnSentBack();
            return Math.Max(insertionIndex, ownIndex + 1);
        }
        // Messages are sorted by time, so an inserted message takes the time of the one after it.
        var receivedTime = insertionIndex < _messages.Count ? _messages[insertionIndex].ReceivedTime : Clock.Now;
        _messages.Insert(insertionIndex, new(received.Nick, received.Text) { ReceivedTime = receivedTime });
        return insertionIndex + 1;
    }

    /// <summary>Whether the server has now sent back a message that the player has written.</summary>
    private bool IsSentBack(ChatMessage message, ServerChatMessage received)
    {
        var isSameText = message.Login == received.Nick && message.Content == received.Text;
        if (!message.IsAwaitingReturn || !isSameText) return false;
        // The server's first reply never contains a message that it hasn't confirmed yet, so it has sent an earlier one with the same text.
        var isEarlierMessage = !IsLoaded && message.IsUnconfirmed;
        return !isEarlierMessage;
    }

    /// <summary>Removes the oldest messages if there are too many, but first those from blocked players, which aren't shown.</summary>
    private void RemoveSurplus()
    {
        var surplusCount = _messages.Count - MaxMessages;
        if (surplusCount <= 0) return;
        var hiddenMessages = _messages.Where(message => contacts.IsBlocked(message.Login)).Take(surplusCount).ToHashSet();
        _messages.RemoveAll(hiddenMessages.Contains);
        _messages.RemoveRange(0, surplusCount - hiddenMessages.Count);
    }

    public void Clear()
    {
        _messages.Clear();
        IsLoaded = false;
        LastMessageId = 0;
    }
}

/// <summary>A chat message as received from the server.</summary>
internal sealed record ServerChatMessage(string Nick, string Text, int Id)
{
    /// <summary>Reads the messages in a reply from the server, which starts with the newest one. Returns them oldest first.</summary>
    public static IReadOnlyList<ServerChatMessage> Read(string reply)
    {
        var messages = Records.Read(reply, static fields => new ServerChatMessage(fields.ReadText(), fields.ReadText(), fields.ReadInt()));
        messages.Reverse();
        return messages;
    }
}
