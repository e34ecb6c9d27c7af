namespace Fenwaith.Game;

/// <summary>What everybody in the menu says to everybody. The server has all lines; the newest of them are here.</summary>
public static class PublicMessages
{
    private static readonly List<ChatMessage> _messages = [];
    private static int _lastMessageId;

    static PublicMessages() => GameHost.Fresh += static () =>
    {
        _messages.Clear();
        _lastMessageId = 0;
    };

    /// <summary>The oldest first, without those of blocked players.</summary>
    public static IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    public static void GetMessagesFromBackend() => BackEndManager.Instance?.RecievePublicMessage(_lastMessageId);

    internal static void PasteMessagesFromBackend(IReadOnlyList<ChatLine> lines)
    {
        if (_lastMessageId == 0) _messages.Clear(); // the first answer holds the own lines too
        foreach (var line in lines)
        {
            AddMessage(new(line.Nick, line.Text));
            _lastMessageId = Math.Max(_lastMessageId, line.Id);
        }
    }

    public static void AddMessage(ChatMessage message)
    {
        if (_messages.Count == StaticIdentifiers.MaxMessages) _messages.RemoveAt(0);
        _messages.Add(message);
    }
}
