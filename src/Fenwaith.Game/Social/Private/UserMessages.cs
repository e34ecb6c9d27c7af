namespace Fenwaith.Game;

/// <summary>A talk with one other player.</summary>
/// <param name="isSender">This player has asked for it.</param>
public sealed class UserMessages(string userName, bool isSender)
{
    private readonly List<ChatMessage> _messages = [];

    public string UserName => userName;
    public bool ISender => isSender;

    /// <summary>Both want it.</summary>
    public bool Accepted { get; internal set; }

    /// <summary>The other one has gone or refused; he may be asked again.</summary>
    public bool Left { get; internal set; }

    /// <summary>There is a line that the player has not seen.</summary>
    public bool NewMessage { get; internal set; }

    /// <summary>The newest line of the other one that the server has given out.</summary>
    internal int LastMessageId { get; private set; }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<ChatMessage> Messages => _messages;

    internal void AddMessage(string nick, string text, int id = 0)
    {
        _messages.AddLine(new(nick, text));
        LastMessageId = Math.Max(LastMessageId, id);
    }
}
