namespace Fenwaith.Game;

/// <summary>Sends and fetches chat messages. The server stores each message first, and then a lobby call notifies its recipients.</summary>
internal sealed class ChatRequests(ServerRequests requests, OwnNickname nickname, PlayerClan clan)
{
    private Routine? _lastMessagePost;

    /// <summary>Raised when the server has stored a message, with the lobby call that notifies its recipients.</summary>
    public event Action<LobbyCall, string>? MessageStored;

    /// <summary>Raised when the server doesn't accept a message, because the player is banned from the chats.</summary>
    public event Action? SenderBanned;

    public void SendPublic(ChatMessage message) =>
        Send(message, Endpoints.AddGlobalChat, [], LobbyCalls.PublicMessageSent, message.Content);

    public void SendPrivate(ChatMessage message, string nick) => Send(
        message, Endpoints.AddPrivateChat, new() { { "tonick", nick } },
        LobbyCalls.PrivateMessageSent, nickname.UpdateFromAccount(), nick, message.Content);

    public void SendToTeammate(ChatMessage message, string teammate) => Send(
        message, Endpoints.AddPlatoonChat, new() { { "tonick", teammate } }, LobbyCalls.PlatoonMessageSent, message.Content);

    public void SendToClan(ChatMessage message) => SendToMembers(message, Endpoints.AddClanChat, LobbyCalls.ClanMessageSent);
    public void SendToWarTeam(ChatMessage message) => SendToMembers(message, Endpoints.AddClanWarChat, LobbyCalls.WarMessageSent);

    private void SendToMembers(ChatMessage message, Endpoint endpoint, LobbyCall lobbyCall) =>
        Send(message, endpoint, new() { { "clanname", clan.Name } }, lobbyCall, nickname.UpdateFromAccount(), message.Content);

    /// <param name="form">The field that says who gets the message, if any.</param>
    /// <param name="lobbyCall">The lobby call that notifies the recipients.</param>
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
    public void LeaveForTeammate(string text, string teammate) =>
        requests.Send(Endpoints.AddPlatoonChat, new() { { "text", text }, { "tonick", teammate } });

    /// <param name="lastMessageNumber">Number of the newest message that this client has, or 0 for the latest messages.</param>
    public void FetchPublic(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        Fetch(Endpoints.GetNewGlobalChatMessage, CreateFetchForm(lastMessageNumber), onMessages);

    /// <inheritdoc cref="FetchPublic"/>
    public void FetchClan(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        Fetch(Endpoints.GetLastClanChat, CreateFetchForm(lastMessageNumber), onMessages);

    public void FetchWarTeam(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        Fetch(Endpoints.GetLastClanWarChat, new() { { "lastmessage", lastMessageNumber } }, onMessages);

    public void FetchPrivate(int lastMessageNumber, string nick, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        Fetch(Endpoints.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", lastMessageNumber } }, onMessages);

    /// <summary>Asks for the messages after the last one, or for the latest ones if this client has none yet.</summary>
    private static RequestForm CreateFetchForm(int lastMessageNumber) =>
        lastMessageNumber > 0 ? new() { { "lastmessage", lastMessageNumber } } : new() { { "number", StaticIdentifiers.MaxMessages } };

    private void Fetch(Endpoint endpoint, RequestForm form, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        requests.Send(endpoint, form, reply => onMessages(ServerChatMessage.Read(reply)));
}

/// <summary>Fetches the messages of the player's teammate in the platoon. Each reply contains only one of them.</summary>
internal sealed class TeammateMessages(ServerRequests requests)
{
    private Routine? _fetching;

    /// <summary>The player who may have sent more messages.</summary>
    private string? _nextSender;

    /// <param name="onMessage">Called for each new message with the sender and the text.</param>
    public void Fetch(string teammate, Action<string, string> onMessage)
    {
        _nextSender = teammate;
        if (_fetching is not { IsFinished: false }) _fetching = requests.Begin(FetchAll(onMessage));
    }

    private IEnumerator<Wait> FetchAll(Action<string, string> onMessage)
    {
        while (_nextSender is { } sender)
        {
            _nextSender = null;
            yield return Wait.ForOperation(requests.Send(Endpoints.GetPlatoonChatMessage, new() { { "fromnick", sender } }, reply =>
            {
                if (reply == "") return;
                _nextSender ??= sender;
                onMessage(sender, reply);
            }));
        }
    }
}
