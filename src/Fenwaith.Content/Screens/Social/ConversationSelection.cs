namespace Fenwaith.Content;

/// <summary>
/// Selects a private conversation, marks it as read while it is open, and focuses its text field. Without the focus, text that the player
/// types would be lost, and Enter would press the button beside the field.
/// </summary>
internal sealed class ConversationSelection : Component
{
    public required SocialPage Page { get; init; }
    public required PrivateChats Chats { get; init; }
    public required UserList List { get; init; }
    public required TextEntry Entry { get; init; }

    private PrivateChat? _openConversation;
    private bool _isTabOpen;

    /// <summary>Called when the player clicks the tab. Selects the only conversation if there are unread messages.</summary>
    public void OnTabClicked()
    {
        var hasUnreadMessages = Page.TabStates.GetUnreadCount(ChatTab.Private) > 0;
        if (hasUnreadMessages && Chats.All is [var conversation]) List.SelectPlayer(conversation.UserName);
    }

    public override void OnFrame()
    {
        SelectOnlyConversation();
        var openConversation = Entry.IsLive && Page.IsOpen ? Chats.Find(List.SelectedUser) : null;
        if (openConversation != null) Chats.OnViewed(openConversation);
        if (openConversation != null && openConversation != _openConversation) Entry.Focus();
        _openConversation = openConversation;
    }

    /// <summary>When the tab opens, selects the only conversation, unless one of the players hasn't agreed to it yet.</summary>
    private void SelectOnlyConversation()
    {
        var wasOpen = _isTabOpen;
        _isTabOpen = Page is { IsOpen: true, CurrentTab: ChatTab.Private };
        if (wasOpen || !_isTabOpen || Chats.Find(List.SelectedUser) != null) return;
        if (Chats.All is [{ HasBegun: true } conversation]) List.SelectPlayer(conversation.UserName);
    }
}
