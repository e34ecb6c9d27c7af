namespace Fenwaith.Game;

/// <summary>A private chat with one other player.</summary>
/// <param name="isSender">Whether this player has asked the other one for the chat.</param>
public sealed class UserMessages(string userName, bool isSender)
{
    private readonly List<ChatMessage> _messages = [];

    public string UserName => NicknameTracker.GetCurrentNick(userName);
    public bool ISender => isSender;

    /// <summary>Whether both players have agreed to the chat.</summary>
    public bool Accepted { get; internal set; }

    /// <summary>Whether the other player has left or declined the chat. They can be invited again.</summary>
    public bool Left { get; internal set; }

    /// <summary>Whether there is a message that the player hasn't seen.</summary>
    public bool NewMessage { get; internal set; }

    /// <summary>The messages of the chat, oldest first.</summary>
    public IReadOnlyList<ChatMessage> Messages => _messages;

    internal void AddMessage(ChatMessage message) => _messages.AddMessage(message);
}
