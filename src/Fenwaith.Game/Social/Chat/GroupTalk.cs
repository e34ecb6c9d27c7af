namespace Fenwaith.Game;

/// <summary>What several players say to each other. The server has all lines; the newest of them are here.</summary>
internal sealed class GroupTalk
{
    private readonly List<ChatMessage> _messages = [];

    /// <summary>The newest line that the server has given out; 0 before its first answer.</summary>
    public int Last { get; private set; }

    /// <summary>The oldest first, without those of blocked players.</summary>
    public IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    public void Add(ChatMessage message) => _messages.AddLine(message);

    /// <returns>What is new: two answers may hold the same line.</returns>
    public List<ChatLine> Take(IReadOnlyList<ChatLine> answer)
    {
        // The first one holds the player's own lines too, but for those that have not reached the server.
        if (Last == 0) _messages.RemoveAll(own => !own.IsAwaited || answer.Any(line => line.Nick == own.Login && line.Text == own.Content));
        var fresh = answer.Where(line => line.Id > Last).ToList();
        foreach (var line in fresh) Add(new(line.Nick, line.Text));
        if (fresh.Count > 0) Last = fresh[^1].Id;
        return fresh;
    }
}
