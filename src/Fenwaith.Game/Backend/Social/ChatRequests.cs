using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends and fetches chat messages. The server stores each message first, and then a lobby call notifies its recipients.</summary>
internal sealed class ChatRequests(ServerRequests requests, PlayerClan clan)
{
    private Routine? _lastMessagePost;

    /// <summary>Raised when the server has stored a message, with the lobby call that notifies its recipients.</summary>
    public event Action<LobbyCall, string>? MessageStored;

    /// <summary>Raised when the server doesn't accept a message, because the player is banned from the chats.</summary>
    public event Action? SenderBanned;

    public void SendPublic(ChatMessage message) =>
        PostInOrder(
            Endpoints.AddGlobalChat, new() { { "text", message.Content } }, message, LobbyCalls.PublicMessageSent, message.Content);

    /// <param name="lastMessageNumber">Number of the newest message that this client has, or 0 for the latest messages.</param>
    public void FetchPublic(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) => requests.Send(
        Endpoints.GetNewGlobalChatMessage, CreateFetchForm(lastMessageNumber), reply => onMessages(ServerChatMessage.Read(reply)));

    private static RequestForm CreateFetchForm(int lastMessageNumber) =>
        lastMessageNumber > 0 ? new() { { "lastmessage", lastMessageNumber } } : new() { { "number", StaticIdentifiers.MaxMessages } };

    public void SendPrivate(ChatMessage message, string nick)
    {
        var callText = Records.Join(Separator.Field, ChatManager.OwnName, nick, message.Content);
        PostInOrder(Endpoints.AddPrivateChat, CreateMessageForm(nick, message), message, LobbyCalls.PrivateMessageSent, callText);
    }

    private static RequestForm CreateMessageForm(string nick, ChatMessage message) =>
        new() { { "text", message.Content }, { "tonick", nick } };

    public void FetchPrivate(int lastMessageNumber, string nick, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        requests.Send(Endpoints.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", lastMessageNumber } },
            reply => onMessages(ServerChatMessage.Read(reply)));

    public void SendToClan(ChatMessage message) =>
        PostToClan(Endpoints.AddClanChat, message, LobbyCalls.ClanMessageSent);

    public void SendToWarTeam(ChatMessage message) =>
        PostToClan(Endpoints.AddClanWarChat, message, LobbyCalls.WarMessageSent);

    private void PostToClan(Endpoint endpoint, ChatMessage message, LobbyCall lobbyCall)
    {
        RequestForm form = new() { { "text", message.Content }, { "clanname", clan.Name } };
        PostInOrder(endpoint, form, message, lobbyCall, Records.Join(Separator.Field, ChatManager.OwnName, message.Content));
    }

    public void FetchClan(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        requests.Send(Endpoints.GetLastClanChat, CreateFetchForm(lastMessageNumber), reply => onMessages(ServerChatMessage.Read(reply)));

    public void FetchWarTeam(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        requests.Send(Endpoints.GetLastClanWarChat, new() { { "lastmessage", lastMessageNumber } },
            reply => onMessages(ServerChatMessage.Read(reply)));

    public void SendToTeammate(ChatMessage message, string teammate) =>
        PostInOrder(
            Endpoints.AddPlatoonChat, CreateMessageForm(teammate, message), message, LobbyCalls.PlatoonMessageSent, message.Content);

    /// <summary>Stores a message that the teammate's game will find when it checks. Sent at once, because this game may quit.</summary>
    public void LeaveForTeammate(string text, string teammate) =>
        requests.Send(Endpoints.AddPlatoonChat, new() { { "text", text }, { "tonick", teammate } });

    /// <param name="lobbyCall">The lobby call that notifies the recipients.</param>
    private void PostInOrder(Endpoint endpoint, RequestForm form, ChatMessage message, LobbyCall lobbyCall, string callText) =>
        _lastMessagePost = requests.Begin(PostAfter(_lastMessagePost, () =>
            requests.Send(endpoint, form, reply => NotifyRecipients(reply, message, lobbyCall, callText))));

    /// <summary>Waits for the previous message, because requests can overtake each other, and the server keeps their order.</summary>
    private static IEnumerator<Wait> PostAfter(Routine? previousPost, Func<Routine> startPost)
    {
        if (previousPost != null) yield return Wait.ForOperation(previousPost);
        previousPost = null; // allows the previous request to be garbage-collected
        yield return Wait.ForOperation(startPost());
    }

    /// <param name="message">The message that the server has replied to.</param>
    private void NotifyRecipients(string reply, ChatMessage message, LobbyCall lobbyCall, string callText)
    {
        if (reply == Replies.Ok)
        {
            message.OnConfirmed();
            MessageStored?.Invoke(lobbyCall, callText);
        }
        else if (reply == Replies.Banned) SenderBanned?.Invoke();
    }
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
