namespace Fenwaith.Game;

/// <summary>A talk with one other player.</summary>
/// <param name="isSender">This player has asked for it.</param>
public sealed class UserMessages(string userName, bool isSender)
{
    private readonly List<ChatMessage> _messages = [];

    public string UserName => Nicks.Now(userName);
    public bool ISender => isSender;

    /// <summary>Both want it.</summary>
    public bool Accepted { get; internal set; }

    /// <summary>The other one has gone or refused; he may be asked again.</summary>
    public bool Left { get; internal set; }

    /// <summary>There is a line that the player has not seen.</summary>
    public bool NewMessage { get; internal set; }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<ChatMessage> Messages => _messages;

    internal void AddMessage(ChatMessage line) => _messages.AddLine(line);
}
