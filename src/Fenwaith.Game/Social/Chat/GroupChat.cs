namespace Fenwaith.Game;

/// <summary>A chat between several players, such as the public chat or that of a clan.</summary>
/// <remarks>
/// The player's own messages are shown at once. The server later sends them back together with those of the others, so they
/// have to be recognised then. Otherwise, they would appear twice.
/// </remarks>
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
        if (!OutgoingText.TryAccept(text, notices)) return false;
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

    /// <summary>Adds messages from the server, and recognises those that the player has written here.</summary>
    /// <returns>Only the messages that weren't in the chat yet, because two replies from the server may contain the same ones.</returns>
    public List<ServerChatMessage> Receive(IReadOnlyList<ServerChatMessage> messages)
    {
        var newMessages = messages.Where(message => message.Id > LastMessageId).ToList();
        // At first, the chat only contains what the player has just written, so older messages from the server belong before that.
        var insertionIndex = LastMessageId == 0 ? 0 : _messages.Count;
        foreach (var message in newMessages)
        {
            var ownIndex = _messages.FindIndex(ownMessage => IsSentBack(ownMessage, message));
            if (ownIndex >= 0)
            {
                _messages[ownIndex].OnSentBack();
                // The server's next messages belong after the player's own.
                insertionIndex = Math.Max(insertionIndex, ownIndex + 1);
            }
            else
            {
                Insert(message, insertionIndex);
                insertionIndex++;
            }
        }

        IsLoaded = true;
        RemoveSurplus();
        if (newMessages.Count > 0) LastMessageId = newMessages[^1].Id;
        return newMessages;
    }

    /// <summary>Whether a message from the server is one that the player has written here.</summary>
    private bool IsSentBack(ChatMessage ownMessage, ServerChatMessage received)
    {
        if (!ownMessage.IsAwaitingReturn) return false;
        // The first reply can't contain an unconfirmed message, only an earlier one with the same text.
        if (!IsLoaded && ownMessage.IsUnconfirmed) return false;
        return ownMessage.Login == received.Nick && ownMessage.Content == received.Text;
    }

    private void Insert(ServerChatMessage received, int index)
    {
        // Messages are sorted by time, so an inserted message takes the time of the one after it.
        var receivedTime = index < _messages.Count ? _messages[index].ReceivedTime : Clock.Now;
        _messages.Insert(index, new(received.Nick, received.Text) { ReceivedTime = receivedTime });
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
