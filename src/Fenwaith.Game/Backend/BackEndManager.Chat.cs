using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends and fetches chat messages. The server stores each message first, and then a lobby call notifies its recipients.</summary>
public sealed partial class BackEndManager
{
    private string _messageSender = "";
    private bool _hasUnreadMessages, _isFetchingMessages;
    private Routine? _lastMessagePost;

    public void SendPublicMessage(ChatMessage message) =>
        PostChatMessage(
            Endpoints.AddGlobalChat, new() { { "text", message.Content } }, message, LobbyCalls.SendAllChatMessage, message.Content);

    /// <param name="lastMessageNumber">
    /// Number of the newest message that the client already has. If 0, the latest messages are fetched.
    /// </param>
    public void RecievePublicMessage(int lastMessageNumber) => StartRequest(
        Endpoints.GetNewGlobalChatMessage, CreateFetchForm(lastMessageNumber),
        static reply => PublicMessages.PasteMessagesFromBackend(ServerChatMessage.Read(reply)));

    private static PostParams CreateFetchForm(int lastMessageNumber) =>
        lastMessageNumber > 0 ? new() { { "lastmessage", lastMessageNumber } } : new() { { "number", StaticIdentifiers.MaxMessages } };

    public void SendPrivateMessage(ChatMessage message, string nick)
    {
        var callText = Records.Join(Separator.Field, ChatManager.OwnName, nick, message.Content);
        PostChatMessage(Endpoints.AddPrivateChat, CreateMessageForm(nick, message), message, LobbyCalls.SendPrivateMessage, callText);
    }

    private static PostParams CreateMessageForm(string nick, ChatMessage message) =>
        new() { { "text", message.Content }, { "tonick", nick } };

    internal void RecievePrivateMessage(int lastMessageNumber, string nick, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        StartRequest(Endpoints.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", lastMessageNumber } },
            reply => onMessages(ServerChatMessage.Read(reply)));

    public void SendPlatoonChatMessage(ChatMessage message, string teammate) =>
        PostChatMessage(
            Endpoints.AddPlatoonChat, CreateMessageForm(teammate, message), message, LobbyCalls.SendPlatoonMessage, message.Content);

    /// <summary>
    /// Stores a message for the player's teammate in the platoon without notifying them, because their game checks for messages while it's
    /// waiting. The message is sent immediately, because this game may be about to quit.
    /// </summary>
    internal void LeaveMessage(string text, string teammate) =>
        StartRequest(Endpoints.AddPlatoonChat, new() { { "text", text }, { "tonick", teammate } });

    /// <summary>Fetches all new messages from the player's teammate in the platoon.</summary>
    public void GetPlatoonChatMessage(string teammate)
    {
        _messageSender = teammate;
        _hasUnreadMessages = true;
        if (!_isFetchingMessages) Begin(FetchPlatoonMessages());
    }

    /// <summary>
    /// Fetches messages until there are none left. Each reply contains only one message, and several may have arrived while the player was
    /// away.
    /// </summary>
    private IEnumerator<Wait> FetchPlatoonMessages()
    {
        for (_isFetchingMessages = true; _hasUnreadMessages;)
        {
            _hasUnreadMessages = false;
            var teammate = _messageSender;
            yield return Wait.ForOperation(StartRequest(Endpoints.GetPlatoonChatMessage, new() { { "fromnick", teammate } }, reply =>
            {
                if (reply == "") return;
                _hasUnreadMessages = true;
                PlatoonController.AddMessage(NicknameTracker.GetCurrentNick(teammate), reply);
            }));
        }
        _isFetchingMessages = false;
    }

    /// <param name="lobbyCall">The lobby call that notifies the recipients.</param>
    private void PostChatMessage(Endpoint endpoint, PostParams form, ChatMessage message, LobbyCall lobbyCall, string callText) =>
        _lastMessagePost = Begin(PostAfter(_lastMessagePost, () =>
            StartRequest(endpoint, form, reply => NotifyRecipients(reply, message, lobbyCall, callText))));

    /// <summary>
    /// Sends a message once the previous one has been sent. Requests can overtake each other, and the server keeps messages in order of
    /// arrival.
    /// </summary>
    private static IEnumerator<Wait> PostAfter(Routine? previousPost, Func<Routine> startPost)
    {
        if (previousPost != null) yield return Wait.ForOperation(previousPost);
        previousPost = null; // allows the previous request to be garbage-collected
        yield return Wait.ForOperation(startPost());
    }

    /// <param name="message">The message that the server has replied to.</param>
    private static void NotifyRecipients(string reply, ChatMessage message, LobbyCall lobbyCall, string callText)
    {
        message.IsUnconfirmed = reply != Replies.Ok;
        if (reply == Replies.Ok) ChatManager.Instance?.Call(lobbyCall, callText);
        else if (reply == Replies.Banned) ChatBanController.ApplyServerBan();
    }
}
