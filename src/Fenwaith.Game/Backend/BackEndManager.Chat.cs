using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends and fetches chat messages. The server stores each message first, and then a lobby call notifies its recipients.</summary>
public sealed partial class BackEndManager
{
    private string _messageSender = "";
    private bool _hasUnreadMessages, _isFetchingMessages;
    private Routine? _lastMessagePost;

    public void SendPublicMessage(ChatMessage line) =>
        PostChatMessage(
            Scripts.AddGlobalChat, new() { { "text", line.Content } }, line, LobbyCalls.SendAllChatMessage, line.Content);

    /// <param name="last">
    /// Number of the newest message that the client already has. If 0, the latest messages are fetched.
    /// </param>
    public void RecievePublicMessage(int last) => StartRequest(
        Scripts.GetNewGlobalChatMessage, CreateFetchForm(last),
        static reply => PublicMessages.PasteMessagesFromBackend(ChatLine.Read(reply)));

    private static PostParams CreateFetchForm(int last) =>
        last > 0 ? new() { { "lastmessage", last } } : new() { { "number", StaticIdentifiers.MaxMessages } };

    public void SendPrivateMessage(ChatMessage line, string nick)
    {
        var call = Records.Join(Separator.Field, ChatManager.OwnName, nick, line.Content);
        PostChatMessage(Scripts.AddPrivateChat, CreateMessageForm(nick, line), line, LobbyCalls.SendPrivateMessage, call);
    }

    private static PostParams CreateMessageForm(string nick, ChatMessage line) =>
        new() { { "text", line.Content }, { "tonick", nick } };

    internal void RecievePrivateMessage(int last, string nick, Action<IReadOnlyList<ChatLine>> take) =>
        StartRequest(Scripts.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", last } },
            reply => take(ChatLine.Read(reply)));

    public void SendPlatoonChatMessage(ChatMessage line, string mate) =>
        PostChatMessage(
            Scripts.AddPlatoonChat, CreateMessageForm(mate, line), line, LobbyCalls.SendPlatoonMessage, line.Content);

    /// <summary>
    /// Stores a message for the player's teammate in the platoon without notifying them, because their game checks for messages while it's
    /// waiting. The message is sent immediately, because this game may be about to quit.
    /// </summary>
    internal void LeaveMessage(string text, string mate) =>
        StartRequest(Scripts.AddPlatoonChat, new() { { "text", text }, { "tonick", mate } });

    /// <summary>Fetches all new messages from the player's teammate in the platoon.</summary>
    public void GetPlatoonChatMessage(string mate)
    {
        _messageSender = mate;
        _hasUnreadMessages = true;
        if (!_isFetchingMessages) Begin(FetchPlatoonMessages());
    }

    /// <summary>
    /// Fetches messages until none is left. Each reply contains only one message, and several may have arrived while the player was away.
    /// </summary>
    private IEnumerator<Wait> FetchPlatoonMessages()
    {
        for (_isFetchingMessages = true; _hasUnreadMessages;)
        {
            _hasUnreadMessages = false;
            var mate = _messageSender;
            yield return Wait.For(StartRequest(Scripts.GetPlatoonChatMessage, new() { { "fromnick", mate } }, reply =>
            {
                if (reply == "") return;
                _hasUnreadMessages = true;
                PlatoonController.AddMessage(Nicks.GetCurrent(mate), reply);
            }));
        }
        _isFetchingMessages = false;
    }

    /// <param name="call">The lobby call that notifies the recipients.</param>
    private void PostChatMessage(Script script, PostParams own, ChatMessage line, LobbyCall call, string text) =>
        _lastMessagePost = Begin(PostAfter(_lastMessagePost, () =>
            StartRequest(script, own, reply => NotifyReaders(reply, line, call, text))));

    /// <summary>
    /// Sends a message once the previous one has been sent. Requests can overtake each other, and the server keeps messages in order of
    /// arrival.
    /// </summary>
    private static IEnumerator<Wait> PostAfter(Routine? before, Func<Routine> say)
    {
        if (before != null) yield return Wait.For(before);
        before = null; // otherwise each message would keep all earlier ones in memory
        yield return Wait.For(say());
    }

    /// <param name="line">The message that the server has replied to.</param>
    private static void NotifyReaders(string reply, ChatMessage line, LobbyCall call, string text)
    {
        line.IsUnconfirmed = reply != Answers.Ok;
        if (reply == Answers.Ok) ChatManager.Instance?.Call(call, text);
        else if (reply == Answers.Banned) ChatBanController.ApplyServerBan();
    }
}
