namespace Fenwaith.Game;

/// <summary>Sends and fetches chat messages. The server stores each message first, and then a lobby call notifies its recipients.</summary>
internal sealed class ChatRequests(ServerRequests requests, OwnNickname nickname, PlayerClan clan)
{
    private Routine? _lastMessagePost;

    /// <summary>Raised when the server has stored a message, with the lobby call that notifies its recipients and the call's text.</summary>
    public event Action<LobbyCall, string>? MessageStored;

    /// <summary>Raised when the server doesn't accept a message, because the player is banned from the chats.</summary>
    public event Action? SenderBanned;

    // Sending. LobbyCalls says which fields of a lobby call name the caller and the receiver.

    public void SendPublic(ChatMessage message) =>
        Send(message, Endpoints.AddGlobalChat, [], LobbyCalls.PublicMessageSent, message.Content);

    public void SendPrivate(ChatMessage message, string nick)
    {
        var ownNick = nickname.UpdateFromAccount();
        RequestForm form = new() { { "tonick", nick } };
        Send(message, Endpoints.AddPrivateChat, form, LobbyCalls.PrivateMessageSent, ownNick, nick, message.Content);
    }

    public void SendToTeammate(ChatMessage message, string teammate) => Send(
        message, Endpoints.AddPlatoonChat, new() { { "tonick", teammate } }, LobbyCalls.PlatoonMessageSent, message.Content);

    public void SendToClan(ChatMessage message) => SendToMembers(message, Endpoints.AddClanChat, LobbyCalls.ClanMessageSent);
    public void SendToWarTeam(ChatMessage message) => SendToMembers(message, Endpoints.AddClanWarChat, LobbyCalls.WarMessageSent);

    private void SendToMembers(ChatMessage message, Endpoint endpoint, LobbyCall lobbyCall)
    {
        var ownNick = nickname.UpdateFromAccount();
        Send(message, endpoint, new() { { "clanname", clan.Name } }, lobbyCall, ownNick, message.Content);
    }

    /// <param name="form">Only contains the field that says who gets the message. Empty if everybody does.</param>
    private void Send(ChatMessage message, Endpoint endpoint, RequestForm form, LobbyCall lobbyCall, params string[] callFields)
    {
        var callText = Records.Join(Separator.Field, callFields);
        form.Add("text", message.Content);
        _lastMessagePost = requests.Begin(SendAfter(_lastMessagePost, () =>
            requests.Send(endpoint, form, reply => HandleReply(reply, message, lobbyCall, callText))));
    }

    /// <summary>Waits for the previous message, because requests can overtake each other, and the server keeps their order.</summary>
    private static IEnumerator<Wait> SendAfter(Routine? previousPost, Func<Routine> send)
    {
        if (previousPost != null) yield return Wait.ForOperation(previousPost);
        previousPost = null; // allows the previous request to be garbage-collected
        yield return Wait.ForOperation(send());
    }

    private void HandleReply(string reply, ChatMessage message, LobbyCall lobbyCall, string callText)
    {
        if (reply == Replies.Ok)
        {
            message.OnConfirmed();
            MessageStored?.Invoke(lobbyCall, callText);
        }
        else if (reply == Replies.Banned) SenderBanned?.Invoke();
    }

    /// <summary>Stores a message that the teammate's game will find when it checks. Sent at once, because this game may quit.</summary>
    public void StoreForTeammate(string text, string teammate) =>
        requests.Send(Endpoints.AddPlatoonChat, new() { { "text", text }, { "tonick", teammate } });

    // Fetching

    /// <param name="lastMessageNumber">Number of the newest message that this client has, or 0 for the latest messages.</param>
    public void FetchPublic(int lastMessageNumber, ChatMessageHandler onMessages) =>
        Fetch(Endpoints.GetNewGlobalChatMessage, CreateFetchForm(lastMessageNumber), onMessages);

    public void FetchClan(int lastMessageNumber, ChatMessageHandler onMessages) =>
        Fetch(Endpoints.GetLastClanChat, CreateFetchForm(lastMessageNumber), onMessages);

    /// <summary>Asks for the messages after the last one. If this client has none yet, asks for as many as it can show.</summary>
    private static RequestForm CreateFetchForm(int lastMessageNumber) => lastMessageNumber > 0
        ? new() { { "lastmessage", lastMessageNumber } }
        : new() { { "number", StaticIdentifiers.MaxMessages } };

    // The server itself chooses how many of the following messages it sends.

    public void FetchWarTeam(int lastMessageNumber, ChatMessageHandler onMessages) =>
        Fetch(Endpoints.GetLastClanWarChat, new() { { "lastmessage", lastMessageNumber } }, onMessages);

    public void FetchPrivate(int lastMessageNumber, string nick, ChatMessageHandler onMessages) =>
        Fetch(Endpoints.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", lastMessageNumber } }, onMessages);

    private void Fetch(Endpoint endpoint, RequestForm form, ChatMessageHandler onMessages) =>
        requests.Send(endpoint, form, reply => onMessages(ServerChatMessage.Read(reply)));
}
