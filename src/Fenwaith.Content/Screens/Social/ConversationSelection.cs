namespace Fenwaith.Content;

/// <summary>
/// Selects a private conversation, marks it as read while it is open, and focuses its text field. Without the focus, text that the player
/// types would be lost, and Enter would press the button beside the field.
/// </summary>
internal sealed class ConversationSelection : Component, IRegistered
{
    public required UserList List { get; init; }
    public required TextEntry Entry { get; init; }

    private UserMessages? _openConversation;
    private bool _isTabOpen;

    /// <summary>Selects the conversation with a player. The tab shows it the next time the player opens the tab.</summary>
    public static void Select(string nick) => Registry<ConversationSelection>.NewestComponent?.List.SelectPlayer(nick);

    /// <summary>
    /// Called when the player clicks the tab. If it has unread messages and there is only one conversation, selects that conversation. If
    /// there are several, the player has to choose.
    /// </summary>
    public static void OnTapPrivateTab()
    {
        var hasUnreadMessages = ChatTabs.GetUnreadCount(ActualChatPanel.Private) > 0;
        if (hasUnreadMessages && Social.PrivateChats.All is [var conversation]) Select(conversation.UserName);
    }

    public override void OnFrame()
    {
        SelectOnlyConversation();
        var isVisible = Entry.IsLive && ChatPanelController.Instatce is { ShowNow: true };
        var openConversation = isVisible ? Social.PrivateChats.Find(List.SelectedUser) : null;
        if (openConversation != null) Social.PrivateChats.MarkAsRead(openConversation);
        if (openConversation != null && openConversation != _openConversation) Entry.Focus();
        _openConversation = openConversation;
    }

    /// <summary>
    /// When the tab opens and there is only one conversation, selects it, unless one of the players hasn't agreed to it yet.
    /// </summary>
    private void SelectOnlyConversation()
    {
        var wasOpen = _isTabOpen;
        _isTabOpen = ChatPanelController.Instatce is { ShowNow: true, ActualChatType: ActualChatPanel.Private };
        if (wasOpen || !_isTabOpen || Social.PrivateChats.Find(List.SelectedUser) != null) return;
        if (Social.PrivateChats.All is [{ Accepted: true } conversation]) List.SelectPlayer(conversation.UserName);
    }
}
