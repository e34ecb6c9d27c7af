namespace Fenwaith.Game;

/// <summary>The system messages of all chats. The open chat shows those that aren't about a particular one.</summary>
/// <param name="findPanel">Returns the chat panel of the current scene, or null if it has none.</param>
public sealed class NoticeBoard(Func<ChatPanelController?> findPanel)
{
    private readonly ImmutableArray<ChatNotices> _chats =
        [.. Enum.GetValues<ActualChatPanel>().Select(tab => new ChatNotices(() => findPanel()?.IsTabVisible(tab) == true))];

    /// <summary>The system messages of the chat that is open or was opened last.</summary>
    public ChatNotices InOpenTab => In(findPanel()?.CurrentTab ?? ActualChatPanel.Public);

    public ChatNotices In(ActualChatPanel tab) => _chats[(int)tab];

    /// <summary>Removes a system message that no longer applies from all chats.</summary>
    public void Remove(Phrase message)
    {
        foreach (var notices in _chats) notices.Remove(message);
    }

    public void Clear()
    {
        foreach (var notices in _chats) notices.Clear();
    }
}
