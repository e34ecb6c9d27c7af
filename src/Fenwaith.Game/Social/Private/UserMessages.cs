namespace Fenwaith.Game;

/// <summary>A private chat with one other player. One of the two asks for it, and the other one accepts or declines.</summary>
/// <param name="isOwnRequest">Whether this player has asked the other one for the chat.</param>
public sealed partial class UserMessages(string userName, bool isOwnRequest)
{
    private enum ChatState { Requested, Open, Declined, Ended }

    private readonly List<ChatMessage> _messages = [];
    private ChatState _state;

    public string UserName => Nicknames.GetCurrentNick(userName);
    public bool IsOwnRequest => isOwnRequest;

    /// <summary>Whether both players have agreed to the chat. Stays true after it has ended.</summary>
    public bool HasBegun => _state is ChatState.Open or ChatState.Ended;

    /// <summary>Whether the chat or the request for it still stands. Otherwise, the other player has left or declined.</summary>
    public bool IsActive => _state is ChatState.Requested or ChatState.Open;

    internal bool IsOpen => _state == ChatState.Open;

    /// <summary>Whether the other player is waiting for this one to accept or decline the chat.</summary>
    public bool IsAwaitingAnswer => _state == ChatState.Requested && !isOwnRequest;

    /// <summary>Whether this player is waiting for the other one to accept or decline the chat.</summary>
    public bool IsAwaitingReply => _state == ChatState.Requested && isOwnRequest;

    public bool HasNewMessage { get; internal set; }
    public IReadOnlyList<ChatMessage> Messages => _messages;

    /// <summary>Begins the chat, or continues it after the other player has returned.</summary>
    internal void Accept() => _state = ChatState.Open;

    internal void End() => _state = HasBegun ? ChatState.Ended : ChatState.Declined;

    /// <summary>A message from the other player also accepts the chat, because their actual answer may have been lost.</summary>
    internal void OnMessageReceived()
    {
        if (!isOwnRequest || HasBegun) return;
        _state = _state == ChatState.Declined ? ChatState.Ended : ChatState.Open;
    }

    internal void AddMessage(ChatMessage message) => _messages.AddMessage(message);
}
